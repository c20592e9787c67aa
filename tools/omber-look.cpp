// Shows a template, a page or a scene of a project: in a window that follows the files as they are saved, or as a
// picture.

#include <SDL2/SDL_keycode.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <ranges>
#include <tuple>
#include <vector>

#include "app/Content.h"
#include "engine/audio/Audio.h"
#include "engine/core/Arguments.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/FrameTimes.h"
#include "engine/text/Localization.h"
#include "engine/ui/Input.h"
#include "engine/ui/WindowInput.h"
#include "omber-look/Comparison.h"
#include "omber-look/Lists.h"
#include "omber-look/Outlines.h"
#include "omber-look/Sprites.h"
#include "omber-look/Texts.h"
#include "omber-look/View.h"

using namespace Engine;

namespace {

constexpr const char* kUsage =
    "usage: omber-look <file> [options]\n"
    "  <file>                a *.template.json or *.scene.json\n"
    "  --png out.png         writes a picture instead of opening a window\n"
    "  --beside wanted.png   puts another picture next to it\n"
    "  --part 960,0,480,270  only this part of both: left, top, width, height\n"
    "  --at seconds          lets the program run that long first\n"
    "  --size 1920x1080      of the screen; 1280x720 without it\n"
    "  --language ja_JP      or \"all\", with a picture for each\n"
    "  --play NAME           plays a clip again and again, or the motions of a trigger, or a body's skill\n"
    "  --packed              plays the skill as omber-pack timelines has stored it\n"
    "  --names               draws rectangles and names; in the window, F1 does\n"
    "  --art folder          the baked art; build/content without it\n"
    "  --stats               runs for three seconds without a display and says how long a frame takes\n"
    "   or: omber-look --classes [name...]   lists what the objects of a template may hold\n"
    "   or: omber-look --sprites [word...]   lists the sprites with their sizes, and the bodies that move;\n"
    "                                        with --png, draws the sprites\n";

struct Options {
    std::vector<std::string> names;  // of a file, or of what is listed
    std::string play, png, beside, language, art;
    PixelArea part;
    float at = 0;
    int width = 1280, height = 720;
    bool outlines = false, packed = false, stats = false, classes = false, sprites = false;

    bool Lists() const { return classes || sprites; }
    const std::string& File() const { return names.front(); }
};

// "960,0,480,270"
PixelArea ReadArea(const std::string& text) {
    constexpr int kMax = 8192;
    std::vector<int> numbers;
    for (const auto word : std::views::split(text, ',')) {
        numbers.push_back(Arguments::ToNumber(std::string_view(word), 0, kMax));
    }
    if (numbers.size() != 4 || numbers[2] == 0 || numbers[3] == 0) {
        throw ArgumentError("a part is written as left,top,width,height");
    }
    return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

Options Read(Arguments arguments) {
    Options options;
    while (arguments.Next()) {
        const std::string_view word = arguments.Word();
        if (word == "--play") {
            options.play = arguments.Value();
        } else if (word == "--png") {
            options.png = arguments.Value();
        } else if (word == "--beside") {
            options.beside = arguments.Value();
        } else if (word == "--part") {
            options.part = ReadArea(arguments.Value());
        } else if (word == "--at") {
            options.at = arguments.Number(0.0f, 3600.0f);
        } else if (word == "--size") {
            std::tie(options.width, options.height) = arguments.Size();
        } else if (word == "--language") {
            options.language = arguments.Value();
        } else if (word == "--art") {
            options.art = arguments.Value();
        } else if (word == "--names") {
            options.outlines = true;
        } else if (word == "--packed") {
            options.packed = true;
        } else if (word == "--stats") {
            options.stats = true;
        } else if (word == "--classes") {
            options.classes = true;
        } else if (word == "--sprites") {
            options.sprites = true;
        } else if (arguments.IsOption() || (!options.names.empty() && !options.Lists())) {
            arguments.Refuse();
        } else {
            options.names.emplace_back(word);
        }
    }
    if (options.Lists()) return options;
    if (options.names.empty()) throw ArgumentError("there is no file to show");
    if (options.packed && options.play.empty()) throw ArgumentError("--packed needs --play");
    if (options.png.empty() && (!options.beside.empty() || !options.part.IsEmpty() || options.language == "all")) {
        throw ArgumentError("--beside, --part and --language all need --png");
    }
    return options;
}

void ShowWindow(App& app, Look::View& view, const Options& options) {
    Window& window = app.Install<Window>(std::make_unique<Window>(app, options.File(), options.width, options.height));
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
    if (options.outlines) toggle();
    int frames = 0;  // since the page was built
    window.Event.Connect([&](const WindowEvent& event) {
        if (event.kind != WindowEvent::Kind::Key || event.isRepeated) return;
        if (event.key == SDLK_F1) toggle();
        if (event.key == SDLK_F5 && view.Load()) frames = 0;
    });
    app.At(Phase::SceneSwitch, 100, [&] {
        if (view.Follow()) frames = 0;
        if (frames++ == 2) Look::CheckTexts();
    });
    app.RunLive();
}

// "out.png" for a language is "out-Japanese.png".
std::string NameFor(const std::string& png, const std::string& language) {
    std::filesystem::path path(png);
    std::string name = path.stem().string() + "-" + language;
    std::erase_if(name, [](char c) { return c == ' ' || c == '(' || c == ')'; });
    return path.replace_filename(name + path.extension().string()).string();
}

void WritePicture(App& app, const Options& options, const std::string& path) {
    Pixels picture = app.Part<RenderSystem>().Picture();
    Pixels wanted = options.beside.empty() ? Pixels() : ReadPicture(Files::Read(options.beside));
    if (const PixelArea& part = options.part; !part.IsEmpty()) {
        const auto scaled = [&](int value) { return value * wanted.height / picture.height; };
        if (!wanted.IsEmpty()) {
            wanted = Look::Cut(wanted, {scaled(part.x), scaled(part.y), scaled(part.width), scaled(part.height)});
        }
        picture = Look::Cut(picture, part);
    }
    SavePng(wanted.IsEmpty() ? picture : Look::SideBySide(picture, wanted), path);
    Look::CheckTexts();
}

int Show(const Options& options) {
    std::atomic<int> errors = 0;
    const Log::Listener listener([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    App app;
    app.Install<Paths>(std::make_unique<PassingPaths>());
    app.Part<Screen>().Resize(options.width, options.height);
    Look::View view(app, options.File(), options.art);
    const bool everyLanguage = options.language == "all";
    if (!options.language.empty() && !everyLanguage) view.SetLanguage(options.language);
    view.Play(options.play, options.packed);
    view.Load();
    if (!options.stats && options.png.empty()) {
        ShowWindow(app, view, options);
        return 0;
    }
    if (view.IsEmpty()) return 1;

    const auto run = [&app](float seconds) {
        // Two frames until everything has started and found its size.
        const int frames = std::max(2, static_cast<int>(seconds * 60 + 0.5f));
        for (int i = 0; i < frames; ++i) app.Frame(1.0f / 60);
    };
    if (options.stats) {
        app.Part<FrameTimes>().DrawEvery(1);
        run(0);
        app.Part<FrameTimes>().Report();
        run(3);
        std::printf("%s\n", app.Part<FrameTimes>().Report().c_str());
    }
    run(options.at);
    if (options.outlines) SceneObject::Create("Outlines")->AddComponent<Look::Outlines>();
    if (everyLanguage) {
        auto& localization = app.Part<Localization>();
        for (const std::string& language : localization.Languages()) {
            localization.SetLanguage(language);
            run(0);
            WritePicture(app, options, NameFor(options.png, language));
        }
    } else if (!options.png.empty()) {
        WritePicture(app, options, options.png);
    }
    return errors > 0 ? 1 : 0;
}

int List(const Options& options) {
    App app;
    app.Install<Paths>(std::make_unique<PassingPaths>());
    const std::string art = options.art.empty() ? "build/content" : options.art;
    Tavrin::Omber::OpenContent(app, "content", art);
    if (options.classes) {
        Look::PrintClasses(options.names);
        return 0;
    }
    const std::vector<std::string> sprites = Look::FindSprites(art, options.names);
    const std::vector<std::string> rigs = Look::FindRigs(art, options.names);
    if (sprites.empty() && rigs.empty()) throw Exception("no sprite is called so");
    Look::PrintSprites(sprites, rigs);
    if (options.png.empty()) return 0;
    Look::ShowSprites(sprites);
    for (int i = 0; i < 2; ++i) app.Frame(1.0f / 60);
    SavePng(app.Part<RenderSystem>().Picture(), options.png);
    return 0;
}

}  // namespace

int main(int count, char** words) {
    return RunProgram("omber-look", kUsage, [&] {
        const Options options = Read({count, words});
        return options.Lists() ? List(options) : Show(options);
    });
}
