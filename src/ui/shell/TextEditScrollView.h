#pragma once

#include <memory>
#include <string>

#include "engine/ui/ScrollView.h"

namespace Engine {
struct TouchKeyboard;
}

// A text that scrolls, and that a touch lets the player write on the device's own keyboard.
class TextEditScrollView : public Engine::ScrollView, public Engine::IPointerClickHandler {
public:
    // Whether it was accepted, and the text.
    Engine::Signal<bool, const std::string&> OnEditingFinished;
    Engine::Signal<> OnKeyboardGoingToPopup;

    void OnUpdate() override;
    void OnPointerClick(Engine::PointerEvent& event) override;

    void SetKeyboardDefaultText(std::string text) { _defaultText = std::move(text); }
    void SetMultiLineEnabled(bool enabled) { _multilineEnabled = enabled; }
    void EnableKeyboardPopup() { _enableKeyboardPopup = true; }
    void DisableKeyboardPopup() { _enableKeyboardPopup = false; }
    bool WillKeyboardPopup() const { return _enableKeyboardPopup; }

private:
    std::shared_ptr<Engine::TouchKeyboard> _touchKeyboard;
    std::string _defaultText;
    bool _multilineEnabled = true;
    bool _isGoingToResetKeyboardText = false;
    bool _enableKeyboardPopup = true;
};
