#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "async/monads/Job.h"
#include "data/design/Enums.h"
#include "engine/core/Referable.h"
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

class ITipPresenter;
class IWarningView;
class MainPagePanel;

// A button of the home page, and the page that it opens over it. All but the first two may be left out.
struct HomeButton {
    using Work = Tessel::RoutineFunction<Tessel::IReturn<Tessel::None>&>;

    std::string name;               // of its object on the home page
    Work page;                      // a whole visit; when it fails, the home page ends, too
    Work refresh;                   // asks the server, without the page
    std::function<bool()> hasNews;  // the button then has a red dot
    bool isOptional = false;        // the game can go on when its server refuses to answer
    bool opensDaily = false;        // by itself, on the first visit of a day
};

// All that the home page stands on. It outlives the page.
struct MainPageParts {
    MainPagePanel& view;
    IWarningView& warningView;
    LevelSelectInfo& levels;
    const Backend::IBackendUser& user;
    LocalStorage& storage;
    const ITipPresenter& tips;
    std::vector<HomeButton> buttons;  // in the order in which their servers are asked

    // Whether the player is in the middle of a lesson: what opens daily waits. May be none.
    std::function<bool()> isInLesson;
    // Whether a question is open, which the cover of a lesson would make unanswerable. May be none.
    std::function<bool()> isAsked;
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

    Tessel::Routine Serve();
    bool IsAsked() const;  // a lesson has to wait for the answer
    void RefreshTabStatus(Tessel::Executor& beside);
    Tessel::Routine Refresh(const HomeButton& button);
    void ShowStatus(const HomeButton& button);
    Tessel::Routine ShowDailyPages();
    Tessel::Routine ShowPage(const HomeButton& button);
    Tessel::Routine Leave();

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
    std::map<std::string, std::shared_ptr<Tessel::Coroutine>> _refreshes;  // by button, until its page asks anew
    int _openWarnings = 0;                                                 // of refreshes
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
