/*
 * Drives animators, simple animations, tweens and splines on a scene built in memory and checks
 * positions, states and heard events after steps of chosen length. The fixture holds one object
 * with an Ears component, which clip events call by name and which writes down what it hears.
 * Control gives that object an animator with a controller and clips read from JSON. Time moves
 * when a test calls Step, Run or Frames, so the expected numbers can be worked out by hand. After
 * Play or CrossFade on an Animator, the first step shows the new state at its start, and time
 * counts from the second.
 */
#include <gtest/gtest.h>

#include "engine/anim/Animation.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Spline.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

// Receives the events of clips. Methods makes the three functions known under the names used in
// the clips: Hear collects words, Leave hides the object in the midst of its own animation, and Do
// runs whatever the test has put into action.
struct Ears : Component {
    std::string heard;
    static void Methods(MethodList& m) {
        m("Hear", &Ears::Hear);
        m("Leave", &Ears::Leave);
        m("Do", &Ears::Do);
    }
    void Hear(const std::string& what) { heard += what + " "; }
    void Leave() { Object().SetActive(false); }
    void Do() { action(); }
    std::function<void()> action;
};

// Strict reading makes a mistyped key in a test's clip an error instead of letting it pass
// unnoticed.
AssetRef<Clip> MakeClip(const std::string& json) {
    auto clip = std::make_unique<Clip>();
    ReadJson(json, *clip, {.strict = true});
    return AssetRef<Clip>(std::move(clip));
}

struct AnimatorTest : testing::Test {
    TestApp app;
    SceneObject* object = app.Create("object");
    Ears* ears = object->AddComponent<Ears>();
    Animator* animator = nullptr;

    void Control(const std::string& json, const std::map<std::string, AssetRef<Clip>>& clips) {
        auto controller = std::make_unique<AnimatorController>();
        ReadJson(json, *controller, {.strict = true});
        // Clips are matched to states by name, in every layer. A state that isn't in the map keeps
        // no clip and still works as a state.
        for (AnimatorLayer& layer : controller->layers) {
            for (auto& [name, state] : layer.states) {
                if (clips.contains(name)) state.clip = clips.at(name);
            }
        }
        // The object is off while the animator is added and given its controller, so that it first
        // wakes with the controller in place. A second call adds another animator, and the member
        // then points to the new one.
        object->SetActive(false);
        animator = object->AddComponent<Animator>();
        animator->controller = AssetRef<AnimatorController>(std::move(controller));
        object->SetActive(true);
    }
    // Empties the record as it reads it, so each call tells what was heard since the last one.
    std::string Heard() { return std::exchange(ears->heard, {}); }
    float X() const { return object->Transform().LocalPosition().x; }
};

// Two ways lead from Hidden to Enter: IsShow, or the trigger Go together with a Count above 2.
// "exit" names the state that follows when a state has run to its end.
constexpr const char* kPanel = R"({"parameters": {"IsShow": false, "Count": 0, "Go": "trigger"},
    "layers": [{"name": "Base", "start": "Hidden",
      "states": {"Hidden": {}, "Enter": {"exit": "Shown"}, "Shown": {}, "Leave": {"exit": "Hidden"}},
      "transitions": [{"from": "Hidden", "to": "Enter", "when": {"IsShow": true}},
                      {"from": "Hidden", "to": "Enter", "when": {"Go": true, "Count": ">2"}},
                      {"from": "Shown", "to": "Leave", "when": {"IsShow": false}}]}]})";

TEST_F(AnimatorTest, TriggerEventAndExitWithinLongFrames) {
    Control(kPanel, {{"Enter", MakeClip(R"({"length": 0.5, "curves": {"Transform.pos.x": [[0, 2], [0.5, 10]]},
        "events": [{"at": 0.5, "call": "Hear", "arg": "end"}, {"at": 0, "call": "Hear", "arg": "start"},
                   {"at": 0.2, "call": "Hear", "arg": "middle"}]})")}});
    animator->SetTrigger("Go");
    app.Step(1);
    EXPECT_TRUE(animator->CurrentState(0).IsName("Hidden"));  // Count is still 0, so the trigger waits
    animator->SetInteger("Count", 3);
    // Setting a parameter changes no state by itself; transitions are looked at during the next
    // step.
    EXPECT_TRUE(animator->CurrentState(0).IsName("Hidden"));
    app.Step(1);
    EXPECT_TRUE(animator->CurrentState(0).IsName("Enter"));
    // The step is longer than the clip, yet Enter appears at its start: the first key gives 2 and
    // the event at 0 is called.
    EXPECT_EQ(object->Transform().LocalPosition().x, 2);
    EXPECT_EQ(Heard(), "start ");
    // The transition has used up the trigger. While Count was too low, it stayed set.
    EXPECT_EQ(animator->Parameter("Go"), 0);
    app.Step(1);
    // One step passes the events at 0.2 and 0.5 and calls them by time, though the clip lists them
    // in another order. Then the exit is taken, and x keeps the last key's value.
    EXPECT_EQ(Heard(), "middle end ");
    EXPECT_TRUE(animator->CurrentState(0).IsName("Shown"));
    EXPECT_EQ(object->Transform().LocalPosition().x, 10);
}

TEST_F(AnimatorTest, PlayingIsReportedAtOnceAndHidingBeginsAnew) {
    Control(kPanel,
            {{"Shown", MakeClip(R"({"length": 1, "loop": true, "events": [{"at": 0.5, "call": "Hear", "arg": "x"}]})")},
             {"Leave", MakeClip(R"({"length": 1, "events": [{"at": 0.5, "call": "Leave"}]})")}});
    animator->SetBool("IsShow", true);
    animator->Play("Shown");
    // Play takes effect without a step. IsShow was set before it, since Shown leaves as soon as
    // IsShow is false.
    EXPECT_TRUE(animator->CurrentState(0).IsName("Shown"));
    app.Step(0.1f);
    app.Step(2.25f);
    // From 0 to 2.25 the loop of one second passes its event at 0.5 and 1.5; the next would come
    // at 2.5. The 0.1 of the first step doesn't count.
    EXPECT_EQ(Heard(), "x x ");
    EXPECT_NEAR(animator->CurrentState(0).NormalizedTime(), 2.25f, 0.001f);

    animator->CrossFade("Leave", 0.4f);
    EXPECT_TRUE(animator->IsInTransition(0));
    EXPECT_TRUE(animator->NextState(0).IsName("Leave"));
    // Long enough for Leave to reach its event at 0.5, which hides the object.
    app.Run(0.7f);
    EXPECT_FALSE(object->IsActive());  // an event has hidden its own animator
    object->SetActive(true);
    // Coming back, the animator stands in its start state with the parameters as the controller
    // declares them, so IsShow is false again.
    EXPECT_TRUE(animator->CurrentState(0).IsName("Hidden"));
    EXPECT_EQ(animator->Parameter("IsShow"), 0);
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty());
}

TEST_F(AnimatorTest, SimpleAnimationFadesAndPlaysAgain) {
    auto* simple = object->AddComponent<SimpleAnimation>();
    simple->AddClip(MakeClip(R"({"length": 0.2, "curves": {"Transform.pos.x": [[0, 8], [0.2, 0]]}})"), "pop");
    simple->AddClip(MakeClip(R"({"length": 1, "loop": true, "curves": {"Transform.pos.x": [[0, 20]]}})"), "idle");
    for (int i = 0; i < 2; ++i) {
        simple->CrossFade("pop", 0.3f);
        app.Step(0.1f);
        // Half of the 0.2 seconds from 8 to 0 gives 4, at full weight in spite of the fade, as no
        // other clip is playing. The second round shows that a finished clip starts over.
        EXPECT_NEAR(X(), 4, 0.001f);
        app.Step(0.2f);
        EXPECT_EQ(X(), 0);
    }
    simple->CrossFade("idle", 1);
    app.Step(0.5f);
    // Halfway through the fade from 0 to a constant 20.
    EXPECT_NEAR(X(), 10, 0.001f);
    simple->CrossFade("pop", 1);  // broken off: from where it stands
    app.Step(0.25f);
    // The fade starts from the 10 reached so far. After a quarter of it, pop has already ended at
    // 0, which leaves 10 * 0.75.
    EXPECT_NEAR(X(), 7.5f, 0.001f);
    // A clip may go while it plays.
    simple->clips.clear();
    // The list of clips is empty now, but the fade under way still runs to its end.
    app.Step(1);
    EXPECT_EQ(X(), 0);
}

constexpr const char* kFades = R"({"layers": [{"name": "Base", "start": "Rest",
    "states": {"Rest": {}, "Low": {"exit": "Rest"}, "High": {}, "Far": {}}}]})";

TEST_F(AnimatorTest, FadesRunEvenlyFromWhereverTheyBegin) {
    auto* lamp = app.Create("lamp", object);
    // Counts how often the lamp is switched on, to catch flicker during a fade.
    struct Switches : Component {
        int count = 0;
        void OnEnable() override { ++count; }
    };
    auto* switches = lamp->AddComponent<Switches>();
    Control(kFades,
            {{"Low", MakeClip(R"({"length": 1, "curves": {"Transform.pos.x": [[0, 0]], "lamp:active": [[0, 0]]}})")},
             {"High", MakeClip(R"({"length": 9, "curves": {"Transform.pos.x": [[0, 10]], "lamp:active": [[0, 1]]}})")},
             {"Far", MakeClip(R"({"length": 9, "curves": {"Transform.pos.x": [[0, 25]]}})")}});
    // From a state that doesn't drive the member.
    animator->CrossFade("High", 1);
    // This step shows the fade at its beginning. The five that follow bring it to the middle,
    // between the 0 where x stood and 10.
    app.Step(0.1f);
    for (int i = 0; i < 5; ++i) app.Step(0.1f);
    EXPECT_NEAR(X(), 5, 0.001f);
    // Broken off: it goes on from there, without a jump.
    animator->CrossFade("Far", 1);
    app.Step(0.1f);
    // Still 5: the new fade starts from the mixed value, not from 0 or from High's 10. Half of the
    // way to 25 is then 5 + 20 / 2 = 15.
    EXPECT_NEAR(X(), 5, 0.001f);
    app.Step(0.5f);
    EXPECT_NEAR(X(), 15, 0.001f);
    app.Step(0.5f);
    EXPECT_EQ(X(), 25);
    EXPECT_FALSE(animator->IsInTransition(0));

    // Between two that drive the same; the first one's end doesn't end the fade.
    animator->Play("Low", 0, 0.8f);
    app.Step(0.1f);
    EXPECT_FALSE(lamp->IsActive());
    // The earlier part switched the lamp too, so counting starts afresh with the lamp off.
    switches->count = 0;
    animator->CrossFade("High", 1);
    for (int i = 0; i < 6; ++i) app.Step(0.1f);
    EXPECT_NEAR(X(), 5, 0.001f);
    // Low has passed its end by now and would lead to Rest, but the fade to High goes on. The lamp
    // must have come on exactly once on the way.
    EXPECT_TRUE(animator->NextState(0).IsName("High"));
    EXPECT_EQ(switches->count, 1);
}

TEST_F(AnimatorTest, EventsMayEndWhatCallsThem) {
    const auto clip = MakeClip(R"({"length": 1, "curves": {"Transform.pos.x": [[0, 0]]},
        "events": [{"at": 0.2, "call": "Do"}, {"at": 0.4, "call": "Hear", "arg": "late"}]})");
    // The first step shows the start of Enter. The second passes the event at 0.2, which runs the
    // action, the one at 0.4 and the end. "late" in the answer means that the animator went on
    // after the action.
    const auto play = [&](std::function<void()> action) {
        ears->action = std::move(action);
        object->SetActive(true);
        animator->Play("Enter");
        app.Step(1);
        app.Step(1);
        return Heard();
    };
    Control(kPanel, {{"Enter", clip}});
    EXPECT_EQ(play([] {}), "late ");
    EXPECT_EQ(play([&] { object->SetActive(false); }), "");
    EXPECT_EQ(play([&] { animator->Play("Leave"); }), "");
    EXPECT_TRUE(animator->CurrentState(0).IsName("Leave"));
    // Starting the same state again also drops the rest of the old pass, so "late" isn't called.
    EXPECT_EQ(play([&] { animator->Play("Enter"); }), "");
    EXPECT_TRUE(animator->CurrentState(0).IsName("Enter"));
    // Switched off by its last event, it still reaches the state that follows.
    EXPECT_EQ(play([&] { animator->SetEnabled(false); }), "late ");
    EXPECT_TRUE(animator->CurrentState(0).IsName("Shown"));
    // Needed because play switches on the object, not the animator.
    animator->SetEnabled(true);
    EXPECT_EQ(play([&] {
                  // Taking the controller away in mid-step must end the pass, and setting a
                  // parameter without one must do no harm. The state's hash is 0 afterwards.
                  animator->controller = nullptr;
                  animator->SetBool("IsShow", true);
              }),
              "");
    EXPECT_EQ(animator->CurrentState(0).ShortNameHash(), 0);
    Control(kPanel, {{"Enter", clip}});
    // Keeps the component beyond its object, as play still reads what it heard after the object is
    // destroyed.
    const Hold<Ears> kept(ears);
    EXPECT_EQ(play([&] { Destroy(object); }), "");
}

TEST_F(AnimatorTest, HidingBeginsAnewHoweverItComes) {
    // With nothing before the colon, the curve drives the animator's own object, here switching it
    // off at 0.5.
    Control(kPanel, {{"Enter", MakeClip(R"({"length": 1, "curves": {":active": [[0, 1], [0.5, 0]]}})")}});
    animator->SetBool("IsShow", true);
    app.Run(1);  // its own clip switches it off
    EXPECT_FALSE(object->IsActive());
    // It's back in the start state while still hidden, not first when shown again.
    EXPECT_TRUE(animator->CurrentState(0).IsName("Hidden"));

    object->SetActive(true);
    animator->Play("Shown");
    // Even an animator that was disabled when its object was hidden must begin anew.
    animator->SetEnabled(false);
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_TRUE(animator->CurrentState(0).IsName("Hidden"));
}

TEST_F(AnimatorTest, LoopsAndLayersCallEveryEventOnce) {
    Control(
        R"({"layers": [{"name": "A", "start": "Turn", "states": {"Turn": {}}},
                           {"name": "B", "start": "Beat", "states": {"Beat": {"speed": 2}}}]})",
        {{"Turn", MakeClip(R"({"length": 0.1, "loop": true, "events": [{"at": 0, "call": "Hear", "arg": "t"}]})")},
         {"Beat", MakeClip(R"({"length": 0.3, "loop": true, "events": [{"at": 0.3, "call": "Hear", "arg": "b"}]})")}});
    app.Frames(1);
    app.Run(9.95f);
    const std::string heard = Heard();
    // Turn calls at 0, 0.1 and so on up to 9.9, which makes 100, with the call at 0 coming from
    // the single frame before. Beat runs at double speed, so 19.9 seconds of clip time hold 66
    // full rounds of 0.3.
    EXPECT_EQ(std::ranges::count(heard, 't'), 100);
    EXPECT_EQ(std::ranges::count(heard, 'b'), 66);
}

TEST_F(AnimatorTest, NamesThatLeadNowhereAreRefused) {
    // In turn: a start state that doesn't exist, an exit to an unknown state, and a condition on
    // an undeclared parameter. Each is refused on reading, before an animator uses it.
    for (const char* json : {R"({"layers": [{"name": "Base", "start": "A", "states": {}}]})",
                             R"({"layers": [{"name": "Base", "start": "A", "states": {"A": {"exit": "B"}}}]})",
                             R"({"layers": [{"name": "Base", "start": "A", "states": {"A": {}},
                                  "transitions": [{"to": "A", "when": {"Unknown": 1}}]}]})"}) {
        AnimatorController controller;
        EXPECT_THROW(ReadJson(json, controller, {.strict = true}), Exception) << json;
    }
    // A clip may name an object that isn't there, because reading it knows no scene. The name is
    // looked up when the clip is applied, where it costs one logged error and the other curves
    // still work.
    MakeClip(R"({"curves": {"Nobody:Transform.pos.x": [[0, 1]]}})");
    Sample(*MakeClip(R"({"length": 1, "curves": {"Nobody:Transform.pos.x": [[0, 1]], "Transform.pos.y": [[0, 3]]}})"),
           *object, 0);
    EXPECT_EQ(object->Transform().LocalPosition().y, 3);
    EXPECT_EQ(app.Logged(LogLevel::Error).size(), 1u);
}

// A file that a test writes down.
struct File : IAssetSource {
    // Answers for exactly one path; for others it returns nothing, which tells the asset system to
    // find no file here.
    std::string path, text;
    File(std::string path, std::string text) : path(std::move(path)), text(std::move(text)) {}
    std::optional<std::string> Read(std::string_view asked) override {
        return asked == path ? std::optional(text) : std::nullopt;
    }
};

TEST_F(AnimatorTest, APageSaysOnceWhatItsClipsMiss) {
    // Loaders and source must be in place before the page is loaded, since the page names the
    // clip.
    AddAnimationLoaders(app.Part<Assets>());
    app.Part<Assets>().AddSource(std::make_shared<File>(
        "animations/glow.clip.json",
        R"({"curves": {"Glow:Transform.pos.x": [[0, 1]], "Glow#2:active": [[0, 0]], "Glow:Nothing.x": [[0, 1]]}})"));
    SceneObject* page = app.Load(R"({"name": "Page", "children": [{"name": "Glow"}], "components": [
        {"type": "SimpleAnimation", "clips": {"Enter": "glow"}, "playing": "Enter"}]})");
    page->Get<SimpleAnimation>()->Play("Enter");
    app.Frames(1);
    EXPECT_EQ(page->Child(0)->Transform().LocalPosition().x, 1);
    // The page has a single Glow and nothing called Nothing on it. Though the clip is set as
    // playing and then played again, each gap is reported once, and the curve that fits still
    // moves its child.
    EXPECT_EQ(
        app.Logged(LogLevel::Error),
        (std::vector<std::string>{R"(test: Page: the clip of "Enter" drives "Glow#2:active", which isn't there)",
                                  R"(test: Page: the clip of "Enter" drives "Glow:Nothing.x", which isn't there)"}));
}

TEST_F(AnimatorTest, TweenTakesOverFromWhereTheOldOneStands) {
    Tweens& tweens = app.Part<Tweens>();
    const Easing even = [](float t) { return t; };
    tweens.Start(object->Transform(), TweenProperty::LocalX, 10, 1, even, 0.5f);
    // The delay of 0.5 uses up this step, so x hasn't moved. The next step brings it halfway to
    // 10.
    app.Step(0.5f);
    EXPECT_EQ(object->Transform().LocalPosition().x, 0);
    app.Step(0.5f);
    EXPECT_EQ(object->Transform().LocalPosition().x, 5);
    // Replaces the running tween of the same property and starts from the 5 reached: after half a
    // second, 5 + (1 - 5) / 2 = 3.
    tweens.Start(object->Transform(), TweenProperty::LocalX, 1, 1, even);
    app.Step(0.5f);
    EXPECT_EQ(object->Transform().LocalPosition().x, 3);
    // Twice the time that is left, yet x ends on the target without running past it.
    app.Step(1);
    EXPECT_EQ(object->Transform().LocalPosition().x, 1);
    EXPECT_FALSE(tweens.IsRunning(object->Transform(), TweenProperty::LocalX));

    // An easing may start others, and stop its own.
    const auto others = std::vector{app.Create("a"), app.Create("b"), app.Create("c")};
    // The easing is called while the tweens are being updated, so starting three more and stopping
    // itself must not disturb that pass.
    tweens.Start(object->Transform(), TweenProperty::LocalX, 9, 1, [&](float t) {
        for (SceneObject* other : others) tweens.Start(other->Transform(), TweenProperty::UniformScale, 3, 1, even);
        tweens.Stop(object->Transform(), TweenProperty::LocalX);
        return t;
    });
    app.Step(0.5f);
    // The stopped tween doesn't write its value any more; half of the way from 1 to 9 would have
    // been 5.
    EXPECT_EQ(object->Transform().LocalPosition().x, 1);
    app.Step(0.5f);
    // The new tweens didn't take part in the step that started them. Half a second later the scale
    // is halfway from 1 to 3.
    EXPECT_EQ(others[2]->Transform().LocalScale(), Vector3(2, 2, 2));
}

TEST_F(AnimatorTest, SplineIsWalkedByDistance) {
    auto* spline = object->AddComponent<Spline>();
    // The pieces are 10 and 30 long, so distance isn't proportional to the parameter. As the
    // points lie on the x axis, x should equal the distance walked.
    spline->points = {{0, 0}, {10, 0}, {40, 0}};
    spline->Refresh();
    EXPECT_NEAR(spline->Length(), 40, 0.01f);
    for (const float distance : {0.0f, 7.0f, 25.0f, 40.0f}) {
        EXPECT_NEAR(spline->PositionByDistance(distance).x, distance, 0.05f);
        // The two conversions must undo each other.
        EXPECT_NEAR(spline->DistanceAt(spline->ParameterAt(distance)), distance, 0.05f);
    }
    // Distances outside the spline are held at its ends.
    EXPECT_EQ(spline->PositionByDistance(-5), Vector3(0, 0));
    EXPECT_NEAR(spline->PositionByDistance(99).x, 40, 0.001f);

    // A walker that comes before its road.
    SceneObject* level = app.Load(R"({"name": "level", "children": [
        {"name": "walker", "components": [{"type": "SplineWalker", "spline": "@/road", "initialDistance": 5}]},
        {"name": "road", "components": [{"type": "Spline", "points": [[0, 0, 0], [10, 0, 0]]}]}]})");
    EXPECT_NEAR(level->FindChild("walker")->Transform().Position().x, 5, 0.01f);
}

}  // namespace
