// The game.

#include <cstdio>
#include <cstdlib>
#include <string>
#include <string_view>

#include "app/Game.h"
#include "engine/audio/Audio.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/WindowInput.h"

using namespace Engine;

namespace {

constexpr const char* kUsage =
    "usage: omber [--headless] [--seconds N] [--content folder] [--baked folder]\n"
    "  --headless    without a window or sound\n"
    "  --seconds N   ends by itself\n";

struct Options {
    bool headless = false;
    float seconds = 0;  // 0: until the player leaves
    std::string content = "content", baked = "build/content";
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const auto value = [&]() -> std::string {
            if (++i == count) throw Exception(std::string(name) + " needs a value");
            return arguments[i];
        };
        if (name == "--headless") {
            options.headless = true;
        } else if (name == "--seconds") {
            options.seconds = std::strtof(value().c_str(), nullptr);
        } else if (name == "--content") {
            options.content = value();
        } else if (name == "--baked") {
            options.baked = value();
        } else {
            throw Exception("\"" + std::string(name) + "\" isn't understood");
        }
    }
    return options;
}

// Where a desktop program keeps its own files.
std::string DataFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/omber";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/omber";
}

void Run(const Options& options) {
    App app;
    app.Install<Paths>(std::make_unique<Paths>(DataFolder(), options.content));
    if (!options.headless) {
        Window& window = app.Install<Window>(std::make_unique<Window>(app, "Omber, the Long Evening", 1280, 720));
        ConnectInput(window, app.Part<Input>());
        app.Part<Audio>().OpenDevice();
    }
    Tavrin::Omber::OpenContent(app, options.content, options.baked);
    Tavrin::Omber::Game game(app);
    if (options.seconds > 0) {
        app.At(Phase::End, 0, [&app, &options] {
            if (app.Clock().RealTime() >= options.seconds) app.Quit();
        });
    }
    app.RunLive();
}

}  // namespace

int main(int count, char** arguments) {
    Options options;
    try {
        options = Read(count, arguments);
    } catch (...) {
        std::fprintf(stderr, "omber: %s\n%s", CurrentError()->Text().c_str(), kUsage);
        return 2;
    }
    try {
        Run(options);
    } catch (...) {
        std::fprintf(stderr, "omber: %s\n", CurrentError()->Text().c_str());
        return 1;
    }
}
