#pragma once

#include <memory>

#include "engine/render/SdlPainter.h"

struct SDL_Window;

namespace Engine {

// Draws what a window shows. A picture of another size than the window is brought to the window's.
class WindowPainter : public SdlPainter {
public:
    // One that uses the graphics card; where there is none, the processor draws. Who plays may name another way in
    // SDL_RENDER_DRIVER. Throws when the window takes neither.
    static std::unique_ptr<WindowPainter> Make(SDL_Window* window);

    // The next frame has this size.
    virtual void Begin(int width, int height) = 0;
    // It is complete.
    virtual void Show() = 0;
    // The same, for somebody else than the player.
    virtual Pixels Read() = 0;

protected:
    using SdlPainter::SdlPainter;
};

}  // namespace Engine
