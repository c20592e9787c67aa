#include "tutorial/MetagameTutorialExecutor.h"

#include "metagame/heroes/FightArrangementPresenter.h"
#include "metagame/heroes/HeroInformationPresenter.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"
#include "metagame/heroes/HeroSelectPresenter.h"
#include "metagame/home/ChallengeQuestPresenter.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MainPagePresenter.h"
#include "metagame/home/RegionQuestPresenter.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonPagePresenter.h"
#include "metagame/store/SummonResultPresenter.h"
#include "tutorial/MetagameTutorialUiView.h"

namespace Tavrin::Omber::Tutorial::Metagame {

using Engine::Vector2;
using enum TutorialAdvanceCondition;
using Trigger = TutorialTriggerCondition;

MetagameTutorialExecutor::MetagameTutorialExecutor(MetagameTutorialUiView& tutorialUiView)
    : _tutorialUiView(tutorialUiView) {
    PassOn(_tutorialUiView.OnMaskAllMaskClicked, ClickAny);
}

// ---- What happens on the screens -----------------------------------------------------------------------------------

void MetagameTutorialExecutor::PassOn(Engine::Signal<>& event, Trigger trigger, const char* panelId) {
    event.Connect([this, trigger, panelId = std::string(panelId)] { OnTutorialTriggerEvent.Raise(trigger, panelId); });
}
void MetagameTutorialExecutor::PassOn(Engine::Signal<>& event, TutorialAdvanceCondition advance, const char* panelId) {
    event.Connect([this, advance, panelId = std::string(panelId)] { OnTutorialAdvanceEvent.Raise(advance, panelId); });
}

void MetagameTutorialExecutor::RegisterToMainPagePanel(GUI::MainPagePanel& panel) { _mainPagePanel = &panel; }

void MetagameTutorialExecutor::RegisterToMainPagePresenter(GUI::MainPagePresenter& presenter) {
    _mainPagePresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "MainPagePanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart);
    PassOn(presenter.OnChangingIllustTransitionStart, OnMainPageChangingIllustTransitionStart);
    PassOn(presenter.OnChangingIllustTransitionEnd, Trigger::OnMainPageChangingIllustTransitionEnd);
}

void MetagameTutorialExecutor::RegisterToRegionQuestPresenter(GUI::RegionQuestPresenter& presenter) {
    _regionQuestPresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "RegionQuestPagePanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart, "RegionQuestPagePanel");
}

void MetagameTutorialExecutor::RegisterToDailyQuestPresenter(GUI::ChallengeQuestPresenter& presenter) {
    _dailyQuestPresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "DailyQuestPagePanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart, "DailyQuestPagePanel");
}

void MetagameTutorialExecutor::RegisterToFightArrangementPresenter(GUI::FightArrangementPresenter& presenter,
                                                                   GUI::EditTeamPresenter& editTeam) {
    static constexpr const char* kPanel = "FightArrangementPagePanel";
    _editTeamPresenter = &editTeam;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, kPanel);
    PassOn(editTeam.OnClickTeamCompositionBlack, OnClickTeamCompositionBlack, kPanel);
    PassOn(editTeam.OnClickTeamCompositionMyAssistant, OnClickTeamCompositionMyAssistant, kPanel);
    PassOn(presenter.OnEnterQuest, OnEnterQuest);
    PassOn(editTeam.OnReplaceHero, OnReplaceHero);
}

void MetagameTutorialExecutor::RegisterToHeroSelectPresenter(GUI::HeroSelectPresenter& presenter) {
    _heroSelectPresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "HeroSelectPanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart);
    PassOn(presenter.OnSummonHeroConfirmPopupShown, OnSummonHeroConfirmPopupShown);
    PassOn(presenter.OnConfirmSummonHero, OnConfirmSummon);
}

void MetagameTutorialExecutor::RegisterToHeroInformationPresenter(GUI::HeroInformationPresenter& presenter) {
    _heroInformationPresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "HeroInformationPanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart);
    presenter.OnHeroLevelUp.Connect([this](int newLevel) {
        OnTutorialAdvanceEvent.Raise(OnLevelUp, {});
        if (newLevel >= 7) OnTutorialAdvanceEvent.Raise(OnLevelUpTo7, {});
    });
    PassOn(presenter.OnSwitchToRankUpSubPanel, OnSwitchToRankUpPanel);
}

void MetagameTutorialExecutor::RegisterToHeroInformationRankUpPresenter(
    GUI::HeroInformationRankUpPresenter& presenter) {
    PassOn(presenter.OnRankUpStarted, OnRankUpStarted);
    PassOn(presenter.OnRankUpAnimationEnded, Trigger::OnRankUpEnded);
}

void MetagameTutorialExecutor::RegisterToSummonPagePresenter(GUI::SummonPagePresenter& presenter) {
    _summonPagePresenter = &presenter;
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "SummonPagePanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart, "SummonPagePanel");
    presenter.OnSelectRollType.Connect([this](RollType rollType) {
        if (rollType == RollType::TenRoll) OnTutorialTriggerEvent.Raise(Trigger::OnClickTenRollButton, {});
    });
}

void MetagameTutorialExecutor::RegisterToSummonResultPresenter(GUI::SummonResultPresenter& presenter) {
    PassOn(presenter.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "SummonSummaryPagePanel");
    PassOn(presenter.OnLeaveStarted, OnTransitionToPanelStart, "SummonSummaryPagePanel");
}

void MetagameTutorialExecutor::RegisterToSummonAnimationPagePanel(GUI::SummonAnimationPagePanel& panel) {
    PassOn(panel.OnEnterEnded, Trigger::OnTransitionToPanelEnd, "SummonAnimationPagePanel");
    PassOn(panel.OnLeaveStarted, OnTransitionToPanelStart);
    PassOn(panel.OnHoverOnAllStones, OnHoverOnAllSummonStones);
}

void MetagameTutorialExecutor::RegisterToPlayerNamePresenter(Engine::Signal<>& onEnterEnded,
                                                             Engine::Signal<>& onLeaveEnded) {
    PassOn(onEnterEnded, Trigger::OnTransitionToPanelEnd, "PlayerNamePanel");
    PassOn(onLeaveEnded, OnSetPlayerName);
}

void MetagameTutorialExecutor::RegisterToTopMenuPresenter(GUI::TopMenuPresenter& presenter) {
    _topMenuPresenter = &presenter;
}

// ---- What lies over them -------------------------------------------------------------------------------------------

void MetagameTutorialExecutor::SetActive(bool isActive) {
    _tutorialUiView.SetActive(isActive);
    if (_heroInformationPresenter) _heroInformationPresenter->SetIsLockingHero(isActive);
}

void MetagameTutorialExecutor::SetMaskActive(bool isActive) { _tutorialUiView.SetMaskActive(isActive); }
void MetagameTutorialExecutor::MaskAll() { _tutorialUiView.MaskAll(); }
void MetagameTutorialExecutor::MaskAllInvisible() { _tutorialUiView.MaskAllInvisible(); }
void MetagameTutorialExecutor::SetUnmaskRegionToMatch(MaskingTarget maskingTarget, const std::string& stringParameter) {
    _tutorialUiView.SetUnmaskRegionToMatch(maskingTarget, stringParameter);
}
void MetagameTutorialExecutor::SetUnmaskRegionCoordinate(Vector2 min, Vector2 max) {
    _tutorialUiView.SetUnmaskRegionCoordinate(min, max);
}

void MetagameTutorialExecutor::SetTextActive(bool isActive) { _tutorialUiView.SetTextActive(isActive); }
void MetagameTutorialExecutor::SetTerm(const std::string& termKey,
                                       const std::map<std::string, std::string>& parameters) {
    _tutorialUiView.SetTerm(termKey, parameters);
}
void MetagameTutorialExecutor::MatchTextPositionToMask() { _tutorialUiView.MatchTextPositionToMask(); }
void MetagameTutorialExecutor::SetTextPosition(Vector2 position) { _tutorialUiView.SetTextPosition(position); }
void MetagameTutorialExecutor::SetUsePreferredTextWidth(bool usePreferredTextWidth) {
    _tutorialUiView.SetUsePreferredTextWidth(usePreferredTextWidth);
}

void MetagameTutorialExecutor::SetFingerIndicatorActive(bool isActive) {
    _tutorialUiView.SetFingerIndicatorActive(isActive);
}
void MetagameTutorialExecutor::SetSlideFingerIndicatorActive(bool isActive) {
    _tutorialUiView.SetSlideFingerIndicatorActive(isActive);
}
void MetagameTutorialExecutor::MatchIndicatorPositionToMask() { _tutorialUiView.MatchIndicatorPositionToMask(); }
void MetagameTutorialExecutor::SetIndicatorPosition(Vector2 position) {
    _tutorialUiView.SetFingerIndicatorPosition(position);
}
void MetagameTutorialExecutor::SetSlideIndicatorPosition(Vector2 position) {
    _tutorialUiView.SetSlideFingerIndicatorPosition(position);
}
void MetagameTutorialExecutor::SetFigureActive(bool isActive) { _tutorialUiView.SetFigureActive(isActive); }
void MetagameTutorialExecutor::SetFigureFacing(TutorialUiView::Facing facing) {
    _tutorialUiView.SetFigureFacing(facing);
}

// ---- What they prepare ---------------------------------------------------------------------------------------------

void MetagameTutorialExecutor::ShowPlayerNamePanel() {
    if (_topMenuPresenter) _topMenuPresenter->ShowPlayerNamePanel();
}
void MetagameTutorialExecutor::SetCurrentChapter(const std::string& chapterId) {
    if (_mainPagePresenter) _mainPagePresenter->SetChapter(chapterId);
}
void MetagameTutorialExecutor::SwitchToSpecificChapter(const std::string& chapterId) {
    if (_mainPagePresenter) _mainPagePresenter->SwitchToSpecificChapter(chapterId);
}
void MetagameTutorialExecutor::LockChapterSwitch() {
    if (_mainPagePanel) _mainPagePanel->LockChapterSwitch();
}
void MetagameTutorialExecutor::UnlockChapterSwitch() {
    if (_mainPagePanel) _mainPagePanel->UnlockChapterSwitch();
}
void MetagameTutorialExecutor::SetIsBlockingRegionQuestCircularScrollDraging(bool isBlocking) {
    if (_regionQuestPresenter) _regionQuestPresenter->SetIsLockingQuestList(isBlocking);
}
void MetagameTutorialExecutor::SetIsBlockingDailyQuestCircularScrollDraging(bool isBlocking) {
    if (_dailyQuestPresenter) _dailyQuestPresenter->SetIsLockingQuestList(isBlocking);
}
void MetagameTutorialExecutor::SetRegionQuestPanelFocus(const std::string& questId) {
    if (_regionQuestPresenter) _regionQuestPresenter->FocusQuest(questId);
}
void MetagameTutorialExecutor::SetDailyQuestPanelFocus(const std::string& questId) {
    if (_dailyQuestPresenter) _dailyQuestPresenter->FocusQuest(questId);
}
void MetagameTutorialExecutor::MakeFightArrangementCandidateVisible(const std::string& heroId) {
    if (_editTeamPresenter) _editTeamPresenter->MakeCandidateVisible(heroId);
}
void MetagameTutorialExecutor::MakeHeroSelectCardVisible(const std::string& heroId) {
    if (_heroSelectPresenter) _heroSelectPresenter->MakeHeroCardVisible(heroId);
}
void MetagameTutorialExecutor::SupressGashponConfirmationOnce() {
    if (_summonPagePresenter) _summonPagePresenter->SupressRollConfirmationOnce();
}
void MetagameTutorialExecutor::SetGashaponPack(const std::string& gashaponPackId) {
    if (_summonPagePresenter) _summonPagePresenter->SetSelectedPackId(gashaponPackId);
}

}  // namespace Tavrin::Omber::Tutorial::Metagame
