/*
 * Times frames through hooks on the app's phases and keeps two lists in milliseconds: frames less
 * their drawing, and whole frames that were drawn. Start stamps the beginning, two hooks at either
 * end of the render phase enclose the drawing, and Note does the sums last. With DrawEvery set,
 * this object also becomes the render target on its chosen frames and hands out a painter that is
 * kept while the size stays the same. Report reads both lists and empties them.
 */
#include "engine/testing/FrameTimes.h"

#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "engine/render/PicturePainter.h"
#include "engine/text/Format.h"

namespace Engine {
namespace {

constexpr int kFirst = -1'000'000, kLast = 1'000'000;

// The value below which this share of all lies. They are put into another order.
float At(std::vector<float>& values, double share) {
    if (values.empty()) return 0;
    // The fraction is cut off: of 10 values, 0.5 gives index 4 (from 4.5), 0.99 gives 8 and 1
    // gives 9, the largest.
    const auto place = values.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(values.size() - 1));
    std::ranges::nth_element(values, place);
    return *place;
}

}  // namespace

FrameTimes::FrameTimes(App& app) : _clock(app.Clock()), _render(app.Part<RenderSystem>()) {
    app.At(Phase::SceneSwitch, kFirst, [this] { Start(); });
    app.At(Phase::Render, kFirst, [this] { _drawing = std::chrono::steady_clock::now(); });
    app.At(Phase::Render, kLast, [this] { _drawingEnd = std::chrono::steady_clock::now(); });
    app.At(Phase::End, kLast, [this] { Note(); });
}

FrameTimes::~FrameTimes() {
    // The renderer was given a pointer to this object, which must not outlive it.
    if (_drawEvery > 0) _render.SetTarget(nullptr);
}

Painter& FrameTimes::Begin(Vector2 size) {
    if (!_painter || _painter->Size() != size) {
        _painter = std::make_unique<PicturePainter>(static_cast<int>(size.x), static_cast<int>(size.y));
        _painter->SetWaits(false);  // as a window does it
    }
    return *_painter;
}

void FrameTimes::End() { _painter->Finish(); }

Pixels FrameTimes::Read() { return _painter->Read(); }

void FrameTimes::Start() {
    _isDrawn = _drawEvery == 0 || _clock.FrameNumber() % _drawEvery == 0;
    // With DrawEvery at 0 the target is left as it is, and each frame counts as drawn.
    if (_drawEvery > 0) _render.SetTarget(_isDrawn ? this : nullptr);
    _start = std::chrono::steady_clock::now();
}

void FrameTimes::Note() {
    if (_start == Time()) return;  // made in the middle of this frame
    const auto milliseconds = [](auto time) { return std::chrono::duration<float, std::milli>(time).count(); };
    const float frame = milliseconds(std::chrono::steady_clock::now() - _start);
    // A frame of 10 ms with 4 ms of drawing enters as 6 here, and as 10 in _drawn.
    _frames.push_back(frame - milliseconds(_drawingEnd - _drawing));
    if (_isDrawn) _drawn.push_back(frame);
}

long FrameTimes::Memory() {
    long size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    // The second number in statm counts pages, hence the page size; it stays 0 if the file can't
    // be read.
    return resident * sysconf(_SC_PAGESIZE) / 1'000'000;
}

std::string FrameTimes::Report() {
    const float median = At(_frames, 0.5), slow = At(_frames, 0.99), longest = At(_frames, 1);
    std::string report = Format(
        "frame {0:0.00} ms, 99 % {1:0.00} ms, longest {2:0.00} ms, drawn {3:0.00} ms, longest {4:0.00} ms, {5} MB",
        median, slow, longest, At(_drawn, 0.5), At(_drawn, 1), Memory());
    _frames.clear();
    _drawn.clear();
    return report;
}

}  // namespace Engine
