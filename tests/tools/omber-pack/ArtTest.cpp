#include "omber-pack/Art.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/io/Files.h"
#include "engine/render/Pictures.h"

using namespace Pack;
namespace fs = std::filesystem;

namespace {

struct ArtTest : testing::Test {
    const Engine::PassingFolder passing;
    const fs::path folder = passing.Path();
};

// Somebody red, who leaps over a blue shadow.
TEST_F(ArtTest, ARigHasOneShadowApartFromItsPictures) {
    const fs::path art = folder / "content/art", rigs = folder / "made/art/rigs";
    for (const char* empty : {"kit", "pictures", "emoticons", "autographs", "grounds", "effects", "movie"}) {
        fs::create_directories(art / empty);
    }
    WriteFile(folder / "content/server/banners.json", "[]");
    WriteFile(art / "characters/ranks.json", "{}");
    WriteFile(art / "characters/rigs.json", "{}");
    WriteFile(art / "characters/poses.json", R"({"stage": [0, 0, 200, 100], "root": [100, 90], "overrides": {},
        "animations": {"Leap": {"seconds": 1, "frames": 3, "loop": false, "tracks": {
            "root": [[0, 0, 0, 0], [0.5, 0, 0, -40], [1, 0, 0, 0]],
            "shadow": [[0, 0], [0.5, 0, 10, 0, 0.5], [1, 0]]}}}})");
    WriteFile(folder / "content/bodies/x.template.json", "{}");
    WriteFile(art / "characters/x.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 640">
        <g id="figure">
         <g id="shadow" data-pivot="100 90"><rect x="60" y="86" width="80" height="8" fill="#00f"/></g>
         <g id="torso" data-pivot="100 90" data-parent="root"><rect x="80" y="50" width="40" height="40" fill="#f00"/></g>
        </g></svg>)");
    Jobs jobs(folder / "made");
    AddArt(jobs, folder / "content");
    jobs.Run();

    const auto rig = nlohmann::json::parse(ReadFile(rigs / "x.json"));
    const Engine::Pixels sheet = Engine::ReadPicture(ReadFile(rigs / "x.json.0.pixels"));
    const auto holds = [&](const nlohmann::json& frame, int channel) {
        const int left = frame[1], top = frame[2], width = frame[3], height = frame[4];
        for (int y = top; y < top + height; ++y) {
            for (int x = left; x < left + width; ++x) {
                if (sheet.At(x, y)[3] > 0 && sheet.At(x, y)[channel] > 0) return true;
            }
        }
        return false;
    };
    EXPECT_EQ(rig["shadow"], nlohmann::json::parse("[0, 1, 1, 40, 4, 30, 43]"));
    EXPECT_TRUE(holds(rig["shadow"], 2));
    EXPECT_FALSE(holds(rig["shadow"], 0));
    const auto& frames = rig["animations"]["Leap"]["frames"];
    ASSERT_EQ(frames.size(), 3u);
    for (const auto& frame : frames) {
        EXPECT_TRUE(holds(frame, 0));
        EXPECT_FALSE(holds(frame, 2));
    }
    EXPECT_EQ(frames[0][6], 25);
    EXPECT_EQ(frames[1][6], 5);
    EXPECT_EQ(frames[1][7], 5);
    EXPECT_EQ(frames[1][8], 0.5);
}

}  // namespace
