/*
 * Feeds events into SDL's queue and checks, after a frame, what the window makes of them for the
 * screen and the input. Sizes and resolutions are changed along the way, and the pointer is read
 * again in the new measure. The second test keeps one window throughout, so its steps build on
 * each other.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/WindowInput.h"

using namespace Engine;

namespace {

TEST(WindowTest, OpensOnlyWhereItCanBeSeen) {
    SDL_setenv("SDL_VIDEODRIVER", "", 1);
    SDL_setenv("DISPLAY", "", 1);
    SDL_setenv("WAYLAND_DISPLAY", "", 1);
    TestApp app;
    EXPECT_THROW(Window(app, "unseen", 320, 180), Exception);
}

// On SDL's driver for tests, which has windows but no screen.
TEST(WindowTest, PointerAndPictureFollowTheResolution) {
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    TestApp app;
    app.Create("camera")->AddComponent<Camera>();
    Window& window = app.Install<Window>(std::make_unique<Window>(app, "test", 320, 180));
    ConnectInput(window, app.Input());
    Screen& screen = app.Part<Screen>();
    EXPECT_EQ(screen.Width(), 320);

    const auto move = [&](int x, int y) {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = x;
        event.motion.y = y;
        SDL_PushEvent(&event);
        app.Frames(1);
        return app.Input().PointerPosition();
    };
    // The pointer means the middle of a pixel, and y is turned to count from below: 180 - 179.5 =
    // 0.5.
    EXPECT_EQ(move(80, 179), (Vector2{80.5f, 0.5f}));
    screen.SetResolution(640, 360);
    // The new resolution waits for the next frame, which the move brings. Then 80.5 doubles to
    // 161, and 360 - 0.5 * 2 = 359.
    EXPECT_EQ(screen.Width(), 320);
    EXPECT_EQ(move(80, 0), (Vector2{161, 359}));
    EXPECT_EQ(screen.Width(), 640);

    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_ESCAPE;
    SDL_PushEvent(&key);
    app.Frames(1);
    EXPECT_TRUE(app.Input().WentDown(InputKey::Back));
    // A held key sends repeats, which don't count as going down.
    key.key.repeat = 1;
    SDL_PushEvent(&key);
    app.Frames(1);
    EXPECT_FALSE(app.Input().WentDown(InputKey::Back));

    // Resized while nobody sees it.
    const auto tell = [](SDL_WindowEventID what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = static_cast<std::uint8_t>(what);
        SDL_PushEvent(&event);
    };
    tell(SDL_WINDOWEVENT_MINIMIZED);
    SDL_SetWindowSize(SDL_GetWindowFromID(1), 400, 300);
    tell(SDL_WINDOWEVENT_RESTORED);
    app.Frames(1);
    EXPECT_EQ(screen.Size(), (Vector2{400, 300}));

    // More than the processor can draw is enlarged.
    SDL_SetWindowSize(SDL_GetWindowFromID(1), 3840, 2160);
    app.Frames(1);
    EXPECT_EQ(screen.Size(), (Vector2{1920, 1080}));
    // The picture is half as wide and high as the window: 3839.5 / 2 = 1919.75, and 1080 - 2159.5
    // / 2 = 0.25.
    EXPECT_EQ(move(3839, 2159), (Vector2{1919.75f, 0.25f}));

    SDL_Event quit{};
    quit.type = SDL_QUIT;
    SDL_PushEvent(&quit);
    app.Frames(1);
    EXPECT_TRUE(app.IsQuitting());
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty());
}

}  // namespace
