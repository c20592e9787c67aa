#pragma once

#include <memory>
#include <string>

#include "engine/ui/ScrollView.h"

namespace Engine {
class TextEditor;
}

// A text that scrolls, and that a touch lets the player write in the device's own way.
class TextEditScrollView : public Engine::ScrollView, public Engine::IPointerClickHandler {
public:
    TextEditScrollView();
    ~TextEditScrollView() override;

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
    std::unique_ptr<Engine::TextEditor> _editor;  // while the player writes
    std::string _defaultText;
    bool _multilineEnabled = true;
    bool _enableKeyboardPopup = true;
};
