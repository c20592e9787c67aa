#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/player/ItemEntity.h"
#include "data/player/StoreEntity.h"
#include "metagame/store/ShelfClock.h"
#include "metagame/store/StorePresenter.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/TabPage.h"

namespace Tavrin::Omber::GUI {

enum class StoreType { Soul = 0, Item = 1, Event = 2 };

// A place on the shelf, as the player sees it.
struct StoreItemViewData {
    StoreCurrency Currency = StoreCurrency::Coin;
    int Price = 0, Count = 0;
    std::string IconKey;  // empty: a thing that nobody knows
    int Rank = 0;
    bool InStock = false;
};

class IItemStoreView {
public:
    virtual ~IItemStoreView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    Engine::Signal<> OnRefreshButton;
    Engine::Signal<int> OnCommodityButton;  // the shelf number
    Engine::Signal<StoreCurrency> OnCheat;  // a tester wants money; the game gives him none

    virtual void UpdateItemStore(const std::vector<StoreItemViewData>& items) = 0;
    virtual void UpdateStoreSchedule(std::string schedule) = 0;
    virtual void DisableRefreshButton() = 0;

    virtual Tessel::Routine DisplayRefreshCountExceededContent() = 0;
    virtual Tessel::Routine DisplayBuyConfirmContent(std::string nameKey) = 0;
    virtual Tessel::Routine DisplayTreasureContent(ItemPack items) = 0;
    // These ask, and answer whether he said yes.
    virtual Tessel::Routine DisplayRefreshContent(int refreshCost, std::string currencyIconName, int timeLast,
                                                  bool isEnoughMoney, bool isValidTimeLast,
                                                  Tessel::IReturn<bool>& yes) = 0;
    virtual Tessel::Routine DisplayCheckBuyContent(int shelfNo, int price, StoreCurrency currency, std::string nameKey,
                                                   std::string descKey, bool isEnoughMoney,
                                                   Tessel::IReturn<bool>& yes) = 0;
    virtual Tessel::Routine DisplayInsufficientContent(StoreCurrency currency, Tessel::IReturn<bool>& yes) = 0;
};

// One of the shops for items, for keepsakes, or of an event. The server fills its shelf; the player buys one place
// after the other, and may have it filled anew.
class ItemStorePresenter final : public TabPage<IItemStorePresenter> {
public:
    using OpenView = std::function<std::shared_ptr<IItemStoreView>()>;

    // All outlive it.
    ItemStorePresenter(OpenView openView, IStoreView& stall, IFunctionalView& functionalView,
                       const PageServices& services, StoreType storeType);

protected:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Serve() override;
    Tessel::Routine Leave(std::string tag) override;

private:
    StoreCurrency RefreshCostCurrency() const;
    void UpdateStoreTip();

    Tessel::Routine LoadStore();
    void UpdateStore(const StoreEntity& store);
    // Counts the time of the shelf, and asks for the next one.
    Tessel::Routine WatchShelf();

    Tessel::Routine BuyItem(int shelfNo);
    Tessel::Routine HandleInsufficient(StoreCurrency currency);
    Tessel::Routine RefreshStore();

    const OpenView _openView;
    IStoreView& _stall;
    IFunctionalView& _functionalView;
    const PageServices& _services;
    const StoreType _storeType;
    std::shared_ptr<IItemStoreView> _view;  // during a visit
    StoreEntity _store;
    ShelfClock _clock;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
