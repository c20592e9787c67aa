#pragma once

#include "battle/view/stage/BattlerDisplay.h"
#include "engine/scene/Component.h"

namespace Engine {
class GraphOwner;
}

namespace GamePlay {

// The effect of a buff, which a state machine on its object plays. The machine hears of new levels by the variable
// "LevelUp", and of the end by "Destroy".
class BuffViewWithFSM : public Engine::Component, public IBuffSequence {
public:
    int CountDown = 0, Level = 0, Duration = 0, UserDefineVariable = 0;

    void OnInit(const BattleModel::BuffForView& buff) override;
    void OnBuffUpdate(const BattleModel::BuffForView& buff) override;
    void OnRemove() override;
    void Clear() override;

    void OnCreate() override;

private:
    Engine::GraphOwner* Owner() const;
    void Copy(const BattleModel::BuffForView& buff);
};

// Tells a machine on its object to end when it is switched off.
class FSMActivater : public Engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace GamePlay
