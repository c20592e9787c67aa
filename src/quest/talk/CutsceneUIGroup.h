#pragma once

#include "battle/view/interface/CustomUIController.h"

namespace Engine {
class Button;
}
namespace Tavrin::Omber::Common::GUIUtility {
class PointerButton;
}
class DialogMaid;

namespace GamePlay {

// What a cutscene has on the screen: the box in which people speak, which a tap anywhere leads on, and the way past it.
class CutsceneUIGroup final : public Engine::Component, public IUIGroup {
public:
    bool IsFor(const ILevelPhase& phase) const override;
    void SetVisible(bool visible) override { Object().SetActive(visible); }
    void SetFunctional(bool isWorking) override;

    // The way past it.
    Engine::Button& SkipButton() const { return *_skipButton; }

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<DialogMaid> _dialog;
    Engine::Ref<Tavrin::Omber::Common::GUIUtility::PointerButton> _screenButton;
    Engine::Ref<Engine::Button> _skipButton;
    Engine::Connections _taps;
};

}  // namespace GamePlay
