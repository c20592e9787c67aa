// The game.

#include <cstdlib>
#include <string>

#include "app/Game.h"
#include "engine/audio/Audio.h"
#include "engine/core/Arguments.h"
#include "engine/io/Files.h"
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

Options Read(Arguments arguments) {
    Options options;
    while (arguments.Next()) {
        const std::string_view word = arguments.Word();
        if (word == "--headless") {
            options.headless = true;
        } else if (word == "--seconds") {
            options.seconds = arguments.Number<float>();
        } else if (word == "--content") {
            options.content = arguments.Value();
        } else if (word == "--baked") {
            options.baked = arguments.Value();
        } else {
            arguments.Refuse();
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

int main(int count, char** words) {
    return RunProgram("omber", kUsage, [&] {
        Run(Read({count, words}));
        return 0;
    });
}
