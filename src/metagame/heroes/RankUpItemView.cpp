#include "metagame/heroes/RankUpItemView.h"

#include "data/design/AssetNameRule.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "metagame/heroes/HeroRankUpViewData.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI {

void RankUpItemView::Fields(Engine::FieldVisitor& v) {
    v("_backgroundImage", _backgroundImage);
    v("_itemCountText", _itemCountText);
    v("_itemFigure", _itemFigure);
}

void RankUpItemView::Initialize(ItemInfo& itemInfo) { _itemFigure->Initialize(itemInfo); }
void RankUpItemView::SetBackground(Engine::AssetRef<Engine::Sprite> sprite) {
    _backgroundImage->SetSprite(std::move(sprite));
}

void RankUpItemView::SetItem(Dunmore::IAssetSession& session, const RankUpItemViewData& item) {
    ItemFigureViewData figure;
    figure.IconKey = item.IconKey;
    figure.NameKey = item.ItemNameKey;
    figure.DescriptionKey = item.ItemDescriptionKey;
    _itemFigure->SetItem(std::move(figure), 0, false, false);
    _itemFigure->ShowImage(session, BrenvaleAssetType::ItemIconMid,
                           AssetNameRule::ItemIconKeyToMidIconKey(item.IconKey));
    SetItemCount(item.OwnedCount, item.RequiredCount);
}

void RankUpItemView::SetItemCount(int owned, int required) {
    static constexpr Engine::Color kShort(236 / 255.0f, 94 / 255.0f, 69 / 255.0f, 1),
        kEnough(205 / 255.0f, 205 / 255.0f, 160 / 255.0f, 1);
    _itemCountText->SetText(std::to_string(owned) + "/" + std::to_string(required));
    _itemCountText->SetColor(owned < required ? kShort : kEnough);
}

void RankUpItemView::ShowAsEmpty() {
    _itemFigure->Clear();
    _itemCountText->SetText("");
}

}  // namespace Tavrin::Omber::GUI
