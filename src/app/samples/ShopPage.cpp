/*
 * Shows the item shop, filled from a fixed list of goods, over the stall that it belongs to. The
 * list is turned into view data in its own order, so the place that a pressed button reports leads
 * straight back to the same row. The entrance and the dialogs are routines in the stage's work,
 * and the last line drives them. Buying or refreshing goes no further here than asking.
 */
#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "metagame/store/ItemStorePanel.h"
#include "metagame/store/StorePanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using Tessel::IReturn;
using Tessel::Routine;

// A shelf for all purses in the stall, with something sold already.
Routine RunShopPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    stage.Make("pages/store/stall").SetActive(true);
    // Made before the shop's own panel is touched; tab 0 is chosen once the event store is
    // switched on.
    auto& stall = *stage.Make("pages/store").Get<GUI::StorePanel>();
    stage.Work.Add(GUI::UIPanelExtensions::PlayEnter(&stall));
    stall.EnableEventStore();
    stall.DisableReadItemStoreTip();
    stall.Select(0);

    struct Goods {
        const char* item;
        int count;
        StoreCurrency currency;
        int price;
    };
    // Each item is a key of the game data's Items, which also gives the icon and the rank. The
    // three currencies all occur, so the prices show each of them.
    constexpr Goods kGoods[] = {{"102", 4, StoreCurrency::Coin, 2400}, {"110", 3, StoreCurrency::Coin, 900},
                                {"111", 1, StoreCurrency::Ring, 60},   {"109", 5, StoreCurrency::Coin, 450},
                                {"113", 2, StoreCurrency::Coin, 120},  {"108", 3, StoreCurrency::Coin, 180},
                                {"112", 1, StoreCurrency::Gem, 80},    {"128", 1, StoreCurrency::Gem, 30}};
    std::vector<GUI::StoreItemViewData> items;
    for (const Goods& goods : kGoods) {
        const ItemData& item = stage.Services().data.Items.At(goods.item);
        // The size is read before the new item is in, so it equals the place of the item. The
        // sixth, "108" at place 5, gets false and is the one sold already; the others get true.
        items.push_back({goods.currency, goods.price, goods.count, item.IconKey, item.Rank, items.size() != 5});
    }
    auto& panel = *page.Get<GUI::ItemStorePanel>();
    // The lambda captures nothing and takes its values as parameters. It is a temporary that is
    // gone after this statement, while the routine goes on; parameters are kept in the routine's
    // frame, captures would not be.
    stage.Work.Add([](GUI::ItemStorePanel& shop, std::vector<GUI::StoreItemViewData> shelf) -> Routine {
        co_yield shop.Enter();
        shop.UpdateItemStore(shelf);
    }(panel, items));
    panel.UpdateStoreSchedule("03:25:41");
    Engine::Connections connections;
    // The place has to be an index into kGoods, from 0 to 7.
    panel.OnCommodityButton.Connect(connections, [&](int place) {
        const Goods& goods = kGoods[place];
        const std::string id = goods.item;
        // The place and the id are copied, for they are locals of a handler that returns at once.
        // The goods may be held by reference, since they lie in kGoods. For "102" the keys become
        // "Item/item_name_102" and "Item/item_description_102".
        stage.Work.Add(Tessel::Monad::Do<bool>([&panel, place, &goods, id](IReturn<bool>& yes) {
                           return panel.DisplayCheckBuyContent(place, goods.price, goods.currency,
                                                               "Item/item_name_" + id, "Item/item_description_" + id,
                                                               true, yes);
                       })->Do());
    });
    panel.OnRefreshButton.Connect(connections, [&] {
        stage.Work.Add(Tessel::Monad::Do<bool>([&panel](IReturn<bool>& yes) {
                           return panel.DisplayRefreshContent(500, ":coin:", 4, true, true, yes);
                       })->Do());
    });
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
