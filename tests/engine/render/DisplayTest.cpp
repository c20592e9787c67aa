#include <SDL2/SDL_keycode.h>
#include <gtest/gtest.h>

#include <thread>

#include "Drawn.h"
#include "UnseenDisplay.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Window.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

// Last: their macros have everybody's names.
#include <X11/Xlib.h>
#include <X11/Xutil.h>

using namespace Engine;
using testing::ElementsAre;

namespace {

class Desktop {
public:
    ~Desktop() { XCloseDisplay(_display); }

    // What a hand does, as xdotool has it.
    void Do(const std::string& what) { ASSERT_EQ(std::system(("xdotool " + what).c_str()), 0) << what; }

    ::Window TheWindow() {
        ::Window root = DefaultRootWindow(_display), parent = 0, *children = nullptr;
        unsigned count = 0;
        XQueryTree(_display, root, &root, &parent, &children, &count);
        const ::Window last = count > 0 ? children[count - 1] : 0;
        XFree(children);
        return last;
    }
    void Resize(unsigned width, unsigned height) {
        XMoveResizeWindow(_display, TheWindow(), 0, 0, width, height);
        XSync(_display, False);
    }
    void PressClose() {
        XEvent event{};
        event.xclient.type = ClientMessage;
        event.xclient.window = TheWindow();
        event.xclient.message_type = XInternAtom(_display, "WM_PROTOCOLS", False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = static_cast<long>(XInternAtom(_display, "WM_DELETE_WINDOW", False));
        XSendEvent(_display, event.xclient.window, False, NoEventMask, &event);
        XSync(_display, False);
    }
    // Somebody else's window, 0x123456 all over, until it is taken away.
    void Cover(bool isThere) {
        if (isThere) {
            _other = XCreateSimpleWindow(_display, DefaultRootWindow(_display), 0, 0, 300, 300, 0, 0, 0x123456);
            XMapRaised(_display, _other);
        } else {
            XDestroyWindow(_display, _other);
        }
        XSync(_display, False);
    }
    // 0xRRGGBB
    unsigned long Pixel(int x, int y) {
        XImage* const image = XGetImage(_display, DefaultRootWindow(_display), x, y, 1, 1, AllPlanes, ZPixmap);
        const unsigned long pixel = XGetPixel(image, 0, 0) & 0xFFFFFF;
        XDestroyImage(image);
        return pixel;
    }

private:
    const UnseenDisplay _server{"800x600"};
    ::Display* _display = XOpenDisplay(_server.Name().c_str());
    ::Window _other = 0;
};

std::string Told(const WindowEvent& event) {
    const auto at = [&] {
        return " " + std::to_string(static_cast<int>(event.position.x)) + "," +
               std::to_string(static_cast<int>(event.position.y));
    };
    switch (event.kind) {
        case WindowEvent::Kind::PointerDown: return "down" + at();
        case WindowEvent::Kind::PointerMove: return "move" + at();
        case WindowEvent::Kind::PointerUp: return "up" + at();
        case WindowEvent::Kind::Wheel: return "wheel " + std::to_string(static_cast<int>(event.notches));
        case WindowEvent::Kind::Key: return "key " + std::to_string(event.key);
        case WindowEvent::Kind::KeyUp: return "key up";
        case WindowEvent::Kind::Text: return "text " + event.text;
    }
    return "";
}

void UseAWindow() {
    Desktop desktop;
    TestApp app{[](Registry&) {}};
    SceneObject* const eye = app.Create("eye");
    eye->AddComponent<Camera>()->background = Color(1, 0, 0, 1);
    auto& window = app.Install<Engine::Window>(std::make_unique<Engine::Window>(app, "test", 400, 300));
    std::vector<std::string> heard;
    window.Event.Connect([&](const WindowEvent& event) { heard.push_back(Told(event)); });
    // The display answers when it has time.
    const auto wait = [&](const auto& isThere) {
        for (int i = 0; i < 100'000 && !isThere(); ++i) {
            app.Frames(1);
            std::this_thread::yield();
        }
        return isThere();
    };

    EXPECT_TRUE(wait([&] { return desktop.Pixel(400, 300) == 0xFF0000; }));
    EXPECT_EQ(desktop.Pixel(10, 10), 0u);
    desktop.Resize(700, 500);
    EXPECT_TRUE(wait([&] { return app.Part<Engine::Screen>().Size() == Vector2{700, 500}; }));
    EXPECT_TRUE(wait([&] { return desktop.Pixel(10, 10) == 0xFF0000 && desktop.Pixel(690, 490) == 0xFF0000; }));

    // What moves leaves nothing behind, and what is uncovered shows again: in the window's resolution and in another.
    const auto texture = AssetRef<Texture>(std::make_unique<Texture>(Drawn::Plain(40, 40, Drawn::kGreen)));
    auto* const thing = app.Create("thing")->AddComponent<SpriteRenderer>();
    thing->sprite = AssetRef<Sprite>(std::make_unique<Sprite>(texture));
    thing->sprite->pixelsPerUnit = 1;
    eye->Get<Camera>()->halfHeight = 250;
    auto& screen = app.Part<Engine::Screen>();
    for (const Vector2 size : {Vector2{700, 500}, Vector2{1400, 1000}, Vector2{350, 250}, Vector2{700, 500}}) {
        screen.SetResolution(static_cast<int>(size.x), static_cast<int>(size.y));
        for (const float x : {-200.0f, -180.0f, 100.0f}) {
            thing->Transform().SetPosition({x, 0, 5});
            const int at = 350 + static_cast<int>(x);
            app.Frames(2);
            EXPECT_TRUE(wait([&] { return desktop.Pixel(at, 250) == 0x00FF00; })) << size.x << " " << x;
            EXPECT_EQ(desktop.Pixel(at - 24, 250), 0xFF0000u) << size.x << " " << x;
            EXPECT_EQ(desktop.Pixel(at + 24, 250), 0xFF0000u) << size.x << " " << x;
        }
        desktop.Cover(true);
        app.Frames(2);
        EXPECT_EQ(desktop.Pixel(150, 150), 0x123456u);
        desktop.Cover(false);
        EXPECT_TRUE(wait([&] { return desktop.Pixel(150, 150) == 0xFF0000; })) << size.x;
        auto& rendering = app.Part<RenderSystem>();
        EXPECT_TRUE(rendering.Shown()->data == rendering.Picture().data) << size.x;
    }

    desktop.Do("mousemove 20 30");
    EXPECT_TRUE(wait([&] { return !heard.empty() && heard.back() == "move 20,469"; }));
    heard.clear();
    desktop.Do("click 1 click 4 key Escape");
    EXPECT_TRUE(wait([&] { return heard.size() >= 5; }));
    EXPECT_THAT(heard,
                ElementsAre("down 20,469", "up 20,469", "wheel 1", "key " + std::to_string(SDLK_ESCAPE), "key up"));

    desktop.PressClose();
    EXPECT_TRUE(wait([&] { return app.IsQuitting(); }));
}

// In a process of its own: what draws the window leaves memory behind, for which others would be blamed.
TEST(DisplayTest, AWindowShowsTheProgramAndHearsHands) {
    const auto use = [] {
        UseAWindow();
        _exit(testing::Test::HasFailure());
    };
    EXPECT_EXIT(use(), testing::ExitedWithCode(0), "");
}

}  // namespace
