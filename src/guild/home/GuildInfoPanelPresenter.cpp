#include "guild/home/GuildInfoPanelPresenter.h"

#include "async/monads/ConcurrentMonad.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/PopupRun.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "ui/common/StringExtension.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

GuildInfoViewData GuildInfoViewData::FromModelData(const GuildUtility::GuildLevels& levels, const GuildData& guild,
                                                   GuildPosition position) {
    const int level = guild.GuildInfo.Level;
    const GuildLevelData* const row = levels.Find(level);
    return {.GuildLevel = level,
            .IsHighestLevel = level >= GuildUtility::GetMaxGuildLevel(levels),
            .MaintenanceCoin = row ? row->MaintainCoin : 0,
            .MaintenanceRing = row ? row->MaintainRing : 0,
            .CurrentResources = GuildResource::Of(guild),
            .InvitationCode = guild.InviteCode,
            .GuildName = guild.GuildInfo.Name,
            .CanLevelUp = guild.CanLevelUp,
            .IsLeader = position == GuildPosition::Leader};
}

struct GuildInfoPanelPresenter::Context : AbstractStateContext {
    std::shared_ptr<IStateContext> page;
    std::shared_ptr<IGuildInfoPopupView> view;
};

Tessel::MonadPtr<None> GuildInfoPanelPresenter::Run(std::shared_ptr<IStateContext> page) {
    return Tessel::Step([this, page]() -> Routine {
        const auto context = std::make_shared<Context>();
        context->page = page;
        context->view = _parts.openView();
        co_yield RunPopup(_parts.backButton, context, UserInteractionState(context, true));
    });
}

Routine GuildInfoPanelPresenter::LoadData(SharedContext context) {
    const GuildModelParams& guild = _parts.guild;
    const auto data = GuildUtility::GetGuildData(guild.Cache, guild.Model, _parts.warningView);
    const auto position = GuildUtility::GetOwnPosition(guild.Model, _parts.warningView);
    co_yield Tessel::Monad::WhenAll(data, position);
    const GuildData& known = data->Result();
    GuildDataChanged.Raise(known);
    context->view->SetData(GuildInfoViewData::FromModelData(_parts.levels, known, position->Result()));
    context->view->SetAnnouncement(known.Announcement);
    context->view->SetIntroduction(known.GuildInfo.Description);
}

Intent GuildInfoPanelPresenter::UserInteractionState(SharedContext context, bool enterView) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto load = Utils::Waiting(_parts.loadingIcon, Tessel::Step([=, this] { return LoadData(context); }));
        const bool& isUnwanted = context->page->Interrupted();
        co_yield enterView ? Tessel::DoUnless(load, isUnwanted) : load->Do();
        if (load->Error()) {
            next.Accept(LeaveState(context, load->Error()));
            co_return;
        }
        if (enterView && isUnwanted) {
            next.Accept(Gyre::IntentTool::End());
            co_return;
        }
        if (enterView) co_yield context->view->Enter();
        co_yield RunLoopState::CreateIntent(
            context,
            {.registerUIEvents =
                 [=, this](RunLoopState& state, Engine::Connections& events) {
                     IGuildInfoPopupView& view = *context->view;
                     view.OnExitBtnClicked.Connect(events, [&state] { state.Stop(); });
                     view.OnUpgradeBtnClicked.Connect(events,
                                                      [=, this, &state] { state.SetNext(UpgradeState(context)); });
                     view.OnEditFinished.Connect(
                         events, [=, this, &state](IGuildInfoPopupView::Board board, const std::string& text) {
                             state.SubmitCommand(Utils::Waiting(
                                 _parts.loadingIcon, Tessel::Step([=, this] { return Write(context, board, text); })));
                         });
                 },
             .leaveState = [=, this] { return LeaveState(context, nullptr); },
             .errorState = [=, this](const Engine::ErrorPtr& error) { return LeaveState(context, error); }})(next);
    });
}

Routine GuildInfoPanelPresenter::Write(SharedContext context, IGuildInfoPopupView::Board board, std::string text) {
    const GuildModelParams& guild = _parts.guild;
    text = StringExtension::RemoveUTF16SurrogatePairs(text);
    const auto send = GeneralRetryErrorHandler(
        [=, &guild] {
            IGuildOperation& operation = *guild.BackendOperation;
            return board == IGuildInfoPopupView::Board::Announcement ? operation.UpdateGuildAnnouncement(text)
                                                                     : operation.UpdateGuildDescription(text);
        },
        _parts.warningView);
    // Whoever doesn't lead any more sees what the others see.
    co_yield Sentinel::BypassError(send, _parts.warningView, GuildErrorCodeString::NO_PERMISSION,
                                   [] { return None(); });
    guild.Cache->ClearCache();
    const GuildData data = co_yield GuildUtility::GetGuildData(guild.Cache, guild.Model, _parts.warningView);
    context->view->SetAnnouncement(data.Announcement);
    context->view->SetIntroduction(data.GuildInfo.Description);
}

Intent GuildInfoPanelPresenter::UpgradeState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto upgrade = _parts.upgradePanel.Run();
        co_yield upgrade->Do();
        next.Accept(upgrade->Error() ? LeaveState(context, upgrade->Error()) : UserInteractionState(context, false));
    });
}

Intent GuildInfoPanelPresenter::LeaveState(SharedContext context, Engine::ErrorPtr error) {
    return CommonLeaveState::CreateIntent([context] { return context->view->Leave(); }, error);
}

}  // namespace Tavrin::Omber::GUI::Guild
