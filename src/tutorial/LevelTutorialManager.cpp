#include "tutorial/LevelTutorialManager.h"

#include <utility>

#include "tutorial/TutorialFlagDataStore.h"
#include "ui/common/IBackButtonRegister.h"

namespace Tavrin::Omber::Tutorial::Level {

namespace {

constexpr LevelTutorialData kTutorials[] = {
    {.Id = "FirstIdleWalking", .IsCheckingTutorialTriggered = true, .TextLocalizationKey = "Tutorial/step3-1"},
    {.Id = "IdleWalkingExpo", .CheckingLevelId = "expo_001_u03", .TextLocalizationKey = "Tutorial/step3-1"},
};

}  // namespace

LevelTutorialManager::LevelTutorialManager(std::shared_ptr<ITutorialFlagDataStore> flagDataStore,
                                           Common::IBackButtonRegister& backButtonRegister)
    : _flagDataStore(std::move(flagDataStore)), _backButtonRegister(backButtonRegister) {}

std::string LevelTutorialManager::GetTutorialPlayerPrefsFlag(std::string_view tutorialId) {
    return "LevelTutorialTriggered_" + std::string(tutorialId);
}

// Of several that begin at once, the last one goes on.
void LevelTutorialManager::TriggerTutorial(ILevelTutorialExecutor& executor, LevelTutorialTriggerType trigger) {
    for (const LevelTutorialData& tutorial : kTutorials) {
        const bool isOver = tutorial.IsCheckingTutorialTriggered &&
                            _flagDataStore->IsTutorialCompleted(GetTutorialPlayerPrefsFlag(tutorial.Id));
        const bool isHere =
            tutorial.CheckingLevelId.empty() || tutorial.CheckingLevelId == executor.GetCurrentLevelId();
        if (isOver || !isHere || tutorial.Trigger != trigger) continue;
        _backButtonRegister.Lock();
        if (!tutorial.TextLocalizationKey.empty()) executor.ShowText(std::string(tutorial.TextLocalizationKey));
        _current = &tutorial;
    }
}

void LevelTutorialManager::AdvanceTutorial(ILevelTutorialExecutor& executor, LevelTutorialAdvanceType advanceType) {
    if (!_current || _current->Advance != advanceType) return;
    const LevelTutorialData& ended = *std::exchange(_current, nullptr);
    executor.SetActive(false);
    _backButtonRegister.Unlock();
    if (ended.IsCheckingTutorialTriggered) {
        _flagDataStore->SetTutorialFlag(GetTutorialPlayerPrefsFlag(ended.Id), true);
    }
}

}  // namespace Tavrin::Omber::Tutorial::Level
