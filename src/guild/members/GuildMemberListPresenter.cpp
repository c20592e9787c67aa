#include "guild/members/GuildMemberListPresenter.h"

#include "guild/GuildPresenters.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::None;
using Tessel::Routine;

GuildMemberListPresenter::GuildMemberListPresenter(IGuildMemberListView& view, const GuildModelParams& guild,
                                                   const PageServices& services,
                                                   IGuildPersonalInfoPanelPresenter& personalInfoPresenter)
    : _view(view),
      _guild(guild),
      _services(services),
      _personalInfoPresenter(personalInfoPresenter),
      _provider(guild, services),
      _pages(PAGE_SIZE, view, _provider) {}

// The last one begins first, and its queues take what the other asks for.
MonadPtr<None> GuildMemberListPresenter::Run() {
    return Tessel::Monad::WhenAll(Gyre::IntentTool::RunAll(UserInteractionState()), _pages.Run())
        ->Then([](const auto&) {});
}

// ---- Where the rows come from --------------------------------------------------------------------------------------

MonadPtr<GuildElementListNumberInfo> GuildMemberListPresenter::ElementListContentProvider::GetNumberInfo() {
    return GuildUtility::GetGuildData(_guild.Cache, _guild.Model, *_services.sending.warning)
        ->Map([](const GuildData& guild) {
            return GuildElementListNumberInfo{guild.GuildInfo.MemberCount, guild.GuildInfo.MemberLimit};
        });
}

MonadPtr<std::vector<GuildMemberViewData>> GuildMemberListPresenter::ElementListContentProvider::GetElements(
    int pagenum, int pagesize) {
    return GuildUtility::GetMembers(pagenum * pagesize, pagesize, _guild.Cache, _guild.Model,
                                    *_services.sending.warning)
        ->Map([this](const std::vector<GuildMemberData>& members) {
            const Engine::Ticks now = _services.user.ServerUtcNow();
            const std::string& own = _guild.Model->LocalPlayerData()->OID();
            std::vector<GuildMemberViewData> rows;
            for (const GuildMemberData& member : members) {
                rows.push_back({{member.MemberId, member, _services.data, now},
                                member.Summary,
                                AuthorityOf(member.Position),
                                member.MemberId == own});
            }
            return rows;
        });
}

// ---- What the player does ------------------------------------------------------------------------------------------

Intent GuildMemberListPresenter::UserInteractionState() {
    return RunLoopState::CreateIntent(
        _context, {.registerUIEvents =
                       [this](RunLoopState& state, Engine::Connections& events) {
                           _view.OnTabClicked.Connect(events, [this] { OnMemberListTabClicked.Raise(); });
                           _view.OnPersonalInfoClicked.Connect(events,
                                                               [this, &state](const GuildMemberViewData& member) {
                                                                   state.SetNext(PersonalInfoState(member.MemberId));
                                                               });
                           _view.OnSetMessageClicked.Connect(events, [this, &state](const GuildMemberViewData& member) {
                               if (member.IsOwn) state.SubmitCommand([this] { return WriteSummary(); });
                           });
                       },
                   .leaveState = [] { return Gyre::IntentTool::End(); }});
}

Routine GuildMemberListPresenter::WriteSummary() {
    const std::optional<std::string> summary = co_yield _view.DisplayEnterMessagePanel();
    if (!summary) co_return;
    co_yield Utils::Waiting(
        _services.sending.overlay,
        GeneralRetryErrorHandler([this, text = *summary] { return _guild.BackendOperation->UpdatePlayerSummary(text); },
                                 *_services.sending.warning));
    _guild.Cache->ClearCache();
    _pages.UpdatePage();
}

Intent GuildMemberListPresenter::PersonalInfoState(std::string memberId) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const bool hasChanged = co_yield _personalInfoPresenter.Run(memberId, true);
        if (hasChanged) {
            OnMemberListChanged.Raise();
            _pages.UpdatePage();
        }
        next.Accept(UserInteractionState());
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
