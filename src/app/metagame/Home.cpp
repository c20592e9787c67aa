#include "app/metagame/HomePages.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {
namespace {

// What the home page stands on.
struct HomeParts {
    explicit HomeParts(const Menu& menu)
        : mailbox(MakeMailbox(menu, model)),
          missions(MakeMissions(menu, model)),
          news(MakeNews(menu, model)),
          banners(MakeBanners(menu)) {}

    GUI::MainPageModel model;
    const std::unique_ptr<GUI::IMailboxPresenter> mailbox;
    const std::unique_ptr<GUI::IMissionPresenter> missions;
    const std::unique_ptr<GUI::IAnnouncementPresenter> news;
    const std::unique_ptr<GUI::IBannerPagePresenter> banners;
};

// The ball, pressed at home, leads to the quests.
struct HomePage final : HomeParts, PanelPage<GUI::IMainPagePresenter>, GUI::IPressAgainTabPresenter {
    explicit HomePage(const Menu& menu) : HomeParts(menu), PanelPage(menu.Panel("Home")) {}
    void PressTabAgain() override {
        if (_queue.IsReady()) OnSelectRegion.Raise();
    }
};

}  // namespace

std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu) { return std::make_unique<HomePage>(menu); }

}  // namespace Tavrin::Omber
