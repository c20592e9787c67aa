// Players of timelines and of whole sequences.

#include <gtest/gtest.h>

#include "async/composable/ExecuterTable.h"
#include "engine/data/Json.h"
#include "sequencer/Stage.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/players/KyrraExtensionMethod.h"
#include "sequencer/players/PlaySequenceHelpers.h"

namespace Kyrra {
namespace {

// Recording events write to the trace of this class, while talks and sounds write to that of the
// stage.
class Players : public testing::Test {
protected:
    RecordingEvent Event(std::string name, int start, int end) { return {trace, std::move(name), start, end}; }
    KShowDialogEvent Talk(int start, int end, const std::vector<std::string>& lines) {
        return At<KShowDialogEvent>(start, end, [&](KShowDialogEvent& talk) {
            // The command is added first and its line set in place afterwards, through the list's
            // own element.
            for (const std::string& line : lines)
                talk.commands.emplace_back(MessageCutsceneCommand()), Said(talk, line);
        });
    }
    // A timeline of the battler himself, and one of the scene, with an event each.
    KSequence& TwoParts(int characterEnd, int sceneEnd) {
        Box<KTimeline> character = OwnerTimeline(AbstractOwnerType::SkillPerformer);
        character->ExecuterType = ExecuterDispatch::Character;
        // A character timeline keeps the length it is given, whatever its events; the scene's
        // below follows its event.
        character->SetLength(characterEnd);
        AddTrack(*character, KTrack(), Event("body", 0, characterEnd));
        Box<KTimeline> scene = OwnerTimeline(AbstractOwnerType::SkillPerformer);
        AddTrack(*scene, KTrack(), Event("scene", 0, sceneEnd));
        KObjectExtension::Add(skill, std::move(character));
        KObjectExtension::Add(skill, std::move(scene));
        // The parts are added to the skill itself, so a second call would add two more.
        return skill;
    }

    Stage stage;
    Battler& caster = stage.AddBattler("caster", {});
    KSequence& skill = stage.AddSkill(caster, "skill");
    std::string trace;

private:
    static void Said(KShowDialogEvent& talk, const std::string& line) {
        static_cast<MessageCutsceneCommand&>(*talk.commands.back()).DialogKey = line;
    }
};

// How often a text stands in another.
int Count(const std::string& text, std::string_view wanted) {
    int count = 0;
    // The search goes on one character after each find, so overlapping finds count too.
    for (std::size_t at = 0; (at = text.find(wanted, at)) != std::string::npos; ++at) ++count;
    return count;
}

TEST_F(Players, ALoopBeginsAnewAndIsLetRunOut) {
    auto timelines = std::make_shared<TimelineList>();
    KTimeline& timeline = *timelines->items.emplace_back(OwnerTimeline(AbstractOwnerType::SkillPerformer));
    // The list is built without adding the timeline to the skill, so it is linked to its sequence
    // by hand.
    timeline.SetParent(&skill);
    AddTrack(timeline, KTrack(), Event("a", 0, 30), Event("b", 30, 90));
    int loops = 0;
    // The loop lasts 1 second, or 60 frames, though the second event reaches to 90.
    PlayTimelineHelper player(timelines, {}, true, 1, [&] { ++loops; });
    player.Play(0);
    EXPECT_EQ(Taken(trace), "a init, b init");
    player.Update(0.9f);
    player.Update(0.2f);
    // 0.9 + 0.2 passes the end by 0.1, and that rest is dropped: the loop begins at frame 0 and
    // not at 6.
    EXPECT_EQ(player.GetCurrentFrame(), 0);
    EXPECT_EQ(loops, 1);
    EXPECT_TRUE(Taken(trace).ends_with("b 30/0.50, b finish")) << "what reaches beyond the loop ends with it";
    player.StopLoop();
    player.Update(1.5f);
    EXPECT_TRUE(player.IsEnd());
    // With the loop let go, the time stops at the end even though 1.5 seconds were asked for.
    EXPECT_EQ(player.GetCurrentFrame(), 60);
    // Going back takes the player out of its end, so that Stop has something left to run through.
    player.Sample(10);
    EXPECT_FALSE(player.IsEnd());
    Taken(trace);
    player.Stop();
    // Stop first plays what remains up to frame 60, then stops the events in the opposite order.
    EXPECT_EQ(Taken(trace), "a 30/0.50, a finish, b trigger, b 30/0.50, b finish, b stop, a stop");
    // No timelines give a player that is over from the start, so callers needn't test for null.
    EXPECT_TRUE(PlayTimelineHelper::CreateTimelineHelper(nullptr, {}, true, 1)->IsEnd());
}

TEST_F(Players, ATalkIsHeardOut) {
    Box<KTimeline> timeline = OwnerTimeline(AbstractOwnerType::SkillPerformer);
    // The last line is the very last event.
    AddTrack(*timeline, KTrack(), Talk(10, 20, {"hello", "goodbye"}), Talk(50, 60, {"wait"}));
    KObjectExtension::Add(skill, std::move(timeline));
    DirectPlaySequenceHelper player(skill, false);
    player.Play(0);
    const auto run = [&](int frames) {
        for (int i = 0; i < frames && player.Update(1); ++i) stage.app.Frames(1);
    };
    stage.app.Frames(1);
    run(200);
    // 200 steps are far more than the 60 frames of the timeline, so it is the talk that holds the
    // time back.
    EXPECT_EQ(player.GetCurrentFrame(), 19) << "half a frame before its end";
    EXPECT_EQ(Count(stage.trace, "say"), 1);
    // Each line needs this set anew: one setting leads from "hello" to "goodbye" and no further.
    stage.hasSaidAll = true;
    run(200);
    EXPECT_TRUE(stage.trace.ends_with("say goodbye"));
    stage.hasSaidAll = true;
    run(200);
    EXPECT_EQ(player.GetCurrentFrame(), 59);
    // The last talk ends together with the timeline, so the player mustn't take the end for
    // reached while a line is still open.
    EXPECT_TRUE(player.IsPlaying());
    stage.hasSaidAll = true;
    run(200);
    EXPECT_FALSE(player.Update(1));
    EXPECT_TRUE(stage.trace.ends_with("hide"));
}

TEST_F(Players, ATalkThatNobodyStepsHoldsNobody) {
    // No effect is named for this timeline, so it has no body and its talk is never stepped. Were
    // that talk waited for, the player would stand still forever.
    Box<KTimeline> absent = OwnerTimeline(AbstractOwnerType::GeneratedObject);
    AddTrack(*absent, KTrack(), Talk(0, 10, {"hello"}));
    Box<KTimeline> timeline = OwnerTimeline(AbstractOwnerType::SkillPerformer);
    AddTrack(*timeline, KTrack(), Event("a", 0, 30));
    KObjectExtension::Add(skill, std::move(absent));
    KObjectExtension::Add(skill, std::move(timeline));
    DirectPlaySequenceHelper player(skill, false);
    player.Play(0);
    for (int i = 0; i < 40; ++i) stage.app.Frames(1), player.Update(1);
    EXPECT_FALSE(player.Update(1));
    EXPECT_EQ(stage.app.Logged(LogLevel::Warning).size(), 1u) << "the slot without an effect, once";
}

TEST_F(Players, ATalkEndsWithTheOneWhoTakesPart) {
    Battler& guest = stage.AddBattler("guest", {});
    stage.actors["Guest"] = &guest.Transform();
    Box<KTimeline> talk = OwnerTimeline(AbstractOwnerType::CutsceneActor);
    talk->AsOwnerTimeline()->TargetList()[1]->SetTagName("Guest");
    AddTrack(*talk, KTrack(), Talk(0, 10, {"hello"}), Talk(20, 30, {"goodbye"}));
    KObjectExtension::Add(skill, std::move(talk));
    DirectPlaySequenceHelper player(skill, false);
    player.Play(0);
    for (int i = 0; i < 20; ++i) stage.app.Frames(1), player.Update(1);
    EXPECT_EQ(player.GetCurrentFrame(), 9);
    // The stage's entry points to the guest's transform, so it is taken out before the guest is
    // destroyed.
    stage.actors.clear();
    Destroy(&guest.Object());
    for (int i = 0; i < 40; ++i) stage.app.Frames(1), player.Update(1);
    // Neither the open talk nor the one at 20 may hold the time once its actor is gone.
    EXPECT_FALSE(player.Update(1));
}

// The one who played it before was dropped in the middle, or at its end.
TEST_F(Players, ATalkIsHeardOutEachTime) {
    Box<KTimeline> talk = OwnerTimeline(AbstractOwnerType::SkillPerformer);
    AddTrack(*talk, KTrack(), Talk(0, 10, {"hello"}));
    KObjectExtension::Add(skill, std::move(talk));
    for (int round = 1; round <= 3; ++round) {
        DirectPlaySequenceHelper player(skill, false);
        player.Play(0);
        for (int i = 0; i < 40; ++i) stage.app.Frames(1), player.Update(1);
        EXPECT_EQ(player.GetCurrentFrame(), 9);
        // The trace isn't emptied between rounds, so the count grows by one for each new player
        // that says the line.
        EXPECT_EQ(Count(stage.trace, "say hello"), round);
        stage.hasSaidAll = true;
        for (int i = 0; i < 40; ++i) stage.app.Frames(1), player.Update(1);
        EXPECT_FALSE(player.Update(1));
    }
}

TEST_F(Players, TheScenesPartRunsOutByItself) {
    SingleSceneTimelineOnExecuterHelper player(TwoParts(10, 30), ExecuterTable::AlwaysRunExecutor(), false);
    player.Play(0);
    // Playing what already plays mustn't begin a second run, which would show as another "scene
    // finish" below.
    player.Play(0);
    stage.app.Frames(1);
    while (player.Update(1)) stage.app.Frames(1);
    // Update tells that the body's 10 frames are over, while the scene goes on to 30 and keeps
    // IsPlaying true.
    EXPECT_TRUE(player.IsPlaying()) << "the scene isn't over";
    player.Stop();
    Taken(trace);
    // After Stop nobody updates the player any more. The scene is carried to its end by the frames
    // of the app alone.
    stage.app.Frames(40);
    const std::string rest = Taken(trace);
    EXPECT_EQ(Count(rest, "scene finish"), 1);
    EXPECT_EQ(Count(rest, "body"), 0);
    // The sequence's own timelines were copied.
    EXPECT_FALSE(skill.Childs()[0]->IsInit());
}

TEST_F(Players, ALoopingBodyOverlapsItsScenes) {
    // TwoParts also fills the skill, so this has to come before the player is made from it.
    EXPECT_TRUE(KyrraExtensionMethod::IsCharacterTimelineShorterThanSequence(TwoParts(10, 25)));
    OverlapLoopSceneTimelineOnExecuterHelper player(skill, ExecuterTable::AlwaysRunExecutor());
    player.Play(0);
    // With a body of 10 frames and a scene of 25, up to three runs of the scene are under way
    // together.
    for (int i = 0; i < 60; ++i) stage.app.Frames(1), player.Update(1);
    // Each loop begins another run; a run that has ended is used again.
    EXPECT_EQ(Count(trace, "scene trigger"), Count(trace, "body trigger"));
    EXPECT_GE(Count(trace, "scene trigger"), 5);
    player.Stop();
    EXPECT_FALSE(player.IsPlaying());
    stage.app.Frames(30);
    // Stop begins no new run, and 30 frames are enough for those still open to come to their ends.
    EXPECT_EQ(Count(trace, "scene trigger"), Count(trace, "scene finish"));
}

TEST_F(Players, PausedAndResumed) {
    DirectPlaySequenceHelper player(TwoParts(10, 30), false);
    EXPECT_FALSE(player.IsPlaying());
    player.Play(0);
    player.Pause();
    EXPECT_TRUE(player.IsPaused());
    player.Resume();
    EXPECT_TRUE(player.IsPlaying());
    player.Sample(12);
    // Sampling a frame leaves the player paused there.
    EXPECT_TRUE(player.IsPaused());
    EXPECT_EQ(player.GetCurrentFrame(), 12);
    player.Stop();
    // A second Stop must do no harm.
    player.Stop();
    Taken(trace);
    player.Play(0);
    // Stop takes the readiness away, so both events are made ready once more by the next Play.
    EXPECT_EQ(Count(Taken(trace), "init"), 2) << "made ready again";
}

TEST_F(Players, AssetsThatASequenceCallsFor) {
    Box<KTimeline> timeline = OwnerTimeline(AbstractOwnerType::GeneratedObject);
    timeline->AsOwnerTimeline()->TargetList()[1]->SetPrefabName("crust");
    KShowDialogEvent talk;
    EmoticonCutsceneCommand joy, calm;
    joy.Emoticon = EmoticonType::Joy_L;
    talk.commands = {joy, calm, SFXCutsceneCommand()};
    static_cast<SFXCutsceneCommand&>(*talk.commands.back()).AudioKey = "bell";
    KSFXTriggerEvent stop("gone", 0, 1, 1);
    // A trigger that stops a sound needs no asset, so "gone" must not be asked for.
    stop.Action = SFXTriggerAction::Stop;
    AddTrack(*timeline, KTrack(), KSFXTriggerEvent("bell", 0, 1, 1), stop, talk);
    KObjectExtension::Add(skill, std::move(timeline));
    const KyrraExtensionMethod::RefKeys keys = KyrraExtensionMethod::GetSequenceRefKey(skill);
    using List = std::vector<std::string>;
    // The key is used by a trigger and again inside the talk, but is listed once.
    EXPECT_EQ(keys.at("SFX"), List{"bell"});
    EXPECT_EQ(keys.at("Effect"), List{"crust"});
    EXPECT_EQ(keys.at("EmoIcon"), List{"Joy_L"});
    // A kind that isn't used still has its entry, as at would throw without one.
    EXPECT_TRUE(keys.at("Music").empty());
}

// What a skill calls for and isn't there is said once; the rest plays on.
TEST_F(Players, DoWithoutWhatIsMissing) {
    // With no targets at all, the timeline below that asks for target 7 finds nobody.
    skill.SetTargetViews({});
    Box<KTimeline> missing = OwnerTimeline(AbstractOwnerType::SkillPerformer);
    AddTrack(*missing, KRigAnimationTrack(),
             At<KPlayRigAnimationEvent>(0, 20, [](auto& e) { e.animationName = "Sneeze"; }), Event("after", 20, 30));
    KObjectExtension::Add(skill, std::move(missing));
    for (const char* text :
         {R"(["SkillPerformer", "GeneratedObject nothing"])", R"(["SkillPerformer", "SkillTarget 7"])"}) {
        KAbstractOwnerTimeline timeline;
        ReadJson(Format(R"({"targetList": {0}})", text), timeline);
        AddTrack(timeline, KTrack(), Event("nobody", 0, 10));
        KObjectExtension::Add(skill, Box<KTimeline>(std::move(timeline)));
    }
    KObjectExtension::Add(skill, OwnerTimeline(AbstractOwnerType::SkillPerformer));  // an empty one
    for (int round = 0; round < 2; ++round) {
        SingleSceneTimelineOnExecuterHelper player(skill, ExecuterTable::AlwaysRunExecutor(), false);
        player.Play(0);
        // The bound of 60 steps makes a player that hangs fail the test instead of running on.
        for (int i = 0; i < 60 && player.IsPlaying(); ++i) stage.app.Frames(1), player.Update(1);
        EXPECT_FALSE(player.IsPlaying());
        // The event stands behind the missing animation on the same track, and has to be reached
        // in both rounds.
        EXPECT_EQ(Count(trace, "after finish"), round + 1);
    }
    EXPECT_EQ(Count(trace, "nobody"), 0);
    // One error a round is the animation's, so the missing bodies aren't reported as errors.
    EXPECT_EQ(stage.app.Logged(LogLevel::Error).size(), 2u) << "the animation, each time";
}

TEST_F(Players, FilesThatSayTooMuchAreRefusedWithTheirPlace) {
    // Three kinds of trouble: a type nobody knows, a member the event doesn't have, and a known
    // member with a value of the wrong kind.
    const std::pair<const char*, const char*> files[] = {
        {R"({"tracks": [{"$type": "KTrack", "childs": [{"$type": "KSneezeEvent"}]}]})", "KSneezeEvent"},
        {R"({"tracks": [{"$type": "KTrack", "childs": [{"$type": "KSFXTriggerEvent", "Loudness": 3}]}]})", "Loudness"},
        {R"({"tracks": [{"$type": "KTrack", "childs": [{"$type": "KSFXTriggerEvent", "FrameRange": "soon"}]}]})",
         "FrameRange"},
    };
    for (const auto& [text, place] : files) {
        KTimeline timeline;
        try {
            ReadJson(text, timeline, {.strict = true});
            ADD_FAILURE() << text;
        } catch (const Exception& refused) {
            // The message has to name the culprit, so that whoever wrote the file can find it.
            EXPECT_NE(std::string(refused.what()).find(place), std::string::npos) << refused.what();
        }
    }
}

}  // namespace
}  // namespace Kyrra
