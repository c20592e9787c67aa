#pragma once

// Lessons, as the walk that they are given on knows them.

#include <cstdint>
#include <string>

enum class LevelTutorialTriggerType : std::int32_t { OnWalkingStart = 0 };

enum class LevelTutorialAdvanceType : std::int32_t { OnWalkedOverHalfWay = 0 };

// What they are shown with. The walk is one.
class ILevelTutorialExecutor {
public:
    virtual ~ILevelTutorialExecutor() = default;
    virtual void SetActive(bool isActive) = 0;
    virtual void ShowText(const std::string& localizationKey) = 0;
    virtual const std::string& GetCurrentLevelId() = 0;
};

class ILevelTutorialManager {
public:
    virtual ~ILevelTutorialManager() = default;
    virtual void TriggerTutorial(ILevelTutorialExecutor& executor, LevelTutorialTriggerType trigger) = 0;
    virtual void AdvanceTutorial(ILevelTutorialExecutor& executor, LevelTutorialAdvanceType advance) = 0;
};
