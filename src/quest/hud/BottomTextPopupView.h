#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
class SimpleAnimation;
}  // namespace Engine

namespace Tavrin::Omber::QuestGUI {

// Tells a short text for a while.
class IBottomTextPopupView {
public:
    // Until it is gone again. While one is shown, the new text takes its place, and its time begins anew.
    virtual Tessel::Routine Show(std::string text) = 0;
    virtual void Close() = 0;

protected:
    ~IBottomTextPopupView() = default;
};

class BottomTextPopupView final : public Engine::Component, public IBottomTextPopupView {
public:
    Tessel::Routine Show(std::string text) override;
    void Close() override { _displayTime = kSeconds; }

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

private:
    static constexpr float kSeconds = 5;

    Tessel::Routine CountDown();

    Engine::Ref<Engine::SceneObject> _panel;
    Engine::Ref<Engine::Label> _meshText;
    Engine::Ref<Engine::SimpleAnimation> _animator;
    float _displayTime = 0;
    bool _isShown = false;
};

}  // namespace Tavrin::Omber::QuestGUI
