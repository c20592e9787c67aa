// Every sequence of the sample game, there and back.

#include <gtest/gtest.h>

#include <filesystem>

#include "async/composable/ExecuterTable.h"
#include "sequencer/ContentStage.h"
#include "sequencer/players/PlaySequenceHelpers.h"
#include "serialization/StoredSequence.h"

namespace Kyrra {
namespace {

// Every mask has the same number, whichever performance it belongs to.
struct SequenceStage : ContentStage {
    int RequestControl() override { return 0; }
};

// What is asked of the level, and how everything moves, until the skill is over.
std::string Perform(ContentStage& stage, KSequence& skill) {
    // The stage is used for three performances in a row, so the trace has to start empty, or the
    // returned string would also hold what earlier ones asked for.
    stage.trace.clear();
    std::string seen;
    SingleSceneTimelineOnExecuterHelper player(skill, ExecuterTable::AlwaysRunExecutor(), false);
    player.Play(0);
    // The limit of 360 frames keeps a skill that doesn't end from hanging the test; the check
    // after the loop then reports it.
    for (int i = 0; i < 360 && player.IsPlaying(); ++i) {
        stage.app.Frames(1);
        player.Update(1);
        // Looks at the scene in frames 0, 6, 12 and so on up to 354, which makes 60 looks at most.
        if (i % 6 == 0) seen += Scene(stage);
    }
    EXPECT_FALSE(player.IsPlaying());
    player.Stop();
    // The trace is read after this short run, so what is still asked of the level once the player
    // has stopped is compared as well.
    stage.app.Run(0.1f);
    return seen + stage.trace;
}

std::vector<std::string> BodiesOfTheGame() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator("content/bodies")) {
        // A body's name is the first five characters of its file: "e0001.template.json" gives
        // "e0001".
        if (file.is_regular_file()) names.push_back(file.path().filename().string().substr(0, 5));
    }
    // The order of a directory iterator is unspecified; sorting makes the runs comparable.
    std::ranges::sort(names);
    return names;
}

TEST(StoredSequences, PlayAsTheyWereWritten) {
    int count = 0;
    for (const std::string& name : BodiesOfTheGame()) {
        SequenceStage stage;
        Battler& caster = stage.AddBody(name, {-3, 0, 0});
        const Ref<ITargetable> target(&stage.AddBody("e0001", {2, 0, 0}));
        stage.app.Frames(1);
        for (KSequence* sequence : caster.Object().GetAllInChildren<KSequence>(true)) {
            SCOPED_TRACE(name + "/" + sequence->Name());
            KSequenceAsset asset;
            sequence->SaveToAsset(asset);
            const std::string packed = StoredSequence::Write(asset);
            const KSequenceAsset back = StoredSequence::Read(packed, {.file = "packed", .strict = true});
            // The timelines are compared as JSON, and then the packed text with a second writing
            // of what was read.
            EXPECT_TRUE(ToJson(*back.timelines) == ToJson(*asset.timelines));
            EXPECT_EQ(StoredSequence::Write(back), packed);
            ++count;
            // Sequences without this view are tested for storage alone; they have been counted
            // already.
            if (!sequence->Get<GamePlay::BattleSkillView>()) continue;

            sequence->SetTargetViews(KSequence::Targets(3, {target}));
            Perform(stage, *sequence);  // effects wait in their pool from then on
            // The second performance is the measure, because it starts with a filled pool just as
            // the third one does.
            const std::string written = Perform(stage, *sequence);
            // From here the same object plays what came back from the packed text, so a difference
            // in the strings is a loss in storage.
            sequence->LoadFromAsset(back);
            EXPECT_EQ(Perform(stage, *sequence), written);
        }
    }
    // Without content the loops would run zero times and pass; this makes such a run fail.
    EXPECT_GT(count, 100);
}

// All lists of timelines in a template.
void Collect(const Json& value, std::vector<Json>& lists) {
    // A list is taken whole and not searched further. Packed and unpacked templates therefore give
    // their lists in the same order, and the test below can compare them by index.
    for (const Json& item : value.Items()) Collect(item, lists);
    for (const auto& [name, member] : value.Members()) {
        name == "_timelines" ? lists.push_back(member) : Collect(member, lists);
    }
}

TEST(StoredSequences, OfABodyArePackedInItsTemplate) {
    for (const std::string& name : BodiesOfTheGame()) {
        SCOPED_TRACE(name);
        const std::string text = Files::Read("content/bodies/" + name + ".template.json");
        const std::string stored = StoredSequence::PackTemplate(text, {.strict = true});
        EXPECT_LT(stored.size(), text.size());
        std::vector<Json> written, packed;
        Collect(Json::Parse(text), written);
        Collect(Json::Parse(stored), packed);
        // Has to stop the test on a difference, since the loop reads both vectors with one index.
        ASSERT_EQ(packed.size(), written.size());
        for (std::size_t i = 0; i < written.size(); ++i) {
            EXPECT_TRUE(packed[i].IsText());
            EXPECT_TRUE(ToJson(FromJson<TimelineList>(packed[i])) == ToJson(FromJson<TimelineList>(written[i])));
        }
    }
}

TEST(StoredSequences, OfATalkAreReadInBothForms) {
    for (const auto& file : std::filesystem::directory_iterator("content/sequences")) {
        KSequenceAsset asset = StoredSequence::Read(Files::Read(file.path().string()), {.strict = true});
        StoredSequence::ListReferences(asset);
        // The keys listed just before must survive the packed form: they are compared below
        // without being listed again for the copy.
        const std::string packed = StoredSequence::Write(asset);
        const KSequenceAsset back = StoredSequence::Read(packed, {.strict = true});
        EXPECT_EQ(StoredSequence::Write(back), packed);
        EXPECT_EQ(back.RefernceMusicKeys, asset.RefernceMusicKeys);
        EXPECT_FALSE(back.RefernceMusicKeys.empty() && back.RefernceEmoIconKeys.empty());
    }
    // The text "null" stands for an empty list, even when reading strictly.
    EXPECT_TRUE(StoredSequence::Read(R"({"timelines": "null"})", {.strict = true}).timelines->items.empty());
    try {
        // A broken text must throw, and the message must begin with the given file and the field,
        // so that the culprit can be found.
        StoredSequence::Read(R"({"timelines": "CgcV"})", {.file = "sequences/hour.sequence.json"});
        ADD_FAILURE();
    } catch (const Exception& error) {
        EXPECT_TRUE(std::string(error.what()).starts_with("sequences/hour.sequence.json: timelines: ")) << error.what();
    }
}

}  // namespace
}  // namespace Kyrra
