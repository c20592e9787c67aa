#pragma once

// Timelines run at 60 frames a second. Times are kept in seconds; where an event begins and ends, in whole frames.

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/data/Fields.h"

namespace Kyrra {

using namespace Engine;

inline constexpr int FRAME_RATE = 60;
inline constexpr float INVERSE_FRAME_RATE = 1.0f / 60;

// The nearest one, and the even one of two. Adding 1.5 * 2^23 leaves no room for a fraction; std::lrint is a call.
constexpr int ToFrames(float seconds) {
    constexpr float kWholes = 12582912;
    return static_cast<int>(seconds * FRAME_RATE + kWholes - kWholes);
}
constexpr float ToSeconds(int frames) { return static_cast<float>(frames) / FRAME_RATE; }

enum class FrameRangeOverlap {
    MissOnLeft = -2,
    MissOnRight = -1,
    IsContained = 0,
    ContainsFull,
    ContainsStart,
    ContainsEnd
};

// A stretch of a timeline. Two are equal when they cover the same frames.
class FrameRange {
public:
    FrameRange() = default;
    constexpr FrameRange(int start, int end) : _startTime(ToSeconds(start)), _endTime(ToSeconds(end)) {}

    // In data also as [start, end], in seconds.
    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"_startTime", 1}, _startTime);
        v({"_endTime", 2}, _endTime);
    }

    int Start() const { return ToFrames(_startTime); }
    int End() const { return ToFrames(_endTime); }
    int Length() const { return End() - Start(); }
    void SetStart(int frame) { _startTime = ToSeconds(frame); }
    void SetEnd(int frame) { _endTime = ToSeconds(frame); }
    void SetLength(int frames) { SetEnd(Start() + frames); }

    // The nearest frame of the range.
    int Cull(int frame) const { return std::min(std::max(frame, Start()), End()); }
    bool Contains(int frame) const { return Start() <= frame && frame <= End(); }
    bool Overlaps(const FrameRange& r) const { return r.End() >= Start() && r.Start() <= End(); }
    // How the other range lies against this one.
    FrameRangeOverlap GetOverlap(const FrameRange& r) const;
    std::string ToString() const;

    friend FrameRange operator+(const FrameRange& range, int frames) {
        return {range.Start() + frames, range.End() + frames};
    }
    friend bool operator==(const FrameRange& a, const FrameRange& b) {
        return a.Start() == b.Start() && a.End() == b.End();
    }

private:
    float _startTime = 0, _endTime = 0;
};

}  // namespace Kyrra
