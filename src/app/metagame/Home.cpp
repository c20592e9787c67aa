#include "app/metagame/HomePages.h"
#include "app/metagame/Lessons.h"
#include "app/session/Refresh.h"
#include "app/session/Session.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MainPagePresenter.h"
#include "ui/shell/IFunctionalView.h"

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

struct HomePage final : HomeParts, GUI::MainPagePresenter {
    explicit HomePage(const Menu& menu)
        : HomeParts(menu),
          MainPagePresenter({.view = menu.View<GUI::MainPagePanel>(),
                             .bar = menu.View<GUI::IFunctionalView>(),
                             .warningView = *menu.services.sending.warning,
                             .model = model,
                             .levels = *menu.session.Levels,
                             .user = menu.services.user,
                             .storage = menu.services.storage,
                             .tips = menu.tips,
                             .mailbox = *mailbox,
                             .missions = *missions,
                             .announcements = *news,
                             .banners = *banners,
                             .isInLesson = [&menu] { return menu.lessons.IsRunning(); },
                             .refreshChapters = [&session = menu.session] { return RefreshChapterList(session); }}) {
        menu.lessons.visitor.Visit(menu.View<GUI::MainPagePanel>(), *this);
    }
};

}  // namespace

std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu) { return std::make_unique<HomePage>(menu); }

}  // namespace Tavrin::Omber
