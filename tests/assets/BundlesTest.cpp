/*
 * Drives the bundle source, downloader, vault and loader against a pretend server and two folders,
 * one for downloads and one for what comes with the program. A test publishes bundles, which fills
 * files (bytes by address) and metas (what the source is told), and then calls Start, which
 * connects the server and hands the metas over; a bundle published later needs another
 * UpdateAssetMap. Downloads land in the data folder under name and hash. The loader tests compare
 * the files this process holds open with what sessions and direct loads still need.
 */
#include <filesystem>

#include "FullDisk.h"
#include "assets/bundles/BundleAssetLoader.h"
#include "assets/bundles/NetworkBundleSource.h"
#include "engine/assets/BundleManifest.h"
#include "engine/assets/Bundles.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "engine/text/Localization.h"
#include "net/Finish.h"
#include "net/http/RequestError.h"

using namespace Engine;
using namespace Tavrin::Dunmore;
using Tavrin::Tessel::Coroutine;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

std::string Md5Of(const std::string& bytes) {
    Md5 md5;
    md5.Add(bytes);
    return ToHex(md5.Finish());
}

BundleMeta Meta(std::string name, std::string hash) { return {.Name = std::move(name), .Hash = std::move(hash)}; }

// A server with bundles, and a device.
class BundlesTest : public testing::Test {
protected:
    // The bundle's texts, as assets.
    void Publish(const std::string& name, const std::vector<std::string>& texts, const std::string& tag = "stage_1") {
        BundleTable table{.name = name};
        for (const std::string& text : texts) {
            table.files.push_back({.path = "texts/" + text + ".json"});
            table.assets.emplace(text, text);
        }
        PublishFile(WriteBundle(table, std::vector<std::string>(texts.size(), "{}")), name, tag);
    }
    void PublishManifest(const std::vector<BundleManifest::Entry>& entries) {
        BundleManifest manifest;
        manifest.bundles = entries;
        // Goes out under stage_1, the tag that Downloader uses by default, so that Loader finds
        // the manifest among the downloads.
        PublishFile(
            WriteBundle({.name = "Manifest", .files = {{.path = "manifest.json"}}, .assets = {{"m", "manifest"}}},
                        {WriteJson(manifest)}),
            "Manifest", "stage_1");
    }
    void PublishFile(const std::string& bytes, const std::string& name, const std::string& tag) {
        const std::string url = "https://content.example/" + BundleNameToFileName(name);
        files[url] = bytes;
        // The source refuses two metas of one name, so publishing again replaces the old one. The
        // address stays the same, and the new bytes take the place of the old.
        std::erase_if(metas, [&](const BundleMeta& meta) { return meta.Name == name; });
        metas.push_back({name, url, Md5Of(bytes), tag, static_cast<std::uint32_t>(bytes.size())});
    }

    void Start() {
        // Looks into files at each request, so a test can swap bytes after Start. The query is cut
        // off, so signed addresses find the same bytes.
        app.Http().answer = [this](const HttpRequest& request) -> std::optional<HttpResponse> {
            const auto file = files.find(request.uri.TextWithoutQuery());
            return file == files.end() ? HttpResponse{404} : HttpResponse{200, file->second};
        };
        // A second call makes a new source over the same folders, like a restart with the cache
        // kept.
        source = Finished(app, NetworkBundleSource::Create(vault, app.Http(), paths)).Result();
        source->UpdateAssetMap(metas, false);
    }
    std::shared_ptr<IDownloader> Downloader(const std::string& tag = "stage_1") {
        return Finished(app, source->CreateDownloader(tag)).Result();
    }
    std::string Download(IDownloader& downloader) {
        const auto done = downloader.Download();
        Finished(app, done);
        return done->Error() ? done->Error()->Text() : "";
    }
    // Whatever the loader should find, the manifest included, must be published before this,
    // because Start hands over the metas.
    std::shared_ptr<BundleAssetLoader> Loader() {
        Start();
        EXPECT_EQ(Download(*Downloader()), "");
        auto created = BundleAssetLoader::Create(app, source, "Manifest", false);
        Finished(app, created);
        EXPECT_FALSE(created->Error()) << created->Error()->Text();
        return std::dynamic_pointer_cast<BundleAssetLoader>(created->Result());
    }

    // The hash is the file's own name, so new content gets a new path. The name must be in metas,
    // as the search result is used at once.
    std::string CachedFile(const std::string& name) const {
        const auto meta = std::ranges::find(metas, name, &BundleMeta::Name);
        return data.Path() + "/AssetBundles/" + BundleNameToFileName(name) + "/" + meta->Hash;
    }
    // The bundles that this process has open, one for each time.
    std::vector<std::string> OpenFiles() const {
        std::vector<std::string> open;
        for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
            std::error_code gone;
            // A descriptor may close between listing and reading; the error code turns an
            // exception into an empty path, which is passed over.
            const auto file = std::filesystem::read_symlink(entry, gone);
            // For AssetBundles/a.ab/ plus a hash, the parent folder is a.ab and its stem a.
            if (file.string().starts_with(data.Path())) open.push_back(file.parent_path().filename().stem());
        }
        std::ranges::sort(open);
        return open;
    }

    // Order matters: paths needs the folders and vault needs app. Destruction runs backwards, so
    // the source goes before the vault, and the folders go last.
    const PassingFolder data, package;
    const Paths paths{data.Path(), package.Path()};
    TestApp app;
    BundleFileVault vault{app.Part<Bundles>()};
    Localization& texts = app.Part<Localization>();
    std::map<std::string, std::string> files;
    std::vector<BundleMeta> metas;
    std::shared_ptr<ICachedBundleSource> source;
};

using Text = LocalizationSource;

}  // namespace

TEST_F(BundlesTest, DownloadsWhatIsMissingAndGoesOnAfterAFailure) {
    for (const char* name : {"a", "b", "c/d", "e", "f", "g"}) Publish(name, {name});
    Publish("later", {}, "stage_2");
    for (BundleMeta& meta : metas) meta.Url += "?signature=secret";
    Start();
    // The meta keeps the hash and size of the real bytes, so the substitute arrives with status
    // 200 and fails on its content.
    const std::string lost = std::exchange(files["https://content.example/f.ab"], "something else");

    const auto downloader = Downloader();
    // The total counts all seven known bundles. The one called later has another tag and so counts
    // as done from the start: 1 of 7.
    EXPECT_EQ(downloader->Total(), 7);
    EXPECT_EQ(downloader->Progress(), 1);
    EXPECT_EQ(Download(*downloader), "DOWNLOAD_DATA_CORRUPTED");
    EXPECT_FALSE(Files::Exists(CachedFile("f")));
    EXPECT_LT(downloader->BytesDownloaded(), downloader->Size());
    EXPECT_THAT(app.Logged(LogLevel::Warning),
                ElementsAre("[Dunmore] Failed to download https://content.example/f.ab"));
    EXPECT_THAT(app.Logged(LogLevel::Debug), Not(Contains(HasSubstr("secret"))));

    files["https://content.example/f.ab"] = lost;
    app.Http().requests.clear();
    EXPECT_EQ(Download(*downloader), "");
    // Fewer than six requests show that the first run kept at least one good bundle despite the
    // failure.
    EXPECT_LT(app.Http().requests.size(), 6u);
    EXPECT_EQ(downloader->Progress(), 7);
    EXPECT_EQ(downloader->BytesDownloaded(), downloader->Size());

    app.Http().requests.clear();
    Start();
    const auto second = Downloader();
    EXPECT_EQ(second->Progress(), second->Total());
    EXPECT_EQ(Download(*second), "");
    EXPECT_THAT(app.Http().requests, IsEmpty());
}

TEST_F(BundlesTest, ADroppedDownloadTakesItsBytesBackAndLeavesNoFile) {
    Publish("a", {"a"});
    Start();
    // Has to come after Start, which installs an answer of its own.
    app.Http().answer = {};
    const auto downloader = Downloader();
    {
        // The end of the block destroys the coroutine halfway, so its cleanup alone has to take
        // back the count and leave no file.
        Coroutine running(downloader->Download()->Do());
        running.Resume(0);
        EXPECT_FALSE(running.Finished());
    }
    EXPECT_EQ(downloader->BytesDownloaded(), 0);
    EXPECT_FALSE(Files::Exists(CachedFile("a")));
}

TEST_F(BundlesTest, TheNextStartRepairsWhatWasCutOrChanged) {
    for (const char* name : {"cut", "changed", "whole"}) Publish(name, {name});
    Start();
    ASSERT_EQ(Download(*Downloader()), "");
    const std::string bytes = Files::Read(CachedFile("cut"));
    Files::Write(CachedFile("cut"), bytes.substr(0, bytes.size() / 2));
    std::string changed = Files::Read(CachedFile("changed"));
    // Flipping one bit keeps the length, so a comparison of sizes would miss this change.
    changed.back() ^= 1;
    Files::Write(CachedFile("changed"), changed);

    const auto repair = Downloader();
    EXPECT_EQ(repair->Total() - repair->Progress(), 2);
    EXPECT_EQ(Download(*repair), "");
    EXPECT_EQ(Files::Read(CachedFile("cut")), bytes);

    // Nobody has written to this one: it is found out when it is opened.
    Files::Write(CachedFile("cut"), bytes.substr(0, bytes.size() / 2));
    // Makes the shortened file pass as verified, so a new downloader counts 3 of 3. Opening it
    // throws, and the downloader made after that counts 2.
    Files::MarkAsChecked(CachedFile("cut"));
    EXPECT_EQ(Downloader()->Progress(), 3);
    EXPECT_THROW(Bundle(CachedFile("cut")), Exception);
    EXPECT_EQ(Downloader()->Progress(), 2);
}

TEST_F(BundlesTest, AFullDiskIsAnErrorAndLeavesNoFile) {
    Publish("a", {"a"});
    Start();
    const auto downloader = Downloader();
    // The folder can't be made.
    Files::Write(data.Path() + "/AssetBundles", "");
    EXPECT_THAT(Download(*downloader), HasSubstr("AssetBundles"));
    Files::Delete(data.Path() + "/AssetBundles");
    {
        // In force until the end of the block. The check for a leftover file runs inside it, the
        // successful retry with the same downloader after it.
        const FullDisk full(10);
        const auto done = downloader->Download();
        ASSERT_TRUE(Finished(app, done).Error());
        EXPECT_EQ(Tavrin::Net::ExtractMessage(*done->Error(), "English"), "Error/STORAGE_FAILED");
        EXPECT_FALSE(Files::Exists(CachedFile("a")));
    }
    EXPECT_EQ(Download(*downloader), "");
}

TEST_F(BundlesTest, HashesAndNamesStayInTheCache) {
    Start();
    const auto refused = [&](const BundleMeta& meta) {
        EXPECT_THROW(source->UpdateAssetMap({meta}, false), Exception) << meta.Name << " " << meta.Hash;
    };
    // The hash becomes the last part of a path in the cache, so one that is empty, could climb out
    // of its folder or is not hexadecimal is refused.
    for (const char* hash : {"", "..", "../../x", "12/34", "xyz"}) refused(Meta("a", hash));
    // The explicit length keeps the zero byte in the name; without it the string would end there.
    refused(Meta(std::string("..\0", 3), "12"));
    refused(Meta(std::string("a\0b", 3), "12"));
    EXPECT_THROW(source->UpdateAssetMap({Meta("a", "12"), Meta("a", "34")}, false), Exception);
}

TEST_F(BundlesTest, WhatCameWithTheProgramIsUsedWhileItIsCurrent) {
    Publish("ui/common", {"old"});
    const std::string url = metas[0].Url;
    Files::CreateFolder(package.Path() + "/AssetBundles");
    Files::Write(package.Path() + "/AssetBundles/ui_common.ab", files[url]);
    Files::Write(package.Path() + "/assetbundles.json", R"({"ui_common.ab": ")" + metas[0].Hash + R"("})");
    // Gives the name of the first asset in the opened bundle, or the error. The old and new
    // bundles differ in that name, so it tells which copy was opened.
    const auto first = [&] {
        const auto request = source->LoadBundle("ui/common");
        while (!request->IsDone()) app.Frames(1);
        return request->Bundle() ? request->Bundle()->Table().assets.begin()->first : request->Error();
    };
    Start();
    EXPECT_EQ(Downloader()->Size(), 0);
    EXPECT_EQ(first(), "old");

    // New content means a new hash, so the packaged copy is out of date. It is no substitute:
    // loading fails until the new one is downloaded.
    Publish("ui/common", {"new"});
    source->UpdateAssetMap(metas, false);
    EXPECT_EQ(first(), "LOAD_ASSETBUNDLE_FAILED");
    ASSERT_EQ(Download(*Downloader()), "");
    EXPECT_EQ(first(), "new");

    Publish("other", {});
    source->UpdateAssetMap(metas, false);
    EXPECT_TRUE(source->Has("other"));
    // With true the source goes by the package alone: ui/common is the old one again, although the
    // new one is in the cache.
    source->UpdateAssetMap(metas, true);
    EXPECT_TRUE(source->Has("ui/common"));
    EXPECT_EQ(first(), "old");
    EXPECT_FALSE(source->Has("other"));
    EXPECT_EQ(source->LoadBundle("other")->Error(), "Bundle [other] not found");

    source->Clear();
    source->UpdateAssetMap(metas, false);
    // Neither bundle counts now: the download of ui/common is gone, its packaged copy has the old
    // hash, and other was never fetched.
    EXPECT_EQ(Downloader()->Progress(), 0);
}

TEST_F(BundlesTest, AnOpeningThatIsGivenUpIsTakenOverOrClosed) {
    Publish("a", {"a"});
    Start();
    ASSERT_EQ(Download(*Downloader()), "");
    // The result is dropped, so nobody waits for this opening. The next call for the same path
    // takes it over, and the file is open once, not twice.
    vault.Load(CachedFile("a"));
    const auto taken = vault.Load(CachedFile("a"));
    while (!taken->IsDone()) app.Frames(1);
    EXPECT_THAT(OpenFiles(), ElementsAre("a"));

    // The earlier result, taken, still holds its own opening, so this one is surplus. The path
    // ending in "no" doesn't exist, and its failure must add no information line.
    vault.Load(CachedFile("a"));
    vault.Load(CachedFile("a") + "no");
    Coroutine keeping(vault.HouseKeeping());
    const std::string closed = "[Dunmore] Delayed unload asset [a] during housekeeping. (Unharmful)";
    // Ends when the information log holds exactly this line. Yielding gives other threads time to
    // run.
    while (app.Logged(LogLevel::Information) != std::vector{closed}) {
        keeping.Resume(0);
        app.Frames(1);
        std::this_thread::yield();
    }
    EXPECT_THAT(OpenFiles(), ElementsAre("a"));
}

// Two pages that share what they show.
TEST_F(BundlesTest, EachFileIsOpenOnceAndClosedWhenTheLastUserHasGone) {
    PublishManifest({{"home", {"kit", "icons"}}, {"shop", {"kit", "icons"}}, {"kit", {}}, {"icons", {}}});
    for (const char* name : {"home", "shop", "kit", "icons"}) Publish(name, {name});
    const auto loader = Loader();
    const auto home = loader->CreateSession(), shop = loader->CreateSession();
    const auto open = [&](const std::shared_ptr<IAssetSession>& session, const char* name) {
        // This result goes out of scope with the lambda, so it is the session that keeps the files
        // open.
        const auto loaded = session->LoadAsset<Text>({name, name});
        Finished(app, loaded);
        EXPECT_TRUE(loaded->Result()) << name;
    };
    const auto always = "Manifest";
    open(home, "home");
    open(shop, "shop");
    open(home, "kit");
    EXPECT_THAT(OpenFiles(), ElementsAre(always, "home", "icons", "kit", "shop"));
    // Only home closes: the shop session still needs kit and icons, even though home had also
    // loaded kit directly.
    home->Release();
    EXPECT_THAT(OpenFiles(), ElementsAre(always, "icons", "kit", "shop"));
    // The child is dropped right after this, yet its bundle stays open until the parent is
    // released.
    open(home->CreateChild(), "home");
    shop->Release();
    EXPECT_THAT(OpenFiles(), ElementsAre(always, "home", "icons", "kit"));
    home->Release();
    home->Release();
    EXPECT_THAT(OpenFiles(), ElementsAre(always));

    // A released session can load again. Dispose closes even what shop still holds, and the later
    // Release must cope with that.
    open(shop, "shop");
    loader->Dispose();
    EXPECT_THAT(OpenFiles(), IsEmpty());
    shop->Release();
}

TEST_F(BundlesTest, BundlesThatNeedEachOtherCloseToo) {
    // Here road names itself, and the two name each other. With a plain count of users neither
    // would ever reach zero.
    PublishManifest({{"road", {"bodies", "road"}}, {"bodies", {"road"}}});
    for (const char* name : {"road", "bodies"}) Publish(name, {name});
    const auto loader = Loader();
    for (const char* name : {"road", "bodies", "road"}) {
        EXPECT_TRUE(Finished(app, loader->LoadBundle(name)).Result());
    }
    // Two loads need two unloads. After them road stays open because bodies needs it; unloading
    // bodies ends the last direct load, and both close.
    loader->UnloadBundle("road");
    loader->UnloadBundle("road");
    EXPECT_THAT(OpenFiles(), ElementsAre("Manifest", "bodies", "road"));
    loader->UnloadBundle("bodies");
    EXPECT_THAT(OpenFiles(), ElementsAre("Manifest"));
}

TEST_F(BundlesTest, OneBadAssetOrBundleIsReportedAndHurtsNothingElse) {
    // The bundle gone stands only in the manifest and is not published, so b can't be completed.
    // Its own file must not stay open after that.
    PublishManifest({{"a", {}}, {"b", {"gone"}}});
    Publish("a", {"good"});
    Publish("b", {"b"});
    const auto loader = Loader();
    const auto session = loader->CreateSession();
    const auto errorOf = [&](const AssetId& id) {
        const auto loaded = session->LoadAsset<Text>(id);
        Finished(app, loaded);
        return loaded->Error() ? loaded->Error()->Text() : "";
    };
    EXPECT_EQ(errorOf({"a", "bad"}), "ASSET_NOT_EXISTS");
    EXPECT_THAT(app.Logged(LogLevel::Error), ElementsAre("[Dunmore] Asset [bad] doesn't exists in bundle [a]"));
    EXPECT_EQ(errorOf({"b", "b"}), "Bundle [gone] not found");
    EXPECT_EQ(errorOf({"a", "good"}), "");
    const auto scene = session->LoadScene({"a", "Black"}, SceneMode::Single);
    EXPECT_EQ(Finished(app, scene).Error()->Text(), "SCENE_NOT_FOUND");
    session->Release();
    EXPECT_THAT(OpenFiles(), ElementsAre("Manifest"));
}

TEST_F(BundlesTest, UnloadingIsHeldToWhatWasLoaded) {
    PublishManifest({{"a", {"b"}}, {"b", {}}, {"x.hd", {}}, {"x.sd", {}}});
    for (const char* name : {"a", "b", "x.hd"}) Publish(name, {name});
    const auto loader = Loader();
    const auto refused = [&](const char* name) {
        try {
            loader->UnloadBundle(name);
            return std::string();
        } catch (const Exception& e) {
            return std::string(e.what());
        }
    };
    const auto loading = loader->LoadBundle("a");
    {
        // One step starts the load without finishing it. Here b is wanted only on behalf of a and
        // can't be unloaded by itself; a can, and its load then ends with an error.
        Coroutine running(loading->Do());
        running.Resume(0);
        EXPECT_EQ(refused("b"), "NOT_DIRECTLY_LOADED");
        EXPECT_EQ(refused("a"), "");
        running.Resume(0);
        EXPECT_EQ(loading->Error()->Text(), "ASSETBUNDLE_MISSING");
    }
    EXPECT_EQ(refused("a"), "BUNDLE_REF_NOT_FOUND");
    // The manifest lists x.sd, but it was not published. The part after the dot is a variant, so
    // x.hd is taken instead, with a warning.
    EXPECT_EQ(Finished(app, loader->LoadBundle("x.sd")).Result()->Name(), "x.hd");
    EXPECT_THAT(app.Logged(LogLevel::Warning), testing::Contains(HasSubstr("no matching active variant: x.hd")));
}
