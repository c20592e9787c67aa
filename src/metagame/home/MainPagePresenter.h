#pragma once

#include <string>

#include "async/intents/CommandQueue.h"
#include "async/monads/Job.h"
#include "data/design/Enums.h"
#include "engine/core/Referable.h"
#include "metagame/home/HomeSubPages.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/TopMenuPages.h"

namespace Tavrin::Omber {
class LevelSelectInfo;
class LocalStorage;
}  // namespace Tavrin::Omber
namespace Tavrin::Omber::Backend {
class IBackendUser;
}
namespace Tavrin::Tessel {
class Coroutine;
class Executor;
}  // namespace Tavrin::Tessel

namespace Tavrin::Omber::GUI {

class IFunctionalView;
class ITipPresenter;
class IWarningView;
class MainPagePanel;

// All that the home page stands on. It outlives the page.
struct MainPageParts {
    MainPagePanel& view;
    IFunctionalView& bar;
    IWarningView& warningView;
    MainPageModel& model;
    LevelSelectInfo& levels;
    const Backend::IBackendUser& user;
    LocalStorage& storage;
    const ITipPresenter& tips;

    IMailboxPresenter& mailbox;
    IMissionPresenter& missions;
    IAnnouncementPresenter& announcements;
    IBannerPagePresenter& banners;

    // Whether the player is in the middle of a lesson: the banners of the day wait. May be none.
    std::function<bool()> isInLesson;
    // Asks the server which chapters are open now, and tells the player of failures.
    std::function<Tessel::Job()> refreshChapters;
};

// The first tab: from here the player goes into a chapter, or to one of the pages that lie over it. What he asks for is
// void while the page comes, goes or does something else.
class MainPagePresenter : public IMainPagePresenter, public IPressAgainTabPresenter, public Engine::Referable {
public:
    explicit MainPagePresenter(MainPageParts parts);
    MainPagePresenter(const MainPagePresenter&) = delete;
    MainPagePresenter& operator=(const MainPagePresenter&) = delete;

    Tessel::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) override;
    void Interrupt(std::string tag) override;
    void PressTabAgain() override { EnterChapter(); }

    // For lessons; nothing happens for one that isn't listed. The second one is a change like the player's own.
    void SetChapter(const std::string& chapterId);
    void SwitchToSpecificChapter(const std::string& chapterId);

    // For lessons.
    Engine::Signal<> OnChangingIllustTransitionStart, OnChangingIllustTransitionEnd;
    Engine::Signal<> OnEnterEnded, OnLeaveStarted;

private:
    void ListenToView();
    void ListenToBanners();

    Tessel::Routine Serve();
    void RefreshTabStatus(Tessel::Executor& beside);
    Tessel::Routine Refresh(Tessel::Job job, bool isNeeded, void (MainPagePresenter::*showDot)());
    void ShowNewsDot();
    void ShowMailDot();
    void ShowMissionDot();
    Tessel::Routine RefreshBanner();
    void ShowBanner();
    Tessel::Routine ShowDailyBanner();
    Tessel::Routine Leave();

    Tessel::Routine ShowMailbox();
    Tessel::Routine ShowAnnouncements();
    Tessel::Routine ShowAchievements();
    Tessel::Routine ShowBannerPage();

    void SelectCategory(ChapterCategory category);
    void ChangeCategory(ChapterCategory category);
    void SelectChapter(int step);
    void ShowMainImage(int direction);
    void DrawChapter(int direction);
    void EnterChapter();
    void DoEnterChapter();
    void SetToOpenCategory();
    Tessel::Routine RefreshChapterListAndResetToFirst();

    const MainPageParts _parts;
    PageQueue _queue;
    std::string _leaveTag;
    std::shared_ptr<Tessel::Coroutine> _newsRefresh, _mailRefresh, _missionRefresh;  // until their pages ask anew
    int _openWarnings = 0;                                                           // of refreshes
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
