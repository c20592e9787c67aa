#include "engine/ui/InputField.h"

#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoints.h"

namespace Engine {
namespace {

constexpr std::string_view kBullet = "\u2022";
constexpr float kCaretWidth = 3, kChosenAlpha = 0.25f;

}  // namespace

void InputField::Fields(FieldVisitor& v) {
    Selectable::Fields(v);
    v("text", _text);
    v("label", _label);
    v(Key("placeholder").Optional(), _placeholder);
    v("manyLines", _manyLines);
    v("password", _password);
    v("limit", _limit);
    v("onChange", _onChange);
    v("onEndEdit", _onEndEdit);
}

void InputField::OnCreate() {
    if (_label && !_label->Object().Rect()) _label = nullptr;
    if (Label* label = _label.Get()) Use(*label, _manyLines, false);
}

void InputField::Use(Label& label, bool manyLines, bool returnEnds) {
    _label = &label;
    _manyLines = manyLines;
    _returnEnds = returnEnds;
    // What a player writes is never read for tags.
    label.Change([&](TextSettings& settings) {
        settings.rich = false;
        settings.wrap = manyLines;
    });
    Show();
}

void InputField::OnDisable() {
    Selectable::OnDisable();
    End();
}

// ---- The text ------------------------------------------------------------------------------------------------------

void InputField::SetText(std::string text) {
    if (text == _text) return;
    // The caret keeps its distance from the end: behind what was typed, also when a handler takes that back.
    const std::size_t behind = _text.size() - std::min(_caret, _text.size());
    _text = std::move(text);
    _isChosen = false;
    _caret = _text.size() - std::min(behind, _text.size());
    while (_caret < _text.size() && (_text[_caret] & 0xC0) == 0x80) ++_caret;
    Show();
    InvokeAll(_onChange, _text);
    Changed.Raise(_text);
}

void InputField::Show() {
    if (Label* label = _label.Get()) {
        std::string shown = _text;
        if (_password) {
            shown.clear();
            for (TextElements left(_text); !left.Ended(); left.Next()) shown += kBullet;
        }
        label->SetText(std::move(shown));
    }
    if (Graphic* placeholder = _placeholder.Get()) placeholder->SetEnabled(_text.empty());
    if (_isEditing) PlaceCaret();
}

std::size_t InputField::Before(std::size_t offset) const {
    std::size_t begin = 0;
    for (TextElements left(std::string_view(_text).substr(0, offset)); !left.Ended();) {
        const std::size_t size = left.Next().size();
        if (left.Ended()) break;
        begin += size;
    }
    return begin;
}

std::size_t InputField::After(std::size_t offset) const {
    TextElements left(std::string_view(_text).substr(offset));
    return left.Ended() ? offset : offset + left.Next().size();
}

void InputField::Insert(std::string_view typed) {
    const std::string before = _isChosen ? "" : _text.substr(0, _caret), behind = _text.substr(_caret);
    std::string added;
    std::size_t room = SIZE_MAX;
    if (_limit > 0) {
        const std::size_t used = CountCodePoints(before) + CountCodePoints(behind),
                          limit = static_cast<std::size_t>(_limit);
        room = limit > used ? limit - used : 0;
    }
    for (std::size_t i = 0; i < typed.size();) {
        const char32_t c = NextCodePoint(typed, i);
        const bool isLine = c == U'\n' && _manyLines;
        if ((c < 32 && !isLine) || c == 127) continue;
        if (room-- == 0) break;
        AppendCodePoint(added, c);
    }
    if (added.empty()) return;
    if (std::exchange(_isChosen, false)) PlaceCaret();
    SetText(before + added + behind);
}

void InputField::Erase(std::size_t from, std::size_t to) {
    if (from == to) return;
    _caret = to;
    SetText(_text.substr(0, from) + _text.substr(to));
}

// ---- The edit ------------------------------------------------------------------------------------------------------

void InputField::Begin() {
    if (_isEditing || !IsActiveAndEnabled()) return;
    Input& input = Part<Input>();
    input.Select(&Object());
    input.SetTextInput(this);
    _isEditing = true;
    _wasCancelled = _isChosen = false;
    _before = _text;
    _caret = _text.size();
    PlaceCaret();
}

void InputField::End() {
    if (!_isEditing) return;
    _isEditing = false;
    Input& input = Part<Input>();
    if (input.TextInput() == this) input.SetTextInput(nullptr);
    if (Graphic* mark = _caretMark.Get()) Destroy(&mark->Object());
    Shift(0);
    if (IsDying()) return;
    InvokeAll(_onEndEdit, _text);
    EndEdit.Raise(_text);
}

// The next of those that stand in the same window, the first after the last.
void InputField::EditNext() {
    if (!Object().Parent()) return;
    std::vector<InputField*> fields = Object().Parent()->GetAllInChildren<InputField>();
    std::erase_if(fields, [this](const InputField* field) { return field != this && !field->IsInteractable(); });
    const std::size_t own = static_cast<std::size_t>(std::ranges::find(fields, this) - fields.begin());
    fields[(own + 1) % fields.size()]->Begin();
}

void InputField::OnPointerClick(PointerEvent& event) {
    if (!IsInteractable()) return;
    Begin();
    const Label* label = _label.Get();
    if (!label || !_isEditing) return;
    if (const auto point = PointOnRect(label->Rect(), event.position, event.camera.Get())) {
        _caret = OffsetAt(*point);
        _isChosen = false;
        PlaceCaret();
    }
}

void InputField::OnType(const std::string& text) {
    if (_isEditing) Insert(text);
}

void InputField::OnKey(InputKey key) {
    if (!_isEditing) return;
    switch (key) {
        case InputKey::Back:
            _wasCancelled = true;
            SetText(_before);
            End();
            return;
        case InputKey::Return:
            if (_manyLines && !_returnEnds) return Insert("\n");
            End();
            return;
        case InputKey::Backspace: return Erase(_isChosen ? 0 : Before(_caret), _caret);
        case InputKey::Delete: return Erase(_isChosen ? 0 : _caret, After(_caret));
        case InputKey::Left: _caret = _isChosen ? 0 : Before(_caret); break;
        case InputKey::Right: _caret = After(_caret); break;
        case InputKey::Home: _caret = 0; break;
        case InputKey::End:
        case InputKey::All: _caret = _text.size(); break;
        case InputKey::Next: return EditNext();
    }
    _isChosen = key == InputKey::All && !_text.empty();
    PlaceCaret();
}

// ---- The caret -----------------------------------------------------------------------------------------------------

std::size_t InputField::ShownLength(std::size_t length) const {
    if (!_password) return length;
    std::size_t elements = 0;
    for (TextElements left(std::string_view(_text).substr(0, length)); !left.Ended(); left.Next()) ++elements;
    return elements * kBullet.size();
}

void InputField::PlaceCaret() {
    Label* label = _label.Get();
    if (!label) return;
    if (!_caretMark) {
        SceneObject* object = SceneObject::Create("Caret", &label->Object());
        _caretMark = object->AddComponent<Graphic>();
        _caretMark->SetCatchesPointer(false);
    }
    // The caret grows over all that is chosen.
    const Rect area = label->Rect().Rect();
    const Label::Caret at = label->CaretAt(ShownLength(_caret)), first = _isChosen ? label->CaretAt(0) : at;
    const bool isBlock = _isChosen && _manyLines;
    const Vector2 low{isBlock ? area.x : first.foot.x, at.foot.y};
    const Vector2 high{isBlock ? area.x + area.width : at.foot.x, first.foot.y + first.height};
    RectTransform& rect = _caretMark->Rect();
    rect.SetSizeDelta({std::max(kCaretWidth, high.x - low.x), high.y - low.y});
    rect.SetLocalPosition(Vector3((low + high) / 2));
    Engine::Color color = label->Color();
    if (_isChosen) color.a *= kChosenAlpha;
    _caretMark->SetColor(color);

    // A text longer than the label moves so far that the caret is seen, and never further than to its end.
    const Vector2 end = label->CaretAt(ShownLength(_text.size())).foot;
    const float before = _manyLines ? area.Max().y - at.foot.y - at.height : at.foot.x - area.x;
    const float beyond = _manyLines ? area.y - at.foot.y : at.foot.x - area.Max().x;
    const float most = _manyLines ? area.y - end.y : end.x - area.Max().x;
    Shift(std::max(0.0f, std::min({before, most, std::max(_shift, beyond)})));
}

void InputField::Shift(float shift) {
    Label* const label = _label.Get();
    if (!label || shift == _shift) return;
    const float by = shift - std::exchange(_shift, shift);
    label->Rect().SetAnchoredPosition(label->Rect().AnchoredPosition() +
                                      (_manyLines ? Vector2{0, by} : Vector2{-by, 0}));
}

std::size_t InputField::OffsetAt(Vector2 point) const {
    const std::size_t shown = _label->OffsetAt(point);
    if (!_password) return std::min(shown, _text.size());
    std::size_t offset = 0;
    for (std::size_t i = 0; i < shown / kBullet.size(); ++i) offset = After(offset);
    return offset;
}

void InputField::OnUpdate() {
    Graphic* mark = _caretMark.Get();
    if (!_isEditing || !mark) return;
    mark->SetEnabled(_isChosen || std::fmod(Clock().RealTime(), 1.0) < 0.6);
    const Canvas* const canvas = Object().GetInParents<Canvas>();
    const Matrix toScreen = WorldToScreen(canvas && !canvas->IsOnScreen() ? canvas->Camera() : nullptr);
    Part<Input>().CaretMoved.Raise(toScreen.Point(mark->Rect().WorldCorners()[0]).XY());
}

}  // namespace Engine
