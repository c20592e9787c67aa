#pragma once

#include <memory>
#include <string>

#include "engine/core/App.h"
#include "engine/core/Signal.h"
#include "engine/render/RenderSystem.h"

struct SDL_Window;

namespace Engine {

class WindowPainter;

// What happened to a window. Positions are in the screen's pixels from its lower left.
struct WindowEvent {
    enum class Kind { PointerDown, PointerMove, PointerUp, Wheel, Key, KeyUp, Text };

    Kind kind;
    Vector2 position = {};
    float notches = 0;  // of the wheel, away from the hand
    int key = 0;        // as SDL numbers them
    bool withControl = false, isRepeated = false;
    std::string text = {};
};

// A window that shows the running program and hears what is done to it. It throws when there is no display to open it
// on. Made at start: app.Install(std::make_unique<Window>(app, "title", 1280, 720)).
class Window : public AppPart, private IFrameTarget {
public:
    Window(App& app, const std::string& title, int width, int height);
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;
    ~Window() override;

    Signal<const WindowEvent&> Event;

    // Below this point an input method shows what it offers.
    void SetTextPlace(Vector2 position);

    // What the desktop shows for the program.
    void SetIcon(const Pixels& picture);

private:
    Painter& Begin(Vector2 size) override;
    void End() override;
    Pixels Read() override;

    void HandleEvents();
    void FitToScreen();
    void WaitWhileHidden();
    void PassOnSleep();
    Vector2 ToScreen(int x, int y) const;

    App& _app;
    SDL_Window* _window = nullptr;
    std::unique_ptr<WindowPainter> _painter;
    Vector2 _windowSize, _textPlace;
    bool _neverSleeps = false;
};

}  // namespace Engine
