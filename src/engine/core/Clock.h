#pragma once

#include <cstdint>

namespace Engine {

// 100-nanosecond units since 0001-01-01, in UTC unless said otherwise.
using Ticks = std::int64_t;
inline constexpr Ticks kTicksPerSecond = 10'000'000;
inline constexpr Ticks kUnixEpoch = 621'355'968'000'000'000;

// The dates of the outside world; a test sets its own.
class WallClock {
public:
    virtual ~WallClock() = default;
    virtual Ticks UtcNow() const;
    // The local time's distance from UTC at the given moment.
    virtual Ticks LocalOffset(Ticks utc) const;
};

// The clocks of a running program. All but the dates are constant within a frame.
class Clock {
public:
    std::int64_t FrameNumber() const { return _frame; }
    // The frame's length times the time scale: frame time.
    float Delta() const { return _delta; }
    float UnscaledDelta() const { return _unscaledDelta; }
    // Sum of Delta(): what timed waits count in.
    float Time() const { return static_cast<float>(_time); }
    // Seconds since the start, whatever the time scale.
    double RealTime() const { return _realTime; }

    float TimeScale() const { return _timeScale; }
    // Read at once; changes Delta() from the next frame on.
    void SetTimeScale(float scale) { _timeScale = scale; }

    Ticks UtcNow() const { return _wall->UtcNow(); }
    Ticks LocalNow() const { return ToLocal(UtcNow()); }
    // The local time of a moment in UTC.
    Ticks ToLocal(Ticks utc) const { return utc + _wall->LocalOffset(utc); }

    // For the owner of the frame loop.
    void Advance(float seconds, double realSeconds);
    void SetStartTime(double seconds) { _time = _realTime = seconds; }
    void SetWallClock(const WallClock* wall);

private:
    std::int64_t _frame = 0;
    float _delta = 0;
    float _unscaledDelta = 0;
    float _timeScale = 1;
    double _time = 0;
    double _realTime = 0;
    const WallClock* _wall = SystemWallClock();

    static const WallClock* SystemWallClock();
};

}  // namespace Engine
