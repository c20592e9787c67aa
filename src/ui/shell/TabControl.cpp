#include "ui/shell/TabControl.h"

void TabElement::Fields(Engine::FieldVisitor& v) {
    v("_selected", _selected);
    v("_normal", _normal);
}

void TabElement::Show(bool isSelected) {
    _selected->SetActive(isSelected);
    _normal->SetActive(!isSelected);
}

void TabControl::Initialize() {
    for (int i = 0; i < static_cast<int>(_elements.size()); ++i) {
        TabElement& element = *_elements[static_cast<std::size_t>(i)];
        element.Deselect();
        element.OnClicked.Connect(Owned(), [this, i] { OnSelected.Raise(i); });
    }
}

void TabControl::Select(int idx) {
    if (_current) _current->Deselect();
    _current = nullptr;
    if (idx < 0 || idx >= static_cast<int>(_elements.size())) return;
    _current = _elements[static_cast<std::size_t>(idx)];
    _current->Select();
}
