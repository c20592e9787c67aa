#include "guild/members/GuildApplicantListPresenter.h"

#include "guild/GuildPresenters.h"
#include "guild/common/GuildErrorCodeString.h"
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

GuildApplicantListPresenter::GuildApplicantListPresenter(IGuildMemberApproveListView& view,
                                                         const GuildModelParams& guild, const PageServices& services,
                                                         IGuildPersonalInfoPanelPresenter& personalInfoPresenter)
    : _view(view),
      _guild(guild),
      _services(services),
      _personalInfoPresenter(personalInfoPresenter),
      _provider(guild, services),
      _pages(PAGE_SIZE, view, _provider) {}

// The last one begins first, and its queues take what the other asks for.
MonadPtr<None> GuildApplicantListPresenter::Run() {
    return Tessel::Monad::WhenAll(Gyre::IntentTool::RunAll(UserInteractionState()), _pages.Run())
        ->Then([](const auto&) {});
}

void GuildApplicantListPresenter::SetViewActive(bool active) {
    _isShown = active;
    _view.SetActive(active);
}

void GuildApplicantListPresenter::UpdateApplicantCountAndAutoApproveAuthority(int applicantCount,
                                                                              GuildPosition currentPosition) {
    _position = currentPosition;
    const bool isAuthorized = currentPosition != GuildPosition::Member;
    _view.SetCount(applicantCount);
    _view.SetCurrentlyNoApplicationsTextStatus(applicantCount == 0);
    applicantCount > 0 && isAuthorized ? _view.ShowNotificationSign() : _view.HideNotificationSign();
    _view.SetAuthorizedToEnter(isAuthorized);
    _view.SetAutoApproveCheckInteractive(currentPosition == GuildPosition::Leader);
}

void GuildApplicantListPresenter::UpdateApplicantList() {
    if (!_isShown) return;
    OnTriggerCheckAutoApprove.Raise();
    _pages.UpdatePage();
}

void GuildApplicantListPresenter::ResetApplicantList() {
    OnTriggerCheckAutoApprove.Raise();
    _pages.ResetPage();
}

// ---- Where the rows come from --------------------------------------------------------------------------------------

MonadPtr<GuildElementListNumberInfo> GuildApplicantListPresenter::ElementListContentProvider::GetNumberInfo() {
    return GuildUtility::GetApplicantCount(_guild.Cache, _guild.Model, *_services.sending.warning)->Map([](int count) {
        return GuildElementListNumberInfo{count, count};
    });
}

MonadPtr<std::vector<GuildMemberApplyData>> GuildApplicantListPresenter::ElementListContentProvider::GetElements(
    int pagenum, int pagesize) {
    return GuildUtility::GetApplicants(pagenum * pagesize, pagesize, _guild.Cache, _guild.Model,
                                       *_services.sending.warning)
        ->Map([this](const std::vector<GuildApplicantData>& applicants) {
            const Engine::Ticks now = _services.user.ServerUtcNow();
            std::vector<GuildMemberApplyData> rows;
            for (const GuildApplicantData& applicant : applicants) {
                rows.emplace_back(applicant.ApplicantId, applicant, _services.data, now);
            }
            return rows;
        });
}

// ---- What the player does ------------------------------------------------------------------------------------------

Intent GuildApplicantListPresenter::UserInteractionState() {
    return RunLoopState::CreateIntent(
        _context,
        {.registerUIEvents =
             [this](RunLoopState& state, Engine::Connections& events) {
                 const auto check = [this, &state] { state.SubmitCommand([this] { return CheckAutoApprove(); }); };
                 const auto decide = [this, &state](bool accept) {
                     return [=, this, &state](const GuildMemberApplyData& applicant) {
                         state.SubmitCommand(
                             [=, this, id = applicant.MemberId] { return AcceptOrRejectApplicant(id, accept); });
                     };
                 };
                 OnTriggerCheckAutoApprove.Connect(events, check);
                 _view.OnAcceptMemberButtonClicked.Connect(events, decide(true));
                 _view.OnRejectMemberButtonClicked.Connect(events, decide(false));
                 _view.OnTabClicked.Connect(events, [this] { OnApplicantListTabClicked.Raise(); });
                 _view.OnApplyMemberPersonalIconClicked.Connect(
                     events, [this, &state](const GuildMemberApplyData& applicant) {
                         state.SetNext(PersonalInfoState(applicant.MemberId));
                     });
                 _view.OnAutoApproveCheckBoxClicked.Connect(events, [this, &state] {
                     if (_position == GuildPosition::Leader)
                         state.SubmitCommand([this] { return SwitchAutoApprove(); });
                 });
                 if (_isShown) check();
             },
         .leaveState = [] { return Gyre::IntentTool::End(); }});
}

// What an answer has brought needn't be asked for.
void GuildApplicantListPresenter::Keep(const std::vector<GuildApplicantData>& applicants) {
    _guild.Cache->ClearCache();
    _guild.Cache->FromOtherAPIsApplicants = applicants;
}

// It may have been switched elsewhere.
Routine GuildApplicantListPresenter::CheckAutoApprove() {
    const GuildData guild = co_yield GuildUtility::GetGuildData(_guild.Cache, _guild.Model, *_services.sending.warning);
    _isAutoApproveChecked = !guild.GuildInfo.JoinNeedApproval;
    _view.SetAutoApproveCheckStatus(_isAutoApproveChecked);
}

Routine GuildApplicantListPresenter::AcceptOrRejectApplicant(std::string memberId, bool accept) {
    const auto sent =
        Utils::Waiting(_services.sending.overlay,
                       GeneralRetryErrorHandler(
                           [=, this] { return _guild.BackendOperation->ApproveGuildApplication(memberId, accept); },
                           *_services.sending.warning));
    co_yield sent->Do();
    if (!sent->Error()) {
        Keep(sent->Result());
        _pages.RemoveOne(memberId);
        co_yield CheckAutoApprove();
        OnApplicantListChanged.Raise();
        co_return;
    }
    const std::string code = Net::NetErrorCode(*sent->Error());
    if (code != GuildErrorCodeString::REACH_MAX_GUILD_MEMBERS && code != GuildErrorCodeString::APPLICANT_NOT_FOUND)
        co_yield Tessel::Monad::Failed<None>(sent->Error());
    _pages.UpdatePage();
}

Routine GuildApplicantListPresenter::SwitchAutoApprove() {
    const bool isOn = !_isAutoApproveChecked;
    Keep(co_yield Utils::Waiting(
        _services.sending.overlay,
        GeneralRetryErrorHandler(
            [=, this] { return _guild.BackendOperation->UpdateGuildAutoAcceptApplicationsSetting(isOn); },
            *_services.sending.warning)));
    _view.SetAutoApproveCheckStatus(isOn);
    if (isOn) co_yield _view.DisplayAutoApproveContentPanel();
    co_yield CheckAutoApprove();
    OnApplicantListChanged.Raise();
    _pages.ResetPage();
}

Intent GuildApplicantListPresenter::PersonalInfoState(std::string memberId) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        co_yield _personalInfoPresenter.Run(memberId, false);
        next.Accept(UserInteractionState());
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
