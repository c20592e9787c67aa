// The game.

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <string>
#include <tuple>

#include "account/kit/LoginModel.h"
#include "app/Content.h"
#include "app/Launch.h"
#include "app/samples/BattleScreen.h"
#include "app/samples/RoadFight.h"
#include "app/samples/RoadStage.h"
#include "app/samples/SamplePages.h"
#include "app/script/AccountWords.h"
#include "app/script/FightWords.h"
#include "app/script/LessonWords.h"
#include "app/script/QuestWords.h"
#include "app/script/Script.h"
#include "app/script/ServerWords.h"
#include "app/servers/Company.h"
#include "app/servers/Servers.h"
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
using namespace Tavrin;
using namespace Tavrin::Omber;

namespace {

constexpr const char* kUsage =
    "usage: omber [options]\n"
    "  --headless        without a window or sound\n"
    "  --size 1920x1080  of the window or the pictures; 1280x720 without it\n"
    "  --server PROGRAM  starts omber-server for itself, and ends it\n"
    "  --fail PATH=KIND  what that does wrong on purpose; see omber-server\n"
    "  --storage ADDRESS where other servers are found, and\n"
    "  --keys FILE       what they share with their clients\n"
    "  --stats           starts twice, and tells how long the second way to the title and home takes\n"
    "  --player NAME     begins as one of those in content/server/players\n"
    "  --language ko_KR  instead of the one that the player has chosen last\n"
    "  --battle FILE     fights one of content/battles/ on a piece of road\n"
    "  --seed N          the same seed deals the same stones and the same luck; 1 without it\n"
    "  --tester          asks first how to begin: with bundles anew, say, or with the developers' console\n"
    "  --seconds N       ends by itself\n"
    "  --page NAME       begins at a page, with sample data\n"
    "  --script FILE     is played by the lines of a file, with files of its own, and at a player's pace in a window;\n"
    "                    each line is one of{0}\n"
    "                    where FILE stands beside the script or in a folder above, and is named without .txt; an "
    "error\n"
    "                    that is logged fails a script, unless it says that errors are expected\n"
    "                    a folder's scripts are played side by side, by as many players who meet at the servers\n"
    "  --shots FOLDER    where a script's pictures go; build/shots without it\n"
    "  --content FOLDER, --baked FOLDER\n";

struct Options {
    bool headless = false;
    int width = 1280, height = 720;
    float seconds = 0;  // 0: until the player leaves
    std::string server, storage, keys, player, language;
    int company = -1;  // one of several players: the socket to whoever keeps their servers
    bool tester = false;
    bool stats = false;
    std::int64_t started = 0;  // nanoseconds of the steady clock; only a timed start has it
    std::vector<std::string> faults;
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
        } else if (word == "--server") {
            options.server = arguments.Value();
        } else if (word == "--fail") {
            options.faults.push_back(arguments.Value());
        } else if (word == "--storage") {
            options.storage = arguments.Value();
        } else if (word == "--keys") {
            options.keys = arguments.Value();
        } else if (word == "--company") {
            options.company = arguments.Number<int>();
        } else if (word == "--tester") {
            options.tester = true;
        } else if (word == "--stats") {
            options.stats = true;
        } else if (word == "--started") {
            options.started = std::stoll(arguments.Value());
        } else if (word == "--player") {
            options.player = arguments.Value();
        } else if (word == "--language") {
            options.language = arguments.Value();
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
    // Somebody new would have to win his first battles on the way.
    if (options.stats && options.player.empty()) options.player = "taught";
    return options;
}

// Where a desktop program keeps its own files. Each prepared player has a device of his own.
std::string DataFolder(const std::string& player) {
    const std::string name = player.empty() ? "omber" : "omber-" + player;
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/" + name;
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/" + name;
}

// The program once more, as it looks here.
std::vector<std::string> CommandOf(const Options& options) {
    std::vector<std::string> words{"/proc/self/exe",
                                   "--content",
                                   options.content,
                                   "--baked",
                                   options.baked,
                                   "--size",
                                   Format("{0}x{1}", options.width, options.height)};
    if (options.headless) words.push_back("--headless");
    if (!options.player.empty()) words.insert(words.end(), {"--player", options.player});
    if (!options.language.empty()) words.insert(words.end(), {"--language", options.language});
    return words;
}

// The servers that the options ask for; a battle or a page needs none.
std::unique_ptr<Servers> StartServers(const Options& options, const std::string& state) {
    if (options.server.empty() || !options.battle.empty() || !options.page.empty()) return nullptr;
    auto servers = std::make_unique<Servers>(options.server, options.baked, state);
    servers->Begin(options.faults);
    return servers;
}

// Starts the program, and hands it to whoever steps its frames.
void Start(const Options& options, const std::string& dataFolder, const IServers* servers,
           FunctionRef<void(App& app)> play) {
    App app;
    app.Install<Paths>(std::make_unique<Paths>(dataFolder, options.content));
    app.Part<Screen>().Resize(options.width, options.height);
    Launch& launch = app.Part<Launch>();
    if (servers) {
        launch.storage = servers->Address();
        launch.keys = servers->Keys();
    }
    if (!options.storage.empty()) launch.storage = options.storage;
    if (!options.keys.empty()) launch.keys = options.keys;
    launch.isForTesters = options.tester;
    launch.skipsFilms = options.stats || options.started > 0;
    Window* window = nullptr;
    if (!options.headless) {
        window = &app.Install<Window>(
            std::make_unique<Window>(app, "Omber, the Long Evening", options.width, options.height));
        ConnectInput(*window, app.Part<Input>());
        app.Part<Audio>().OpenDevice();
    }
    OpenContent(app, options.content, options.baked, !options.battle.empty() || !options.page.empty());
    if (!options.language.empty()) ChooseLanguage(app, options.language);
    if (const auto icon = window ? app.Part<Assets>().Load<Sprite>("pictures/icon") : AssetRef<Sprite>()) {
        window->SetIcon(icon->texture->Content());
    }
    if (!options.battle.empty()) {
        BattleScreen screen(app);
        RoadStage stage(app, options.content, options.battle);
        stage.SetSeed(options.seed);
        screen.Open(stage);
        if (options.script.empty()) ExecuterTable::AlwaysRunExecutor().Run(FightOnly(app, stage));
        return play(app);
    }
    if (!options.page.empty()) {
        const PageAlone page(app, options.page);
        return play(app);
    }
    if (!options.player.empty() && TavrinPass::LoginModel(app).Service().empty()) LogInAs(app, options.player);
    StartMain(app);
    play(app);
}

// Nanoseconds of the steady clock, which other programs read too.
std::int64_t Now() { return std::chrono::nanoseconds(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Each game keeps all that it knows in one file: of two on one device, the second would wipe out what the first has
// kept, an order that was paid for too. The file stays open, and so locked, until the program ends, however it does.
bool KeepDevice(const std::string& folder) {
    Files::CreateFolder(folder);
    const int lock = open((folder + "/playing").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, S_IRUSR | S_IWUSR);
    return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// Until the player leaves, or for so many seconds.
void RunLive(App& app, float seconds) {
    if (seconds > 0) {
        app.At(Phase::End, 0, [&app, seconds] {
            if (app.Clock().RealTime() >= seconds) app.Quit();
        });
    }
    app.RunLive();
}

// In a window of its own, since few look at a console. The player's language is read, and nothing of his is written.
void TellThatItIsOpen(Options options) {
    const std::string preferences = "/preferences.json", kept = DataFolder(options.player) + preferences;
    const PassingFolder data;
    if (Files::Exists(kept)) Files::WriteAtomically(data.Path() + preferences, Files::Read(kept));
    options.battle.clear();
    options.page = "open_already";
    Start(options, data.Path(), nullptr, [&](App& app) { RunLive(app, options.seconds); });
}

void PlayAlone(const Options& options) {
    if (!KeepDevice(DataFolder(options.player))) {
        if (!options.headless) TellThatItIsOpen(options);
        throw Exception("the game is open already");
    }
    const std::unique_ptr<Servers> servers = StartServers(options, "build/server");
    Start(options, DataFolder(options.player), servers.get(), [&](App& app) { RunLive(app, options.seconds); });
}

// A start that another program has begun to time, and the way home from there. It is drawn and keeps the pace of the
// world, so that all is counted that a player waits for.
void TimeStart(const Options& options) {
    Script way;
    AddCommonWords(way);
    way.isLive = true;
    way.Read("way home",
             "wait for Title/Begin\n"
             "wait 1\n"  // nobody is quicker
             "tap Title/Begin\n"
             "wait for FunctionBar/Strip/Heroes");
    Start(options, DataFolder(options.player), nullptr, [&](App& app) {
        FrameTimes& frames = app.Part<FrameTimes>();
        if (options.headless) frames.DrawEvery(1);
        Connections connections;
        std::int64_t since = options.started, home = 0;
        app.Part<Launch>().Reached.Connect(connections, [&](std::string_view what) {
            const std::int64_t passed = (Now() - since) / 1'000'000;
            if (what == "player") {
                since = Now();
                frames.Report();
            } else if (what == "home") {
                home = passed;
            } else if (what == "title") {
                std::printf("title after %ld ms, longest frame %.0f ms, %ld MB\n", passed, frames.Longest(),
                            FrameTimes::Memory());
            } else {
                std::printf("%s after %ld ms\n", std::string(what).c_str(), passed);
            }
        });
        way.Play(app);
        // The first frames of the menus count as well.
        std::printf("home after %ld ms, longest frame %.0f ms\n", home, frames.Longest());
    });
}

// On a device and with servers of its own, so that it meets the same each time, and leaves the player's alone.
void PlayStats(const Options& options) {
    const PassingFolder data, state;
    setenv("XDG_DATA_HOME", data.Path().c_str(), true);
    const std::unique_ptr<Servers> servers = StartServers(options, state.Path());
    Script first;
    AddCommonWords(first);
    first.Read("first way home",
               "wait for Title/Begin\ntap Title/Begin\ncome to Terms/Window/Agree/IAgreeToggle\n"
               "tap Terms/Window/Agree/IAgreeToggle\nwait 0.3\ntap Terms/Window/AcceptButton\n"
               "wait for FunctionBar/Strip/Heroes");
    Start(options, DataFolder(options.player), servers.get(), [&](App& app) { first.Play(app); });

    std::vector<std::string> words = CommandOf(options);
    if (servers) words.insert(words.end(), {"--storage", servers->Address(), "--keys", servers->Keys()});
    words.insert(words.end(), {"--started", std::to_string(Now())});
    if (EndOf(BeginProgram(words)) != 0) throw Exception("the second start has failed");
}

// The same script is played the same way each time, and leaves the player's own files alone.
void PlayScript(Script& script, std::unique_ptr<IServers>& servers, const Options& options) {
    std::atomic<int> errors = 0;
    const Log::Listener listener([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
    script.pictures = options.shots;
    script.isLive = !options.headless;  // for whoever looks on, or listens
    script.Read(options.script, Files::Read(options.script));
    const PassingFolder data, state;
    if (options.company < 0) {
        servers = StartServers(options, state.Path());
    } else {
        auto shared = std::make_unique<SharedServers>(options.company, options.storage, options.keys);
        script.hasCompany = true;
        script.onLine = [&shared = *shared](const std::string& line) { shared.Tell(line); };
        servers = std::move(shared);
    }
    for (bool isOver = false; !isOver;) {
        Start(options, data.Path(), servers.get(), [&](App& app) {
            app.Random().Seed(options.seed);
            app.Install<Browser>(std::make_unique<ClosedBrowser>(app));
            if (script.Has("stats")) app.Part<FrameTimes>().DrawEvery(options.headless ? 10 : 0);
            app.Frame(1 / 60.0f);  // nothing has its place before
            isOver = script.Play(app);
        });
        script.PassBetweenPrograms();
    }
    servers.reset();
    if (errors > 0 && !script.Has("errors"))
        throw Exception(options.script + ": errors were logged while it was played");
}

void PlayFolder(const Options& options) {
    const PassingFolder state;
    const std::unique_ptr<Servers> servers = StartServers(options, state.Path());
    if (!servers) throw Exception("several players need --server");
    std::vector<std::string> command = CommandOf(options);
    command.insert(command.end(), {"--seed", std::to_string(options.seed)});
    PlayTogether(command, options.script, options.shots, *servers);
}

}  // namespace

int main(int count, char** words) {
    signal(SIGPIPE, SIG_IGN);  // the game goes on when nobody reads its messages any more
    Script script;
    std::unique_ptr<IServers> servers;
    AddCommonWords(script);
    AddBodyWords(script);
    AddFightWords(script);
    AddQuestWords(script);
    AddLessonWords(script);
    AddServerWords(script, servers);
    AddAccountWords(script, servers);
    const std::string usage = Format(kUsage, script.Forms());
    return RunProgram("omber", usage, [&] {
        Log::SetConsoleLevel(LogLevel::Warning);  // what goes well is seen in the game
        const Options options = Read({count, words});
        if (options.started > 0) {
            TimeStart(options);
        } else if (options.stats) {
            PlayStats(options);
        } else if (options.script.empty()) {
            PlayAlone(options);
        } else if (Files::FolderExists(options.script)) {
            PlayFolder(options);
        } else {
            PlayScript(script, servers, options);
        }
        return 0;
    });
}
