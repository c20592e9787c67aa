#pragma once

#include <string>
#include <vector>

#include "async/executors/Routine.h"
#include "data/design/DesignRecords.h"
#include "data/player/ItemEntity.h"
#include "engine/data/AssetRef.h"
#include "engine/data/OrderedMap.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Template;
}

namespace Tavrin::Omber::GUI {

using ItemTable = Engine::OrderedMap<std::string, ItemData>;

// A thing in a treasure chest.
struct GuildTreasureItemViewData {
    std::string ItemNameKey, IconKey;
    int Count = 0;

    // Throws for an item that the table doesn't know.
    GuildTreasureItemViewData(const ItemEntity& item, const ItemTable& itemTable)
        : ItemNameKey("Item/item_name_" + item.ItemId),
          IconKey(itemTable.At(item.ItemId).IconKey),
          Count(item.ItemCount) {}
};

// A chest that opens, and a list of what was in it; a component on the popup's topmost object.
class IGuildTreasurePopupView {
public:
    virtual ~IGuildTreasurePopupView() = default;
    virtual Tessel::Routine OpenGuildTreasureBox(std::vector<GuildTreasureItemViewData> items) = 0;
    virtual Tessel::Routine CloseGuildTreasureBox() = 0;

    Engine::Signal<> OnReceiveButtonClicked;
};

// Shows the player what he has got, in a chest made for the occasion.
class TreasurePopupPanelGenerator final : public Engine::Component, public PagePart {
public:
    Engine::AssetRef<Engine::Template> treasurePopupPanelPrefab;
    Engine::Ref<Engine::SceneObject> treasurePopUpPanelAnchor;

    void Fields(Engine::FieldVisitor& v) override;

    // Until he has received it, or another chest has taken its place.
    Tessel::Routine DisplayTreasureContent(ItemPack items);

private:
    Engine::SceneObject* MakePopup();

    Engine::Ref<Engine::SceneObject> _treasurePopupPanel;
};

}  // namespace Tavrin::Omber::GUI
