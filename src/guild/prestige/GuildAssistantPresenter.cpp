#include "guild/prestige/GuildAssistantPresenter.h"

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/Job.h"
#include "data/design/GameData.h"
#include "guild/common/RunLoopState.h"
#include "guild/common/Sentinel.h"
#include "guild/common/Utils.h"
#include "guild/prestige/GuildDonationPresenter.h"
#include "guild/prestige/IGuildAssistantView.h"
#include "metagame/heroes/HeroSelectInfo.h"

namespace Tavrin::Omber::GUI::Guild {

using GuildErrorHandlerUtility::GeneralRetryErrorHandler;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

GuildAssistantViewData GuildAssistantViewData::FromModelData(const GuildUtility::PrestigeLevels& prestigeLevelTable,
                                                             const GuildPlayerData& data, const GuildInfoData& guild) {
    GuildAssistantViewData shown;
    shown.IsMember = data.LocalData->IsGuildJoined();
    const GuildMemberData member = shown.IsMember && data.MemberData ? *data.MemberData : GuildMemberData();
    shown.CurrentPrestige = shown.IsMember ? member.Prestige : data.LocalData->Prestige();
    shown.PrestigeLevel = GuildUtility::GetPrestigeLevel(prestigeLevelTable, shown.CurrentPrestige);
    shown.PrestigeToNextLevelUp = GuildUtility::GetNextLevelNeededPrestige(prestigeLevelTable, shown.PrestigeLevel);
    shown.DonatedMoney = member.CumulativeCoinDonation;
    shown.DonatedRing = member.CumulativeRingDonation;
    shown.PrestigeEarned = member.DailyAccumulatePrestige;
    shown.MissionLevelMax = GuildUtility::GetLimitedMissionTimes(shown.PrestigeLevel, guild.Level);
    return shown;
}

// One stay on the page.
struct GuildAssistantPresenter::Visit : AbstractStateContext {
    std::shared_ptr<IGuildAssistantView> view;
    bool isFilled = false;
    Team heroes;         // by their cards
    int selected = -1;   // who is lent; -1 is nobody
    bool isSent = true;  // the guild knows it
};

GuildAssistantPresenter::GuildAssistantPresenter(OpenView openView, const PageServices& services,
                                                 const GuildModelParams& guild)
    : GuildPageHost(guild.Model, *services.sending.warning, services.sending.overlay),
      _openView(std::move(openView)),
      _services(services),
      _guild(guild),
      _skillSetSelector(services.data.Heroes, services.data.HeroSkills) {}

GuildAssistantPresenter::~GuildAssistantPresenter() = default;

// ---- From the entrance to the end ----------------------------------------------------------------------------------

Tessel::MonadPtr<bool> GuildAssistantPresenter::Check() { return GuildUtility::CheckGuildStatus(_model, _warningView); }

Routine GuildAssistantPresenter::RunPage(bool, IReturn<Gyre::Block>& ret) {
    const auto visit = _visit = std::make_shared<Visit>();
    const Tessel::Defer end([this] { _visit = nullptr; });
    visit->view = _openView();
    IGuildAssistantView& view = *visit->view;
    view.SetAssistantViewData({});
    view.ClearAssistantImg();

    const auto states = Gyre::IntentTool::RunAll(LoadDataState(visit));
    Tessel::Executor both;
    both.Add(view.Enter());
    both.Add(states->Do());
    co_yield both.Join();
    co_yield view.Leave();
    if (states->Error()) {
        ret.Fail(states->Error());
    } else {
        ret.Accept({});
    }
}

void GuildAssistantPresenter::InterruptPage() {
    if (_visit) _visit->Interrupt();
}

Intent GuildAssistantPresenter::LoadDataState(VisitPtr visit) {
    return Intent([this, visit](IReturn<Intent>& next) -> Routine {
        const auto load = Tessel::Monad::WhenAll(
            GeneralRetryErrorHandler([this] { return _model->GetPlayerData(); }, _warningView),
            _model->LocalPlayerData()->IsGuildJoined() ? GuildUtility::GetGuildData(_guild.Cache, _model, _warningView)
                                                       : Tessel::Monad::Of(GuildData()));
        const OverlayGuard waiting(_services.sending.overlay);
        co_yield Tessel::DoUnless(load, visit->Interrupted());
        if (load->Error()) {
            next.Fail(load->Error());
            co_return;
        }
        if (visit->Interrupted()) {
            next.Accept(UserInteractionState(visit));  // which leaves at once, with what waits to be sent
            co_return;
        }
        const auto& [player, guild] = load->Result();
        visit->view->SetAssistantViewData(
            GuildAssistantViewData::FromModelData(_services.data.PrestigeLevels, *player, guild.GuildInfo));
        if (!std::exchange(visit->isFilled, true)) ShowHeroes(*visit, *player);
        next.Accept(UserInteractionState(visit));
    });
}

Intent GuildAssistantPresenter::UserInteractionState(VisitPtr visit) {
    using AnimationState = ISkillSetSelectorView::AnimationState;
    // Whoever chooses somebody and goes on at once means it.
    const auto leave = Gyre::IntentTool::Wrap([=, this]() -> Routine {
        const OverlayGuard waiting(_services.sending.overlay);
        co_yield UploadPlayerAssistant(visit);
    });
    return RunLoopState::CreateIntent(
        visit, {.registerUIEvents =
                    [this, visit](RunLoopState& state, Engine::Connections& events) {
                        IGuildAssistantView& view = *visit->view;
                        const auto upload = [=, this, &state] {
                            visit->isSent = false;
                            state.SubmitCommand([=, this] { return UploadPlayerAssistant(visit); });
                        };
                        if (!visit->isSent) upload();
                        view.OnHeroClicked.Connect(events, [=, this](int index) {
                            if (index >= static_cast<int>(visit->heroes.size())) return;
                            SelectHero(*visit, index);
                            upload();
                        });
                        const auto switchSkillSet = [=, this, &state](AnimationState direction) {
                            if (visit->selected < 0) return;
                            const bool isNext = direction == AnimationState::ShiftRight;
                            if (!(isNext ? _skillSetSelector.HasNext() : _skillSetSelector.HasPrevious())) return;
                            isNext ? _skillSetSelector.Next() : _skillSetSelector.Previous();
                            ShowAssistant(*visit);
                            state.SubmitCommand([=, this] {
                                return visit->view->SkillSets().PlaySwitchAnimation(
                                    direction, SkillSetInfo::Of(_skillSetSelector));
                            });
                            upload();
                        };
                        ISkillSetSelectorView& skillSets = view.SkillSets();
                        skillSets.OnClickLeftArrow.Connect(events, [=] { switchSkillSet(AnimationState::ShiftLeft); });
                        skillSets.OnClickRightArrow.Connect(events,
                                                            [=] { switchSkillSet(AnimationState::ShiftRight); });

                        const auto donate = [=, this, &state](std::shared_ptr<const IDonationStrategy> strategy) {
                            if (_model->LocalPlayerData()->IsGuildJoined())
                                state.SetNext(DonationState(visit, strategy));
                        };
                        view.OnCoinPlusBtnClicked.Connect(events, [=] { donate(std::make_shared<DonateCoin>()); });
                        view.OnRingPlusBtnClicked.Connect(events, [=] { donate(std::make_shared<DonateRing>()); });
                        view.OnLeaveGuildBtnClicked.Connect(
                            events, [=, this, &state] { state.SetNext(LeaveGuildState(visit)); });
                    },
                .leaveState = [leave] { return leave; }});
}

Intent GuildAssistantPresenter::DonationState(VisitPtr visit, std::shared_ptr<const IDonationStrategy> strategy) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        GuildDonationPresenter presenter(visit->view->Donation(), _services, _guild);
        co_yield presenter.Run(strategy);
        next.Accept(LoadDataState(visit));
    });
}

Intent GuildAssistantPresenter::LeaveGuildState(VisitPtr visit) {
    return Intent([=, this](IReturn<Intent>& next) -> Routine {
        const GuildData guild = co_yield Utils::Waiting(
            _services.sending.overlay,
            GeneralRetryErrorHandler([this] { return _model->GetInvolvingGuild(); }, _warningView));
        const bool isSure = co_yield visit->view->DisplayLeaveGuildCheckPanel(guild.GuildInfo.MemberCount > 1);
        if (isSure) {
            co_yield Utils::Waiting(_services.sending.overlay,
                                    GuildUtility::LeaveGuild(_guild.Cache, _guild.BackendOperation, _warningView));
        }
        next.Accept(isSure ? Gyre::IntentTool::End() : LoadDataState(visit));
    });
}

// ---- Whom he lends -------------------------------------------------------------------------------------------------

void GuildAssistantPresenter::ShowHeroes(Visit& visit, const GuildPlayerData& player) {
    IGuildAssistantView& view = *visit.view;
    if (!player.LocalData->IsGuildJoined()) {
        view.SetHeroDataList({});
        view.ShowHeroScrollLockSign();
        return;
    }
    visit.heroes = BestFirst(_services.data.Heroes, player.LocalData->Heroes());
    const SharedHero lent = player.MemberData ? player.MemberData->GuildAssistant : HeroForInspect::GuestEmptyHero();
    std::vector<std::optional<HeroViewData>> cards;
    for (std::size_t i = 0; i < visit.heroes.size(); ++i) {
        HeroForInspect& hero = *visit.heroes[i];
        if (!lent->Hero->IsEmpty() && hero.IsSameCharacter(*lent)) {
            visit.selected = static_cast<int>(i);
            hero.UsingSkillSetId = lent->UsingSkillSetId;
        }
        cards.push_back(HeroViewData::FromHeroEntity(_services.data.Heroes, *hero.Hero, hero.UsingSkillSetId));
    }
    view.SetHeroDataList(std::move(cards));
    SelectHero(visit, std::exchange(visit.selected, -1));
}

void GuildAssistantPresenter::SelectHero(Visit& visit, int index) {
    IGuildAssistantView& view = *visit.view;
    visit.selected = index == visit.selected ? -1 : index;
    view.HighlightHero(visit.selected);
    if (visit.selected < 0) {
        view.SkillSets().Hide();
        view.ClearAssistantImg();
        return;
    }
    _skillSetSelector.ResetInspectingHero(visit.heroes[static_cast<std::size_t>(index)], false);
    view.SkillSets().Show();
    view.SkillSets().SetSkillInfo(SkillSetInfo::Of(_skillSetSelector));
    ShowAssistant(visit);
}

void GuildAssistantPresenter::ShowAssistant(Visit& visit) {
    const HeroForInspect& hero = *visit.heroes[static_cast<std::size_t>(visit.selected)];
    const auto card = HeroViewData::FromHeroEntity(_services.data.Heroes, *hero.Hero, hero.UsingSkillSetId);
    if (!card) return;
    visit.view->UpdateHeroData(visit.selected, *card);
    visit.view->SetAssistantImg(*card);
}

Routine GuildAssistantPresenter::UploadPlayerAssistant(VisitPtr visit) {
    if (std::exchange(visit->isSent, true) || !_model->LocalPlayerData()->IsGuildJoined()) co_return;
    const SharedHero hero =
        visit->selected < 0
            ? HeroForInspect::MyEmptyHero()
            : std::make_shared<HeroForInspect>(*visit->heroes[static_cast<std::size_t>(visit->selected)]);
    _guild.Cache->ClearCache();
    co_yield GeneralRetryErrorHandler([this, hero] { return _guild.BackendOperation->UpdatePlayerAssistant(hero); },
                                      _warningView);
    const GuildStatusData status =
        co_yield GeneralRetryErrorHandler([this] { return GuildUtility::GetGuildStatusData(_model); }, _warningView);
    GuildAssistantSetChanged.Raise(status);
}

}  // namespace Tavrin::Omber::GUI::Guild
