#include "omber-pack/Bundles.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/assets/Bundle.h"
#include "engine/assets/BundleManifest.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "omber-pack/Jobs.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct BundlesTest : testing::Test {
    const PassingFolder folder;
    const std::string content = folder.Path() + "/content", output = folder.Path() + "/output";
    std::string report;

    BundlesTest() {
        Write("project.json", "{}");
        Write("pages/home.template.json", R"({"name": "Home", "children": [
            {"name": "Part", "template": "pages/part"}]})");
        Write("pages/part.template.json", R"({"name": "Part"})");
        Write("effects/bun.template.json", R"({"name": "Bun"})");
        Write("scenes/Black.scene.json", R"([{"name": "Glow", "template": "effects/bun"}])");
        Write("buffs/sun.json", "{}");
        Files::CreateFolder(output);
    }
    void Write(const std::string& name, const std::string& text) { Pack::WriteFile(content + "/" + name, text); }
    int Run() {
        std::ostringstream lines;
        const int faults = Pack::PackBundles(content, output, lines);
        report = lines.str();
        return faults;
    }
    BundleTable Table(const std::string& file) { return Bundle(output + "/AssetBundles/" + file).Table(); }
};

}  // namespace

TEST_F(BundlesTest, EachAssetLiesWhereItsNameSays) {
    using namespace std::string_view_literals;
    constexpr auto kWave = "RIFF....WAVEfmt \20\0\0\0\1\0\2\0\104\254\0\0\20\261\2\0\4\0\20\0data\0\0\0\0"sv;
    Pack::WriteFile(output + "/sounds/mail_pop.ogg", kWave);
    ASSERT_EQ(Run(), 0) << report;
    EXPECT_THAT(Table("character_others.ab").assets,
                ElementsAre(testing::Pair("Assets/Game/Buff/asset/sun.asset", "sun"),
                            testing::Pair("Assets/Game/FX/Prefab/bun.prefab", "effects/bun")));
    EXPECT_THAT(Table("scene.ab").scenes, ElementsAre(testing::Pair("scenes/Black", "scenes/Black")));
    Bundle file(output + "/AssetBundles/Manifest.ab");
    const auto manifest = ReadJson<BundleManifest>(file.Read("manifest.json").value());
    std::string all;
    for (const auto& bundle : manifest.bundles) {
        all += bundle.name + ":";
        for (const std::string& name : bundle.dependencies) all += " " + name;
        all += "\n";
    }
    // What code names lies open beside the scenes.
    EXPECT_EQ(
        all,
        "audioclip/sfx/mail:\ncharacter/others:\nscene: audioclip/sfx/mail character/others ui/pages\nui/pages:\n");
    EXPECT_THAT(Files::Read(output + "/AssetBundles/bundles.json"), HasSubstr(R"({"name":"scene","tag":"stage_1"})"));
}

TEST_F(BundlesTest, OnlyWhatChangedIsMadeAnew) {
    Run();
    EXPECT_THAT(report, HasSubstr("4 of 4 made"));
    Run();
    EXPECT_THAT(report, HasSubstr("nothing has changed"));
    Write("buffs/sun.json", R"({"Model": {}})");
    Run();
    EXPECT_THAT(report, HasSubstr("1 of 4 made"));
    Files::Delete(output + "/AssetBundles/scene.ab");
    Run();
    EXPECT_THAT(report, HasSubstr("1 of 4 made"));
    Run();
    EXPECT_THAT(report, HasSubstr("nothing has changed"));
}

TEST_F(BundlesTest, BrokenReferencesAreNamedWithFileAndLine) {
    Write("pages/part.template.json",
          "{\"name\": \"Part\",\n \"children\": [{\"name\": \"A\", \"template\": \"pages/no\"}]}");
    for (int run = 0; run < 2; ++run) {
        EXPECT_EQ(Run(), 1);
        EXPECT_THAT(report, HasSubstr("pages/part.template.json:2: "));
        EXPECT_THAT(report, HasSubstr("there is no file pages/no.template.json"));
    }
}

TEST_F(BundlesTest, PagesNameOnlySoundsThatAreThere) {
    Write("pages/part.template.json",
          "{\"name\": \"Part\",\n \"components\": [{\"type\": \"SimpleUIAudioPlayer\", \"audioName\": \"prss\"}]}");
    EXPECT_EQ(Run(), 1);
    EXPECT_THAT(report, HasSubstr("pages/part.template.json:2: "));
    EXPECT_THAT(report, HasSubstr("there is no sound sounds/prss.ogg"));
}

TEST_F(BundlesTest, PagesSayOnlyWhatIsWritten) {
    Write("texts/pages.json", R"({"languages": ["English"], "terms": {"Part/here": ["Here"]}})");
    Write("pages/part.template.json", R"({"name": "Part", "components": [{"type": "Label"}],
 "children": [{"name": "A", "components": [{"type": "Label"}, {"type": "LocalizedText", "term": "Part/here"}]},
  {"name": "B", "components": [{"type": "Label"}, {"type": "LocalizedText", "term": "Part/gone"}]}]})");
    EXPECT_EQ(Run(), 1);
    EXPECT_THAT(report, HasSubstr("pages/part.template.json:3: there is no text \"Part/gone\""));
}

// A page has a sample of whatever the game puts into a text there.
TEST_F(BundlesTest, TextsNameWhatThePageKnows) {
    Write(
        "texts/pages.json",
        R"({"languages": ["English"], "terms": {"Part/here": ["{[name]} is here"], "Part/gone": ["{[nmae]} isn't"]}})");
    Write("pages/part.template.json", R"({"name": "Part", "children": [
  {"name": "A", "components": [{"type": "Label"}, {"type": "LocalizedText", "term": "Part/here"},
                               {"type": "LocalizedParams", "values": {"name": "Wren"}}]},
  {"name": "B", "components": [{"type": "Label"}, {"type": "LocalizedText", "term": "Part/gone"},
                               {"type": "LocalizedParams", "values": {"name": "Wren"}}]}]})");
    EXPECT_EQ(Run(), 1);
    EXPECT_THAT(report,
                HasSubstr("pages/part.template.json:4: nothing is called \"nmae\" that could stand in \"Part/gone\""));
}
