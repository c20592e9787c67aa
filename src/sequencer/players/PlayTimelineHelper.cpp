#include "sequencer/players/PlayTimelineHelper.h"

#include <limits>

#include "engine/core/Log.h"

namespace Kyrra {

void InitTimeline(KTimeline& timeline) {
    if (timeline.IsInit()) return;
    try {
        timeline.Init();
    } catch (...) {
        Log::CurrentException("timeline " + timeline.DisplayName() + " can't begin");
    }
}

PlayTimelineHelper::PlayTimelineHelper(SharedTimelines timelines, TimeLimiters timeLimiters, bool loop, float loopTime,
                                       std::function<void()> onLoop)
    : _timelines(std::move(timelines)),
      _timeLimiters(std::move(timeLimiters)),
      _onLoop(loop ? std::move(onLoop) : nullptr),
      _loopTime(loopTime),
      _loopLength(ToFrames(loopTime)),
      _loop(loop) {}

std::unique_ptr<IPlayTimelineHelper> PlayTimelineHelper::CreateTimelineHelper(SharedTimelines timelines,
                                                                              TimeLimiters timeLimiters, bool loop,
                                                                              float loopTime,
                                                                              std::function<void()> onLoop) {
    if (!timelines || timelines->items.empty()) return std::make_unique<DummyPlayTimelineHelper>();
    return std::make_unique<PlayTimelineHelper>(std::move(timelines), std::move(timeLimiters), loop, loopTime,
                                                std::move(onLoop));
}

void PlayTimelineHelper::Play(int startFrame) {
    for (const Box<KTimeline>& timeline : _timelines->items) InitTimeline(*timeline);
    _timeLimitersIndex = 0;
    _currentFrame = startFrame;
    _currentTime = static_cast<float>(startFrame) * INVERSE_FRAME_RATE;
    _lastUpdateTime = 0;
}

void PlayTimelineHelper::Update(float deltaTime) {
    if (Advance(deltaTime) && _onLoop) _onLoop();
}

float PlayTimelineHelper::CurrentLimit() {
    for (; _timeLimitersIndex < _timeLimiters.size(); ++_timeLimitersIndex) {
        const ITimelineLimiter& limiter = *_timeLimiters[_timeLimitersIndex];
        if (!limiter.IsLimitRelease() && limiter.LimitTime() >= _currentTime) return limiter.LimitTime();
    }
    return std::numeric_limits<float>::infinity();
}

void PlayTimelineHelper::StepTimelines() const {
    for (const Box<KTimeline>& timeline : _timelines->items) {
        if (timeline->IsInit()) timeline->UpdateTracks(_currentFrame, _currentTime, _lastUpdateTime);
    }
}

bool PlayTimelineHelper::Advance(float deltaTime) {
    const float limit = CurrentLimit();
    _currentTime += deltaTime;
    // A line at the very end is heard out before the pass is over.
    if (limit < _loopTime && _currentTime >= limit) _currentTime = limit;
    const bool isOver = _currentTime >= _loopTime;
    if (isOver) _currentTime = _loopTime;
    _currentFrame = isOver ? _loopLength : static_cast<int>(_currentTime * FRAME_RATE);
    StepTimelines();
    _lastUpdateTime = _currentTime;
    if (!isOver || !_loop) return isOver;
    for (const Box<KTimeline>& timeline : _timelines->items) {
        if (timeline->IsInit()) timeline->FinishRunningEvents(_loopTime);
    }
    _currentFrame = 0;
    _currentTime = _lastUpdateTime = 0;
    for (const Box<KTimeline>& timeline : _timelines->items) timeline->OnLoop();
    return true;
}

void PlayTimelineHelper::Sample(int frame) {
    for (const Box<KTimeline>& timeline : _timelines->items) InitTimeline(*timeline);
    _currentFrame = frame;
    _currentTime = static_cast<float>(frame) * INVERSE_FRAME_RATE;
    StepTimelines();
    _lastUpdateTime = _currentTime;
}

void PlayTimelineHelper::Stop() {
    for (const Box<KTimeline>& timeline : _timelines->items) InitTimeline(*timeline);
    _currentFrame = _loopLength;
    _currentTime = _loopTime;
    for (const Box<KTimeline>& timeline : _timelines->items) {
        if (timeline->IsInit()) {
            timeline->UpdateTracks(_currentFrame, _currentTime, _lastUpdateTime);
            timeline->FinishRunningEvents(_currentTime);
        }
        timeline->Stop();
    }
    _lastUpdateTime = _loopTime;
}

}  // namespace Kyrra
