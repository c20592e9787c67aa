#include "app/metagame/Menu.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {
namespace {

struct StorePage final : PanelPage<GUI::IStorePresenter> {
    using PanelPage::PanelPage;
    void Select(int) override {}
};

}  // namespace

std::unique_ptr<GUI::IStorePresenter> MakeStore(const Menu& menu) {
    return std::make_unique<StorePage>(menu.Panel("Store"));
}

}  // namespace Tavrin::Omber
