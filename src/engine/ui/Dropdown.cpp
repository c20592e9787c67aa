/*
 * Keeps a chosen index into a list of texts and shows the chosen text in a caption. Opening puts a
 * cover over the root canvas, copies the list into it and makes a button for each option. A click
 * on an option closes the list and sets the index; a click on the cover just closes it. The cover
 * also serves as the open state, and destroying it takes the copies along.
 */
#include "engine/ui/Dropdown.h"

#include "engine/ui/Canvas.h"

namespace Engine {

void Dropdown::Fields(FieldVisitor& v) {
    Selectable::Fields(v);
    v("options", _options);
    v("selected", _selected);
    v(Key("caption").Optional(), _caption);
    v("list", _list);
    v("onChange", _onChange);
}

// The cover hangs below the root canvas, not below this object, so it would stay up if it weren't
// closed here.
void Dropdown::OnDisable() {
    Selectable::OnDisable();
    Close();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    _options = std::move(options);
    Close();
    // Pulls the index into the new range: index 4 with three options left becomes 2, and listeners
    // hear of it. An unchanged index returns early, so Show() must follow for the new text.
    SetSelected(_selected);
    Show();
}

void Dropdown::SetSelected(int index) {
    index = std::clamp(index, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
    if (index == _selected) return;
    _selected = index;
    Show();
    InvokeAll(_onChange, index);
    Changed.Raise(index);
}

void Dropdown::Show() {
    const auto index = static_cast<std::size_t>(_selected);
    if (Label* caption = _caption.Get()) caption->SetText(index < _options.size() ? _options[index] : "");
}

void Dropdown::Open() {
    const Canvas* canvas = GetInParents<Canvas>();
    SceneObject* const list = _list.Get();
    if (IsOpen() || !canvas || !canvas->Root().Object().Rect() || !list || !list->Rect()) return;

    const RectTransform& place = *list->Rect();
    const Vector3 position = place.Position();
    const Vector2 size = place.Size();
    SceneObject* cover = SceneObject::Create("Cover", &canvas->Root().Object());
    cover->SetLayer(Object().Layer());
    cover->Rect()->SetAnchors({0, 0}, {1, 1});
    cover->Rect()->SetOffsets({0, 0}, {0, 0});
    cover->AddComponent<EmptyGraphic>();
    cover->AddComponent<EventTrigger>()->Add(PointerKind::Click, [this](PointerEvent&) { Close(); });
    // Set before the buttons are looked for, so that Close() can remove the cover when there are
    // none.
    _cover = cover;
    SceneObject* shown = Instantiate(list, {.parent = cover, .inactive = true});
    shown->Rect()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    shown->Rect()->SetSizeDelta(size);
    shown->Rect()->SetPosition(position);

    const std::vector<Button*> items = shown->GetAllInChildren<Button>(true);
    if (items.empty()) return Close();
    SceneObject* const sample = &items.front()->Object();
    for (std::size_t i = 0; i < _options.size(); ++i) {
        SceneObject* item = Instantiate(sample, {.parent = sample->Parent()});
        item->SetActive(true);
        if (Label* label = item->GetInChildren<Label>(true)) label->SetText(_options[i]);
        item->Get<Button>()->Clicked.Connect([this, i] {
            // Closed first, so that listeners to the selection find IsOpen() false.
            Close();
            SetSelected(static_cast<int>(i));
        });
    }
    sample->SetActive(false);
    shown->SetActive(true);
}

void Dropdown::Close() {
    if (SceneObject* cover = _cover.Get()) Destroy(cover);
    _cover = nullptr;
}

}  // namespace Engine
