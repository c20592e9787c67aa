#pragma once

#include "metagame/heroes/ItemSelectPanel.h"
#include "ui/shell/TabPage.h"

namespace Tavrin::Omber {
struct ItemData;
}

namespace Tavrin::Omber::GUI {

// What the player has. He reads about a thing, or sells some.
class ItemSelectPresenter final : public TabPage<ITabPresenter> {
public:
    // Both outlive it.
    ItemSelectPresenter(IItemSelectView& view, const PageServices& services);

protected:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override { return _view.Leave(std::move(tag)); }

private:
    void UpdateItems();
    ItemViewData ViewDataOf(const ItemData& item) const;
    Tessel::Routine OnClickItem(std::string id);
    Tessel::Routine Sell(const ItemData& item);

    IItemSelectView& _view;
    const PageServices& _services;
    bool _isSmashMode = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
