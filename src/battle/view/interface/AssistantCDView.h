#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace GamePlay {

// The turns until an assistant is ready, in a circle that bounces whenever they change.
class AssistantCDView : public Engine::Component {
public:
    // Below 1 it is hidden.
    void SetCD(int cd);
    int CurrentCD() const { return _currentCD; }

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    Tavrin::Tessel::Routine Bounce();

    Engine::Ref<Engine::Label> _cdText;
    Engine::Ref<Engine::SceneObject> _circlePart;
    Engine::Curve _circleScaleCurve;
    int _currentCD = 0;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
