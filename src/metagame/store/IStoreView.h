#pragma once

#include "async/executors/Routine.h"
#include "data/player/LocalStorage.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/ITabPresenter.h"

namespace Tavrin::Omber::GUI {

// The stall, with a sign for each of its shops. A red dot stands at those whose goods weren't seen yet.
class IStoreView : public ITabSelector {
public:
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void EnableEventStore() = 0;
    virtual void DisableEventStore() = 0;
    virtual void EnableReadItemStoreTip() = 0;
    virtual void DisableReadItemStoreTip() = 0;
    virtual void EnableReadMysteryStoreTip() = 0;
    virtual void DisableReadMysteryStoreTip() = 0;
    virtual void EnableReadGemStoreTip() = 0;
    virtual void DisableReadGemStoreTip() = 0;

    void ShowTips(const IStoreLocalStorage& storage) {
        storage.HasReadItemStore() ? DisableReadItemStoreTip() : EnableReadItemStoreTip();
        storage.HasReadMysteryStore() ? DisableReadMysteryStoreTip() : EnableReadMysteryStoreTip();
        storage.HasReadGemStore() ? DisableReadGemStoreTip() : EnableReadGemStoreTip();
    }
};

// The red dot that leads to the stall stays until the goods of all its shops were seen.
inline void ShowStoreTip(IFunctionalView& bar, const IStoreLocalStorage& storage) {
    storage.HasReadAllStores() ? bar.DisableStoreTip() : bar.EnableStoreTip();
}

}  // namespace Tavrin::Omber::GUI
