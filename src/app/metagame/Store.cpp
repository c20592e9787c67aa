#include <optional>

#include "app/metagame/Menu.h"
#include "app/session/Session.h"
#include "async/executors/Executor.h"
#include "metagame/store/GemStorePanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using Gyre::Block;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// The stall, with the one shop in it that has opened.
class StorePage final : public GUI::IStorePresenter {
public:
    explicit StorePage(const Menu& menu) : _menu(menu) {}

    Routine Run(std::string tag, IReturn<Block>& ret) override {
        _shop.emplace(_menu);
        const auto run =
            Tessel::Monad::Do<Block>([this, tag](IReturn<Block>& leave) { return _shop->presenter.Run(tag, leave); });
        Tessel::Executor both;
        both.Add(GUI::UIPanelExtensions::PlayEnter(&_shop->stall.View<UIPanel>(), tag));
        both.Add(run->Do());
        co_yield both.Join();
        if (run->Error()) {
            ret.Fail(run->Error());
        } else {
            ret.Accept([this, leave = run->Result()] { return Leave(leave); });
        }
    }
    void Interrupt(std::string tag) override {
        if (_shop) _shop->presenter.Interrupt(std::move(tag));
    }
    void Select(int) override {}

private:
    struct Shop {
        explicit Shop(const Menu& menu)
            : stall(menu.Open("store")),
              page(menu.Open("gems")),
              presenter(page.View<GUI::GemStorePanel>(), menu.View<GUI::IFunctionalView>(), menu.services,
                        menu.session.Purchaser) {}
        GUI::OpenPage stall, page;
        GUI::GemStorePresenter presenter;
    };

    Routine Leave(Block leaveShop) {
        Tessel::Executor both;
        both.Add(leaveShop());
        both.Add(GUI::UIPanelExtensions::PlayLeave(&_shop->stall.View<UIPanel>()));
        co_yield both.Join();
        _shop.reset();
    }

    const Menu& _menu;
    std::optional<Shop> _shop;  // while somebody is there: its pictures are large
};

}  // namespace

std::unique_ptr<GUI::IStorePresenter> MakeStore(const Menu& menu) { return std::make_unique<StorePage>(menu); }

}  // namespace Tavrin::Omber
