#include "async/util/DeltaTimer.h"

#include <algorithm>

float DeltaTimer::DeltaTime() {
    if (_currentFrameCount != _clock.FrameNumber()) {
        _currentFrameCount = _clock.FrameNumber();
        _cacheDeltaTime = std::min(0.03f, _clock.UnscaledDelta()) * _clock.TimeScale() * _scale;
    }
    return _cacheDeltaTime;
}
