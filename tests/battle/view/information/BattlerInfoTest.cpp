#include "battle/view/information/BattlerInfo.h"

#include <gtest/gtest.h>

#include "battle/view/BattleStage.h"
#include "battle/view/information/BattleTip.h"
#include "battle/view/information/BuffInfo.h"
#include "engine/ui/Label.h"

namespace GamePlay {
namespace {

using BattleModel::BuffTag;
using BattleModel::BuffTransitionType;
using testing::HasSubstr;

struct BattlerInfoTest : testing::Test, BattleStage {
    SceneObject& panel = *Instantiate(app.Part<Assets>().Load<Template>("pages/battle/battler_info"));
    BattlerInfo& info = *panel.Get<BattlerInfo>();
    BattleCharacterView& tansy = Add("h0001");

    IBattlerInfo* Information() override { return &info; }
    std::string TextOf(const std::string& path) { return panel.FindChild(path)->Get<Label>()->Text(); }
    void Put(const char* id, int duration, BuffTag tag) {
        tansy.OnBuffUpdateView({{.ID = id, .Duration = duration, .Tag = tag, .Type = BuffTransitionType::Add}});
    }
    std::vector<std::string> Lines() {
        std::vector<std::string> lines;
        for (const BuffInfo* line : panel.GetAllInChildren<BuffInfo>(true)) {
            if (!line->HasContent()) continue;
            lines.push_back(line->Object().FindChild("Turns/Duration")->Get<Label>()->Text() + "|" +
                            line->Object().FindChild("Text")->Get<Label>()->Text());
        }
        return lines;
    }
};

TEST_F(BattlerInfoTest, TellsOfWhomAFingerRestsOn) {
    info.CheckTargetInfo(tansy);
    Frames(6);
    EXPECT_FALSE(info.IsActive()) << "it may become a tap";
    EXPECT_LT(info.ReleaseTargetInfo(), 0.15f);

    info.CheckTargetInfo(tansy);
    Frames(12);
    EXPECT_TRUE(info.IsActive());
    EXPECT_EQ(TextOf("Panel/Name"), "Tansy");
    EXPECT_THAT(TextOf("Panel/View/List/Numbers"), HasSubstr("1200/1200"));
    EXPECT_GT(info.ReleaseTargetInfo(), 0.15f);
    Frames(12);
    EXPECT_FALSE(info.IsActive());

    info.IsSupressed = true;
    info.CheckTargetInfo(tansy);
    Frames(12);
    EXPECT_FALSE(info.IsActive());
}

TEST_F(BattlerInfoTest, ListsWhatLiesOnThem) {
    Put("glow", 2, BuffTag::None);
    Put("sun", 0, BuffTag::Forever);
    Put("secret", 1, BuffTag::Hidden);
    info.CheckTargetInfo(tansy);
    Frames(12);
    const auto lines = Lines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_TRUE(lines[0].starts_with("|")) << "what lasts needs no number: " << lines[0];
    EXPECT_TRUE(lines[1].starts_with("2|")) << lines[1];

    BattleCharacterView& latch = Add("h0002");
    info.CheckTargetInfo(latch);
    EXPECT_TRUE(Lines().empty()) << "the finger has moved on to somebody else";
}

TEST_F(BattlerInfoTest, LeavesWithTheOneItTellsOf) {
    BattleCharacterView& latch = Add("h0002");
    info.CheckTargetInfo(tansy);
    Frames(12);
    latch.LeaveBattle();
    EXPECT_TRUE(info.IsPressed());
    tansy.LeaveBattle();
    EXPECT_FALSE(info.IsPressed());
    Frames(12);
    EXPECT_FALSE(info.IsActive());
}

TEST_F(BattlerInfoTest, TheFingerMovesAListThatIsTooLong) {
    for (const char* id :
         {"blot", "glow", "goodmorning", "homely", "lastword", "leaven", "mirror", "practice", "sun"}) {
        Put(id, 3, BuffTag::None);
    }
    info.CheckTargetInfo(tansy);
    info.GiveCursorLocation(300, 400, true);
    Frames(30);
    const auto top = [&] { return panel.FindChild("Panel/View/List")->Rect()->AnchoredPosition().y; };
    const float before = top();
    info.GiveCursorLocation(300.5f, 300, false);
    const float halfway = top();
    EXPECT_GT(halfway, before);
    EXPECT_TRUE(info.IsScrolling());
    info.GiveCursorLocation(300.5f, 50, false);
    const float end = top();
    info.GiveCursorLocation(300.5f, 0, false);
    EXPECT_EQ(top(), end) << "and no further";
    EXPECT_NEAR(end - before, 2 * (halfway - before), 1);
    info.GiveCursorLocation(320, 0, false);
    EXPECT_FALSE(info.IsScrolling()) << "it has gone aside";
}

TEST(BattleTip, SaysWhichBattleBeginsAndGoes) {
    BattleStage stage;
    constexpr const char* kTip = R"({"name": "Tip", "rect": {}, "components": [
        {"type": "BattleTip", "_animClip": "battle_tip", "_animatedObject": "@Sign", "battleTipText": "@Sign"}],
      "children": [{"name": "Sign", "rect": {}, "components": [{"type": "Label"}, {"type": "CanvasGroup"}]}]})";
    SceneObject& tip = *stage.app.Load(kTip);
    SceneObject& sign = *tip.FindChild("Sign");
    EXPECT_FALSE(sign.IsActive());
    stage.executer.Run(tip.Get<BattleTip>()->StartBattleTip(2, 3));
    stage.Frames(10);
    EXPECT_TRUE(sign.IsActive());
    EXPECT_EQ(sign.Get<Label>()->Text(), "2/3");
    EXPECT_NEAR(stage.FramesUntil([&] { return stage.executer.Finished(); }), 56, 5);
    EXPECT_FALSE(sign.IsActive());
}

}  // namespace
}  // namespace GamePlay
