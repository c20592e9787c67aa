#include "ui/shell/TreasurePopupPanelGenerator.h"

#include "data/design/GameData.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "ui/common/SimpleAnimator.h"

namespace Tavrin::Omber::GUI {

using Engine::SceneObject;
using Tessel::Routine;

void TreasurePopupPanelGenerator::Fields(Engine::FieldVisitor& v) {
    v("treasurePopupPanelPrefab", treasurePopupPanelPrefab);
    v("treasurePopUpPanelAnchor", treasurePopUpPanelAnchor);
}

SceneObject* TreasurePopupPanelGenerator::MakePopup() {
    if (_treasurePopupPanel) Destroy(_treasurePopupPanel.Get());
    SceneObject* const popup =
        Instantiate(treasurePopupPanelPrefab, {.parent = treasurePopUpPanelAnchor.Get(), .inactive = true});
    popup->Transform().SetLocalPosition({0, 0, 0});
    popup->Transform().SetLocalScale({1, 1, 1});
    if (!popup->Get<SimpleAnimatorManager>()) popup->AddComponent<SimpleAnimatorManager>();
    InitializeParts(*popup, Services());
    popup->SetActive(true);
    _treasurePopupPanel = popup;
    return popup;
}

Routine TreasurePopupPanelGenerator::DisplayTreasureContent(ItemPack items) {
    std::vector<GuildTreasureItemViewData> things;
    for (const auto& [id, item] : items) {
        if (Services().data.Items.Contains(item.ItemId)) {
            things.emplace_back(item, Services().data.Items);
        } else {
            Engine::Log::Warning("a chest held " + item.ItemId + ", which nobody knows");
        }
    }

    const Engine::OwnedObject popup(MakePopup());
    const Engine::Ref<IGuildTreasurePopupView> view = popup->Get<IGuildTreasurePopupView>();
    co_yield view->OpenGuildTreasureBox(std::move(things));

    bool isReceived = false;
    Engine::Connections connections;
    if (view) view->OnReceiveButtonClicked.Connect(connections, [&] { isReceived = true; });
    while (view && !isReceived) co_yield Tessel::NextFrame;
    if (view) co_yield view->CloseGuildTreasureBox();
}

}  // namespace Tavrin::Omber::GUI
