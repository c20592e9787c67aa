#pragma once

#include <cstdint>

#include "engine/core/App.h"

// The time step of views and timelines: long frames count for less, and timelines may slow it down.
class DeltaTimer : public Engine::AppPart {
public:
    explicit DeltaTimer(Engine::App& app) : _clock(app.Clock()) {}

    // The one that all share.
    static DeltaTimer& Timer() { return Engine::App::Current().Part<DeltaTimer>(); }

    // At most 0.03 s, times the game's and the own time scale. Fixed by the first reading in a frame.
    float DeltaTime();
    // The frame's time as it is.
    float OriginalDeltaTime() const { return _clock.Delta(); }

    float InternelScale() const { return _scale; }
    void SetInternelScale(float scale) { _scale = scale; }

private:
    const Engine::Clock& _clock;
    float _scale = 1;
    std::int64_t _currentFrameCount = -1;
    float _cacheDeltaTime = 0;
};
