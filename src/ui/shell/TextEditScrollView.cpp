#include "ui/shell/TextEditScrollView.h"

#include "engine/ui/TextEditor.h"

TextEditScrollView::TextEditScrollView() = default;
TextEditScrollView::~TextEditScrollView() = default;

void TextEditScrollView::OnPointerClick(Engine::PointerEvent& event) {
    if (event.isDragging || !_enableKeyboardPopup) return;
    OnKeyboardGoingToPopup.Raise();
    _editor = std::make_unique<Engine::TextEditor>(_defaultText, _multilineEnabled);
}

void TextEditScrollView::OnUpdate() {
    if (!_editor || !_editor->IsDone()) return;
    const auto editor = std::exchange(_editor, nullptr);
    OnEditingFinished.Raise(!editor->WasCancelled(), editor->Text());
}
