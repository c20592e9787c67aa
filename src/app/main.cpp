// The game.

#include <atomic>
#include <cstdlib>
#include <string>
#include <tuple>

#include "app/BattleScreen.h"
#include "app/Game.h"
#include "app/RoadFight.h"
#include "app/RoadStage.h"
#include "app/Script.h"
#include "async/composable/ExecuterTable.h"
#include "engine/audio/Audio.h"
#include "engine/core/Arguments.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/testing/FrameTimes.h"
#include "engine/text/Format.h"
#include "engine/ui/Input.h"
#include "engine/ui/WindowInput.h"

using namespace Engine;
using namespace Tavrin::Omber;

namespace {

constexpr const char* kUsage =
    "usage: omber [options]\n"
    "  --headless        without a window or sound\n"
    "  --size 1920x1080  of the window or the pictures; 1280x720 without it\n"
    "  --battle FILE     fights one of content/battles/ on a piece of road\n"
    "  --seed N          the same seed deals the same stones; 1 without it\n"
    "  --seconds N       ends by itself\n"
    "  --page NAME       begins at a page, with sample data\n"
    "  --script FILE     is played by the lines of a file, with files of its own; each line is one of\n"
    "                    {0}\n"
    "  --shots FOLDER    where a script's pictures go; build/shots without it\n"
    "  --content FOLDER, --baked FOLDER\n";

struct Options {
    bool headless = false;
    int width = 1280, height = 720;
    float seconds = 0;  // 0: until the player leaves
    std::string battle, page;
    std::uint32_t seed = 1;
    std::string script, shots = "build/shots";
    std::string content = "content", baked = "build/content";
};

Options Read(Arguments arguments) {
    Options options;
    while (arguments.Next()) {
        const std::string_view word = arguments.Word();
        if (word == "--headless") {
            options.headless = true;
        } else if (word == "--size") {
            std::tie(options.width, options.height) = arguments.Size();
        } else if (word == "--battle") {
            options.battle = arguments.Value();
        } else if (word == "--seed") {
            options.seed = arguments.Number<std::uint32_t>();
        } else if (word == "--seconds") {
            options.seconds = arguments.Number<float>();
        } else if (word == "--page") {
            options.page = arguments.Value();
        } else if (word == "--script") {
            options.script = arguments.Value();
        } else if (word == "--shots") {
            options.shots = arguments.Value();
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

// Starts the program, and hands it to whoever steps its frames.
void Start(const Options& options, const std::string& dataFolder, FunctionRef<void(App& app)> play) {
    App app;
    app.Install<Paths>(std::make_unique<Paths>(dataFolder, options.content));
    app.Part<Screen>().Resize(options.width, options.height);
    if (!options.headless) {
        Window& window = app.Install<Window>(
            std::make_unique<Window>(app, "Omber, the Long Evening", options.width, options.height));
        ConnectInput(window, app.Part<Input>());
        app.Part<Audio>().OpenDevice();
    }
    OpenContent(app, options.content, options.baked);
    if (!options.battle.empty()) {
        BattleScreen screen(app);
        RoadStage stage(app, options.content, options.battle);
        stage.SetSeed(options.seed);
        screen.Open(stage);
        if (options.script.empty()) ExecuterTable::AlwaysRunExecutor().Run(FightOnly(app, stage));
        return play(app);
    }
    const auto game = options.page.empty() ? std::make_unique<Game>(app) : std::make_unique<Game>(app, options.page);
    play(app);
}

void PlayAlone(const Options& options) {
    Start(options, DataFolder(), [&](App& app) {
        if (options.seconds > 0) {
            app.At(Phase::End, 0, [&app, &options] {
                if (app.Clock().RealTime() >= options.seconds) app.Quit();
            });
        }
        app.RunLive();
    });
}

// The same script is played the same way each time, and leaves the player's own files alone.
void PlayScript(Script& script, const Options& options) {
    std::atomic<int> errors = 0;
    const Log::Listener listener([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    script.pictures = options.shots;
    script.Read(options.script, Files::Read(options.script));
    const PassingFolder data;
    for (bool isOver = false; !isOver;) {
        Start(options, data.Path(), [&](App& app) {
            app.Random().Seed(1);
            if (script.Has("stats")) app.Part<FrameTimes>().DrawEvery(options.headless ? 10 : 0);
            isOver = script.Play(app);
        });
    }
    if (errors > 0) throw Exception(options.script + ": errors were logged while it was played");
}

}  // namespace

int main(int count, char** words) {
    Script script;
    AddCommonWords(script);
    AddBodyWords(script);
    AddFightWords(script);
    const std::string usage = Format(kUsage, script.Forms());
    return RunProgram("omber", usage, [&] {
        const Options options = Read({count, words});
        if (options.script.empty()) {
            PlayAlone(options);
        } else {
            PlayScript(script, options);
        }
        return 0;
    });
}
