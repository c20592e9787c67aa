#pragma once

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// The label of a category of chapters. The chosen one is larger, and between two wings.
class MainPageButton final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // Both end when the label has come to rest.
    Tessel::Routine OnSelect();
    Tessel::Routine OnDeselect();

private:
    void Show(bool isSelected);
    Tessel::Routine Enlarge(bool isLarge);

    Engine::Ref<Engine::SceneObject> _selectedBase, _leftWing, _rightWing, _underline, _fx;
    Engine::Ref<Engine::Label> _text;
    Engine::Ref<Engine::Animator> _animator;
};

}  // namespace Tavrin::Omber::GUI
