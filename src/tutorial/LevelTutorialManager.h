#pragma once

#include <memory>
#include <string_view>

#include "quest/phases/ILevelTutorials.h"

namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}

namespace Tavrin::Omber::Tutorial {

class ITutorialFlagDataStore;

namespace Level {

// One thing that is said on the road, until something happens.
struct LevelTutorialData {
    std::string_view Id;
    bool IsCheckingTutorialTriggered = false;  // it is said once
    std::string_view CheckingLevelId;          // empty: on every road
    LevelTutorialTriggerType Trigger = LevelTutorialTriggerType::OnWalkingStart;
    std::string_view TextLocalizationKey;  // empty: nothing is shown
    LevelTutorialAdvanceType Advance = LevelTutorialAdvanceType::OnWalkedOverHalfWay;
};

// The lessons of walking. Meanwhile the back key does nothing.
class LevelTutorialManager final : public ILevelTutorialManager {
public:
    LevelTutorialManager(std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                         Common::IBackButtonRegister& backButtonRegister);

    void TriggerTutorial(ILevelTutorialExecutor& executor, LevelTutorialTriggerType trigger) override;
    void AdvanceTutorial(ILevelTutorialExecutor& executor, LevelTutorialAdvanceType advanceType) override;

    static std::string GetTutorialPlayerPrefsFlag(std::string_view tutorialId);

private:
    const std::shared_ptr<ITutorialFlagDataStore> _flagDataStore;
    Common::IBackButtonRegister& _backButtonRegister;
    const LevelTutorialData* _current = nullptr;
};

}  // namespace Level
}  // namespace Tavrin::Omber::Tutorial
