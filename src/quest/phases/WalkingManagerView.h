#pragma once

#include "battle/view/stage/ILevelPhase.h"
#include "engine/scene/Component.h"
#include "quest/phases/ILevelTutorials.h"

namespace GamePlay {

// The phase of a level in which the team walks along its road, until something there takes over the scene.
class WalkingManagerView final : public Engine::Component, public ILevelPhase, public ILevelTutorialExecutor {
public:
    bool isInWalkingPhase = true;  // false: it comes to its end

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
    void TellLessonsOfHalfWay();

    float _lastWalkDistance = 0;
    bool _isTelling = false;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
