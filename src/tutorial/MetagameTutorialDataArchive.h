#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "tutorial/IMetagameTutorialExecutor.h"

namespace Tavrin::Omber {
class GameData;
class IPlayer;
class LevelSelectInfo;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::Tutorial {

class ITutorialFlagDataStore;

namespace Metagame {

inline constexpr const char* kTutorialTriggeredPrefix = "MetagameTutorialTriggered_";

// What lessons look at before they begin.
struct TutorialSituation {
    const IPlayer& player;
    const GameData& data;
    const LevelSelectInfo& levels;
    const ITutorialFlagDataStore& flags;
    TutorialTriggerCondition trigger;
    const std::string& panelId;  // where the player is, if that is known
};
using TutorialTest = std::function<bool(const TutorialSituation&)>;

struct Region {
    Engine::Vector2 min, max;
};

// One thing that is told, and the touch that it asks for. Whatever isn't named isn't shown.
struct MetagameTutorialStep {
    // What stands in the text, by the names of its parameters.
    using LocalizationParameterGenerator = std::function<std::map<std::string, std::string>(const IPlayer&)>;

    TutorialTest skipCondition;  // none: it is never left out
    TutorialTriggerCondition TriggerCondition = TutorialTriggerCondition::ImmediatelyAfter;
    std::string TriggerPanelId;    // that has come; empty for any
    float DelayedTriggerTime = 0;  // seconds

    bool IsShowingFigure = false;
    std::string TextLocalizationKey;
    LocalizationParameterGenerator TextLocalizationParameterGeneratorGenerator;  // besides "playerName"
    std::optional<Engine::Vector2> TextPosition;                                 // none: beside the highlight
    bool IsUsePreferredTextWidth = false;

    bool IsMasking = false, IsMaskingAll = false;
    Metagame::MaskingTarget MaskingTarget = Metagame::MaskingTarget::IdleBall;
    std::string MaskingTargetStringParameter;  // a hero
    std::optional<Region> MaskingRegion;       // in place of the target

    bool IsShowingIndicator = false;
    std::optional<Engine::Vector2> IndicatorPosition;  // none: beside the highlight
    std::optional<Engine::Vector2> SlideIndicatorPosition;

    std::string CurrentChapterId, NextChapterId;  // to stand there, and to come there by a change
    bool IsLockingChapterSelectionButton = false;
    bool IsBlockingRegionQuestCircularScrollDraging = false, IsBlockingDailyQuestCircularScrollDraging = false;
    std::string FocusRegionQuestId, FocusDailyQuestId;

    bool IsSupressGashponConfirmationOnceAndSetPriceToZero = false;
    std::string GashaponPackId;
    bool IsShowingPlayerNamePanel = false;
    std::string ForceScrollingFightArrangementHeroScrollTargetHeroId, ForceScrollingHeroSelectGridTargetHeroId;

    TutorialAdvanceCondition AdvanceCondition = TutorialAdvanceCondition::ClickAny;
};

struct MetagameTutorialData {
    std::string Id;
    TutorialTest activeCondition;        // it may begin; none: always
    TutorialTest autoCompleteCondition;  // it isn't needed any more; none: it always is
    std::vector<MetagameTutorialStep> Steps;
};

// The lessons of the menus, in the order in which they are considered.
struct MetagameTutorialDataArchive {
    MetagameTutorialDataArchive();

    std::vector<MetagameTutorialData> DataList;
};

}  // namespace Metagame
}  // namespace Tavrin::Omber::Tutorial
