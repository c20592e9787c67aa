#pragma once

#include "async/executors/Routine.h"
#include "engine/anim/Clip.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace GamePlay {

// Says at a battle's beginning which one of how many it is: "2/3".
class BattleTip final : public Engine::Component {
public:
    // Waits until the camera has come to rest, and ends when the tip has gone.
    Tavrin::Tessel::Routine StartBattleTip(int currentBattleIndex, int totalBattleCount);
    // Poses it as it is at this time of its clip, and answers whether that was the end.
    bool Sample(float time);

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

private:
    Engine::AssetRef<Engine::Clip> _animClip;
    Engine::Ref<Engine::SceneObject> _animatedObject;
    Engine::Ref<Engine::Label> battleTipText;
};

}  // namespace GamePlay
