#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Engine {

// One of several texts, chosen from a list that opens at a click. The list is an inactive object somewhere below; its
// first button, with a label, is copied for each option.
class Dropdown : public Selectable, public IPointerClickHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Show(); }
    void OnDisable() override;
    void OnFieldsChanged() override { Show(); }
    void OnPointerClick(PointerEvent&) override {
        if (IsInteractable()) Open();
    }

    void SetOptions(std::vector<std::string> options);
    void SetList(SceneObject* list) { _list = list; }
    int Selected() const { return _selected; }
    void SetSelected(int index);

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(_cover); }

    Signal<int> Changed;

private:
    void Show();

    std::vector<std::string> _options;
    std::vector<BoundCall> _onChange;
    int _selected = 0;
    Ref<Label> _caption;
    Ref<SceneObject> _list;
    // While it is open: lies over the whole canvas, holds a copy of the list, and closes at a press beside it.
    Ref<SceneObject> _cover;
};

}  // namespace Engine
