#include "metagame/home/MainPagePresenter.h"

#include <algorithm>
#include <array>

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "async/util/CommonUtility.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/LocalStorage.h"
#include "metagame/home/ChapterSelectorView.h"
#include "metagame/home/MainPagePanel.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"
#include "ui/shell/IWarningView.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber::GUI {

using Gyre::Block;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;

namespace {

// 1 when the new category stands before the old one on the page, or is the same: its picture comes from the left.
int DirectionOf(ChapterCategory last, ChapterCategory current) {
    static constexpr std::array kOrder = {ChapterCategory::Challenge, ChapterCategory::Event, ChapterCategory::Main,
                                          ChapterCategory::Region};
    const auto place = [](ChapterCategory category) { return std::ranges::find(kOrder, category); };
    return place(current) <= place(last) ? 1 : -1;
}

}  // namespace

MainPagePresenter::MainPagePresenter(MainPageParts parts) : _parts(std::move(parts)) { ListenToView(); }

void MainPagePresenter::ListenToView() {
    MainPagePanel& view = _parts.view;
    for (const HomeButton& button : _parts.buttons) {
        view.OnSelect(button.name).Connect(_connections, [this, &button] {
            _queue.TryRun([this, &button] { return ShowPage(button); });
        });
    }

    const auto select = [this](Engine::Signal<>& button, ChapterCategory category) {
        button.Connect(_connections, [this, category] { SelectCategory(category); });
    };
    select(view.OnClickChallenge, ChapterCategory::Challenge);
    select(view.OnClickMain, ChapterCategory::Main);
    select(view.OnClickArea, ChapterCategory::Region);
    select(view.OnClickActivity, ChapterCategory::Event);

    view.OnClickEnter.Connect(_connections, [this] { EnterChapter(); });
    view.ChapterSelector().PrevChapterEvent.Connect(_connections, [this] { SelectChapter(-1); });
    view.ChapterSelector().NextChapterEvent.Connect(_connections, [this] { SelectChapter(1); });
}

// ---- A visit -------------------------------------------------------------------------------------------------------

Routine MainPagePresenter::Run(std::string tag, IReturn<Block>& ret) {
    _queue.Open();
    _leaveTag.clear();

    Tessel::Executor beside;
    const auto entrance = beside.Add(_parts.view.Enter(tag));
    _parts.levels.LevelSelector().SetToCachedChapter();
    // A category that has closed meanwhile goes out like one that the player leaves.
    if (!_parts.levels.GetChapterList(_parts.levels.Category()).empty()) _parts.view.InitializeButton();
    SetToOpenCategory();
    ShowMainImage(0);
    _parts.view.DisplayEventStatus(_parts.tips.CheckChapterTipStatus(ChapterCategory::Event));
    RefreshTabStatus(beside);
    float patience = 2;
    co_yield beside.JoinWhile([&] {
        patience -= Tessel::Coroutine::Delta();
        const bool isPatient = patience > 0 && !_queue.IsInterrupted();
        return !entrance->Finished() || IsAsked() || (isPatient && !beside.Empty());
    });

    const auto visit = beside.Add(Serve());
    co_yield beside.JoinWhile([visit] { return !visit->Finished(); });
    ret.Accept([this] { return Leave(); });
}

Routine MainPagePresenter::Serve() {
    co_yield ShowDailyPages();
    while (IsAsked()) co_yield Tessel::NextFrame;  // one press of the back key too many asks something more
    if (!_queue.IsInterrupted()) OnEnterEnded.Raise();
    co_yield _queue.Serve();
}

bool MainPagePresenter::IsAsked() const {
    return _openWarnings > 0 || (_parts.isAsked && _parts.isAsked() && !_queue.IsInterrupted());
}

Routine MainPagePresenter::ShowDailyPages() {
    const Engine::Ticks today = _parts.user.ServerNow();
    const bool isInLesson = _parts.isInLesson && _parts.isInLesson();
    if (_queue.IsInterrupted() || isInLesson ||
        !CommonUtility::IsDifferentDay(today, _parts.storage.BannerLastSeenDate()))
        co_return;
    _parts.storage.SetBannerLastSeenDate(today);
    for (const HomeButton& button : _parts.buttons) {
        if (button.opensDaily) co_yield ShowPage(button);
    }
}

void MainPagePresenter::Interrupt(std::string tag) {
    _leaveTag = std::move(tag);
    _queue.Interrupt();
}

Routine MainPagePresenter::Leave() {
    OnLeaveStarted.Raise();
    return _parts.view.Leave(_leaveTag);
}

// All is asked for at once. One can play without it, so nobody waits long: a late answer lights its dot beside whatever
// the player does.
void MainPagePresenter::RefreshTabStatus(Tessel::Executor& beside) {
    for (const HomeButton& button : _parts.buttons) {
        if (button.refresh) _refreshes[button.name] = beside.Add(Refresh(button));
    }
}

// The game can't go on without a server that is needed. Of other failures nobody hears who is playing already.
Routine MainPagePresenter::Refresh(const HomeButton& button) {
    const auto job = Tessel::Monad::Do<None>(button.refresh);
    co_yield job->Do();
    ShowStatus(button);
    if (!job->Error()) co_return;
    const bool endsPage = !button.isOptional && !Net::IsNetworkError(job->Error());
    if (!endsPage && _queue.IsOpen()) co_return;
    ++_openWarnings;
    const Tessel::Defer closed([this] { --_openWarnings; });
    co_yield WarningViewExtension::Show(_parts.warningView, job->Error());
    if (endsPage) _queue.Interrupt();
}

void MainPagePresenter::ShowStatus(const HomeButton& button) {
    if (button.hasNews) _parts.view.DisplayStatus(button.name, button.hasNews());
}

// One may lead to another chapter, which is then shown.
Routine MainPagePresenter::ShowPage(const HomeButton& button) {
    const ChapterCategory category = _parts.levels.Category();
    const ChapterData* const chapter = _parts.levels.LevelSelector().CurrentChapter();
    if (const auto& refresh = _refreshes[button.name]) refresh->Dispose();
    _parts.view.DisplaySwitch(button.name, true);
    const auto visit = Tessel::Monad::Do<None>(button.page);
    co_yield visit->Do();
    if (visit->Error()) _queue.Interrupt();
    _parts.view.DisplaySwitch(button.name, false);
    ShowStatus(button);
    if (_parts.levels.LevelSelector().CurrentChapter() == chapter) co_return;
    _parts.view.TriggerCategoryButton(_parts.levels.Category());
    ShowMainImage(DirectionOf(category, _parts.levels.Category()));
}

// ---- Chapters ------------------------------------------------------------------------------------------------------

void MainPagePresenter::SetChapter(const std::string& chapterId) {
    const ChapterData* const last = _parts.levels.LevelSelector().CurrentChapter();
    if (!_parts.levels.LevelSelector().SetToChapterIfExist(chapterId)) return;
    if (_parts.levels.LevelSelector().CurrentChapter() == last) return;
    _parts.view.TriggerCategoryButton(_parts.levels.Category());
    DrawChapter(-1);
}

void MainPagePresenter::SwitchToSpecificChapter(const std::string& chapterId) {
    if (!_parts.levels.LevelSelector().SetToChapterIfExist(chapterId)) return;
    _parts.view.TriggerCategoryButton(_parts.levels.Category());
    ShowMainImage(-1);
}

void MainPagePresenter::SelectCategory(ChapterCategory category) {
    _queue.TryRun(Gyre::BlockTool::Make([this, category] { ChangeCategory(category); }));
}

void MainPagePresenter::ChangeCategory(ChapterCategory category) {
    const ChapterCategory last = _parts.levels.Category();
    if (category == last) return DoEnterChapter();
    if (_parts.levels.GetChapterList(category).empty()) return _parts.view.DisplayNothingOpen();
    _parts.levels.LevelSelector().ChangeCategory(category);
    _parts.view.TriggerCategoryButton(category);
    ShowMainImage(DirectionOf(last, category));
}

void MainPagePresenter::SelectChapter(int step) {
    if (!_queue.IsReady()) return;
    LevelSelectorLogic& chapters = _parts.levels.LevelSelector();
    step > 0 ? chapters.NextChapter(true) : chapters.PreviousChapter(true);
    ShowMainImage(-step);
}

void MainPagePresenter::ShowMainImage(int direction) {
    if (!_parts.levels.LevelSelector().CurrentChapter()) return;
    OnChangingIllustTransitionStart.Raise();
    DrawChapter(direction);
    OnChangingIllustTransitionEnd.Raise();
}

void MainPagePresenter::DrawChapter(int direction) {
    const LevelSelectorLogic& chapters = _parts.levels.LevelSelector();
    const ChapterData* const chapter = chapters.CurrentChapter();
    ChapterSelectorView& selector = _parts.view.ChapterSelector();
    const bool hasOthers = chapters.HasMultipleChapter(true);
    selector.DisplayChapter(chapter->Name, chapter->Title, chapter->IsLock);
    selector.DisplayIndicator(hasOthers, hasOthers);
    selector.DisplayRemainCountAndTimer(chapters.CurrentChapterInfo().RemainCount(),
                                        chapters.CurrentChapterInfo().EndTime, _parts.user.ServerUtcNow());
    _parts.view.DisplayMainImage(chapter->MainImage, direction, chapter->IsLock);
}

void MainPagePresenter::EnterChapter() {
    if (_queue.IsReady()) DoEnterChapter();
}

void MainPagePresenter::DoEnterChapter() {
    const ChapterData* const chapter = _parts.levels.LevelSelector().CurrentChapter();
    if (!chapter) return;
    // It has closed while the player looked at it.
    if (_parts.levels.LevelSelector().CurrentChapterInfo().EndTime < _parts.user.ServerUtcNow()) {
        return _queue.Enqueue([this] { return RefreshChapterListAndResetToFirst(); });
    }
    if (chapter->IsLock) return;
    _parts.view.PlayEnterChapterAudio();
    switch (_parts.levels.Category()) {
        case ChapterCategory::Main:
        case ChapterCategory::Region: return OnSelectRegion.Raise();
        case ChapterCategory::Challenge:
        case ChapterCategory::Event: return OnSelectChallengeQuest.Raise();
        default: return;
    }
}

Routine MainPagePresenter::RefreshChapterListAndResetToFirst() {
    const auto refresh = _parts.refreshChapters();
    co_yield refresh->Do();
    if (refresh->Error()) {  // nobody knows what is open but the story
        if (Net::IsSessionOver(*refresh->Error())) _queue.Interrupt();
        _parts.levels.LevelSelector().ChangeCategory(ChapterCategory::Main);
    }
    SetToOpenCategory();
    _parts.levels.LevelSelector().SetToFirstChapter();
    ShowMainImage(-1);
}

// The last chapter of an event may have closed since it was chosen.
void MainPagePresenter::SetToOpenCategory() {
    if (_parts.levels.GetChapterList(_parts.levels.Category()).empty()) {
        _parts.levels.LevelSelector().ChangeCategory(ChapterCategory::Main);
    }
    _parts.view.TriggerCategoryButton(_parts.levels.Category());
}

}  // namespace Tavrin::Omber::GUI
