// What each event does to bodies and to the level.

#include <gtest/gtest.h>

#include "async/util/DeltaTimer.h"
#include "engine/data/Json.h"
#include "engine/render/SpriteRenderer.h"
#include "sequencer/Stage.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/CameraEvents.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/KPlaySpecialEffectEvent.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/events/RendererEvents.h"
#include "sequencer/events/TransformEvents.h"
#include "sequencer/players/PlayTimelineHelper.h"

namespace Kyrra {
namespace {

// Each test plays real events on one skill and reads the trace that the stage writes as text. A
// trace is emptied as it is read, so each expectation holds just what happened since the frame
// sampled before, and the calls of To can't be reordered or left out without changing those after
// them.
class Events : public testing::Test {
protected:
    // Plays events on the caster's body, with a target besides.
    template <class Track, class... Each>
    void Begin(Track track, Each... events) {
        // Both overloads would take this call, and the one that names Box<KTimeline> wins as the
        // more specialised, so this doesn't call itself.
        Begin(OwnerTimeline(AbstractOwnerType::SkillPerformer, true), std::move(track), std::move(events)...);
    }
    template <class Track, class... Each>
    void Begin(Box<KTimeline> each, Track track, Each... events) {
        // The one target given here is what events reach as index 2. Index 0 is the caster, and
        // index 1 the one the timeline itself plays on.
        skill.SetTargetViews({{Ref<ITargetable>(&target)}});
        // A test may call Begin several times. Without this, the timelines of the earlier call
        // would play along with the new one.
        skill.ClearSequenceContent();
        timeline = &KObjectExtension::Add(skill, std::move(each));
        AddTrack(*timeline, std::move(track), std::move(events)...);
        skill.SetDisplayTimelines(skill.GetTimelines());
        // What the setting up wrote is dropped, but what Play(0) writes is kept and shows in the
        // first To.
        stage.trace.clear();
        // The player doesn't loop and lasts 10 seconds, which is 600 frames at 60 a second, so no
        // frame sampled in these tests comes near its end.
        player = PlayTimelineHelper::CreateTimelineHelper(skill.GetTimelines(), {}, false, 10);
        player->Play(0);
    }
    // What the level hears until a frame.
    std::string To(int frame) {
        // Sampling jumps straight to the frame, forwards or backwards. Events that lie between are
        // still passed through in order, which is why a single call can tell of several.
        player->Sample(frame);
        return Taken(stage.trace);
    }

    // The order of these members matters: the references below are taken out of the stage, so it
    // is made first, and the player is declared last so that it goes before the stage it plays on.
    Stage stage;
    Battler& caster = stage.AddBattler("caster", {-3, 0, 0});
    Battler& target = stage.AddBattler("target", {5, 0, 0});
    Transform& body = *caster.GetActingTransform();
    KSequence& skill = stage.AddSkill(caster, "skill");
    KTimeline* timeline = nullptr;
    std::unique_ptr<IPlayTimelineHelper> player;
};

TEST_F(Events, Sounds) {
    Begin(KTrack(), KSFXTriggerEvent("bell", 1, 0.5f, 1),
          At<KSFXTriggerEvent>(2, 3,
                               [](auto& e) {
                                   e.Action = SFXTriggerAction::Stop;
                                   e.Tag = "rain";
                               }),
          At<KSFXLoopedTrackEvent>(10, 20,
                                   [](auto& e) {
                                       e.AudioKey = "bees";
                                       // The volume rises evenly from 0 to 1 over frames 10 to 20.
                                       e.VolumeCurve = {{0, 0, 1, 1}, {1, 1, 1, 1}};
                                   }),
          At<KPlayMusicEvent>(30, 31, [](auto& e) { e.AudioKey = "march"; }), At<KStopMusicEvent>(31, 32),
          At<KSwitchMusicStateEvent>(32, 33));
    EXPECT_EQ(To(5), "sound bell 0.5, stop rain");
    // The loop starts with the curve's first value, 0.0, and is then set to the value at frame 15,
    // which is halfway and so 0.5.
    EXPECT_EQ(To(15), "loop bees 0.0, volume SFX_0 0.5");
    // Frame 25 lies beyond the event, yet it still gets its last value, 1.0, before it is stopped.
    EXPECT_EQ(To(25), "volume SFX_0 1.0, stop SFX_0");
    // The step from 25 to 40 jumps over all three music events, and each still does its part, in
    // the order of their frames.
    EXPECT_EQ(To(40), "music march Special, silence Special, mixer Main");
}

TEST_F(Events, Cameras) {
    const Curve ramp{{0, 0, 1, 1}, {1, 1, 1, 1}};
    // Both masks begin at frame 0, but just the second has doNotReleaseOnFinish, so at frame 25
    // one is faded to 0.00 and taken away while the other keeps 1.00.
    Begin(KControllCameraTrack(), At<KCameraMaskEvent>(0, 10),
          At<KCameraMaskEvent>(0, 20, [](auto& e) { e.doNotReleaseOnFinish = true; }),
          At<KShakeCameraEvent>(30, 40,
                                [&](auto& e) {
                                    e.magnitudeX = 2;
                                    e.magnitudeOverTime = ramp;
                                    e.syncSpeedWithMagnitude = true;
                                }),
          At<KCameraRotateEvent>(50, 60), At<KCGCameraEvent>(70, 80), At<KTweenViewportRateEvent>(90, 100));
    EXPECT_EQ(To(5), "mask, mask 0 1.00, mask, mask 1 1.00") << "each mixes in a colour of its own";
    EXPECT_EQ(To(25), "mask 0 1.00, mask 0 0.00, unmask 0, mask 1 1.00") << "the other one stays";
    // Halfway along the ramp the strength is 2 * 0.5 = 1.0. Because the speed is tied to the
    // magnitude, it is halved too, to 2.5 of the full 5.0 that is reached at the end.
    EXPECT_EQ(To(35), "shake, speed 0.0, strength 1.0 0.0, speed 2.5");
    EXPECT_EQ(To(45), "strength 2.0 0.0, speed 5.0, still");
    // No angle is set here, so this is the event's default: out to 2.0 at the middle and back to
    // 0.0 by its end.
    EXPECT_EQ(To(55), "rotate 0.0, rotate 2.0");
    EXPECT_EQ(To(65), "rotate 0.0, rotate 0.0");
    EXPECT_EQ(To(75), "cg");
    EXPECT_EQ(To(85), "normal");
    EXPECT_EQ(To(110), "view 0.50, view 0.50");
    // Going from 110 back to 75 crosses the viewport event once more and ends inside the CG event,
    // which is entered again although it was over.
    EXPECT_EQ(To(75), "view 0.50, cg") << "backwards";
}

// Whoever dies in the middle of a skill leaves no sound, shade or shift of the camera behind.
class Losses : public Events {
protected:
    // Plays five events that each change the sound or the camera, destroys the timeline's owner in
    // the middle of them, and expects each change undone exactly once. A sixth event, from 30 to
    // 40, shows whether anything still begins afterwards.
    void Expect(AbstractOwnerType owner, SceneObject& lost) {
        Begin(OwnerTimeline(owner), KControllCameraTrack(), At<KSFXLoopedTrackEvent>(10, 20),
              At<KCameraMaskEvent>(10, 20), At<KCameraRotateEvent>(10, 20), At<KCGCameraEvent>(10, 20),
              At<KTweenViewportRateEvent>(10, 20), At<KCGCameraEvent>(30, 40));
        // Makes sure that the events are under way, and empties the trace so that the next
        // expectation sees nothing but the undoing.
        EXPECT_NE(To(15), "");
        Destroy(&lost);
        stage.app.Frames(1);
        // Frame 16 is still inside all five events, so what is told here comes from the loss of
        // the body and not from their ends.
        EXPECT_EQ(To(16), "stop SFX_0, mask 0 0.00, unmask 0, rotate 0.0, normal, view 0.50");
        // The CG event covers frame 35 but has nobody left to play on.
        EXPECT_EQ(To(35), "");
        // Stopping mustn't undo a second time what was already undone.
        player->Stop();
        EXPECT_EQ(Taken(stage.trace), "");
    }
};

TEST_F(Losses, OfTheCaster) { Expect(AbstractOwnerType::SkillPerformer, caster.Object()); }
// Here the caster lives on. Losing the body that the timeline plays on is enough to end its
// events.
TEST_F(Losses, OfATarget) { Expect(AbstractOwnerType::SkillTarget, target.Object()); }

// The event itself covers one frame and merely sets the change going. How long it lasts is told by
// realLengthTime, and it goes on with the frames of the app, without further sampling.
TEST_F(Events, TimeRunsSlowerForAWhile) {
    Begin(KTrack(), At<KGlobalTimeScaleEvent>(0, 1, [](auto& e) {
              // The curve asks for a scale of 0 throughout, which is held at 0.05.
              e.timeScaleCurve = {{0, 0}, {1, 0}};
              e.realLengthTime = 0.1f;
          }));
    To(0);
    stage.app.Frames(2);
    EXPECT_FLOAT_EQ(DeltaTimer::Timer().InternelScale(), 0.05f) << "it never stands still";
    stage.app.Frames(8);
    EXPECT_EQ(DeltaTimer::Timer().InternelScale(), 1);
}

TEST_F(Events, ABodyRunsToItsTargetAndIsBackAfterwards) {
    Begin(KControlCharacterTrack(), At<KMoveAlongPathEvent>(0, 60, [](auto& e) {
              e.impl.samplePath = BezierCurve::UnitCurve();
              e.impl.endTargetIndex = 2;
              // The part named here stands at 6 while the target stands at 5, so the run covers 9
              // units and its middle is -3 + 4.5 = 1.5.
              e.impl.endPartName = "HitClose";
          }));
    To(30);
    EXPECT_NEAR(body.Position().x, 1.5f, 0.01f) << "half the way from -3 to 6";
    To(60);
    EXPECT_NEAR(body.Position().x, 6, 0.01f);
    // The move shifts the acting transform alone. The battler's own transform is left as it was,
    // and Stop brings the body back to it.
    EXPECT_EQ(caster.Transform().Position().x, -3) << "he stands where he stood";
    player->Stop();
    EXPECT_EQ(body.Position().x, -3);
}

TEST(OldPaths, NameTheirEndsInAnotherWay) {
    // The old number holds two things: its place in a group of three picks the slot, in the order
    // 0, 2, 1, and numbers from 3 on mean that the end isn't followed in real time. So 4 is the
    // second of the second group: slot 2, not realtime.
    for (const auto& [position, slot, realtime] :
         {std::tuple{0, 0, true}, {1, 2, true}, {2, 1, true}, {3, 0, false}, {4, 2, false}, {5, 1, false}}) {
        // Strict reading refuses members it doesn't know, so this also shows that the old name
        // endPosition is still understood.
        const auto event = ReadJson<KMoveAlongPathEvent>(
            R"({"_impl": {"samplePath": 0, "endPosition": )" + std::to_string(position) + "}}", {.strict = true});
        EXPECT_EQ(event.impl.endTargetIndex, slot) << position;
        EXPECT_EQ(event.impl.isEndPositionRealtime, realtime) << position;
    }
}

TEST_F(Events, ShakesAndRollsAddUp) {
    Begin(KTrack(), At<KObjectRollEvent>(0, 10, [](auto& e) { e.endAngle.Value = 180; }),
          At<KObjectShakeEvent>(0, 10, [](auto& e) {
              e.magnitudeX = 1;
              e.magnitudeOverTime = {{0, 1}, {1, 1}};
          }));
    To(5);
    EXPECT_NE(body.LocalPosition().x, 0);
    To(10);
    EXPECT_NEAR(body.LocalEulerAngles().z, 180, 0.01f);
    // The shake moves x alone, so y is the roll's doing. Half a turn about a point 1 above the
    // feet carries them from 0 to 2.
    EXPECT_NEAR(body.LocalPosition().y, 2, 0.01f) << "turned about its middle, one above its feet";
    player->Stop();
    EXPECT_EQ(body.LocalPosition(), Vector3());
}

TEST_F(Events, PlacesAndTurns) {
    Begin(KControlCharacterTrack(),
          At<KSetPositionEvent>(0, 1,
                                [](auto& e) {
                                    e.targetIndex = 2;
                                    e.position = {-1, 0, 0};
                                }),
          At<KRotateEvent>(10, 11, [](auto& e) { e.lookAtTarget = RotateLookAt::LEFT; }),
          At<KRotateEvent>(20, 21, [](auto& e) { e.lookAtTarget = RotateLookAt::LEFT; }),
          At<KRotateEvent>(30, 31, [](auto& e) { e.lookAtTarget = RotateLookAt::RECOVER; }));
    To(5);
    // The position is counted from the target: 5 - 1 = 4.
    EXPECT_EQ(body.Position(), Vector3(4, 0, 0));
    To(15);
    EXPECT_EQ(body.LocalEulerAngles().y, 180);
    To(25);
    // LEFT names a direction and isn't a turn by 180 degrees, or the second one would have brought
    // him back to 0.
    EXPECT_EQ(body.LocalEulerAngles().y, 180) << "he looks there already";
    To(35);
    EXPECT_EQ(body.LocalEulerAngles().y, 0);
    // Stepping back out of the RECOVER event must restore the turn that it took away.
    To(25);
    EXPECT_EQ(body.LocalEulerAngles().y, 180) << "as the event before left him";
}

TEST_F(Events, ABeamReachesFromOneToTheOther) {
    // The effect has to be known to the stage under this name before the timeline that asks for it
    // is played.
    stage.AddEffect("beam");
    Box<KTimeline> beam = OwnerTimeline(AbstractOwnerType::GeneratedObject, true);
    beam->AsOwnerTimeline()->TargetList()[1]->SetPrefabName("beam");
    Begin(std::move(beam), KTrack(), At<KPlaySpecialEffectEvent>(0, 30),
          At<KTransformModifierByTargetsEvent>(0, 30, [](auto& e) { e.endAnchor.tarIndex = 2; }));
    To(10);
    // The owner of such a timeline is the effect made for it, so it is asked for when the timeline
    // is already playing.
    const Transform& effect = *timeline->Owner();
    stage.app.Frames(1);
    // The caster stands at -3 and the target at 5, so the beam lies at their middle, 1, and is
    // stretched to their distance, 8. A frame of the app passes first, as the component does its
    // work there.
    EXPECT_EQ(effect.Position(), Vector3(1, 0, 0));
    EXPECT_EQ(effect.LocalScale(), Vector3(8, 1, 1));
    To(40);
    stage.app.Frames(1);
    EXPECT_FALSE(effect.Object().Get<TransformModifierByTargets>());
    // The effect is switched off and not destroyed, so the reference taken before can still be
    // read.
    EXPECT_FALSE(effect.Object().IsActive()) << "back in the pool";
}

TEST_F(Events, AnimationsPoseTheBody) {
    const auto& pose = body.Object().Get<SkeletonRenderer>()->LastPose();
    Begin(KRigAnimationTrack(),
          At<KPlayRigAnimationEvent>(0, 90,
                                     [](auto& e) {
                                         e.animationName = "Attack";
                                         e.needStopCharacterState = true;
                                     }),
          At<KPlayRigAnimationEvent>(90, 180, [](auto& e) {
              e.animationName = "Idle";
              e.timeScale = 2;
              e.needStopCharacterState = true;
          }));
    To(30);
    EXPECT_EQ(pose.animation, "Attack");
    // Thirty frames at 60 a second are half a second.
    EXPECT_FLOAT_EQ(pose.time, 0.5f);
    EXPECT_EQ(caster.stops, 1);
    To(89);
    // Frame 89 is almost 1.5 seconds in, but the animation lasts 1 second and is held at its end.
    EXPECT_EQ(pose.time, 1) << "who has struck doesn't strike again";
    EXPECT_FALSE(pose.loop);
    To(120);
    EXPECT_EQ(pose.animation, "Idle");
    EXPECT_FLOAT_EQ(pose.time, 0.25f);
    // The stops are counted. The first event has given its own back by the time the second takes
    // one; otherwise this would be 2.
    EXPECT_EQ(caster.stops, 1);
    player->Stop();
    EXPECT_EQ(caster.stops, 0);

    Begin(KRigAnimationTrack(), At<KPlayRigAnimationEvent>(0, 90, [](auto& e) {
              e.animationName = "Blink";
              e.timeScale = 4;
          }));
    // Begin plays a copy, so the event is fetched from the first track of the timeline. The cast
    // to a reference throws if it is of another kind.
    const auto& blink = dynamic_cast<KPlayRigAnimationEvent&>(*timeline->Childs()[0]->Childs()[0]);
    EXPECT_FLOAT_EQ(blink.AnimationDuration(), 0.1f);
    EXPECT_FLOAT_EQ(blink.ScaledAnimationDuration(), 0.2f) << "of what it really lasts";
    // The frames follow from the scaled duration: 0.2 * 60 = 12.
    EXPECT_EQ(blink.GetAnimationFrame(), 12);

    Begin(KRigAnimationTrack(), At<KPlayRigAnimationEvent>(0, 90, [](auto& e) { e.animationName = "Sneeze"; }));
    To(10);
    To(20);
    // The missing animation is reported once, though two frames were sampled.
    EXPECT_EQ(stage.app.Logged(LogLevel::Error).size(), 1u);
}

TEST_F(Events, ABlendBeginsAnewAfterAPause) {
    auto& rig = *body.Object().Get<SkeletonRenderer>();
    std::string started;
    rig.AnimationStarted.Connect([&](const std::string& name) { started += name + " "; });
    Begin(KRigAnimationTrack(), At<KPlayRigAnimationEvent>(0, 90, [](auto& e) {
              e.animationName = "Idle";
              e.blendingTime = 1;
          }));
    To(30);
    EXPECT_FLOAT_EQ(rig.LastPose().alpha, 0.5f);
    timeline->Childs()[0]->Pause();
    timeline->Childs()[0]->Resume();
    To(45);
    // The blend counts from where it was resumed: (45 - 30) / 60 = 0.25 and not 0.75. The
    // animation itself isn't started again, as the single name below shows.
    EXPECT_FLOAT_EQ(rig.LastPose().alpha, 0.25f);
    EXPECT_EQ(started, "Idle ");
}

TEST_F(Events, StatesAndObjects) {
    auto* lantern = stage.app.Create("lantern", &caster.Object());
    Begin(KControlCharacterTrack(), At<KTransitionAnimationStateEvent>(0, 10, [](auto& e) { e.state = "Hit"; }),
          At<KObjectActiveEvent>(20, 21,
                                 [](auto& e) {
                                     e.hierarchy = "lantern";
                                     e.mode = KObjectActiveEvent::Mode::SetInactive;
                                 }),
          At<KObjectVisibleEvent>(30, 40, [](auto& e) { e.triggerMode = KObjectVisibleEvent::EventMode::PeriodMode; }));
    To(5);
    EXPECT_EQ(caster.state, "Hit");
    To(25);
    EXPECT_EQ(caster.state, "");
    // The lantern stays off after its event, whereas the visible event in PeriodMode puts things
    // back at its end.
    EXPECT_FALSE(lantern->IsActiveSelf());
    To(35);
    EXPECT_FALSE(caster.Object().IsActiveSelf());
    To(45);
    // The event has switched off the very object it plays on, and must still be reached to switch
    // it on again.
    EXPECT_TRUE(caster.Object().IsActiveSelf());
}

TEST(ShadowControl, BeginsAndEndsAsItIsTold) {
    KShadowControlEvent shadow;
    shadow.alphaCurve = {{0.2f, 1}, {0.5f, 0.7f}, {0.9f, 1}};
    shadow.SetAlphaCurve(0.25f, 0.5f);
    // The first and last keys are moved to 0 and 1 and given the new values, while the key between
    // them is left alone.
    EXPECT_EQ(shadow.alphaCurve, (Curve{{0, 0.25f}, {0.5f, 0.7f}, {1, 0.5f}}));
    EXPECT_EQ(shadow.GetAlphaStart() + shadow.GetAlphaEnd(), 0.75f);
    shadow.offsetCurve = {{0, 3}};
    shadow.SetOffsetCurve(1, 2);
    // A curve with one key gets a second one for its end.
    EXPECT_EQ(shadow.offsetCurve, (Curve{{0, 1}, {1, 2}}));
}

TEST_F(Events, ColoursAndDrawingOrder) {
    auto& sprite = *body.Object().AddComponent<SpriteRenderer>();
    sprite.color = {0.5f, 0.5f, 0.5f, 1};
    auto& rig = *body.Object().Get<SkeletonRenderer>();
    Begin(KRendererTrack(), At<KChangeDrawOrderEvent>(0, 10, [](auto& e) { e.SortingOrder = 7; }));
    To(5);
    EXPECT_EQ(rig.SortingOrder(), 7);
    player->Stop();
    EXPECT_EQ(rig.SortingOrder(), 0);

    // Begin takes its events by value, so the same one can be played again below on another track.
    KColorGradientEvent fade;
    fade.SetFrameRange({0, 10});
    fade.SetDefaultValues();
    Begin(KRendererTrack(), fade);
    To(5);
    // The first renderer of the body is its rig.
    EXPECT_FLOAT_EQ(rig.GetPropertyBlock().Find<Color>("_Color")->a, 0.5f);
    EXPECT_TRUE(rig.GetPropertyBlock().Find<Color>("_AddColor"));
    To(20);
    // At its end the event clears the properties it set, instead of leaving the last colour in the
    // block.
    EXPECT_TRUE(rig.GetPropertyBlock().IsEmpty());

    Begin(KTrack(), fade);
    To(5);
    EXPECT_EQ(stage.app.Logged(LogLevel::Error).size(), 1u) << "a track of another kind";
}

TEST_F(Events, HighlightsTargetsAndEffects) {
    stage.AddEffect("crust");
    Box<KTimeline> throws = OwnerTimeline(AbstractOwnerType::GeneratedObject, true);
    throws->AsOwnerTimeline()->TargetList()[1]->SetPrefabName("crust");
    Begin(std::move(throws), KControlCharacterTrack(),
          At<KHighlightEvent>(0, 10, [](auto& e) { e.highlightTargetIndex = {0, 2}; }));
    To(5);
    const SceneObject& crust = timeline->Owner()->Object();
    // Indices 0 and 2 are the caster and the target. The effect isn't listed, but as the
    // timeline's owner it is moved to layer 8 as well.
    EXPECT_EQ(caster.layers + target.layers, "+8+8");
    EXPECT_EQ(crust.Layer(), 8);
    player->Stop();
    // Each battler notes its own "+8-8", and the two notes are joined here.
    EXPECT_EQ(caster.layers + target.layers, "+8-8+8-8");
    EXPECT_EQ(crust.Layer(), 9);
}

TEST_F(Events, TalksShowFacesAndPlaySounds) {
    KShowDialogEvent talk;
    EmoticonCutsceneCommand joy;
    joy.Actor.Name = "Friend-1";
    // Commands name the actor by its key, while the trace tells the name of the object found under
    // it.
    stage.actors["Friend-1"] = &stage.app.Create("Tansy")->Transform();
    joy.Emoticon = EmoticonType::Joy;
    SFXCutsceneCommand bell;
    bell.AudioKey = "bell";
    talk.commands = {joy, bell};
    talk.SetFrameRange({0, 10});
    Begin(KTrack(), talk);
    // Begin emptied the trace before it called Play(0). This drops whatever Play wrote, so that
    // the next frame shows the first command alone.
    stage.trace.clear();
    // One command a frame.
    EXPECT_EQ(To(1), "Tansy Joy");
    EXPECT_EQ(To(2), "sound bell 1.0");
    EXPECT_EQ(To(3), "");
    // The box is hidden once the commands are through, well before the event ends at frame 10.
    EXPECT_EQ(To(4), "hide");
    player->Stop();
    EXPECT_TRUE(Taken(stage.trace).ends_with("Tansy calm")) << "what was shown goes";

    // Without a level the talk must report the lack and not crash.
    ILevelStage::SetCurrent(nullptr);
    Begin(KTrack(), talk);
    To(1);
    EXPECT_EQ(stage.app.Logged(LogLevel::Error), std::vector<std::string>{"There is no dialogue box to talk in."});
}

}  // namespace
}  // namespace Kyrra
