#include "engine/assets/Bundle.h"

#include "engine/assets/Bundles.h"
#include "engine/io/Files.h"
#include "engine/wire/Wire.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

const PassingFolder folder;

std::string Put(const std::string& bytes) {
    const std::string path = folder.Path() + "/some.ab";
    Files::Write(path, bytes);
    return path;
}

const BundleTable kTable{.name = "item_icon",
                         .files = {{.path = "b.txt"}, {.path = "a.txt"}, {.path = "empty"}},
                         .assets = {{"Assets/Game/bread.png", "bread"}, {"pages/home", "pages/home"}}};
const std::string kBundle = WriteBundle(kTable, {"second", "first", ""});

std::string FaultOf(std::string bytes) {
    try {
        Bundle bundle(Put(bytes));
        for (const auto& file : bundle.Table().files) bundle.Read(file.path);
    } catch (const Exception& e) {
        return e.what();
    }
    return "";
}

std::string Changed(std::size_t at, char by) {
    std::string bytes = kBundle;
    bytes[at] = static_cast<char>(bytes[at] + by);
    return bytes;
}

}  // namespace

TEST(BundleTest, GivesFilesByPathAndAssetsByFullOrBareName) {
    Bundle bundle(Put(kBundle));
    EXPECT_EQ(bundle.Read("a.txt"), "first");
    EXPECT_EQ(bundle.Read("b.txt"), "second");
    EXPECT_EQ(bundle.Read("empty"), "");
    EXPECT_EQ(bundle.Read("c.txt"), std::nullopt);
    EXPECT_EQ(*bundle.FindAsset("Assets/Game/bread.png"), "bread");
    EXPECT_EQ(*bundle.FindAsset("bread"), "bread");
    EXPECT_EQ(*bundle.FindAsset("home"), "pages/home");
    EXPECT_EQ(bundle.FindAsset("brea"), nullptr);
}

TEST(BundleTest, EveryCutAndEveryChangedByteIsNoticed) {
    for (std::size_t length = 0; length < kBundle.size(); ++length) {
        ASSERT_THAT(FaultOf(kBundle.substr(0, length)), HasSubstr("some.ab")) << length;
    }
    for (std::size_t at = 0; at < kBundle.size(); ++at) {
        ASSERT_THAT(FaultOf(Changed(at, 1)), HasSubstr("some.ab")) << at;
    }
    EXPECT_THAT(FaultOf(kBundle + "x"), HasSubstr("longer than it says"));
    EXPECT_EQ(FaultOf(kBundle), "");
}

TEST(BundleTest, ATableThatLiesAboutPlacesIsRefused) {
    const std::string data = "data";
    for (const auto& [offset, length] :
         {std::pair<std::uint64_t, std::uint64_t>{5, 0}, {2, 3}, {~0ull, 2}, {1, ~0ull}}) {
        BundleTable table{.files = {{.path = "a", .offset = offset, .length = length}}};
        // As the writer does it, but with a table of our own.
        const std::string honest = WriteBundle({.files = {{.path = "a"}}}, {data});
        const std::string stored = WriteWire(table);
        const std::uint64_t head[] = {stored.size(), SumOfBundled(stored), data.size()};
        std::string bytes =
            honest.substr(0, 8).append(reinterpret_cast<const char*>(head), sizeof head) + stored + data;
        EXPECT_THAT(FaultOf(bytes), HasSubstr("no such place")) << offset << " " << length;
    }
}

TEST(BundleTest, AFileThatIsCutWhileItIsOpenFailsWhereItIsRead) {
    const std::string path = Put(kBundle);
    Bundle bundle(path);
    Files::Write(path, kBundle.substr(0, kBundle.size() - 8));
    EXPECT_THROW(bundle.Read("b.txt"), Exception);
}

TEST(BundleTest, UnloadingTakesTheAssetsAlongOrLeavesThem) {
    struct Word : Asset {
        std::string text;
    };
    for (const bool withAssets : {false, true}) {
        TestApp app;
        auto& assets = app.Part<Assets>();
        assets.AddLoader<Word>([](Assets& assets, std::string_view name) {
            auto word = std::make_unique<Word>();
            word->text = assets.Read(std::string(name) + ".txt").value();
            return word;
        });
        auto& bundles = app.Part<Bundles>();
        const auto opening =
            bundles.Open(Put(WriteBundle({.files = {{.path = "a.txt"}}, .assets = {{"full/a", "a"}}}, {"hello"})));
        EXPECT_FALSE(opening->IsDone());
        while (!opening->IsDone()) app.Frames(1);
        const auto loading = bundles.Load(opening->Bundle(), "full/a", typeid(Word));
        const auto missing = bundles.Load(opening->Bundle(), "full/b", typeid(Word));
        EXPECT_FALSE(loading->IsDone());
        while (!loading->IsDone() || !missing->IsDone()) app.Frames(1);
        const AssetRef<Word> word(loading->Asset());
        EXPECT_EQ(word->text, "hello");
        EXPECT_EQ(missing->Asset(), nullptr);

        bundles.Unload(opening->Bundle(), withAssets);
        EXPECT_EQ(static_cast<bool>(word), !withAssets);
        EXPECT_EQ(assets.Read("a.txt"), std::nullopt);
    }
}
