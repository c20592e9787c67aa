#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"

namespace Engine {

// A text that the player writes. A tap begins the edit; Return, Escape or a press elsewhere ends it.
class InputField : public Selectable, public IPointerClickHandler, public ISelectionHandler, public ITextInput {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;
    void OnEnable() override { Show(); }
    void OnDisable() override;
    void OnFieldsChanged() override { Show(); }
    void OnRectChanged() override {
        if (_isEditing) PlaceCaret();
    }
    void OnUpdate() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnDeselected() override { End(); }
    void OnType(const std::string& text) override;
    void OnKey(InputKey key) override;

    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    // What shows the text. With `returnEnds`, Return ends the edit of many lines too, instead of beginning a new one.
    void Use(Label& label, bool manyLines, bool returnEnds);

    void Begin();
    void End();
    // The last edit was given up, and the text is again what it was.
    bool WasCancelled() const { return _wasCancelled; }

    // Also by code, but never for an equal text: a handler that rewrites the text is called once more.
    Signal<const std::string&> Changed;
    Signal<const std::string&> EndEdit;

private:
    void Show();
    void EditNext();
    void Insert(std::string_view typed);
    void Erase(std::size_t from, std::size_t to);
    std::size_t Before(std::size_t offset) const;
    std::size_t After(std::size_t offset) const;
    // What the label shows for the first `length` bytes of the text.
    std::size_t ShownLength(std::size_t length) const;
    std::size_t OffsetAt(Vector2 point) const;  // in the label's space
    void PlaceCaret();
    void Shift(float shift);

    std::string _text;
    std::vector<BoundCall> _onChange, _onEndEdit;
    Ref<Label> _label;
    Ref<Graphic> _placeholder;
    bool _manyLines = false, _password = false;
    int _limit = 0;  // characters; 0: none

    bool _returnEnds = false;
    bool _isEditing = false, _wasCancelled = false;
    std::string _before;     // the edit
    std::size_t _caret = 0;  // a byte offset
    bool _isChosen = false;  // the whole text: what is typed replaces it
    Ref<Graphic> _caretMark;
    float _shift = 0;  // by which a long line is moved, and many lines are raised, so that the caret is seen
};

}  // namespace Engine
