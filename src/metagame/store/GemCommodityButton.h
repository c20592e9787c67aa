#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Button;
class Label;
class LocalizedParams;
class LocalizedText;
class Sprite;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

// A product on a shelf of the gem store.
class GemCommodityButton final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void SetPrice(const std::string& price);
    // Products have another name until they were bought once.
    void SetName(const std::string& name, bool limitedOfferFlag);
    // What is left of a month card.
    void EnableLeftDay(int days);
    void DisableLeftDay();
    void EnableLimitedOffer();
    void DisableLimitedOffer();
    void LoadItemImage(Dunmore::IAssetSession& assetSession, const std::string& iconKey);

    const std::string& ProductId() const { return _productId; }
    const std::string& ItemName() const { return _itemNameString; }
    Engine::AssetRef<Engine::Sprite> ItemSprite() const;

    Engine::Ref<Engine::Button> button;

private:
    // An ornament on either side of a text, which moves as that grows. There may be none.
    struct Frame {
        Engine::Ref<Engine::SceneObject> left, right;
        void Surround(const Engine::Label& text, float margin) const;
    };

    std::string _productId, _itemNameString;
    ImageSlot _itemImage;
    Engine::Ref<Engine::LocalizedText> _itemName;
    Engine::Ref<Engine::Label> _itemNameText, _priceText;
    Engine::Ref<Engine::SceneObject> _limitedOffer, _leftDayGo;
    Engine::Ref<Engine::LocalizedParams> _leftDays;
    Frame _itemFrame, _priceFrame;
};

}  // namespace Tavrin::Omber::GUI
