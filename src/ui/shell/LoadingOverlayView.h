#pragma once

#include "engine/scene/Component.h"
#include "ui/shell/ILoadingOverlayView.h"

namespace Engine {
class Animator;
}

namespace Tavrin::Omber::GUI {

class LoadingOverlayView : public Engine::Component, public ILoadingOverlayView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Show() override;
    void Hide() override;

private:
    Engine::Ref<Engine::SceneObject> _gameObject;
    Engine::Ref<Engine::Animator> _animator;  // its parameter "IsShow" is on while it is shown
};

}  // namespace Tavrin::Omber::GUI
