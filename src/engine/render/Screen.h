#pragma once

#include "engine/core/App.h"
#include "engine/core/Signal.h"
#include "engine/math/Vector.h"

namespace Engine {

// The screen as the program sees it. Without a window it is 1280 x 720 until a test sets another size.
class Screen : public AppPart {
public:
    explicit Screen(App& app);

    // What pictures are rendered at; pointer positions are in these pixels too.
    int Width() const { return _width; }
    int Height() const { return _height; }
    Vector2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }
    // Without a resolution of one's own: the window's.
    Vector2 FullSize() const { return _fullSize; }
    // Dots per inch.
    float Dpi() const { return _dpi; }
    // Its size has, and all that lies on it has found its place.
    Signal<> Changed;

    // From the next frame on; the window keeps its size.
    void SetResolution(int width, int height);

    // Passed on to the device.
    bool neverSleeps = false;

    // For the window, and for tests: the real size, which undoes an earlier resolution. A density of 0 is unknown.
    void Resize(int width, int height, float dpi = 0);

private:
    static constexpr float kDesktopDpi = 96;

    int _width = 1280, _height = 720;
    int _nextWidth = 0, _nextHeight = 0;
    float _dpi = kDesktopDpi;
    Vector2 _fullSize{1280, 720}, _lastSize = _fullSize;
};

}  // namespace Engine
