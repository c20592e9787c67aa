#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "sequencer/model/KSequence.h"
#include "sequencer/players/ITimelineLimiter.h"

namespace Kyrra {

// Each keeps the timelines that it stands in.
using TimeLimiters = std::vector<std::shared_ptr<const ITimelineLimiter>>;

// Moves timelines through time, all together.
class IPlayTimelineHelper {
public:
    virtual ~IPlayTimelineHelper() = default;
    virtual void Play(int startFrame) = 0;
    virtual void Update(float deltaTime) = 0;
    virtual void Stop() = 0;
    // The pass that runs is the last one.
    virtual void StopLoop() = 0;
    virtual bool IsEnd() const = 0;
    // Jumps to a frame; what lies between happens, backwards if need be.
    virtual void Sample(int frame) = 0;
    virtual int GetCurrentFrame() const = 0;
};

// Has nothing to play.
class DummyPlayTimelineHelper final : public IPlayTimelineHelper {
public:
    void Play(int) override {}
    void Update(float) override {}
    void Stop() override {}
    void StopLoop() override {}
    bool IsEnd() const override { return true; }
    void Sample(int) override {}
    int GetCurrentFrame() const override { return 0; }
};

// Time stands before a limiter until it lets go, and begins anew at the loop's end.
class PlayTimelineHelper final : public IPlayTimelineHelper {
public:
    // Limiters in the order of their times. `onLoop` hears of every new beginning.
    PlayTimelineHelper(SharedTimelines timelines, TimeLimiters timeLimiters, bool loop, float loopTime,
                       std::function<void()> onLoop = {});
    static std::unique_ptr<IPlayTimelineHelper> CreateTimelineHelper(SharedTimelines timelines,
                                                                     TimeLimiters timeLimiters, bool loop,
                                                                     float loopTime, std::function<void()> onLoop = {});

    // Makes them ready if they aren't. Nothing is stepped yet.
    void Play(int startFrame) override;
    void Update(float deltaTime) override;
    // Everything that is still to come happens now.
    void Stop() override;
    void StopLoop() override { _loop = false; }
    bool IsEnd() const override { return _currentFrame >= _loopLength && !_loop; }
    void Sample(int frame) override;
    int GetCurrentFrame() const override { return _currentFrame; }

private:
    bool Advance(float deltaTime);
    // How far time may go: before the first limiter ahead that holds.
    float CurrentLimit();
    void StepTimelines() const;

    SharedTimelines _timelines;
    TimeLimiters _timeLimiters;
    std::function<void()> _onLoop;
    float _loopTime;
    int _loopLength;
    bool _loop;
    int _currentFrame = 0;
    float _currentTime = 0, _lastUpdateTime = 0;
    std::size_t _timeLimitersIndex = 0;
};

// Makes a timeline ready; what goes wrong is logged, and the others go on.
void InitTimeline(KTimeline& timeline);

}  // namespace Kyrra
