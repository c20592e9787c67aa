#include "metagame/home/ChapterSelectorView.h"

#include "engine/text/Dates.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "ui/common/GestureArea.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/Countdown.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void ChapterSelectorView::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("_textChapter").Optional(), _textChapter);
    v(Engine::Key("_textChapterTitle").Optional(), _textChapterTitle);
    v(Engine::Key("_prevButton").Optional(), _prevButton);
    v(Engine::Key("_nextButton").Optional(), _nextButton);
    v(Engine::Key("_dragToSwitchArea").Optional(), _dragToSwitchArea);
    v(Engine::Key("_limits").Optional(), _limits);
    v(Engine::Key("_timer").Optional(), _timer);
    v(Engine::Key("_count").Optional(), _count);
    v(Engine::Key("_limitTimeParams").Optional(), _limitTimeParams);
    v(Engine::Key("_timerText").Optional(), _timerText);
}

void ChapterSelectorView::OnCreate() {
    const auto previous = [this] { Switch(_prevEnable, PrevChapterEvent); };
    const auto next = [this] { Switch(_nextEnable, NextChapterEvent); };
    if (_prevButton) _prevButton->Clicked.Connect(Owned(), previous);
    if (_nextButton) _nextButton->Clicked.Connect(Owned(), next);
    if (_dragToSwitchArea) {
        _dragToSwitchArea->SlideRightEvent().Connect(Owned(), previous);
        _dragToSwitchArea->SlideLeftEvent().Connect(Owned(), next);
    }
}

void ChapterSelectorView::Switch(bool isEnabled, Engine::Signal<>& event) {
    if (_lockFlag || !isEnabled) return;
    Services().audio.PlayGameAudio("index_chapter");
    event.Raise();
}

void ChapterSelectorView::DisplayChapter(const std::string& chapterKey, const std::string& chapterTitleKey,
                                         bool isLock) {
    if (_textChapter) _textChapter->SetTerm(isLock ? "Metagame/coming_soon" : "Region Name/" + chapterKey);
    if (_textChapterTitle) _textChapterTitle->SetTerm("Region Name/" + chapterTitleKey);
}

void ChapterSelectorView::DisplayRemainCountAndTimer(int remainCount, Engine::Ticks endTime, Engine::Ticks serverTime) {
    constexpr int kLastYear = 2099;
    const bool hasCount = remainCount >= 0;
    const bool hasTimer = Engine::PartsOf(endTime).year <= kLastYear;
    if (hasCount && _limitTimeParams) _limitTimeParams->Set("time", std::to_string(remainCount));
    if (_limits) _limits->SetActive(hasCount || hasTimer);
    if (_count) _count->SetActive(hasCount);
    if (_timer) _timer->SetActive(hasTimer);
    _executor.Clear();
    if (hasTimer && _timerText) {
        _executor.Add(CountDown(Engine::TimeSpan{endTime - serverTime}.TotalSeconds()));
        _executor.Resume(0);
    }
}

Routine ChapterSelectorView::CountDown(double seconds) {
    co_yield Countdown(seconds, [this](std::int64_t left) { ShowTimeLeft(*_timerText, left); });
    _timerText->SetTerm("Metagame/expired");
}

void ChapterSelectorView::DisplayIndicator(bool enablePrev, bool enableNext) {
    _prevEnable = enablePrev;
    _nextEnable = enableNext;
    if (_prevButton) _prevButton->Object().SetActive(enablePrev);
    if (_nextButton) _nextButton->Object().SetActive(enableNext);
}

Engine::RectTransform& ChapterSelectorView::NextButtonRect() const { return *_nextButton->Object().Rect(); }

}  // namespace Tavrin::Omber::GUI
