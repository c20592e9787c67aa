#pragma once

#include "battle/view/stage/ILevelPhase.h"
#include "engine/scene/Component.h"
#include "quest/phases/ILevelTutorials.h"

namespace GamePlay {

class LevelManagerView;

// The phase of a level in which the team walks along its road, until something there takes over the scene.
class WalkingManagerView final : public Engine::Component, public ILevelPhase, public ILevelTutorialExecutor {
public:
    bool isInWalkingPhase = true;  // false: it comes to its end

    // Before it is entered; it outlives it.
    void SetLevel(LevelManagerView& level) { _level = &level; }

    void Enter() override;
    Tavrin::Tessel::Routine BeforeProcessCoroutine() override;
    Tavrin::Tessel::Routine ProcessCoroutine() override;
    Dravel::CoroutineExecuter& Executer() override { return _executer; }
    void Skip() override {}
    void Restart() override {}

    // ---- For lessons ----
    void SetActive(bool isActive) override;
    void ShowText(const std::string& localizationKey) override;
    const std::string& GetCurrentLevelId() override;

private:
    ILevelTutorialManager* Lessons() const;
    void TellLessonsOfHalfWay();

    LevelManagerView* _level = nullptr;
    float _lastWalkDistance = 0;
    bool _isTelling = false;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
