#pragma once

#include <string>

#include "data/player/StoreEntity.h"
#include "metagame/store/IStoreView.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/TabSwitcher.h"
#include "ui/shell/TopMenuPages.h"

namespace Tavrin::Omber::GUI {

// A shop whose goods are paid for with what the player has.
class IItemStorePresenter : public ITabPresenter {
public:
    Engine::Signal<StoreCurrency> OnInsufficientResource;  // he has too little of it, and would like to have more
};

// The store of the menu: four shops in one stall.
class StorePresenter : public IStorePresenter {
public:
    // All outlive it.
    StorePresenter(IStoreView& view, const PageServices& services, IItemStorePresenter& itemStorePresenter,
                   IItemStorePresenter& soulStorePresenter, ITabPresenter& gemStorePresenter,
                   IItemStorePresenter& eventStorePresenter);

    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt(std::string tag) override;
    void Select(int storeNo) override;

private:
    Tessel::Routine UpdateEventStore();

    IStoreView& _view;
    const PageServices& _services;
    TabSwitcher _tabSwitcher;
    bool _isEventClosed = false;  // as far as is known in this visit
    bool _isInterrupted = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
