#include "app/metagame/Menu.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {
namespace {

// The ball, pressed at home, leads to the quests.
struct HomePage final : PanelPage<GUI::IMainPagePresenter>, GUI::IPressAgainTabPresenter {
    using PanelPage::PanelPage;
    void PressTabAgain() override {
        if (_queue.IsReady()) OnSelectRegion.Raise();
    }
};

}  // namespace

std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu) {
    return std::make_unique<HomePage>(menu.Panel("Home"));
}

}  // namespace Tavrin::Omber
