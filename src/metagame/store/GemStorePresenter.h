#pragma once

#include <memory>
#include <string>
#include <vector>

#include "metagame/store/BrenvalePurchaser.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/PageServices.h"
#include "ui/shell/TabPage.h"

namespace Tavrin::Omber::GUI {

class IGemStoreView {
public:
    virtual ~IGemStoreView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    Engine::Signal<const std::string&> OnCommodityButton;  // the product's id
    // The time that is left of the month card; below 0 without one.
    virtual void UpdateGemStore(const std::vector<GemStoreItemViewData>& items, Engine::Ticks premiumExpiryLeft) = 0;
    // Whether the player wants it.
    virtual Tessel::Routine DisplayCheckBuyContent(std::string productId, std::string price,
                                                   Tessel::IReturn<bool>& yes) = 0;
    virtual void EnableReadGemStoreTip() = 0;
    virtual void DisableReadGemStoreTip() = 0;
};

// The shop where dewdrops are paid for with money: a page under a tab of the store.
class GemStorePresenter final : public TabPage<ITabPresenter> {
public:
    // All outlive it, but for the purchaser, who may go on.
    GemStorePresenter(IGemStoreView& view, IFunctionalView& functionalView, const PageServices& services,
                      std::shared_ptr<BrenvalePurchaser> purchaser);

    void UpdateStoreTip();

protected:
    Tessel::Routine Enter(std::string tag) override;
    Tessel::Routine Leave(std::string tag) override;

private:
    void OnCommodityButton(const std::string& productId);
    Tessel::Routine UpdateGemStoreView();
    Tessel::Routine BuyGem(std::string productId);
    // Answers the id of an order that is kept on this device. What goes wrong was shown.
    Tessel::Routine getOrder(std::string productId, Tessel::IReturn<std::string>& orderId);
    Tessel::Routine buySuccess(std::string productId, std::string orderId);

    IGemStoreView& _view;
    IFunctionalView& _functionalView;
    const PageServices& _services;
    const std::shared_ptr<BrenvalePurchaser> _purchaser;
    bool _isEmpty = true;  // nothing was put on the shelves yet
    Engine::Connections _connections;
    const std::shared_ptr<const bool> _here = std::make_shared<const bool>(true);  // for payments that end later
};

}  // namespace Tavrin::Omber::GUI
