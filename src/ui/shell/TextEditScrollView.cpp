#include "ui/shell/TextEditScrollView.h"

#include "engine/core/Log.h"
#include "engine/core/TouchKeyboard.h"

void TextEditScrollView::OnPointerClick(Engine::PointerEvent& event) {
    if (event.isDragging) return;
    auto& keyboards = Part<Engine::TouchKeyboards>();
    if (!keyboards.AreSupported()) {
        Engine::Log::Warning("You may use Editor mode to execute it, this component is not supported.");
        Engine::Log::Warning("Please execute it on iOS/Android devices.");
        return;
    }
    OnKeyboardGoingToPopup();
    if (!_enableKeyboardPopup) return;
    _touchKeyboard = keyboards.Open(_defaultText, _multilineEnabled);
    _isGoingToResetKeyboardText = true;
}

void TextEditScrollView::OnUpdate() {
    if (!_enableKeyboardPopup || !_touchKeyboard) return;
    // Some devices lose the text of a single line as they open.
    if (_isGoingToResetKeyboardText && !_touchKeyboard->isMultiline && _touchKeyboard->text.empty()) {
        _touchKeyboard->text = _defaultText;
        _isGoingToResetKeyboardText = false;
    }
    if (!_touchKeyboard->isDone) return;
    const auto keyboard = std::exchange(_touchKeyboard, nullptr);
    OnEditingFinished(!keyboard->wasCancelled, keyboard->text);
}
