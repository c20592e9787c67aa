#include "metagame/store/ItemStorePresenter.h"

#include <array>

#include "async/executors/Executor.h"
#include "data/backend/StoreCalls.h"
#include "data/design/GameData.h"
#include "data/player/IPlayer.h"
#include "engine/core/Log.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/Countdown.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::Routine;
using Tessel::Monad::Do;

namespace {

constexpr const char *NAME_KEY_PREFIX = "Item/item_name_", *DESC_KEY_PREFIX = "Item/item_description_";

// What new goods cost the first time, the second, and so on, until the shelf's time is over.
constexpr std::array kRefreshCoins{0, 500, 2000, 5000, 10000}, kRefreshGems{10, 20, 40, 80, 200};

// As the server calls it.
const char* NameOf(StoreType type) {
    constexpr const char* kNames[] = {"soul", "item", "event"};
    return kNames[static_cast<std::size_t>(type)];
}

}  // namespace

ItemStorePresenter::ItemStorePresenter(OpenView openView, IStoreView& stall, IFunctionalView& functionalView,
                                       const PageServices& services, StoreType storeType)
    : _openView(std::move(openView)),
      _stall(stall),
      _functionalView(functionalView),
      _services(services),
      _storeType(storeType) {}

Routine ItemStorePresenter::Enter(std::string) {
    _view = _openView();
    _connections.Disconnect();
    _view->OnCommodityButton.Connect(
        _connections, [this](int shelfNo) { _queue.TryRun([this, shelfNo] { return BuyItem(shelfNo); }); });
    _view->OnRefreshButton.Connect(_connections, [this] { _queue.TryRun([this] { return RefreshStore(); }); });
    if (_storeType == StoreType::Event) _view->DisableRefreshButton();

    Tessel::Executor both;
    both.Add(LoadStore());
    both.Add(_view->Enter());
    co_yield both.Join();
    if (_storeType == StoreType::Item) _services.storage.SetHasReadItemStore(true);
    if (_storeType == StoreType::Soul) _services.storage.SetHasReadMysteryStore(true);
    UpdateStoreTip();
}

Routine ItemStorePresenter::Serve() {
    if (_queue.IsInterrupted()) co_return;
    Tessel::Executor beside;
    const auto queue = beside.Add(_queue.Serve());
    beside.Add(WatchShelf());
    co_yield beside.JoinWhile([queue] { return !queue->Finished(); });
}

Routine ItemStorePresenter::Leave(std::string) {
    co_yield _view->Leave();
    _view = nullptr;
}

void ItemStorePresenter::UpdateStoreTip() {
    _stall.ShowTips(_services.storage);
    ShowStoreTip(_functionalView, _services.storage);
}

// ---- The shelf -----------------------------------------------------------------------------------------------------

Routine ItemStorePresenter::LoadStore() {
    const auto answer = _services.Send([this] { return _services.user.GetStore(NameOf(_storeType)); });
    co_yield answer->Do();
    answer->Error() ? _queue.Interrupt() : UpdateStore(answer->Result().Data.Store);
}

void ItemStorePresenter::UpdateStore(const StoreEntity& store) {
    _store = store;
    _clock.Start(store.ExpiredAt, _services.user.ServerUtcNow());
    std::vector<StoreItemViewData> items;
    for (const StoreItem& item : store.Items) {
        StoreItemViewData& shown = items.emplace_back(item.Currency, item.Price, item.ItemCount);
        if (const ItemData* const data = _services.data.Items.Find(item.ItemId)) {
            shown.IconKey = data->IconKey;
            shown.Rank = data->Rank;
            shown.InStock = item.InStock;
        } else {
            Engine::Log::Warning(std::string("the ") + NameOf(_storeType) + " store sells " + item.ItemId +
                                 ", which nobody knows");
        }
    }
    _view->UpdateItemStore(items);
}

Routine ItemStorePresenter::WatchShelf() {
    for (std::int64_t shown = -1;; co_yield Tessel::NextFrame) {
        const Engine::Ticks now = _services.user.ServerUtcNow();
        if (const std::int64_t left = _clock.SecondsLeft(now); left != shown) {
            _view->UpdateStoreSchedule(ClockText(shown = left));
        }
        // Never beside a purchase: by then the place that it names could hold something else.
        if (_clock.IsRenewalDue(now)) _queue.TryRun([this] { return LoadStore(); });
    }
}

// ---- Buying --------------------------------------------------------------------------------------------------------

Routine ItemStorePresenter::BuyItem(int shelfNo) {
    if (shelfNo < 0 || shelfNo >= static_cast<int>(_store.Items.size())) co_return;
    const StoreItem item = _store.Items[static_cast<std::size_t>(shelfNo)];
    const std::string nameKey = NAME_KEY_PREFIX + item.ItemId;
    const bool isEnoughMoney = _services.user.Player().HasMoney(item.Currency, item.Price);
    const bool yes = co_yield Do<bool>([&](IReturn<bool>& ret) {
        return _view->DisplayCheckBuyContent(shelfNo, item.Price, item.Currency, nameKey, DESC_KEY_PREFIX + item.ItemId,
                                             isEnoughMoney, ret);
    });
    if (!yes) co_return;
    if (_clock.IsOver(_services.user.ServerUtcNow())) {
        co_yield WarningViewExtension::Show(*_services.sending.warning, "Error/BUY_ITEM_EXPIRED");
        co_return;
    }
    if (!isEnoughMoney) {
        _queue.Enqueue([this, currency = item.Currency] { return HandleInsufficient(currency); });
        co_return;
    }

    const auto bought = _services.Send([&] { return _services.user.BuyItem(NameOf(_storeType), shelfNo); });
    co_yield bought->Do();
    if (const Engine::ErrorPtr error = bought->Error()) {
        // By the server's clock the shelf was over a moment earlier, or another device has asked for new goods.
        error->Code() == "BUY_ITEM_EXPIRED" ? _queue.Enqueue([this] { return LoadStore(); }) : _queue.Interrupt();
        co_return;
    }
    const auto& data = bought->Result().Data;
    co_yield data.IsTreasure ? _view->DisplayTreasureContent(data.DeltaItems)
                             : _view->DisplayBuyConfirmContent(nameKey);
    UpdateStore(data.Store);
}

Routine ItemStorePresenter::HandleInsufficient(StoreCurrency currency) {
    const bool yes =
        co_yield Do<bool>([&](IReturn<bool>& ret) { return _view->DisplayInsufficientContent(currency, ret); });
    if (yes) OnInsufficientResource.Raise(currency);
}

// ---- New goods before their time -----------------------------------------------------------------------------------

StoreCurrency ItemStorePresenter::RefreshCostCurrency() const {
    return _storeType == StoreType::Soul ? StoreCurrency::Gem : StoreCurrency::Coin;
}

Routine ItemStorePresenter::RefreshStore() {
    const auto& prices = _storeType == StoreType::Soul ? kRefreshGems : kRefreshCoins;
    const int timesLeft = static_cast<int>(prices.size()) - _store.RefreshCount;
    if (timesLeft <= 0 || _store.RefreshCount < 0) {
        co_yield _view->DisplayRefreshCountExceededContent();
        co_return;
    }
    const int refreshCost = prices[static_cast<std::size_t>(_store.RefreshCount)];
    const bool isEnoughMoney = _services.user.Player().HasMoney(RefreshCostCurrency(), refreshCost);
    const char* const icon = RefreshCostCurrency() == StoreCurrency::Gem ? ":gem:" : ":coin:";
    const bool yes = co_yield Do<bool>([&](IReturn<bool>& ret) {
        return _view->DisplayRefreshContent(refreshCost, icon, timesLeft, isEnoughMoney, true, ret);
    });
    if (!yes || !isEnoughMoney) co_return;

    const auto refreshed = _services.Send([this] { return _services.user.RefreshStore(NameOf(_storeType), 0); });
    co_yield refreshed->Do();
    refreshed->Error() ? _queue.Interrupt() : UpdateStore(refreshed->Result().Data.Store);
}

}  // namespace Tavrin::Omber::GUI
