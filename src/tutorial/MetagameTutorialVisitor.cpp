#include "tutorial/MetagameTutorialVisitor.h"

#include "engine/scene/SceneObject.h"
#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "metagame/heroes/HeroSelectPresenter.h"
#include "metagame/home/FunctionPanel.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/RegionQuestPagePanel.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonPagePanel.h"
#include "metagame/store/SummonSummaryPagePanel.h"

namespace Tavrin::Omber::GUI {

using Engine::RectTransform;
using Tutorial::Metagame::MaskingTarget;
using Locators = Tutorial::Metagame::MetagameTutorialUiView::Locators;

void MetagameTutorialVisitor::Visit(FunctionPanel& panel) { _bar = &panel; }
void MetagameTutorialVisitor::Visit(TopMenuPresenter& presenter) {
    _tutorialExecutor.RegisterToTopMenuPresenter(presenter);
}
void MetagameTutorialVisitor::Visit(MainPagePanel& panel, MainPagePresenter& presenter) {
    _home = &panel;
    _tutorialExecutor.RegisterToMainPagePanel(panel);
    _tutorialExecutor.RegisterToMainPagePresenter(presenter);
}
void MetagameTutorialVisitor::Visit(RegionQuestPagePanel& panel, RegionQuestPresenter& presenter) {
    _regionQuests = &panel;
    _tutorialExecutor.RegisterToRegionQuestPresenter(presenter);
}
void MetagameTutorialVisitor::Visit(ChallengeQuestPresenter& presenter) {
    _tutorialExecutor.RegisterToDailyQuestPresenter(presenter);
}
void MetagameTutorialVisitor::Visit(EditTeamPanel& panel, EditTeamPresenter& editTeam,
                                    FightArrangementPresenter& presenter) {
    _editTeamPanel = &panel;
    _editTeamPresenter = &editTeam;
    _tutorialExecutor.RegisterToFightArrangementPresenter(presenter, editTeam);
}
void MetagameTutorialVisitor::Visit(HeroSelectPanel& panel, HeroSelectPresenter& presenter) {
    _heroSelectPanel = &panel;
    _heroSelectPresenter = &presenter;
    _tutorialExecutor.RegisterToHeroSelectPresenter(presenter);
}
void MetagameTutorialVisitor::Visit(HeroInformationPresenter& presenter, HeroInformationRankUpPresenter& rankUp) {
    _tutorialExecutor.RegisterToHeroInformationPresenter(presenter);
    _tutorialExecutor.RegisterToHeroInformationRankUpPresenter(rankUp);
}
void MetagameTutorialVisitor::Visit(SummonPagePanel& panel, SummonPagePresenter& presenter) {
    _summon = &panel;
    _tutorialExecutor.RegisterToSummonPagePresenter(presenter);
}
void MetagameTutorialVisitor::Visit(SummonAnimationPagePanel& animation, SummonSummaryPagePanel& summary,
                                    SummonResultPresenter& presenter) {
    _summonAnimation = &animation;
    _summonSummary = &summary;
    _tutorialExecutor.RegisterToSummonAnimationPagePanel(animation);
    _tutorialExecutor.RegisterToSummonResultPresenter(presenter);
}
void MetagameTutorialVisitor::VisitPlayerName(Engine::Signal<>& onEnterEnded, Engine::Signal<>& onLeaveEnded) {
    _tutorialExecutor.RegisterToPlayerNamePresenter(onEnterEnded, onLeaveEnded);
}

// ---- Where a lesson points -----------------------------------------------------------------------------------------

Locators MetagameTutorialVisitor::TransformLocators() const {
    Locators locators;
    for (std::size_t i = 0; i < locators.size(); ++i) {
        locators[i] = [this, target = static_cast<MaskingTarget>(i)](const std::string& heroId) {
            RectTransform* const found = Find(target, heroId);
            const bool isSeen = found && found->Object().IsActive();
            return isSeen ? std::vector{found} : std::vector<RectTransform*>();
        };
    }
    return locators;
}

// None when its page isn't there.
RectTransform* MetagameTutorialVisitor::Find(MaskingTarget target, const std::string& heroId) const {
    using enum MaskingTarget;
    switch (target) {
        case IdleBall: return _bar ? &_bar->GetIdleBallRectTransform() : nullptr;
        case HeroPanelButton: return _bar ? &_bar->GetHeroPanelButtonRectTransform() : nullptr;
        case GashaponButton: return _bar ? &_bar->GetGashaponButtonRectTransform() : nullptr;
        case MainPagePanelEnterButton: return _home ? &_home->GetEnterButtonRectTransform() : nullptr;
        case MainPagePanelRightChapterButton: return _home ? &_home->GetRightChapterButtonRectTransform() : nullptr;
        case MainPagePanelChallengeButton: return _home ? &_home->GetChallengeButtonRectTransform() : nullptr;
        case RegionQuestPanelBackButton: return _regionQuests ? &_regionQuests->GetBackButtonRectTransform() : nullptr;
        case HeroSelectionPanelCard:
            return _heroSelectPanel && _heroSelectPresenter
                       ? _heroSelectPanel->GetHeroCardRectTransform(_heroSelectPresenter->GetHeroCardIndex(heroId))
                       : nullptr;
        case FightArrangementCard:
            return _editTeamPanel && _editTeamPresenter
                       ? _editTeamPanel->GetHeroCardRectTransform(_editTeamPresenter->GetCandidateIndex(heroId))
                       : nullptr;
        case FightArrangementMyAssistant:
            return _editTeamPanel ? &_editTeamPanel->GetMyAssistantRectTransform() : nullptr;
        case RollGashaponButton: return _summon ? &_summon->GetRollOnceButtonRectTransform() : nullptr;
        case FirstRolledGashaponStone:
            return _summonAnimation ? _summonAnimation->GetRolledItemRectTransform(0) : nullptr;
        case GashaponSummaryExitButton:
            return _summonSummary ? &_summonSummary->GetRollOnceButtonRectTransform() : nullptr;
        case FirstNonSelectedCandidate: break;
    }
    return nullptr;
}

}  // namespace Tavrin::Omber::GUI
