#include "engine/render/WindowPainter.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Blending.h"
#include "engine/render/PictureMemory.h"

namespace Engine {
namespace {

// ---- The graphics card ---------------------------------------------------------------------------------------------

class CardPainter final : public WindowPainter {
public:
    explicit CardPainter(SDL_Renderer* renderer) : WindowPainter(renderer) {}

    void Begin(int width, int height) override {
        SDL_SetRenderTarget(Renderer(), nullptr);
        int windowWidth = 0, windowHeight = 0;
        SDL_GetRendererOutputSize(Renderer(), &windowWidth, &windowHeight);
        const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
        const bool isAsLarge = width == windowWidth && height == windowHeight;
        if (_picture && (isAsLarge || Size() != size)) SDL_DestroyTexture(std::exchange(_picture, nullptr));
        if (!isAsLarge && !_picture) {
            _picture = SDL_CreateTexture(Renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
            if (!_picture) Log::Error(std::string("the resolution can't be changed: ") + SDL_GetError());
        }
        if (Size() != size) SetSize(width, height);
        if (_picture) SDL_SetRenderTarget(Renderer(), _picture);
    }

    void Show() override {
        Flush();
        if (_picture) {
            SDL_SetRenderTarget(Renderer(), nullptr);
            SDL_SetTextureBlendMode(_picture, SDL_BLENDMODE_NONE);
            SDL_RenderCopy(Renderer(), _picture, nullptr, nullptr);
        }
        SDL_RenderPresent(Renderer());
    }

    Pixels Read() override {
        Flush();
        Pixels pixels(static_cast<int>(Size().x), static_cast<int>(Size().y));
        SDL_RenderReadPixels(Renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data.data(), 4 * pixels.width);
        return pixels;
    }

private:
    SDL_Texture* _picture = nullptr;  // drawn on when the resolution isn't the window's
};

// Asking OpenGL instead loads all of its software driver.
bool HasGraphicsCard() {
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
                               [](const char* device) { return std::filesystem::exists(device); });
}

// OpenGL without a graphics card takes twice as long as SDL's own drawing.
bool IsSoftwareOpenGl(SDL_Renderer* renderer) {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    if (!info.name || !std::strstr(info.name, "opengl")) return false;
    using GetString = const GLubyte*(APIENTRY*)(GLenum);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const auto* name = getString ? reinterpret_cast<const char*>(getString(GL_RENDERER)) : nullptr;
    return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe"));
}

// ---- The processor -------------------------------------------------------------------------------------------------

bool HasPlace(const SDL_Surface& a, const SDL_Surface& b) {
    return a.pixels == b.pixels && a.w == b.w && a.h == b.h && a.pitch == b.pitch;
}

// Draws in the window's own memory, or beside it what has another size.
class ProcessorPainter final : public WindowPainter {
public:
    static std::unique_ptr<WindowPainter> Make(SDL_Window* window) {
        // SDL would bring each picture to the window through OpenGL. Wayland knows no other way.
        const bool isDirect = !std::strcmp(SDL_GetCurrentVideoDriver(), "x11");
        if (isDirect) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        const SDL_Surface* const shown = SDL_GetWindowSurface(window);
        if (!shown) return nullptr;
        const std::uint32_t format = CanBlend(*shown) ? shown->format->format : std::uint32_t(SDL_PIXELFORMAT_RGB888);
        SDL_Surface* const canvas =
            SDL_CreateRGBSurfaceWithFormatFrom(nullptr, shown->w, shown->h, 32, 4 * shown->w, format);
        return std::unique_ptr<WindowPainter>(new ProcessorPainter(window, canvas));
    }
    ~ProcessorPainter() override {
        Close();
        SDL_FreeSurface(_canvas);
        SDL_FreeSurface(_beside);
    }

    void Begin(int width, int height) override {
        const std::uint32_t format = _canvas->format->format;
        const auto fits = [&](const SDL_Surface* place) { return place && place->w == width && place->h == height; };
        const SDL_Surface* place = SDL_GetWindowSurface(_window);
        const bool isDirect = fits(place) && place->format->format == format;
        if (isDirect || !fits(_beside)) SDL_FreeSurface(std::exchange(_beside, nullptr));
        if (!isDirect) {
            const PictureMemory::Lasting lasting;
            if (!_beside) _beside = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, format);
            if (!_beside) throw Exception(std::string("there is no memory for the picture: ") + SDL_GetError());
            place = _beside;
        }
        if (HasPlace(*_canvas, *place)) return;
        // A renderer keeps its surface as long as it lives, and its textures with it.
        _canvas->pixels = place->pixels;
        _canvas->w = place->w;
        _canvas->h = place->h;
        _canvas->pitch = place->pitch;
        SDL_RenderSetViewport(Renderer(), nullptr);
        SetSize(width, height);
    }

    void Show() override {
        SDL_Surface* const shown = SDL_GetWindowSurface(_window);
        auto areas = FlushChanges();
        SDL_RenderFlush(Renderer());
        if (!shown) return;
        if (!areas) areas = {{0, 0, _canvas->w, _canvas->h}};
        if (areas->empty()) return;
        if (_beside) BringToWindow(*shown, *areas);
        SDL_UpdateWindowSurfaceRects(_window, areas->data(), static_cast<int>(areas->size()));
    }

    Pixels Read() override {
        Show();
        Pixels pixels(_canvas->w, _canvas->h);
        SDL_ConvertPixels(_canvas->w, _canvas->h, _canvas->format->format, _canvas->pixels, _canvas->pitch,
                          SDL_PIXELFORMAT_RGBA32, pixels.data.data(), 4 * pixels.width);
        return pixels;
    }

private:
    ProcessorPainter(SDL_Window* window, SDL_Surface* canvas)
        : WindowPainter(SDL_CreateSoftwareRenderer(canvas), canvas), _window(window), _canvas(canvas) {}

    void BringToWindow(SDL_Surface& shown, std::vector<SDL_Rect>& areas) {
        if (shown.format->format != _canvas->format->format) {
            SDL_BlitScaled(_beside, nullptr, &shown, nullptr);
            areas = {{0, 0, shown.w, shown.h}};
            return;
        }
        for (SDL_Rect& area : areas) {
            area = ReachOf(area, *_beside, shown);
            Stretch(*_beside, shown, area);
        }
    }

    SDL_Window* _window;
    SDL_Surface* _canvas;            // lies in the memory of the window, or in that beside it
    SDL_Surface* _beside = nullptr;  // only while the window has another size
};

}  // namespace

std::unique_ptr<WindowPainter> WindowPainter::Make(SDL_Window* window) {
    Prepare();
    const char* const chosen = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    const bool isChosen = chosen && *chosen;
    if (isChosen ? std::strcmp(chosen, "software") != 0 : HasGraphicsCard()) {
        SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, 0);
        if (renderer && (isChosen || !IsSoftwareOpenGl(renderer))) return std::make_unique<CardPainter>(renderer);
        if (renderer) SDL_DestroyRenderer(renderer);
    }
    auto painter = ProcessorPainter::Make(window);
    if (!painter) throw Exception(SDL_GetError());
    return painter;
}

}  // namespace Engine
