// The bodies of the sample game: each performs every skill that its battler has.

#include <gtest/gtest.h>

#include <filesystem>

#include "async/composable/ExecuterTable.h"
#include "engine/wire/Wire.h"
#include "sequencer/ContentStage.h"
#include "sequencer/players/PlaySequenceHelpers.h"
#include "sequencer/rehearsal/Rehearsal.h"

namespace Kyrra {
namespace {

class Bodies : public testing::TestWithParam<std::string> {};

TEST_P(Bodies, PerformEverySkill) {
    ContentStage stage;
    Battler& caster = stage.AddBody(GetParam(), {-3, 0, 0});
    Battler* targets[] = {&stage.AddBody("e0001", {2, 0, 0}), &stage.AddBody("e0003", {4, 0, 0})};
    const Json battler = Json::Parse(Files::Read("content/battlers/" + GetParam() + ".json"));
    ASSERT_FALSE(battler["skills"].Members().empty());
    stage.app.Frames(1);
    for (const auto& [name, units] : battler["skills"].Members()) {
        SCOPED_TRACE(name);
        const SceneObject* object = caster.Object().FindChild(name);
        ASSERT_TRUE(object && object->Get<KSequence>());
        KSequence& skill = *object->Get<KSequence>();

        // Played is what comes back from its stored form.
        const std::string stored = WriteWire(*skill.GetTimelines());
        skill.AssignTimeline(std::make_shared<TimelineList>(ReadWire<TimelineList>(stored)), false);
        EXPECT_TRUE(WriteWire(*skill.GetTimelines()) == stored);

        // There is a time for each effect and target.
        const std::vector<int> counts(units.Items().size(), 2);
        const auto time = KSequenceExtension::GetSkillControlTime(skill, counts);
        std::map<std::string, int> marks;
        for (const ViewActionTime& mark : time->GetViewActionTimes()) ++marks[mark.keyAndIndex];
        for (const Json& unit : units.Items()) {
            for (const Json& effect : unit["skillEffects"].Items()) {
                const std::string key = effect["_keyString"].Text();
                EXPECT_GT(marks[key + "_0"], 0) << key;
                EXPECT_GT(marks[key + "_1"], 0) << key;
            }
        }
        EXPECT_LT(time->endTime, 2.6f);

        KSequence::Targets views;
        for (std::size_t i = 0; i < counts.size(); ++i) {
            views.push_back({Ref<ITargetable>(targets[0]), Ref<ITargetable>(targets[1])});
        }
        skill.SetTargetViews(views);
        stage.app.Run(0.1f);
        const std::string before = Scene(stage);
        for (const int rate : {20, 60, 144}) {
            SingleSceneTimelineOnExecuterHelper player(skill, ExecuterTable::AlwaysRunExecutor(), false);
            player.Play(0);
            for (int i = 0; i < 6 * rate && player.IsPlaying(); ++i) {
                stage.app.Step(1.0f / static_cast<float>(rate));
                player.Update(1);
            }
            EXPECT_FALSE(player.IsPlaying()) << "it never ends";
            player.Stop();
            stage.app.Run(0.1f);
            EXPECT_EQ(Scene(stage), before) << rate << " frames a second";
            EXPECT_EQ(caster.stops, 0);
        }
    }
    EXPECT_EQ(stage.app.Logged(LogLevel::Error), std::vector<std::string>());
    EXPECT_EQ(stage.app.Logged(LogLevel::Warning), std::vector<std::string>());
}

// Plays it to its end at 60 frames a second; `then` happens in the middle.
template <class Function>
void PlayAnd(Stage& stage, KSequence& skill, Function&& then) {
    SingleSceneTimelineOnExecuterHelper player(skill, ExecuterTable::AlwaysRunExecutor(), false);
    player.Play(0);
    for (int i = 0; i < 300 && player.IsPlaying(); ++i) {
        if (i == 25) then(player);
        stage.app.Frames(1);
        player.Update(1);
    }
    EXPECT_FALSE(player.IsPlaying()) << "it never ends";
    player.Stop();
    stage.app.Run(3);  // the scene's part runs to its end
}

TEST_P(Bodies, GoOnWithoutWhoeverIsGone) {
    ContentStage stage;
    for (const auto& [name, units] :
         Json::Parse(Files::Read("content/battlers/" + GetParam() + ".json"))["skills"].Members()) {
        SCOPED_TRACE(name);
        Battler& caster = stage.AddBody(GetParam(), {-3, 0, 0});
        stage.app.Run(0.1f);
        const std::string before = Scene(stage);
        Battler& target = stage.AddBody("e0001", {2, 0, 0});
        KSequence& skill = *caster.Object().FindChild(name)->Get<KSequence>();
        skill.SetTargetViews(KSequence::Targets(units.Items().size(), {Ref<ITargetable>(&target)}));
        PlayAnd(stage, skill, [&](IPlaySequenceHelper&) { Destroy(&target.Object()); });
        EXPECT_EQ(Scene(stage), before) << "a target goes";

        // With the caster, the sequence itself is gone.
        PlayAnd(stage, skill, [&](IPlaySequenceHelper& player) {
            Destroy(&caster.Object());
            stage.app.Frames(1);
            player.Stop();
        });
        EXPECT_EQ(Scene(stage), "") << "the caster goes";
    }
    std::vector<std::string> errors = stage.app.Logged(LogLevel::Error);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST(Rehearsal, RepeatsASkillAndShowsItsHits) {
    ContentStage stage;
    auto* scene = Instantiate(stage.assets.Load<Template>("scenes/rehearsal"));
    const auto body = stage.assets.Load<Template>("bodies/h0001");
    Rehearse(*scene, body->Root(), "spark", false, stage.assets);
    const SceneObject* straw = scene->FindChild("Target/Rig");
    int hits = 0;
    bool wasHit = false;
    for (int i = 0; i < 300; ++i) {
        stage.app.Frames(1);
        const bool isHit = std::abs(WrapAngle(straw->Transform().LocalEulerAngles().z)) > 1;
        if (isHit && !wasHit) ++hits;
        wasHit = isHit;
    }
    EXPECT_GE(hits, 3) << "in five seconds";
    try {
        Rehearse(*scene, body->Root(), "sprak", false, stage.assets);
        ADD_FAILURE();
    } catch (const Exception& unknown) {
        EXPECT_STREQ(unknown.what(), "h0001 has no skill \"sprak\"; it has spark, flare, lamplight, wave");
    }
}

// Calls it with each member of an object anywhere in a value.
template <class Function>
void EachMember(const Json& value, Function&& function) {
    if (value.IsList()) {
        for (const Json& item : value.Items()) EachMember(item, function);
    } else if (value.IsObject()) {
        for (const auto& [name, member] : value.Members()) {
            function(name, member);
            EachMember(member, function);
        }
    }
}

TEST(BodyFiles, NameSoundsAndDrawingsThatExist) {
    const Json sounds = Json::Parse(Files::Read("content/sounds/sounds.json"));
    int found = 0;
    for (const char* folder : {"content/bodies", "content/effects", "content/sequences"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.is_directory()) continue;
            SCOPED_TRACE(file.path().string());
            EachMember(Json::Parse(Files::Read(file.path().string())), [&](std::string_view name, const Json& value) {
                if (name == "AudioKey") {
                    EXPECT_TRUE(sounds.Has(value.Text())) << value.Text();
                } else if (name == "sprite") {
                    const std::string drawing = (value.Text().contains('/') ? "" : "kit/") + value.Text();
                    EXPECT_TRUE(Files::Exists("content/art/" + drawing + ".svg")) << drawing;
                } else {
                    return;
                }
                ++found;
            });
        }
    }
    EXPECT_GT(found, 100);
}

std::vector<std::string> AllBattlers() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator("content/battlers")) {
        const std::string name = file.path().stem().string();
        // Nobody fights who stands by the road, or has his hands full: "h0001s3_a1".
        const bool isFighter = name != "SummonSlot" && !name.starts_with('n') && !name.contains('_');
        if (isFighter) names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}
INSTANTIATE_TEST_SUITE_P(OfTheGame, Bodies, testing::ValuesIn(AllBattlers()),
                         [](const auto& battler) { return battler.param; });

}  // namespace
}  // namespace Kyrra
