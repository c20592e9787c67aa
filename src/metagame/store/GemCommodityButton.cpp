#include "metagame/store/GemCommodityButton.h"

#include "data/design/AssetNameRule.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Engine::Key;

namespace {

constexpr const char *NAME_PREFIX = "Metagame/", *LIMITED_NAME_SUFFIX = "_first";
constexpr float kNameMargin = 20, kPriceMargin = 42;

}  // namespace

void GemCommodityButton::Fields(Engine::FieldVisitor& v) {
    v("button", button);
    v("_itemImage", _itemImage.image);
    v("_itemName", _itemName);
    v("_itemNameText", _itemNameText);
    v("_priceText", _priceText);
    v("_limitedOffer", _limitedOffer);
    v(Key("_leftDayGo").Optional(), _leftDayGo);
    v(Key("_leftDays").Optional(), _leftDays);
    v(Key("_itemFrameL").Optional(), _itemFrame.left);
    v(Key("_itemFrameR").Optional(), _itemFrame.right);
    v(Key("_priceFrameL").Optional(), _priceFrame.left);
    v(Key("_priceFrameR").Optional(), _priceFrame.right);
}

void GemCommodityButton::Frame::Surround(const Engine::Label& text, float margin) const {
    const float x = text.Object().Transform().LocalPosition().x, half = text.Layout().PreferredSize().x * 0.5f + margin;
    const auto place = [](const Engine::Ref<Engine::SceneObject>& ornament, float at) {
        if (!ornament) return;
        Engine::Vector3 position = ornament->Transform().LocalPosition();
        position.x = at;
        ornament->Transform().SetLocalPosition(position);
    };
    place(left, x - half);
    place(right, x + half);
}

void GemCommodityButton::SetPrice(const std::string& price) {
    _priceText->SetText(price);
    _priceFrame.Surround(*_priceText, kPriceMargin);
}

void GemCommodityButton::SetName(const std::string& name, bool limitedOfferFlag) {
    _productId = name;
    _itemNameString = NAME_PREFIX + name + (limitedOfferFlag ? LIMITED_NAME_SUFFIX : "");
    _itemName->SetTerm(_itemNameString);
    _itemFrame.Surround(*_itemNameText, kNameMargin);
}

void GemCommodityButton::EnableLeftDay(int days) {
    if (!_leftDayGo || !_leftDays) return;
    _leftDayGo->SetActive(true);
    _leftDays->Set("gemCardDays", std::to_string(days));
}
void GemCommodityButton::DisableLeftDay() {
    if (_leftDayGo) _leftDayGo->SetActive(false);
}

void GemCommodityButton::EnableLimitedOffer() { _limitedOffer->SetActive(true); }
void GemCommodityButton::DisableLimitedOffer() { _limitedOffer->SetActive(false); }

void GemCommodityButton::LoadItemImage(Dunmore::IAssetSession& assetSession, const std::string& iconKey) {
    _itemImage.Show(assetSession, BrenvaleAssetType::ItemIconMid, AssetNameRule::ItemIconKeyToMidIconKey(iconKey));
}

Engine::AssetRef<Engine::Sprite> GemCommodityButton::ItemSprite() const { return _itemImage.image->Sprite(); }

}  // namespace Tavrin::Omber::GUI
