#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Signal.h"
#include "engine/math/Vector.h"
#include "tutorial/TutorialUiView.h"

namespace Tavrin::Omber::Tutorial::Metagame {

// What begins a step.
enum class TutorialTriggerCondition : std::int32_t {
    ImmediatelyAfter = 0,
    NextFrame = 1,
    AfterSpecificTime = 2,
    OnMainPageChangingIllustTransitionEnd = 3,
    OnTransitionToPanelEnd = 4,
    OnRankUpEnded = 5,
    OnPlayerNamePanelEnd = 6,
    OnClickTenRollButton = 7,
};

// What ends one.
enum class TutorialAdvanceCondition : std::int32_t {
    ClickAny = 0,
    AdvanceImmediately = 1,
    OnEnterQuest = 2,
    OnMainPageChangingIllustTransitionStart = 3,
    OnTransitionToPanelStart = 4,
    OnLevelUp = 5,
    OnLevelUpTo7 = 6,
    OnSwitchToRankUpPanel = 7,
    OnRankUpStarted = 8,
    OnSummonHeroConfirmPopupShown = 9,
    OnConfirmSummon = 10,
    OnClickTeamCompositionBlack = 11,
    OnReplaceHero = 12,
    OnClickTeamCompositionMyAssistant = 13,
    OnSetPlayerName = 14,
    OnHoverOnAllSummonStones = 15,
};

// What a step points at.
enum class MaskingTarget : std::int32_t {
    IdleBall = 0,
    RegionQuestPanelBackButton = 1,
    MainPagePanelEnterButton = 2,
    MainPagePanelRightChapterButton = 3,
    MainPagePanelChallengeButton = 4,
    FirstNonSelectedCandidate = 5,
    HeroPanelButton = 6,
    GashaponButton = 7,
    GashaponSummaryExitButton = 8,
    HeroSelectionPanelCard = 9,
    FightArrangementCard = 10,
    FightArrangementMyAssistant = 11,
    RollGashaponButton = 12,
    FirstRolledGashaponStone = 13,
};
inline constexpr std::size_t kMaskingTargets = 14;

// The menus as their lessons know them: what happens there, what lies over them, and what a lesson prepares for the
// player's next touch. Places are on a screen of 1920 by 1080.
class IMetagameTutorialExecutor {
public:
    virtual ~IMetagameTutorialExecutor() = default;

    // With the panel on which it happened, if that matters.
    Engine::Signal<TutorialTriggerCondition, const std::string&> OnTutorialTriggerEvent;
    Engine::Signal<TutorialAdvanceCondition, const std::string&> OnTutorialAdvanceEvent;

    virtual void SetActive(bool isActive) = 0;
    virtual void ShowPlayerNamePanel() = 0;

    virtual void SetMaskActive(bool isActive) = 0;
    virtual void MaskAll() = 0;
    virtual void MaskAllInvisible() = 0;
    virtual void SetUnmaskRegionToMatch(MaskingTarget maskingTarget, const std::string& stringParameter) = 0;
    virtual void SetUnmaskRegionCoordinate(Engine::Vector2 min, Engine::Vector2 max) = 0;

    virtual void SetTextActive(bool isActive) = 0;
    virtual void SetTerm(const std::string& termKey, const std::map<std::string, std::string>& parameters) = 0;
    virtual void MatchTextPositionToMask() = 0;
    virtual void SetTextPosition(Engine::Vector2 position) = 0;
    virtual void SetUsePreferredTextWidth(bool usePreferredTextWidth) = 0;

    virtual void SetFingerIndicatorActive(bool isActive) = 0;
    virtual void SetSlideFingerIndicatorActive(bool isActive) = 0;
    virtual void MatchIndicatorPositionToMask() = 0;
    virtual void SetIndicatorPosition(Engine::Vector2 position) = 0;
    virtual void SetSlideIndicatorPosition(Engine::Vector2 position) = 0;
    virtual void SetFigureActive(bool isActive) = 0;
    virtual void SetFigureFacing(TutorialUiView::Facing facing) = 0;

    virtual void SetCurrentChapter(const std::string& chapterId) = 0;
    virtual void SwitchToSpecificChapter(const std::string& chapterId) = 0;
    virtual void LockChapterSwitch() = 0;
    virtual void UnlockChapterSwitch() = 0;
    virtual void SetIsBlockingRegionQuestCircularScrollDraging(bool isBlocking) = 0;
    virtual void SetIsBlockingDailyQuestCircularScrollDraging(bool isBlocking) = 0;
    virtual void SetRegionQuestPanelFocus(const std::string& questId) = 0;
    virtual void SetDailyQuestPanelFocus(const std::string& questId) = 0;
    virtual void MakeFightArrangementCandidateVisible(const std::string& heroId) = 0;
    virtual void MakeHeroSelectCardVisible(const std::string& heroId) = 0;
    virtual void SupressGashponConfirmationOnce() = 0;
    virtual void SetGashaponPack(const std::string& gashaponPackId) = 0;
};

}  // namespace Tavrin::Omber::Tutorial::Metagame
