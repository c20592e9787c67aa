#include "ui/shell/LongList.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::GUI {

void LongList::Fields(Engine::FieldVisitor& v) {
    v("_scroll", _scroll);
    v("_row", _row);
    v("_spacing", _spacing);
    v("_paddingTop", _paddingTop);
    v("_paddingBottom", _paddingBottom);
}

void LongList::OnCreate() {
    _scroll->Changed.Connect(Owned(), [this](Engine::Vector2) { Fit(); });
}

float LongList::Step() const { return _row->Height() + _spacing; }

void LongList::Show(std::size_t count, Bind bind, Click click) {
    _count = count;
    _bind = std::move(bind);
    _click = std::move(click);
    for (Row& row : _rows) row.isBound = false;
    Engine::RectTransform& content = *_scroll->Content();
    const float rows = count > 0 ? static_cast<float>(count) * Step() - _spacing : 0;
    content.SetSize(1, _paddingTop + rows + _paddingBottom);
    const float hidden = std::max(0.0f, content.Height() - _scroll->Viewport()->Height());
    if (content.AnchoredPosition().y > hidden) content.SetAnchoredPosition({content.AnchoredPosition().x, hidden});
    Fit();
}

void LongList::JumpToTop() {
    _scroll->Stop();
    _scroll->SetVerticalPosition(1);
}

// Each place in the list has its row, by turns, so that a row stays what it is for as long as it is in view.
void LongList::Fit() {
    if (!_bind) return;
    const float step = Step(), above = _scroll->Content()->AnchoredPosition().y - _paddingTop;
    const auto inView = static_cast<std::size_t>(std::ceil(_scroll->Viewport()->Height() / step)) + 1;
    if (_rows.size() < inView) {
        _rows.resize(inView);
        for (Row& row : _rows) row.isBound = false;
    }
    const std::size_t turns = _rows.size();
    const std::size_t first =
        std::min(static_cast<std::size_t>(std::max(0.0f, above / step)), _count > turns ? _count - turns : 0);
    for (std::size_t index = first; index < first + turns; ++index) {
        Row& row = _rows[index % turns];
        if (row.isBound && row.index == index) continue;
        row.isBound = true;
        row.index = index;
        if (index >= _count) {
            if (row.object) row.object->SetActive(false);
            continue;
        }
        if (!row.object) row.object = MakeRow(index % turns);
        Engine::RectTransform& place = *row.object->Rect();
        place.SetAnchoredPosition({place.AnchoredPosition().x, -_paddingTop - static_cast<float>(index) * step});
        _bind(*row.object, index);
        row.object->SetActive(true);
    }
}

Engine::SceneObject* LongList::MakeRow(std::size_t place) {
    Engine::SceneObject* const row =
        Engine::Instantiate(&_row->Object(), {.parent = &_scroll->Content()->Object(), .inactive = true});
    if (auto* const button = row->Get<Engine::Button>()) {
        button->Clicked.Connect(Owned(), [this, place] {
            const Click click = _click;  // it may show another list
            if (click) click(_rows[place].index);
        });
    }
    return row;
}

}  // namespace Tavrin::Omber::GUI
