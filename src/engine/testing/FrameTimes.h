#pragma once

#include <algorithm>
#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/App.h"
#include "engine/render/RenderSystem.h"

namespace Engine {

class PicturePainter;

// Measures how long frames take, with and without what draws them. From when it is first asked for.
class FrameTimes : public AppPart, private IFrameTarget {
public:
    explicit FrameTimes(App& app);
    ~FrameTimes() override;

    // Without a window: draws every n-th frame for nobody, so that drawing is measured too.
    void DrawEvery(int frames) { _drawEvery = frames; }

    // "frame N ms, 99 % N ms, longest N ms, drawn N ms, longest N ms, N MB": median, 99th percentile and longest of the
    // frames since the last report without drawing, median and longest with it, and the program's memory.
    std::string Report();
    // Milliseconds, with drawing, since the last report.
    float Longest() const { return _drawn.empty() ? 0 : std::ranges::max(_drawn); }
    // What the program has in memory now, in MB.
    static long Memory();

private:
    using Time = std::chrono::steady_clock::time_point;

    Painter& Begin(Vector2 size) override;
    void End() override;
    Pixels Read() override;
    void Start();
    void Note();

    const Clock& _clock;
    RenderSystem& _render;
    std::unique_ptr<PicturePainter> _painter;
    int _drawEvery = 0;
    bool _isDrawn = false;
    Time _start, _drawing, _drawingEnd;
    std::vector<float> _frames, _drawn;  // milliseconds
};

}  // namespace Engine
