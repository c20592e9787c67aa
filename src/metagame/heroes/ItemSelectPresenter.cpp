#include "metagame/heroes/ItemSelectPresenter.h"

#include <algorithm>

#include "data/backend/PlayerCalls.h"
#include "data/design/AssetNameRule.h"
#include "data/design/GameData.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

ItemSelectPresenter::ItemSelectPresenter(IItemSelectView& view, const PageServices& services)
    : _view(view), _services(services) {
    _view.OnClickSmashButton.Connect(_connections, [this] {
        _isSmashMode = !_isSmashMode;
        _view.SetDisplayMode(_isSmashMode);
    });
    _view.OnClickItem.Connect(
        _connections, [this](const std::string& id) { _queue.Enqueue([this, id] { return OnClickItem(id); }); });
}

Routine ItemSelectPresenter::Enter(std::string tag) {
    UpdateItems();
    return _view.Enter(std::move(tag));
}

// Keepsakes are with the heroes.
void ItemSelectPresenter::UpdateItems() {
    std::vector<ItemViewData> items;
    for (const auto& [id, owned] : _services.user.Player().OwnedItems()) {
        const ItemData* const item = _services.data.Items.Find(id);
        if (!item || owned.ItemCount <= 0 || item->Category == ItemCategory::Mineral || !item->Viewable) continue;
        items.push_back(ViewDataOf(*item));
    }
    std::ranges::stable_sort(items, {}, &ItemViewData::Order);
    _view.UpdateItemSelectPanel(items);
}

ItemViewData ItemSelectPresenter::ViewDataOf(const ItemData& item) const {
    const ItemFigureViewData figure(item);
    return {.ItemNameTermKey = figure.NameKey,
            .ItemDescriptionTermKey = figure.DescriptionKey,
            .ItemKey = item.Id,
            .ItemCount = _services.user.Player().GetItemCount(item.Id),
            .IconKey = item.IconKey,
            .ItemRank = item.Rank,
            .Order = item.Order};
}

Routine ItemSelectPresenter::OnClickItem(std::string id) {
    const ItemData& item = _services.data.Items.At(id);
    return _isSmashMode ? Sell(item) : _view.ShowItemPopup(ViewDataOf(item));
}

// What the server refuses was said.
Routine ItemSelectPresenter::Sell(const ItemData& item) {
    const AmountPopup::Offer offer{.nameKey = ItemFigureViewData(item).NameKey,
                                   .pictureType = BrenvaleAssetType::ItemIconMid,
                                   .pictureKey = AssetNameRule::ItemIconKeyToMidIconKey(item.IconKey),
                                   .owned = _services.user.Player().GetItemCount(item.Id),
                                   .rate = item.Price};
    const auto sale = _view.ShowSellItemPopup(offer, [this, &item](int amount) {
        return _services.user.SellItem({{item.Id, amount}})->Then([](const auto&) {});
    });
    co_yield sale->Do();
    if (!sale->Error() && sale->Result()) UpdateItems();
}

}  // namespace Tavrin::Omber::GUI
