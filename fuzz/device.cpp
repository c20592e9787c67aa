// Whatever lies where the game keeps its own files: it starts, and keeps what it is told from then on.

#include <cstdint>

#include "account/kit/LoginModel.h"
#include "analytics/StatisticManager.h"
#include "data/player/LocalStorage.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Preferences.h"
#include "engine/testing/ScriptedHttp.h"
#include "metagame/store/PendingOrders.h"

using namespace Engine;
using namespace Tavrin;

namespace {

// One start of the game on a folder. Making a second Device on the same folder, after the first is
// gone, stands for a restart.
struct Device {
    App app;

    explicit Device(const std::string& folder) {
        app.Install<Paths>(std::make_unique<Paths>(folder, folder));
        app.Install<Http>(std::make_unique<ScriptedHttp>(app));
    }
    Omber::PendingOrders Orders() { return Omber::PendingOrders(app.Part<Preferences>()); }
};

// Unlike assert this stays in every build, which matters because callers put calls with effects,
// such as Succeed and Init, into the argument.
void Check(bool holds) {
    if (!holds) __builtin_trap();
}

void TryPreferences(const std::string& folder) {
    {
        // The inner scope ends this Device before the next is made, so the check below sees what
        // was stored and not what was still in memory.
        Device device(folder);
        Omber::LocalStorage storage(device.app.Part<Preferences>(), device.app.Clock());
        for (const auto category : {Omber::ChapterCategory::Main, Omber::ChapterCategory::Challenge}) {
            storage.LoadLastSeenChapters(category);
            storage.LoadSelectedChapter(category);
        }
        storage.BannerLastSeenDate();
        storage.StoreLastLoginDate();
        device.Orders().Add("dew", "the last one");
    }
    // Orders read from the input may stand before the new one, so only the last is compared.
    Check(Device(folder).Orders().All().back().orderId == "the last one");
}

void TryLogin(const std::string& folder) {
    {
        Device device(folder);
        Check(TavrinPass::LoginModel(device.app).Succeed("guest", "code", {}));
    }
    Device device(folder);
    Check(TavrinPass::LoginModel(device.app).AuthCode() == "code");
}

void TryStatistics(const std::string& folder) {
    Device device(folder);
    ZentoStatistic::Manager manager(device.app.Part<Http>(), device.app.Clock(),
                                    {.TEST_HOST_SERVER = "http://a.example/", .AES_KEY = std::string(32, 'k')});
    // Starting has to succeed whatever the old log holds; the updates after it only have to get
    // through.
    Check(manager.Init("app", "channel", "1", {}, folder, ZentoStatistic::TYPE_DEBUG));
    manager.on_start_up();
    for (int i = 0; i < 3; ++i) {
        device.app.Frame(0.1f);
        manager.Update();
    }
}

// The first byte of an input picks a file.
constexpr struct {
    // The name under which the input is written, and the trial that then runs on the folder.
    // TryLogin stands twice, so that either of its two files can hold the input.
    const char* file;
    void (*use)(const std::string& folder);
} kFiles[] = {{"preferences.json", TryPreferences},
              {TavrinPass::LoginModel::FILE_NAME, TryLogin},
              {"secret.key", TryLogin},
              {"zento_statistic_log.dat", TryStatistics}};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    if (size == 0) return 0;
    Log::SetConsoleLevel(static_cast<LogLevel>(100));
    // A new folder for each run, so the file written below is the only one found there. It has to
    // outlive the trial.
    const PassingFolder folder;
    const auto& [file, use] = kFiles[bytes[0] % std::size(kFiles)];
    Files::Write(folder.Path() + "/" + file, {reinterpret_cast<const char*>(bytes + 1), size - 1});
    use(folder.Path());
    return 0;
}
