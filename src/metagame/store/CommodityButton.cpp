#include "metagame/store/CommodityButton.h"

#include "data/design/AssetNameRule.h"
#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/shell/RankStars.h"

namespace Tavrin::Omber::GUI {

namespace {

constexpr Engine::Color kInStock{1, 1, 1, 1}, kSoldOut{0.4f, 0.4f, 0.4f, 0.8f};

}  // namespace

void CommodityButton::Fields(Engine::FieldVisitor& v) {
    using Engine::Key;
    v("button", button);
    v(Key("coinIcon").Optional(), coinIcon);
    v(Key("ringIcon").Optional(), ringIcon);
    v(Key("gemIcon").Optional(), gemIcon);
    v("_itemImage", _itemImage.image);
    v(Key("_currencyImage").Optional(), _currencyImage);
    v("_priceText", _priceText);
    v("_countText", _countText);
    v(Key("_rank").Optional(), _rank);
    v("_soldOut", _soldOut);
}

void CommodityButton::Reset() {
    _itemImage.Clear();
    Object().SetActive(false);
}

void CommodityButton::SetCurrency(StoreCurrency currency) {
    if (!_currencyImage) return;
    switch (currency) {
        case StoreCurrency::Coin: return _currencyImage->SetSprite(coinIcon);
        case StoreCurrency::Ring: return _currencyImage->SetSprite(ringIcon);
        case StoreCurrency::Gem: return _currencyImage->SetSprite(gemIcon);
        default: return;
    }
}

void CommodityButton::SetPrice(int price) { _priceText->SetText(std::to_string(price)); }
void CommodityButton::SetCount(int count) { _countText->SetText("x" + std::to_string(count)); }

void CommodityButton::SetRank(int rank) {
    if (!_rank) return;
    if (!_rank->Has(rank)) Engine::Log::Error("Rank is out of _rankIcons bound.");
    _rank->Show(rank);
}

void CommodityButton::LoadItemImage(Dunmore::IAssetSession& assetSession, const std::string& iconKey) {
    _itemImage.Show(assetSession, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(iconKey));
}

void CommodityButton::SetLight(const Engine::Color& light) {
    _itemImage.image->SetColor(light);
    if (!_rank) return;
    for (Engine::Image* const star : _rank->Object().GetAllInChildren<Engine::Image>(true)) star->SetColor(light);
}

void CommodityButton::SetInStock(bool isInStock) {
    SetLight(isInStock ? kInStock : kSoldOut);
    button->SetInteractable(isInStock);
    _soldOut->SetActive(!isInStock);
}

std::string CommodityButton::Count() const { return _countText->Text(); }
Engine::AssetRef<Engine::Sprite> CommodityButton::ItemSprite() const { return _itemImage.image->Sprite(); }

}  // namespace Tavrin::Omber::GUI
