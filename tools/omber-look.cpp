// Shows a template, a page or a scene of a project: in a window that follows the files as they are saved, or as a
// picture.

#include <SDL2/SDL_keycode.h>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <tuple>

#include "engine/audio/Audio.h"
#include "engine/core/Arguments.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/SdlPainter.h"
#include "engine/render/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Input.h"
#include "engine/ui/WindowInput.h"
#include "omber-look/Outlines.h"
#include "omber-look/View.h"

using namespace Engine;

namespace {

constexpr const char* kUsage =
    "usage: omber-look <file> [options]\n"
    "  <file>                a *.template.json or *.scene.json\n"
    "  --play skill          of a body: casts it again and again\n"
    "  --png out.png         writes a picture instead of opening a window\n"
    "  --at seconds          lets the program run that long first\n"
    "  --size 1920x1080      of the screen; 1280x720 without it\n"
    "  --language ja_JP\n"
    "  --names               draws rectangles and names; in the window, F1 does\n"
    "  --art folder          the baked art; build/content without it\n"
    "  --stats               runs for three seconds without a display and says how long a frame takes\n";

struct Options {
    std::string file, play, png, language, art;
    float at = 0;
    int width = 1280, height = 720;
    bool names = false, stats = false;
};

Options Read(Arguments arguments) {
    Options options;
    while (arguments.Next()) {
        const std::string_view word = arguments.Word();
        if (word == "--play") {
            options.play = arguments.Value();
        } else if (word == "--png") {
            options.png = arguments.Value();
        } else if (word == "--at") {
            options.at = arguments.Number(0.0f, 3600.0f);
        } else if (word == "--size") {
            std::tie(options.width, options.height) = arguments.Size();
        } else if (word == "--language") {
            options.language = arguments.Value();
        } else if (word == "--art") {
            options.art = arguments.Value();
        } else if (word == "--names") {
            options.names = true;
        } else if (word == "--stats") {
            options.stats = true;
        } else if (arguments.IsOption() || !options.file.empty()) {
            arguments.Refuse();
        } else {
            options.file = word;
        }
    }
    if (options.file.empty()) throw ArgumentError("there is no file to show");
    return options;
}

// Frames that are drawn for nobody, and how long they and their parts take.
class Stopwatch : public IFrameTarget {
public:
    Stopwatch(App& app, int width, int height) : _app(app), _painter(width, height) {
        app.Part<RenderSystem>().SetTarget(this);
        Between(Phase::Layout, _layout);
        Between(Phase::Render, _draw);
    }
    ~Stopwatch() override { _app.Part<RenderSystem>().SetTarget(nullptr); }

    Painter& Begin(Vector2) override { return _painter; }
    void End() override { _painter.Read(); }

    void Measure(float seconds) {
        std::vector<float> frames;
        _layout.clear();
        _draw.clear();
        for (float time = 0; time < seconds; time += 1.0f / 60) {
            const Time start = Now();
            _app.Frame(1.0f / 60);
            frames.push_back(Milliseconds(start));
        }
        std::printf("frame %.1f ms, layout %.1f ms, draw %.1f ms\n", Median(frames), Median(_layout), Median(_draw));
    }

private:
    using Time = std::chrono::steady_clock::time_point;
    static Time Now() { return std::chrono::steady_clock::now(); }
    static float Milliseconds(Time since) { return std::chrono::duration<float, std::milli>(Now() - since).count(); }
    static float Median(std::vector<float>& values) {
        if (values.empty()) return 0;
        std::ranges::nth_element(values, values.begin() + values.size() / 2);
        return values[values.size() / 2];
    }
    void Between(Phase phase, std::vector<float>& times) {
        _app.At(phase, -1'000'000, [this] { _start = Now(); });
        _app.At(phase, 1'000'000, [this, &times] { times.push_back(Milliseconds(_start)); });
    }

    App& _app;
    PicturePainter _painter;
    Time _start;
    std::vector<float> _layout, _draw;
};

void ShowWindow(App& app, Look::View& view, const Options& options) {
    Window& window = app.Install<Window>(std::make_unique<Window>(app, options.file, options.width, options.height));
    ConnectInput(window, app.Part<Input>());
    app.Part<Audio>().OpenDevice();
    Ref<Look::Outlines> outlines;
    const auto toggle = [&outlines] {
        if (outlines) {
            Destroy(&outlines->Object());
        } else {
            outlines = SceneObject::Create("Outlines")->AddComponent<Look::Outlines>();
        }
    };
    if (options.names) toggle();
    window.Event.Connect([&](const WindowEvent& event) {
        if (event.kind != WindowEvent::Kind::Key || event.isRepeated) return;
        if (event.key == SDLK_F1) toggle();
        if (event.key == SDLK_F5) view.Load();
    });
    app.At(Phase::SceneSwitch, 100, [&view] { view.Follow(); });
    app.RunLive();
}

int Show(const Options& options) {
    int errors = 0;
    const Log::Listener listener([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    App app;
    app.Install<Paths>(std::make_unique<PassingPaths>());
    app.Part<Screen>().Resize(options.width, options.height);
    Look::View view(app, options.file, options.art);
    if (!options.language.empty()) view.SetLanguage(options.language);
    view.Play(options.play);
    view.Load();
    if (!options.stats && options.png.empty()) {
        ShowWindow(app, view, options);
        return 0;
    }

    // Two frames until everything has started and found its size.
    const int frames = std::max(2, static_cast<int>(options.at * 60 + 0.5f));
    for (int i = 0; i < frames; ++i) app.Frame(1.0f / 60);
    if (!options.png.empty()) {
        if (options.names) SceneObject::Create("Outlines")->AddComponent<Look::Outlines>();
        SavePng(app.Part<RenderSystem>().Picture(), options.png);
    }
    if (options.stats) Stopwatch(app, options.width, options.height).Measure(3);
    return errors > 0 ? 1 : 0;
}

}  // namespace

int main(int count, char** words) {
    return RunProgram("omber-look", kUsage, [&] { return Show(Read({count, words})); });
}
