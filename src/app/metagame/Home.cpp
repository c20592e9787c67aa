#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/session/Refresh.h"
#include "app/session/Session.h"
#include "engine/core/Desktop.h"
#include "metagame/home/AnnouncementPresenter.h"
#include "metagame/home/BannerPagePresenter.h"
#include "metagame/home/MailboxPresenter.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MainPagePresenter.h"
#include "metagame/home/MissionPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"

namespace Tavrin::Omber {
namespace {

using Ret = Tessel::IReturn<Tessel::None>;

// The pages that open from the home page, and the buttons that lead there.
struct HomePages {
    const Menu& menu;
    GUI::BannerPagePresenter banners{[this] { return menu.OpenView<GUI::BannerPagePanel>("banners"); },
                                     menu.services.user, menu.session.Device.App.Part<Engine::Browser>()};
    GUI::AnnouncementPresenter news{[this] { return menu.OpenView<GUI::AnnouncementPanel>("news"); }, menu.services,
                                    *menu.session.WendleClient};
    GUI::MailboxPresenter mailbox{[this] { return menu.OpenView<GUI::MailboxPanel>("mailbox"); }, menu.services};
    GUI::MissionPresenter missions{[this] { return menu.OpenView<GUI::MissionPanel>("missions"); }, menu.services};

    std::vector<GUI::HomeButton> Buttons() {
        return {{.name = "Offers/Banner", .page = [this](Ret&) { return banners.Run(); }, .opensDaily = true},
                {.name = "SubPages/News",
                 .page = [this](Ret&) { return news.Run(); },
                 .refresh = [this](Ret& ret) { return news.RefreshAnnouncementStatus(ret); },
                 .hasNews = [this] { return news.HasNewAnnouncements(); },
                 .isOptional = true},
                {.name = "SubPages/Mail",
                 .page = [this](Ret& ret) { return mailbox.Run(ret); },
                 .refresh = [this](Ret& ret) { return mailbox.RefreshMailStatus(ret); },
                 .hasNews = [this] { return mailbox.HasNewMails(); }},
                {.name = "SubPages/Missions",
                 .page = [this](Ret& ret) { return missions.Run(ret); },
                 .refresh = [this](Ret& ret) { return missions.RefreshMissionStatus(ret); },
                 .hasNews = [this] { return missions.HasCompletedMissions(); }}};
    }
};

struct HomePage final : HomePages, GUI::MainPagePresenter {
    explicit HomePage(const Menu& menu)
        : HomePages{menu},
          MainPagePresenter({.view = menu.View<GUI::MainPagePanel>(),
                             .warningView = *menu.services.sending.warning,
                             .levels = *menu.session.Levels,
                             .user = menu.services.user,
                             .storage = menu.services.storage,
                             .tips = menu.tips,
                             .buttons = Buttons(),
                             .isInLesson = [&menu] { return menu.lessons.IsRunning(); },
                             .isAsked = [&menu] { return menu.services.dialogs->checkPanelSmall->IsShown(); },
                             .refreshChapters = [&session = menu.session] { return RefreshChapterList(session); }}) {
        banners.OnSwitchToStore.Connect([this](int storeNo) { OnSwitchToStore.Raise(storeNo); });
        banners.OnSwitchToGashapon.Connect(
            [this](const std::string& packId) { OnSwitchToEventGashapon.Raise(packId); });
        // The banners are still leaving: the player sees where he is, and goes on from there.
        banners.OnSwitchToChapter.Connect([&menu](const std::string& chapterId) {
            if (menu.session.Levels->LevelSelector().SetToChapterIfExist(chapterId)) return;
            menu.View<GUI::MainPagePanel>().DisplayNothingOpen();
        });
        menu.lessons.visitor.Visit(menu.View<GUI::MainPagePanel>(), *this);
    }
};

}  // namespace

std::unique_ptr<GUI::IMainPagePresenter> MakeHome(const Menu& menu) { return std::make_unique<HomePage>(menu); }

}  // namespace Tavrin::Omber
