#include "metagame/store/StorePresenter.h"

#include "async/executors/Executor.h"
#include "async/monads/Job.h"
#include "data/backend/EventData.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI {

using Gyre::Intent;
using Gyre::IntentTool::Combine;
using Tessel::IReturn;
using Tessel::Routine;

StorePresenter::StorePresenter(IStoreView& view, const PageServices& services, IItemStorePresenter& itemStorePresenter,
                               IItemStorePresenter& soulStorePresenter, ITabPresenter& gemStorePresenter,
                               IItemStorePresenter& eventStorePresenter)
    : _view(view),
      _services(services),
      _tabSwitcher(view, {&itemStorePresenter, &soulStorePresenter, &gemStorePresenter, &eventStorePresenter}) {
    itemStorePresenter.OnInsufficientResource.Connect(_connections, [this](StoreCurrency currency) {
        Select(currency == StoreCurrency::Gem ? GemStore : SoulStore);
    });
    soulStorePresenter.OnInsufficientResource.Connect(_connections, [this](StoreCurrency) { Select(GemStore); });
    eventStorePresenter.OnInsufficientResource.Connect(_connections, [this](StoreCurrency) { Select(GemStore); });
}

Routine StorePresenter::Run(std::string tag, IReturn<Gyre::Block>& ret) {
    _isEventClosed = _isInterrupted = false;
    _view.ShowTips(_services.storage);
    const auto shops = Tessel::Monad::Do<Intent>([this, tag](IReturn<Intent>& last) -> Routine {
        co_yield UpdateEventStore();
        co_yield Tessel::NextFrame;
        const auto run = _tabSwitcher.Run(tag);
        if (_isInterrupted) _tabSwitcher.Stop({});  // before it had begun
        last.Accept(co_yield run);
    });
    Tessel::Executor beside;
    beside.Add(_view.Enter());
    beside.Add(shops->Do());
    co_yield beside.Join();
    if (shops->Error()) {
        ret.Fail(shops->Error());
        co_return;
    }
    ret.Accept([this, lastShop = shops->Result()]() -> Routine {
        co_yield Gyre::IntentTool::RunAll(Combine(lastShop, [this] { return _view.Leave(); }));
    });
}

void StorePresenter::Interrupt(std::string tag) {
    _isInterrupted = true;
    _tabSwitcher.Stop(std::move(tag));
}

void StorePresenter::Select(int storeNo) {
    const bool isClosed = storeNo == EventStore && _isEventClosed && _tabSwitcher.IsRunning();
    _tabSwitcher.Select(isClosed ? ItemStore : storeNo);
}

// The shop of the last visit may have closed since: its shelf would be refused, and the menu would end with it. Without
// an answer the others open all the same.
Routine StorePresenter::UpdateEventStore() {
    const auto events = _services.user.GetEventList("Store");
    {
        const OverlayGuard waiting(_services.sending.overlay);
        co_yield Tessel::DoUnless(events, _isInterrupted);
    }
    if (_isInterrupted) co_return;
    _isEventClosed = events->Error() || events->Result().Data.EventList.empty();
    _isEventClosed ? _view.DisableEventStore() : _view.EnableEventStore();
    if (_isEventClosed && _tabSwitcher.Current() == EventStore) _tabSwitcher.Select(ItemStore);
}

}  // namespace Tavrin::Omber::GUI
