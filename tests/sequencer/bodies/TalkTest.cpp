// A talk of the sample game: heard to its end, and skipped in the middle.

#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "sequencer/Stage.h"
#include "sequencer/players/KyrraExtensionMethod.h"
#include "sequencer/players/PlaySequenceHelpers.h"

namespace Kyrra {
namespace {

struct Talk : testing::Test {
    Stage stage;
    Battler& tansy = stage.AddBattler("Friend-1", {-1.5f, 0, 0});
    Battler& ladle = stage.AddBattler("Ladle", {1.6f, 0, 0});
    KSequence& sequence = KSequence::CreateSequence();
    KSequenceAsset asset;

    Talk() {
        stage.actors = {{"Friend-1", &tansy.Transform()}, {"Ladle", &ladle.Transform()}};
        ReadJson(Files::Read("content/sequences/hour.sequence.json"), asset, {.strict = true});
        sequence.LoadFromAsset(asset);
    }
};

TEST_F(Talk, IsHeardToItsLastLine) {
    DirectPlaySequenceHelper player(sequence, false);
    player.Play(0);
    const auto run = [&] {
        for (int i = 0; i < 120; ++i) {
            stage.app.Frames(1);
            if (!player.Update(1)) return false;
        }
        return true;
    };
    std::string said;
    for (int line = 1; line <= 5; ++line) {
        EXPECT_TRUE(run());
        EXPECT_TRUE(stage.trace.ends_with("hour_" + std::to_string(line))) << stage.trace;
        stage.hasSaidAll = true;
    }
    EXPECT_FALSE(run());
    EXPECT_TRUE(stage.trace.starts_with("box")) << stage.trace;
    EXPECT_NE(stage.trace.find("music music_gold_meadow"), std::string::npos);
    EXPECT_NE(stage.trace.find("Friend-1 Sweat"), std::string::npos);
    for (const std::string& error : stage.app.Logged(LogLevel::Error))
        EXPECT_TRUE(error.starts_with("Animation ")) << error;  // nobody here has a rig
}

TEST_F(Talk, MayBeSkipped) {
    DirectPlaySequenceHelper player(sequence, false);
    player.Play(0);
    for (int i = 0; i < 30; ++i) stage.app.Frames(1), player.Update(1);
    EXPECT_LT(tansy.GetActingTransform()->Position().x, -1.6f) << "she is on her way";
    player.Stop();
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(tansy.GetActingTransform()->Position().x, -1.5f) << "and is there at once";
    EXPECT_TRUE(stage.trace.ends_with("calm")) << "nothing is left over anybody's head: " << stage.trace;
}

TEST_F(Talk, SaysWhatItNeeds) {
    const auto keys = KyrraExtensionMethod::GetSequenceRefKey(asset);
    EXPECT_EQ(keys.at("Music"), std::vector<std::string>{"music_gold_meadow"});
    EXPECT_EQ(keys.at("EmoIcon"), std::vector<std::string>{"Sweat"});
}

}  // namespace
}  // namespace Kyrra
