#include "metagame/heroes/ItemSelectPanel.h"

#include "data/design/AssetNameRule.h"
#include "engine/ui/Label.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/ItemPopup.h"
#include "ui/shell/RankStars.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

// ---- A card --------------------------------------------------------------------------------------------------------

void HeroItemView::Fields(Engine::FieldVisitor& v) {
    v("_itemImage", _itemImage.image);
    v("_quantityText", _quantityText);
    v("_stars", _stars);
    v("_smashRoot", _smashRoot);
}

Routine HeroItemView::LoadItemSprite(std::string key, Dunmore::IAssetSession& assetSession) {
    Routine load =
        _itemImage.Load(assetSession, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(key));
    ShowQuantity();  // the picture may be there already
    return ShowAfter(std::move(load));
}

Routine HeroItemView::ShowAfter(Routine load) {
    co_yield std::move(load);
    if (IsPresent()) ShowQuantity();
}

void HeroItemView::ShowQuantity() { _quantityText->SetText(_itemImage.image->IsEnabled() ? _quantityStr : ""); }

void HeroItemView::SetItemQuantity(int quantity) {
    static constexpr int kMost = 999;
    _quantityStr = quantity > kMost ? std::to_string(kMost) + "+" : "x" + std::to_string(quantity);
    _quantityText->SetText("");
}

void HeroItemView::SetItemRank(int rank) { _stars->Show(rank); }
void HeroItemView::SetSmashMode(bool isOn) { _smashRoot->SetActive(isOn); }

// ---- All of them ---------------------------------------------------------------------------------------------------

void ItemSelectPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_item", _items.sample);
    v("_layoutParent", _layoutParent);
    v("_nothing", _nothing);
    v("_sellButton", _sellButton);
    v("_sellActive", _sellActive);
    v("_sellInactive", _sellInactive);
    v("_itemPopup", _itemPopup);
    v("_sellItemPopup", _sellItemPopup);
}

void ItemSelectPanel::Initialize(const PageServices& services) {
    PagePart::Initialize(services);
    _sellButton->Clicked.Connect(Owned(), [this] { OnClickSmashButton.Raise(); });
}

Routine ItemSelectPanel::Enter(std::string tag) { return UIPanelExtensions::PlayEnter(this, tag); }
Routine ItemSelectPanel::Leave(std::string tag) { return UIPanelExtensions::PlayLeave(this, tag); }

void ItemSelectPanel::UpdateItemSelectPanel(const std::vector<ItemViewData>& items) {
    _nothing->SetActive(items.empty());
    ShowSellButton();
    _loadExecutor.Clear();
    SyncRows(
        *_layoutParent, _items, items,
        [this](HeroItemView& card, const ItemViewData& item) {
            card.SetItemQuantity(item.ItemCount);
            card.SetItemRank(item.ItemRank);
            card.SetSmashMode(_isSmashMode);
            _loadExecutor.Add(card.LoadItemSprite(item.IconKey, Services().assets));
        },
        [this](const ItemViewData& item) { ClickItem(item.ItemKey); });
}

void ItemSelectPanel::ClickItem(const std::string& itemKey) {
    Services().audio.PlayGameAudio(_isSmashMode ? "item_sell_select" : "item_select");
    OnClickItem.Raise(itemKey);
}

void ItemSelectPanel::SetDisplayMode(bool isSmashMode) {
    _isSmashMode = isSmashMode;
    Services().audio.PlayGameAudio(isSmashMode ? "item_sell" : "item_sell_cancel");
    _sellActive->SetActive(isSmashMode);
    _sellInactive->SetActive(!isSmashMode);
    ShowSellButton();
    for (const auto& card : _items.rows) card->SetSmashMode(isSmashMode);
}

// Once all is sold, the way out of selling stays.
void ItemSelectPanel::ShowSellButton() { _sellButton->SetInteractable(_isSmashMode || !_nothing->IsActiveSelf()); }

Routine ItemSelectPanel::ShowItemPopup(ItemViewData item) {
    return _itemPopup->Show(item.ItemNameTermKey, item.ItemDescriptionTermKey, item.IconKey, item.ItemRank);
}

Tessel::MonadPtr<bool> ItemSelectPanel::ShowSellItemPopup(AmountPopup::Offer offer, AmountPopup::Send send) {
    return _sellItemPopup->Run(std::move(offer), std::move(send));
}

}  // namespace Tavrin::Omber::GUI
