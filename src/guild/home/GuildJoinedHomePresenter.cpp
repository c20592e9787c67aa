#include "guild/home/GuildJoinedHomePresenter.h"

#include "async/executors/Defer.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/Job.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/RunLoopState.h"
#include "guild/common/Sentinel.h"
#include "guild/home/GuildInfoPanelPresenter.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Block;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

struct GuildJoinedHomePresenter::Context : AbstractStateContext {
    std::shared_ptr<IGuildHomeView> view;
    std::string playerId;  // whose profile is wanted
    bool isGuildMember = false;

    void Show(const GuildData& data) const {
        view->SetGuildName(data.GuildInfo.Name);
        view->SetInfoTipIconStatus(data.CanLevelUp);
    }
};

Routine GuildJoinedHomePresenter::Run(bool showInfo, IReturn<Block>& ret) {
    _isInterrupted = false;
    const auto visit = Sentinel::Run(
        [=, this] { return Tessel::Monad::Do<None>([=, this](IReturn<None>& end) { return RunOnce(showInfo, end); }); },
        _parts.warningView,
        [](const Engine::ErrorPtr& error) { return Net::NetErrorCode(*error) == GuildErrorCodeString::NO_PERMISSION; });
    co_yield visit->Do();
    if (visit->Error()) ret.Fail(visit->Error());
}

void GuildJoinedHomePresenter::Interrupt() {
    _isInterrupted = true;
    if (_context) _context->Interrupt();
}

Routine GuildJoinedHomePresenter::RunOnce(bool showInfo, IReturn<None>& ret) {
    if (_isInterrupted) co_return;  // between two attempts
    const auto context = std::make_shared<Context>();
    context->view = _parts.openView();
    _context = context;
    const Tessel::Defer forget([this] { _context = nullptr; });
    Engine::Connections events;
    _parts.infoPanel.GuildDataChanged.Connect(events, [context](const GuildData& data) { context->Show(data); });

    const auto chat = Tessel::Monad::Do<Block>([this](IReturn<Block>& leave) {
        return _parts.chatroom.Run(_parts.guild.Model->LocalPlayerData()->GuildId(), leave);
    });
    const auto states = Tessel::Monad::Do<None>([=, this](IReturn<None>& end) -> Routine {
        const auto chain =
            Gyre::IntentTool::RunAll(showInfo ? GuildInfoPanelState(context) : UserInteractionState(context));
        co_yield chain->Do();
        _parts.chatroom.Interrupt();
        if (chain->Error()) end.Fail(chain->Error());
    });
    const auto all = Tessel::Monad::WhenAll(Tessel::Step([context] { return context->view->Enter(); }), states, chat);
    co_yield all->Do();
    co_yield context->view->Leave();
    if (all->Error()) ret.Fail(all->Error());
}

Routine GuildJoinedHomePresenter::LoadData(SharedContext context) {
    const GuildModelParams& guild = _parts.guild;
    context->Show(co_yield GuildUtility::GetGuildData(guild.Cache, guild.Model, _parts.warningView));
    GuildEnteredChanged.Raise(co_yield GuildErrorHandlerUtility::GeneralRetryErrorHandler(
        [&guild] { return GuildUtility::GetGuildStatusData(guild.Model); }, _parts.warningView));
    guild.Cache->ClearCache();  // much may happen before the player looks at it
}

Intent GuildJoinedHomePresenter::UserInteractionState(SharedContext context) {
    return RunLoopState::CreateIntent(
        context, {.registerUIEvents =
                      [=, this](RunLoopState& state, Engine::Connections& events) {
                          context->view->OnGuildInfoBtnClicked.Connect(
                              events, [=, this, &state] { state.SetNext(GuildInfoPanelState(context)); });
                          _parts.chatroom.OnAvatarClick.Connect(
                              events, [=, this, &state](const std::string& playerId, bool isGuildMember) {
                                  context->playerId = playerId;
                                  context->isGuildMember = isGuildMember;
                                  state.SetNext(PersonalInfoPanelState(context));
                              });
                          state.SubmitQuestion([=, this] { return LoadData(context); });
                      },
                  .leaveState = [] { return Gyre::IntentTool::End(); }});
}

Intent GuildJoinedHomePresenter::GuildInfoPanelState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        co_yield _parts.infoPanel.Run(context);
        next.Accept(UserInteractionState(context));
    });
}

Intent GuildJoinedHomePresenter::PersonalInfoPanelState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        co_yield _parts.personalInfoPanel.Run(context->playerId, context->isGuildMember);
        next.Accept(UserInteractionState(context));
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
