#include "engine/render/Screen.h"

namespace Engine {

Screen::Screen(App& app) {
    app.At(Phase::Clocks, 0, [this] {
        if (_nextWidth > 0) _width = std::exchange(_nextWidth, 0), _height = _nextHeight;
    });
    app.At(Phase::End, 0, [this] {
        if (Size() != std::exchange(_lastSize, Size())) Changed.Raise();
    });
}

void Screen::SetResolution(int width, int height) {
    if (width <= 0 || height <= 0) return;
    _nextWidth = width;
    _nextHeight = height;
}

void Screen::Resize(int width, int height, float dpi) {
    _width = width;
    _height = height;
    _dpi = dpi > 0 ? dpi : kDesktopDpi;
    _nextWidth = 0;
    _fullSize = Size();
}

}  // namespace Engine
