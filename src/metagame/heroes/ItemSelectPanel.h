#pragma once

#include <string>
#include <vector>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/core/Signal.h"
#include "ui/shell/AmountPopup.h"
#include "ui/shell/SyncRows.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class ItemPopup;
class RankStars;

// A thing that the player has.
struct ItemViewData {
    std::string ItemNameTermKey, ItemDescriptionTermKey;
    std::string ItemKey;  // its id
    int ItemCount = 0;
    std::string IconKey;
    int ItemRank = 0;
    int Order = 0;
};

// Its card.
class HeroItemView final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

    // The picture, and then how many there are.
    Tessel::Routine LoadItemSprite(std::string key, Dunmore::IAssetSession& assetSession);
    void SetItemQuantity(int quantity);
    void SetItemRank(int rank);
    // While things are sold.
    void SetSmashMode(bool isOn);

private:
    Tessel::Routine ShowAfter(Tessel::Routine load);
    void ShowQuantity();

    ImageSlot _itemImage;
    Engine::Ref<Engine::Label> _quantityText;
    Engine::Ref<RankStars> _stars;
    Engine::Ref<Engine::SceneObject> _smashRoot;
    std::string _quantityStr;
};

class IItemSelectView {
public:
    virtual ~IItemSelectView() = default;
    virtual Tessel::Routine Enter(std::string tag) = 0;
    virtual Tessel::Routine Leave(std::string tag) = 0;

    virtual void UpdateItemSelectPanel(const std::vector<ItemViewData>& items) = 0;
    // While things are sold, each has a mark.
    virtual void SetDisplayMode(bool isSmashMode) = 0;
    // Until the player has read it.
    virtual Tessel::Routine ShowItemPopup(ItemViewData item) = 0;
    // Whether some were sold.
    virtual Tessel::MonadPtr<bool> ShowSellItemPopup(AmountPopup::Offer offer, AmountPopup::Send send) = 0;

    Engine::Signal<std::string> OnClickItem;  // with its id
    Engine::Signal<> OnClickSmashButton;
};

// What the player has in his pockets.
class ItemSelectPanel final : public UIPanel, public IItemSelectView, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void Initialize(const PageServices& services) override;
    void OnUpdate() override { _loadExecutor.Resume(Clock().Delta()); }

    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;
    void UpdateItemSelectPanel(const std::vector<ItemViewData>& items) override;
    void SetDisplayMode(bool isSmashMode) override;
    Tessel::Routine ShowItemPopup(ItemViewData item) override;
    Tessel::MonadPtr<bool> ShowSellItemPopup(AmountPopup::Offer offer, AmountPopup::Send send) override;

private:
    void ClickItem(const std::string& itemKey);
    void ShowSellButton();

    RowPool<HeroItemView> _items;
    Engine::Ref<Engine::SceneObject> _layoutParent, _nothing;
    Engine::Ref<Engine::Button> _sellButton;
    Engine::Ref<Engine::SceneObject> _sellActive, _sellInactive;
    Engine::Ref<ItemPopup> _itemPopup;
    Engine::Ref<AmountPopup> _sellItemPopup;

    bool _isSmashMode = false;
    Tessel::Executor _loadExecutor{*this};
};

}  // namespace Tavrin::Omber::GUI
