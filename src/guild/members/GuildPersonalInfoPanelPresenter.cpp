#include "guild/members/GuildPersonalInfoPanelPresenter.h"

#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/PopupRun.h"
#include "guild/common/Sentinel.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::Routine;

GuildPersonalInfoViewData GuildPersonalInfoViewData::FromModelData(const PlayerProfileData& profile,
                                                                   const GameData& tables, Engine::Ticks now) {
    const auto shown = [&](const SharedHero& hero) -> std::optional<HeroViewData> {
        if (!hero || !hero->Hero || hero->Hero->IsEmpty()) return std::nullopt;
        return HeroViewData::FromHeroEntity(tables.Heroes, *hero->Hero, hero->UsingSkillSetId);
    };
    GuildPersonalInfoViewData data{{profile.PlayerId, profile, tables, now},
                                   profile.GuildName,
                                   profile.CumulativeCoinDonation,
                                   profile.CumulativeRingDonation,
                                   profile.CompletedMissionsCount,
                                   {},
                                   shown(profile.Assistant)};
    for (const SharedHero& hero : profile.Team) data.Team.push_back(shown(hero));
    return data;
}

// Nobody changes his own place.
std::vector<MemberChange> GuildPersonalInfoPanelPresenter::ChangesFor(GuildPosition own, GuildPosition member) {
    const int actor = static_cast<int>(own), target = static_cast<int>(member);
    std::vector<MemberChange> changes;
    if (member == GuildPosition::Leader) return changes;
    if (GuildPermission::CheckKickGuildMemberPermission(actor, target)) changes.push_back(MemberChange::KickOutMember);
    if (GuildPermission::CheckAssignPositionToGuildMemberPermission(actor, target)) {
        changes.push_back(MemberChange::PresidentTransfer);
        changes.push_back(member == GuildPosition::DeputyLeader ? MemberChange::DemoteToOrdinaryMember
                                                                : MemberChange::PromoteToVicePresident);
    }
    return changes;
}

struct GuildPersonalInfoPanelPresenter::Context : AbstractStateContext {
    std::shared_ptr<IGuildPersonalInfoPopupView> view;
    std::string memberId;
    bool isGuildMember = false, updated = false;
};

// A guild that has no ladle left can still do something else with the member: his profile opens once more.
MonadPtr<bool> GuildPersonalInfoPanelPresenter::Run(std::string memberId, bool isGuildMember) {
    const auto open = [=, this] {
        return Tessel::Monad::Do<bool>([=, this](IReturn<bool>& updated) -> Routine {
            const auto context = std::make_shared<Context>();
            context->view = _parts.openView();
            context->memberId = memberId;
            context->isGuildMember = isGuildMember;
            co_yield RunPopup(_parts.services.backButton, context, LoadDataState(context));
            updated.Accept(context->updated);
        });
    };
    return Sentinel::Run(open, Warning(), [](const Engine::ErrorPtr& error) {
        return Net::NetErrorCode(*error) == GuildErrorCodeString::REACH_MAX_DEPUTY_LEADERS;
    });
}

Routine GuildPersonalInfoPanelPresenter::Load(SharedContext context) {
    const PageServices& services = _parts.services;
    const auto model = _parts.guild.Model;
    const PlayerProfileData profile = co_yield GeneralRetryErrorHandler(
        [=] { return model->GetOtherPlayerProfileData(context->memberId); }, Warning());
    std::vector<MemberChange> changes;
    if (context->isGuildMember) {
        const GuildPosition own = co_yield GuildUtility::GetOwnPosition(model, Warning());
        if (!profile.GuildId.empty()) changes = ChangesFor(own, profile.Position);
    }
    context->view->SetData(
        GuildPersonalInfoViewData::FromModelData(profile, services.data, services.user.ServerUtcNow()));
    context->view->ShowButtons(changes);
}

// ---- States --------------------------------------------------------------------------------------------------------

Intent GuildPersonalInfoPanelPresenter::LoadDataState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto load = Waiting(Tessel::Step([=, this] { return Load(context); }));
        co_yield load->Do();
        if (!load->Error()) co_yield context->view->Enter();
        next.Accept(load->Error() ? LeaveState(context, load->Error()) : UserInteractionState(context));
    });
}

Intent GuildPersonalInfoPanelPresenter::UserInteractionState(SharedContext context) {
    return RunLoopState::CreateIntent(
        context, {.registerUIEvents =
                      [=, this](RunLoopState& state, Engine::Connections& events) {
                          IGuildPersonalInfoPopupView& view = *context->view;
                          view.OnExitButtonClicked.Connect(events, [&state] { state.Stop(); });
                          view.OnSidButtonClicked.Connect(
                              events, [=, this, &state] { state.SetNext(DisplaySidState(context)); });
                          view.OnChangeButtonClicked.Connect(events, [=, this, &state](MemberChange change) {
                              state.SetNext(ChangeMemberState(context, change));
                          });
                      },
                  .leaveState = [=, this] { return LeaveState(context); },
                  .errorState = [=, this](const Engine::ErrorPtr& error) { return LeaveState(context, error); }});
}

MonadPtr<std::vector<GuildMemberData>> GuildPersonalInfoPanelPresenter::Send(const std::string& memberId,
                                                                             MemberChange change) const {
    IGuildOperation& operation = *_parts.guild.BackendOperation;
    switch (change) {
        case MemberChange::PromoteToVicePresident:
            return operation.AssignGuildMember(memberId, GuildPosition::DeputyLeader);
        case MemberChange::DemoteToOrdinaryMember: return operation.AssignGuildMember(memberId, GuildPosition::Member);
        case MemberChange::PresidentTransfer: return operation.AssignGuildMember(memberId, GuildPosition::Leader);
        default: return operation.KickGuildMember(memberId);
    }
}

Intent GuildPersonalInfoPanelPresenter::ChangeMemberState(SharedContext context, MemberChange change) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const bool isMeant = co_yield context->view->DisplayInquirePanel(change);
        if (!isMeant) {
            next.Accept(UserInteractionState(context));
            co_return;
        }
        const auto sent =
            Waiting(GeneralRetryErrorHandler([=, this] { return Send(context->memberId, change); }, Warning()));
        co_yield sent->Do();
        if (sent->Error()) {
            const std::string code = Net::NetErrorCode(*sent->Error());
            const bool isRefused =
                code == GuildErrorCodeString::NO_PERMISSION || code == GuildErrorCodeString::MEMBER_NOT_FOUND;
            next.Accept(isRefused ? UserInteractionState(context) : LeaveState(context, sent->Error()));
            co_return;
        }
        GuildCache& cache = *_parts.guild.Cache;
        cache.ClearCache();
        cache.FromOtherAPIsGuildMembers = sent->Result();
        context->updated = true;
        co_yield context->view->DisplaySucceededPanel(change);
        next.Accept(LeaveState(context));
    });
}

Intent GuildPersonalInfoPanelPresenter::DisplaySidState(SharedContext context) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const auto query =
            Waiting(GeneralRetryErrorHandler([=, this] { return _parts.querySocialId(context->memberId); }, Warning()));
        co_yield query->Do();
        if (!query->Error()) co_yield _parts.showSid(query->Result().value_or(""));
        next.Accept(query->Error() ? LeaveState(context, query->Error()) : UserInteractionState(context));
    });
}

Intent GuildPersonalInfoPanelPresenter::LeaveState(SharedContext context, Engine::ErrorPtr error) {
    return CommonLeaveState::CreateIntent([context] { return context->view->Leave(); }, error);
}

}  // namespace Tavrin::Omber::GUI::Guild
