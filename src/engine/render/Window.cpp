#include "engine/render/Window.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_opengl.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <filesystem>

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/PictureMemory.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/SdlPainter.h"

namespace Engine {
namespace {

// Asking OpenGL instead loads all of its software driver.
bool HasGraphicsCard() {
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
                               [](const char* device) { return std::filesystem::exists(device); });
}

SDL_Renderer* MakeSoftwareRenderer(SDL_Window* window) {
    // SDL would bring each picture to the window through OpenGL. Wayland knows no other way.
    const bool isDirect = !std::strcmp(SDL_GetCurrentVideoDriver(), "x11");
    if (isDirect) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    return SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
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

}  // namespace

Window::Window(App& app, const std::string& title, int width, int height) : _app(app) {
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // an input method shows by itself what isn't written yet
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        throw Exception(std::string("no window can be opened: ") + SDL_GetError());
    }
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // or some desktops lose their effects meanwhile
    // Without a display SDL falls back to drivers that show nothing.
    const char* driver = SDL_GetCurrentVideoDriver();
    const char* wanted = SDL_getenv("SDL_VIDEODRIVER");
    if (driver && (!std::strcmp(driver, "offscreen") || !std::strcmp(driver, "dummy")) &&
        !(wanted && !std::strcmp(driver, wanted))) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw Exception("no window can be opened: there is no display");
    }
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_Renderer* renderer = nullptr;
    if (_window) {
        SdlPainter::Prepare();
        if (HasGraphicsCard()) renderer = SDL_CreateRenderer(_window, -1, 0);
        if (!renderer || IsSoftwareOpenGl(renderer)) {
            if (renderer) SDL_DestroyRenderer(renderer);
            renderer = MakeSoftwareRenderer(_window);
        }
    }
    if (!renderer) {
        const std::string reason = SDL_GetError();
        if (_window) SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw Exception("no window can be opened: " + reason);
    }
    _painter = std::make_unique<SdlPainter>(renderer);
    PictureMemory::SetNeeded(_painter->IsSoftware());
    FitToScreen();
    _app.Part<RenderSystem>().SetTarget(this);
    _app.At(Phase::Input, -100, [this] {
        HandleEvents();
        PassOnSleep();
    });
}

Window::~Window() {
    _app.Part<RenderSystem>().SetTarget(nullptr);
    _painter.reset();
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::SetIcon(const Pixels& picture, const PixelArea& part) {
    SDL_Surface* const icon =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.At(part.x, part.y)), part.width,
                                           part.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_window, icon);
    SDL_FreeSurface(icon);
}

void Window::FitToScreen() {
    _painter->ForgetLast();  // the memory of a window may be new
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(_painter->Renderer(), &width, &height);
    if (_windowSize == Vector2{static_cast<float>(width), static_cast<float>(height)}) return;
    float dpi = 0;
    if (SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(_window), 0), &dpi, nullptr, nullptr) != 0) dpi = 0;
    _windowSize = {static_cast<float>(width), static_cast<float>(height)};
    _app.Part<Screen>().Resize(width, height, dpi);
}

Painter& Window::Begin(Vector2 size) {
    if (_painter->Size() != size) {
        SDL_SetRenderTarget(_painter->Renderer(), nullptr);
        if (_picture) SDL_DestroyTexture(std::exchange(_picture, nullptr));
        if (size != _windowSize) {
            _picture = SDL_CreateTexture(_painter->Renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                                         static_cast<int>(size.x), static_cast<int>(size.y));
            if (!_picture) Log::Error(std::string("the resolution can't be changed: ") + SDL_GetError());
        }
        _painter->SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    }
    if (_picture) SDL_SetRenderTarget(_painter->Renderer(), _picture);
    return *_painter;
}

void Window::End() {
    SDL_Renderer* const renderer = _painter->Renderer();
    if (_picture) {
        _painter->Flush();
        SDL_SetRenderTarget(renderer, nullptr);
        SDL_SetTextureBlendMode(_picture, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, _picture, nullptr, nullptr);
    } else if (const auto changed = _painter->FlushChanges()) {
        if (changed->empty()) return;
        SDL_UpdateWindowSurfaceRects(_window, changed->data(), static_cast<int>(changed->size()));
        return;
    }
    SDL_RenderPresent(renderer);
}

Vector2 Window::ToScreen(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    const Vector2 size = _app.Part<Screen>().Size();
    return {(static_cast<float>(x) + 0.5f) * size.x / static_cast<float>(width),
            size.y - (static_cast<float>(y) + 0.5f) * size.y / static_cast<float>(height)};
}

void Window::SetTextPlace(Vector2 position) {
    if (position == std::exchange(_textPlace, position)) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    const Vector2 size = _app.Part<Screen>().Size();
    const SDL_Rect place{static_cast<int>(position.x * static_cast<float>(width) / size.x),
                         static_cast<int>((size.y - position.y) * static_cast<float>(height) / size.y), 1, 1};
    SDL_SetTextInputRect(&place);
}

void Window::HandleEvents() {
    using Kind = WindowEvent::Kind;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: _app.Quit(); break;
            case SDL_MOUSEMOTION: Event({Kind::PointerMove, ToScreen(event.motion.x, event.motion.y)}); break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                Event({event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
                       ToScreen(event.button.x, event.button.y)});
                break;
            case SDL_MOUSEWHEEL:
                Event({.kind = Kind::Wheel,
                       .position = ToScreen(event.wheel.mouseX, event.wheel.mouseY),
                       .notches = event.wheel.preciseY});
                break;
            case SDL_KEYDOWN: {
                const bool withControl = (event.key.keysym.mod & KMOD_CTRL) != 0;
                SDL_Keycode key = event.key.keysym.sym;
                // Where letters aren't Latin, the key's place says what it does, and its letter would be written too.
                if (withControl && key > 127 && !(key & SDLK_SCANCODE_MASK)) {
                    SDL_FlushEvent(SDL_TEXTINPUT);
                    if (event.key.keysym.scancode == SDL_SCANCODE_V) key = SDLK_v;
                }
                Event({.kind = Kind::Key, .key = key, .withControl = withControl, .isRepeated = event.key.repeat != 0});
                break;
            }
            case SDL_KEYUP: Event({.kind = Kind::KeyUp, .key = event.key.keysym.sym}); break;
            case SDL_TEXTINPUT: Event({.kind = Kind::Text, .text = event.text.text}); break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_SIZE_CHANGED: FitToScreen(); break;
                    case SDL_WINDOWEVENT_EXPOSED: _painter->ForgetLast(); break;
                    case SDL_WINDOWEVENT_HIDDEN:
                    case SDL_WINDOWEVENT_MINIMIZED: WaitWhileHidden(); break;
                    default: break;
                }
                break;
            default: break;
        }
    }
}

// Nothing goes on that nobody sees.
void Window::WaitWhileHidden() {
    _app.Pause(true);
    SDL_Event event;
    while (!_app.IsQuitting() && SDL_WaitEvent(&event)) {
        if (event.type == SDL_QUIT) _app.Quit();
        if (event.type == SDL_WINDOWEVENT &&
            (event.window.event == SDL_WINDOWEVENT_SHOWN || event.window.event == SDL_WINDOWEVENT_RESTORED)) {
            break;
        }
    }
    FitToScreen();  // its size may have changed meanwhile
    _app.Pause(false);
}

void Window::PassOnSleep() {
    const bool never = _app.Part<Screen>().neverSleeps;
    if (never == std::exchange(_neverSleeps, never)) return;
    if (never) {
        SDL_DisableScreenSaver();
    } else {
        SDL_EnableScreenSaver();
    }
}

}  // namespace Engine
