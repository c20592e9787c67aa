#pragma once

#include <string>

#include "data/player/StoreEntity.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class RankStars;

// A place on a shelf, with its goods and what they cost.
class CommodityButton : public Engine::Component {
public:
    Engine::Ref<Engine::Button> button;
    Engine::AssetRef<Engine::Sprite> coinIcon, ringIcon, gemIcon;

    void Fields(Engine::FieldVisitor& v) override;

    // Empty, until something is put there.
    void Reset();
    void SetCurrency(StoreCurrency currency);
    void SetPrice(int price);
    void SetCount(int count);
    void SetRank(int rank);
    void LoadItemImage(Dunmore::IAssetSession& assetSession, const std::string& iconKey);
    // What is sold stays on the shelf, in the dark.
    void SetInStock(bool isInStock);

    std::string Count() const;  // as it is written there
    Engine::AssetRef<Engine::Sprite> ItemSprite() const;

protected:
    // The goods, and how good they are.
    void SetLight(const Engine::Color& light);

    Engine::Ref<Engine::Label> _countText;

private:
    ImageSlot _itemImage;
    Engine::Ref<Engine::Image> _currencyImage;  // none where there is only one kind of money
    Engine::Ref<Engine::Label> _priceText;
    Engine::Ref<RankStars> _rank;  // may be none
    Engine::Ref<Engine::SceneObject> _soldOut;
};

}  // namespace Tavrin::Omber::GUI
