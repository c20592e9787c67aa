#pragma once

#include "tutorial/IMetagameTutorialExecutor.h"

namespace Tavrin::Omber::GUI {
class ChallengeQuestPresenter;
class EditTeamPresenter;
class FightArrangementPresenter;
class HeroInformationPresenter;
class HeroInformationRankUpPresenter;
class HeroSelectPresenter;
class MainPagePanel;
class MainPagePresenter;
class RegionQuestPresenter;
class SummonAnimationPagePanel;
class SummonPagePresenter;
class SummonResultPresenter;
class TopMenuPresenter;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::Tutorial::Metagame {

class MetagameTutorialUiView;

// Joins the lessons to the screens: passes on what happens on those that have registered, draws on the overlay, and has
// the screens prepare something. Most of them are only there while they are open; one that isn't does nothing.
class MetagameTutorialExecutor final : public IMetagameTutorialExecutor {
public:
    // The overlay outlives it, and it outlives the screens.
    explicit MetagameTutorialExecutor(MetagameTutorialUiView& tutorialUiView);

    void RegisterToMainPagePanel(GUI::MainPagePanel& panel);
    void RegisterToMainPagePresenter(GUI::MainPagePresenter& presenter);
    void RegisterToRegionQuestPresenter(GUI::RegionQuestPresenter& presenter);
    void RegisterToDailyQuestPresenter(GUI::ChallengeQuestPresenter& presenter);
    void RegisterToFightArrangementPresenter(GUI::FightArrangementPresenter& presenter,
                                             GUI::EditTeamPresenter& editTeam);
    void RegisterToHeroSelectPresenter(GUI::HeroSelectPresenter& presenter);
    void RegisterToHeroInformationPresenter(GUI::HeroInformationPresenter& presenter);
    void RegisterToHeroInformationRankUpPresenter(GUI::HeroInformationRankUpPresenter& presenter);
    void RegisterToSummonPagePresenter(GUI::SummonPagePresenter& presenter);
    void RegisterToSummonResultPresenter(GUI::SummonResultPresenter& presenter);
    void RegisterToSummonAnimationPagePanel(GUI::SummonAnimationPagePanel& panel);
    // The window that asks for the player's name.
    void RegisterToPlayerNamePresenter(Engine::Signal<>& onEnterEnded, Engine::Signal<>& onLeaveEnded);
    void RegisterToTopMenuPresenter(GUI::TopMenuPresenter& presenter);

    void SetActive(bool isActive) override;
    void ShowPlayerNamePanel() override;

    void SetMaskActive(bool isActive) override;
    void MaskAll() override;
    void MaskAllInvisible() override;
    void SetUnmaskRegionToMatch(MaskingTarget maskingTarget, const std::string& stringParameter) override;
    void SetUnmaskRegionCoordinate(Engine::Vector2 min, Engine::Vector2 max) override;

    void SetTextActive(bool isActive) override;
    void SetTerm(const std::string& termKey, const std::map<std::string, std::string>& parameters) override;
    void MatchTextPositionToMask() override;
    void SetTextPosition(Engine::Vector2 position) override;
    void SetUsePreferredTextWidth(bool usePreferredTextWidth) override;

    void SetFingerIndicatorActive(bool isActive) override;
    void SetSlideFingerIndicatorActive(bool isActive) override;
    void MatchIndicatorPositionToMask() override;
    void SetIndicatorPosition(Engine::Vector2 position) override;
    void SetSlideIndicatorPosition(Engine::Vector2 position) override;
    void SetFigureActive(bool isActive) override;
    void SetFigureFacing(TutorialUiView::Facing facing) override;

    void SetCurrentChapter(const std::string& chapterId) override;
    void SwitchToSpecificChapter(const std::string& chapterId) override;
    void LockChapterSwitch() override;
    void UnlockChapterSwitch() override;
    void SetIsBlockingRegionQuestCircularScrollDraging(bool isBlocking) override;
    void SetIsBlockingDailyQuestCircularScrollDraging(bool isBlocking) override;
    void SetRegionQuestPanelFocus(const std::string& questId) override;
    void SetDailyQuestPanelFocus(const std::string& questId) override;
    void MakeFightArrangementCandidateVisible(const std::string& heroId) override;
    void MakeHeroSelectCardVisible(const std::string& heroId) override;
    void SupressGashponConfirmationOnce() override;
    void SetGashaponPack(const std::string& gashaponPackId) override;

private:
    // What the event means to the lessons.
    void PassOn(Engine::Signal<>& event, TutorialTriggerCondition trigger, const char* panelId = "");
    void PassOn(Engine::Signal<>& event, TutorialAdvanceCondition advance, const char* panelId = "");

    MetagameTutorialUiView& _tutorialUiView;
    Engine::Ref<GUI::MainPagePanel> _mainPagePanel;
    Engine::Ref<GUI::MainPagePresenter> _mainPagePresenter;
    Engine::Ref<GUI::RegionQuestPresenter> _regionQuestPresenter;
    Engine::Ref<GUI::ChallengeQuestPresenter> _dailyQuestPresenter;
    Engine::Ref<GUI::HeroSelectPresenter> _heroSelectPresenter;
    Engine::Ref<GUI::HeroInformationPresenter> _heroInformationPresenter;
    Engine::Ref<GUI::EditTeamPresenter> _editTeamPresenter;
    Engine::Ref<GUI::SummonPagePresenter> _summonPagePresenter;
    Engine::Ref<GUI::TopMenuPresenter> _topMenuPresenter;
};

}  // namespace Tavrin::Omber::Tutorial::Metagame
