/*
 * Measures downloading bundles from a local server, and opening one bundle with its assets. Both
 * benchmarks build a Device, tell its source which bundles there are with UpdateAssetMap, and only
 * then ask for them. What runs over several frames goes through Finish, which waits for a monad
 * while the app goes on. The download also checks how much memory it takes, and ends the program
 * if that is too much.
 */
#include <curl/curl.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "Ratio.h"
#include "assets/bundles/BundleAssetLoader.h"
#include "assets/bundles/NetworkBundleSource.h"
#include "async/executors/Coroutine.h"
#include "async/monads/ConcurrentMonad.h"
#include "engine/Project.h"
#include "engine/assets/BundleManifest.h"
#include "engine/assets/Bundles.h"
#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/net/LoopbackServer.h"
#include "engine/render/Pictures.h"
#include "engine/text/Localization.h"

using namespace Engine;
using namespace Tavrin;
using namespace Tavrin::Dunmore;

namespace {

constexpr int kFiles = 16, kFileSize = 12 << 20, kMostMemory = 64;  // MB more than before

std::string Md5Of(const std::string& bytes) {
    Md5 md5;
    md5.Add(bytes);
    return ToHex(md5.Finish());
}

// What the program has in memory, and the most that it has had since the last call of ForgetPeak().
int Megabytes(const char* name) {
    // Goes through the file word by word up to the label, such as "VmRSS:", and takes the number
    // after it, which Linux gives in kB: 204800 becomes 200. A label that isn't there gives 0.
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;) {
        int kilobytes = 0;
        if (word == name && status >> kilobytes) return kilobytes / 1024;
    }
    return 0;
}
// Writing 5 here makes Linux set the peak, VmHWM, back to what is resident now. The stream is a
// temporary, so it is written and closed by the end of the statement.
void ForgetPeak() { std::ofstream("/proc/self/clear_refs") << 5; }

template <class M>
auto Finish(App& app, const std::shared_ptr<M>& monad) {
    // Resumes the monad and runs a frame of the app by turns until it has finished; one that
    // finishes at the first resumption gets no frame. An error is printed and ends the program, so
    // failed work never counts as fast work.
    Tessel::Coroutine running(monad->Do());
    for (running.Resume(0); !running.Finished(); running.Resume(0)) app.Frame(0);
    if (monad->Error()) {
        std::fprintf(stderr, "%s\n", monad->Error()->Text().c_str());
        std::exit(1);
    }
    return monad->Result();
}

// A device, and what it opens.
struct Device {
    App app;
    // The members are built in this order, since the paths are installed in the app and the
    // constructor needs both. The source, which comes last, is destroyed first.
    const Paths& paths = app.Install<Paths>(std::make_unique<PassingPaths>());
    std::shared_ptr<ICachedBundleSource> source;

    Device() {
        Log::SetConsoleLevel(LogLevel::Warning);
        source =
            Finish(app, NetworkBundleSource::Create(BundleFileVault(app.Part<Bundles>()), app.Part<Http>(), paths));
    }
};

}  // namespace

// 16 files of 12 MB, checked, against libcurl writing them one after the other.
RATIO(bundle_download) {
    // Stands before the server, whose handlers read it by reference, so that it is destroyed after
    // it.
    const std::string content(kFileSize, 'x');
    LoopbackServer server;
    server.Get(R"(/\d+)", [&](const httplib::Request&, httplib::Response& response) {
        response.set_content_provider(content.size(), "application/octet-stream",
                                      [&](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
                                          // Hands out at most 256 KB at a time; httplib asks again
                                          // with a higher offset until all 12 MB are sent.
                                          return sink.write(content.data() + offset, std::min(length, 1ul << 18));
                                      });
    });
    server.Start();
    Device device;
    std::vector<BundleMeta> metas;
    const std::string hash = Md5Of(content);
    for (int i = 0; i < kFiles; ++i) {
        // The bundles differ in name and address only. Their content is the same, so one hash
        // serves for all 16.
        metas.push_back({std::to_string(i), server.Address("/" + std::to_string(i)), hash, "stage_1", kFileSize});
    }
    device.source->UpdateAssetMap(metas, false);
    const auto download = [&] {
        // Comes before every download, because each round asks for the same 16 bundles again.
        device.source->Clear();
        const auto downloader = Finish(device.app, device.source->CreateDownloader("stage_1"));
        Finish(device.app, downloader->Download());
        // All the files have to be there, or an incomplete download would make the ratio look
        // better.
        if (downloader->Progress() != kFiles) std::abort();
    };

    const PassingFolder folder;
    CURL* const curl = curl_easy_init();
    const auto write = [&] {
        for (int i = 0; i < kFiles; ++i) {
            std::FILE* const file = std::fopen((folder.Path() + "/" + std::to_string(i)).c_str(), "wb");
            curl_easy_setopt(curl, CURLOPT_URL, server.Address("/" + std::to_string(i)).c_str());
            curl_easy_setopt(curl, CURLOPT_WRITEDATA, file);
            // One handle for all files lets libcurl use its connection again. No write function is
            // set, so libcurl writes to the FILE itself with fwrite.
            curl_easy_perform(curl);
            std::fclose(file);
        }
    };

    // The first download isn't checked, so what stays in memory after it is part of `before`. The
    // peak is reset before the second: 120 MB before and a peak of 150 make 30, which passes.
    // Holding all files at once would add 192 MB and fail.
    download();
    ForgetPeak();
    const int before = Megabytes("VmRSS:");
    download();
    if (const int more = Megabytes("VmHWM:") - before; more > kMostMemory) {
        std::fprintf(stderr, "bundle_download: %d MB more memory\n", more);
        std::exit(1);
    }
    const double ratio = TimeRatio(download, write, 5);
    curl_easy_cleanup(curl);
    return ratio;
}

// Opens a bundle and loads 500 small assets, half texts and half pictures of 64 x 64, against decoding their bytes.
// Either keeps all of them until the end.
RATIO(bundle_open) {
    constexpr int kAssets = 250;
    BundleTable table{.name = "small"};
    std::vector<std::string> contents;
    for (int i = 0; i < kAssets; ++i) {
        const std::string name = std::to_string(i);
        table.files.push_back({.path = "texts/t" + name + ".json"});
        table.assets.emplace("Assets/t" + name, "t" + name);
        std::string terms = R"({"languages": ["English", "Japanese"], "terms": {)";
        // Makes "0": [...], "1": [...] and so on up to 19, with a comma before all but the first.
        // The two braces added below close the terms and the document.
        for (int term = 0; term < 20; ++term) {
            terms += (term ? ", \"" : "\"") + std::to_string(term) + R"(": ["a lantern in the evening", "x"])";
        }
        contents.push_back(terms + "}}");

        table.files.push_back({.path = "art/p" + name + ".pixels"});
        table.assets.emplace("Assets/p" + name, "p" + name);
        Pixels pixels(64, 64);
        unsigned noise = static_cast<unsigned>(i) + 1;
        // The unsigned product wraps, and the shift leaves its five highest bits, so the bytes lie
        // between 0 and 31. Each picture starts from another number and gets other bytes.
        for (std::uint8_t& byte : pixels.data) byte = static_cast<std::uint8_t>((noise = noise * 1664525 + 1) >> 27);
        contents.push_back(BakePicture(pixels));
    }
    BundleManifest manifest;
    manifest.bundles.push_back({.name = "small"});

    Device device;
    OpenProject(device.app, [](Registry&) {});
    const std::string folder = device.paths.DataPath() + "/AssetBundles/";
    std::vector<BundleMeta> metas;
    // Writes a bundle into the folder of its name, as a file named by the MD5 of its bytes, and
    // notes the same hash for the asset map. Both have to agree, so the bytes are hashed here.
    const auto put = [&](const std::string& name, const std::string& bytes) {
        const std::string hash = Md5Of(bytes);
        Files::CreateFolder(folder + BundleNameToFileName(name));
        Files::Write(folder + BundleNameToFileName(name) + "/" + hash, bytes);
        metas.push_back({name, "", hash, "", 0});
    };
    put("small", WriteBundle(table, contents));
    // The manifest is itself a bundle, whose single asset is the JSON that lists "small".
    put("Manifest", WriteBundle({.name = "Manifest", .files = {{.path = "m.json"}}, .assets = {{"m", "m"}}},
                                {WriteJson(manifest)}));
    device.source->UpdateAssetMap(metas, false);
    const auto loader = Finish(device.app, BundleAssetLoader::Create(device.app, device.source, "Manifest", false));

    using Slot = std::shared_ptr<AssetSlot>;
    return TimeRatio(
        [&] {
            const auto session = loader->CreateSession();
            std::vector<Tessel::MonadPtr<Slot>> loads;
            for (const auto& [full, name] : table.assets) {
                // The short name tells the type: "t12" is a text, "p12" a picture.
                loads.push_back(
                    session->LoadAsset({"small", full}, name[0] == 't' ? typeid(LocalizationSource) : typeid(Texture)));
            }
            for (const Slot& slot : Finish(device.app, Tessel::Monad::WhenAll(std::move(loads)))) {
                if (auto* const texture = dynamic_cast<Texture*>(slot->asset.get())) Keep(texture->Content());
            }
            session->Release();
        },
        [&] {
            std::vector<LocalizationSource> texts;
            std::vector<Pixels> pictures;
            for (int i = 0; i < kAssets; ++i) {
                // Contents lie in the order of table.files, by turns: text 3 is at 6, picture 3 at
                // 7.
                texts.push_back(ReadJson<LocalizationSource>(contents[2 * i]));
                pictures.push_back(ReadPicture(contents[2 * i + 1]));
            }
        });
}
