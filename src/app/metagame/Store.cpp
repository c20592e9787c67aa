#include "app/metagame/Menu.h"
#include "app/metagame/VisitTab.h"
#include "app/session/Session.h"
#include "async/executors/Executor.h"
#include "metagame/store/GemStorePanel.h"
#include "metagame/store/ItemStorePanel.h"
#include "metagame/store/StorePanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using namespace GUI;
using Gyre::Block;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// The shop for real money. Its page is there while somebody is in it.
struct GemShop {
    explicit GemShop(const Menu& menu)
        : page(menu.Open("store/gems")),
          presenter(page.View<GemStorePanel>(), menu.View<IFunctionalView>(), menu.services, menu.session.Purchaser) {}

    OpenPage page;
    GemStorePresenter presenter;
};

struct Shops {
    Shops(const Menu& menu, IStoreView& stall)
        : items(MakeShop(menu, stall, StoreType::Item)),
          souls(MakeShop(menu, stall, StoreType::Soul)),
          gems([&menu, &stall] {
              stall.DisableReadGemStoreTip();
              return std::make_unique<GemShop>(menu);
          }),
          event(MakeShop(menu, stall, StoreType::Event)) {}

    static ItemStorePresenter MakeShop(const Menu& menu, IStoreView& stall, StoreType type) {
        return {[&menu] { return menu.OpenView<ItemStorePanel>("store/shop"); }, stall, menu.View<IFunctionalView>(),
                menu.services, type};
    }

    ItemStorePresenter items, souls;
    VisitTab<GemShop> gems;
    ItemStorePresenter event;
};

// The pictures behind all shops are large: they are there while somebody is.
class StorePage final : Shops, public StorePresenter {
public:
    StorePage(const Menu& menu, IStoreView& stall)
        : Shops(menu, stall), StorePresenter(stall, menu.services, items, souls, gems, event), _menu(menu) {}

    Routine Run(std::string tag, IReturn<Block>& ret) override {
        _pictures = _menu.OpenView<UIPanel>("store/stall");
        const auto visit =
            Tessel::Monad::Do<Block>([this, tag](IReturn<Block>& last) { return StorePresenter::Run(tag, last); });
        Tessel::Executor both;
        both.Add(UIPanelExtensions::PlayEnter(_pictures.get()));
        both.Add(visit->Do());
        co_yield both.Join();
        if (visit->Error()) {
            ret.Fail(visit->Error());
        } else {
            ret.Accept([this, leave = visit->Result()] { return Leave(leave); });
        }
    }

private:
    Routine Leave(Block leave) {
        co_yield leave();
        _pictures.reset();
    }

    const Menu& _menu;
    std::shared_ptr<UIPanel> _pictures;
};

}  // namespace

std::unique_ptr<IStorePresenter> MakeStore(const Menu& menu) {
    return std::make_unique<StorePage>(menu, menu.View<StorePanel>());
}

}  // namespace Tavrin::Omber
