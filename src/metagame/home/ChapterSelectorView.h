#pragma once

#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Button;
class LocalizedParams;
class LocalizedText;
}  // namespace Engine
namespace Tavrin::Omber::Common::GUIUtility {
class GestureArea;
}

namespace Tavrin::Omber::GUI {

// Says which chapter is shown, how often it may still be played today and how long it stays, and leads to its
// neighbours, by arrows or by a swipe. Whatever its page lacks is left out.
class ChapterSelectorView final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override { _executor.Resume(Clock().Delta()); }

    // Both are keys of "Region Name/…". A locked chapter doesn't tell its name yet.
    void DisplayChapter(const std::string& chapterKey, const std::string& chapterTitleKey, bool isLock);
    // A negative count, and an end beyond the year 2099, are none.
    void DisplayRemainCountAndTimer(int remainCount, Engine::Ticks endTime, Engine::Ticks serverTime);
    void DisplayIndicator(bool enablePrev, bool enableNext);
    void LockChapterSwitch() { _lockFlag = true; }
    void UnlockChapterSwitch() { _lockFlag = false; }

    // For a lesson.
    Engine::RectTransform& NextButtonRect() const;

    Engine::Signal<> NextChapterEvent, PrevChapterEvent;

private:
    void Switch(bool isEnabled, Engine::Signal<>& event);
    Tessel::Routine CountDown(double seconds);

    Engine::Ref<Engine::LocalizedText> _textChapter, _textChapterTitle;
    Engine::Ref<Engine::Button> _prevButton, _nextButton;
    Engine::Ref<Common::GUIUtility::GestureArea> _dragToSwitchArea;
    Engine::Ref<Engine::SceneObject> _limits, _timer, _count;  // the first has the others on it
    Engine::Ref<Engine::LocalizedParams> _limitTimeParams;
    Engine::Ref<Engine::LocalizedText> _timerText;

    bool _lockFlag = false, _prevEnable = false, _nextEnable = false;
    Tessel::Executor _executor{*this};
};

}  // namespace Tavrin::Omber::GUI
