#include "ui/shell/ItemFigure.h"

#include "data/design/DesignRecords.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/RankStars.h"

namespace Tavrin::Omber::GUI {

using Engine::PointerKind;

ItemFigureViewData::ItemFigureViewData(const ItemData& item)
    : IconKey(item.IconKey),
      Rank(item.Rank),
      NameKey("Item/item_name_" + item.Id),
      DescriptionKey("Item/item_description_" + item.Id) {}

void ItemFigure::Fields(Engine::FieldVisitor& v) {
    v("_figure", _figure.image);
    v(Engine::Key("_count").Optional(), _count);
    v(Engine::Key("_stars").Optional(), _stars);
    v("_anchor", _anchor);
    v("_infoDirection", _infoDirection);
}

void ItemFigure::Initialize(ItemInfo& info) { _info = &info; }

void ItemFigure::SetItem(ItemFigureViewData data, int count, bool needRank, bool needCount) {
    _data = std::move(data);
    if (needCount) {
        DisplayCount(count);
    } else if (_count) {
        _count->SetEnabled(false);
    }
    if (_stars) _stars->Show(needRank ? _data.Rank : 0);
}

void ItemFigure::DisplayCount(int count) {
    if (!_count) return;
    _count->SetEnabled(true);
    _count->SetText("X" + std::to_string(count));
}

void ItemFigure::Clear() {
    SetItem({}, 0, false, false);
    _figure.Clear();
}

bool ItemFigure::Handles(PointerKind kind) const {
    return _info && (kind == PointerKind::Down || kind == PointerKind::Up || kind == PointerKind::Enter ||
                     kind == PointerKind::Exit);
}

void ItemFigure::OnPointerEvent(PointerKind kind, Engine::PointerEvent& event) {
    switch (kind) {
        case PointerKind::Down: return ShowInfo();
        case PointerKind::Enter:
            if (event.isPressed) ShowInfo();
            return;
        case PointerKind::Exit:
            if (event.isPressed) _info->EndShow();
            return;
        default: return _info->EndShow();
    }
}

void ItemFigure::ShowInfo() {
    if (!_data.NameKey.empty()) _info->ShowInfo(_data.NameKey, _data.DescriptionKey, *Object().Rect(), _infoDirection);
}

}  // namespace Tavrin::Omber::GUI
