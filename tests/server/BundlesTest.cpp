/*
 * Tests that a bundle download keeps what it has finished when it is broken off or fails. The
 * fixture writes twelve files and their list for the server to offer, and Downloader goes the
 * whole way from the latest data set to a downloader for one tag. Each call makes a new source on
 * the same vault, so progress can carry over only through the vault.
 */
#include "assets/bundles/BundleFileVault.h"
#include "assets/bundles/NetworkBundleSource.h"
#include "data/design/DataSets.h"
#include "data/vexil/DataParser.h"
#include "data/vexil/VexilClient.h"
#include "engine/assets/Bundles.h"
#include "server/Servers.h"

using namespace Tavrin;
using Dunmore::IDownloader;

namespace {

struct BundlesOnline : Servers {
    static constexpr int kBundles = 12, kBytes = 2 << 20;
    const std::string packed = folder + "/packed/AssetBundles/";
    Dunmore::BundleFileVault vault{app.Part<Engine::Bundles>()};

    BundlesOnline() {
        Engine::Files::CreateFolder(packed);
        std::string list;
        for (int i = 0; i < kBundles; ++i) {
            const std::string name = "b" + std::to_string(i);
            // Each bundle repeats its own letter, "a" to "l", so no two have the same content.
            Engine::Files::Write(packed + name + ".ab", std::string(kBytes, static_cast<char>('a' + i)));
            list += (list.empty() ? "[" : ",") + (R"({"name":")" + name) + R"(","tag":"stage_1"})";
        }
        Engine::Files::Write(packed + "bundles.json", list + "]");
    }

    // As at each start of the game.
    std::shared_ptr<IDownloader> Downloader() {
        const auto set = Vexil::VexilClient(http, server->Address()).WithDataSet("android");
        const auto data =
            Vexil::DataParser::Static<Omber::DownloadData>(Result(set.GetDataBytes(Result(set.GetLatest("any")).UUID)));
        std::vector<Dunmore::BundleMeta> metas;
        for (const auto& [name, ref, tag, size] : data.Assets) metas.push_back({name, ref.URL, ref.Hash, tag, size});
        source = Result(Dunmore::NetworkBundleSource::Create(vault, http, app.Part<Engine::Paths>()));
        source->UpdateAssetMap(metas, false);
        return Result(source->CreateDownloader("stage_1"));
    }
    std::shared_ptr<Dunmore::ICachedBundleSource> source;
};

}  // namespace

TEST_F(BundlesOnline, ADownloadGoesOnWhereItWasInterrupted) {
    // The last one: the first download doesn't come that far.
    Start({"/content/AssetBundles/b11.ab=broken:1"});
    const auto first = Downloader();
    EXPECT_EQ(first->Size(), kBundles * kBytes);
    {
        // Leaving this block destroys the coroutine in the middle of the download, which is the
        // interruption. The loop waits until one bundle is complete.
        Tessel::Coroutine running(first->Download()->Do());
        while (first->Progress() < 1) {
            running.Resume(0);
            app.Frames(1);
        }
        EXPECT_GT(first->BytesDownloaded(), 0);
    }

    const auto second = Downloader();
    // At least one of twelve is there, so at most eleven are left to load.
    EXPECT_LE(second->Size(), (kBundles - 1) * kBytes);
    const auto failing = second->Download();
    Finished(app, failing);
    EXPECT_TRUE(failing->Error());
    Result(second->Download());
    // Progress also counts the bundles that were there before, while the bytes are those of this
    // downloader alone.
    EXPECT_EQ(second->Progress(), kBundles);
    EXPECT_EQ(second->BytesDownloaded(), second->Size());

    const auto third = Downloader();
    EXPECT_EQ(third->Progress(), kBundles);
    EXPECT_EQ(third->Size(), 0);
}
