#include "engine/render/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/Error.h"
#include "engine/render/PictureMemory.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/WindowPainter.h"

namespace Engine {
namespace {

// Where the processor draws, larger windows get an enlarged picture: more of it would keep a core busy.
constexpr float kMostPixels = 1920 * 1080;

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
    try {
        if (!_window) throw Exception(SDL_GetError());
        _painter = WindowPainter::Make(_window);
    } catch (const Exception& reason) {
        if (_window) SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw Exception(std::string("no window can be opened: ") + reason.what());
    }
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

void Window::SetIcon(const Pixels& picture) {
    SDL_Surface* const icon =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.At(0, 0)), picture.width, picture.height,
                                           32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_window, icon);
    SDL_FreeSurface(icon);
}

void Window::FitToScreen() {
    _painter->ForgetLast();  // the memory of a window may be new
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(_window, &width, &height);
    if (_windowSize == Vector2{static_cast<float>(width), static_cast<float>(height)}) return;
    float dpi = 0;
    if (SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(_window), 0), &dpi, nullptr, nullptr) != 0) dpi = 0;
    _windowSize = {static_cast<float>(width), static_cast<float>(height)};
    const float pixels = _windowSize.x * _windowSize.y;
    const float share = _painter->IsSoftware() && pixels > kMostPixels ? std::sqrt(kMostPixels / pixels) : 1;
    _app.Part<Screen>().Resize(ToInt(_windowSize.x * share), ToInt(_windowSize.y * share), dpi * share);
}

Painter& Window::Begin(Vector2 size) {
    _painter->Begin(static_cast<int>(size.x), static_cast<int>(size.y));
    return *_painter;
}

void Window::End() { _painter->Show(); }

Pixels Window::Read() { return _painter->Read(); }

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
                    const SDL_Scancode place = event.key.keysym.scancode;
                    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) key = SDLK_a + (place - SDL_SCANCODE_A);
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
