// What timelines are in the stored form, byte for byte.

#include <gtest/gtest.h>

#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/wire/Wire.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/CameraEvents.h"
#include "sequencer/events/CutsceneCommands.h"
#include "sequencer/events/RendererEvents.h"
#include "sequencer/model/KTween.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {
namespace {

template <class T>
std::string Bytes(const T& value) {
    return ToHex(WriteWire(value));
}
template <class Base>
std::string Bytes(const char* json) {
    return Bytes(FromJson<Box<Base>>(Json::Parse(json)));
}

TEST(StoredForm, IsTheSameByteForByte) {
    // Nothing is in it but its length of ten seconds, and that the scene plays it.
    KTimeline timeline;
    timeline.SetLengthTime(10);
    EXPECT_EQ(Bytes(timeline), "15000020411801");
    EXPECT_EQ(Bytes(KTweenFloat()), "080515000000001d0000803f25000000002801");
    EXPECT_EQ(Bytes(*std::make_shared<VirtualTarget>(AbstractOwnerType::SkillPerformer)),
              "0800120c0a0a0a08736b656c65746f6e");

    VirtualMultiTarget each(5, 0);
    each.SetIsChained(true);
    each.SetIsChainFromCaster(false);
    EXPECT_EQ(Bytes(each), "5a0608051001180008011206120408001000");
    EXPECT_EQ(Bytes(*std::make_shared<VirtualTarget>(AbstractOwnerType::CameraViewport)), "080912023200");
    EXPECT_EQ(Bytes(RoadDistance()), "08001500000000");

    // A kind's members lie in a message of their own, before the frames.
    EXPECT_EQ(Bytes<KEvent>(R"({"$type": "KSkillStartTimeEvent", "FrameRange": [0, 1]})"),
              "c202000a0a0d00000000150000803f");
    EXPECT_EQ(Bytes<KEvent>(R"({"$type": "KCameraViewAllObjectEvent", "TargetList": [1, 2]})"),
              "e203085a020800080108020a0a0d000000001500000000");
    EXPECT_EQ(Bytes<KEvent>(R"({"$type": "KColorGradientEvent", "PropertyName": "x", "clearAtEnd": false})"),
              "ca07077a0218000a01780a0a0d000000001500000000");
    EXPECT_EQ(Bytes<KEvent>(R"({"$type": "KSwitchMusicStateEvent"})"), "d2040208010a0a0d000000001500000000");
}

TEST(StoredForm, OfEachEvent) {
    const std::pair<const char*, const char*> rows[] = {
        {R"({"$type": "KPlayRigAnimationUnpausedEvent", "FrameRange": [0.5, 1], "animationName": "b", "_timeSpeed": 1.0, "_timeOffset": 1.5, "blendingTime": 2.5})",
         "62120a0162150000803f1d0000c03f2d000020400a0a0d0000003f150000803f"},
        {R"({"$type": "KPlayRigAnimationEvent", "FrameRange": [0.5, 1], "animationName": "b", "_timeScale": 1.0, "_timeOffset": 1.5, "reversePlay": true, "blendingTime": 2.5, "needStopCharacterState": true})",
         "6a160a0162150000803f1d0000c03f20012d0000204030010a0a0d0000003f150000803f"},
        {R"({"$type": "KPlaySpecialEffectEvent", "FrameRange": [0.5, 1], "loopWhilePause": true, "permanentEffect": true, "duration": 1.5, "sampleSpeed": 2.0, "scale": 2.5, "alignBottom": true, "eulerRotation": [7, 2, -1], "referenceTarget": 1, "referenceTargetIndex": 10, "UseWorldOffset": true, "offset": [11, 2, -1], "part": 1, "partName": "n", "moveWithReferenceTarget": true, "UseOriginalPosition": true, "RotationInitSpace": 1})",
         "7249080110011d0000c03f25000000402d0000204030013a0f0d0000e04015000000401d000080bf4001480a50015a0f0d00003041150"
         "00000401d000080bf60016a016e700178018001010a0a0d0000003f150000803f"},
        {R"({"$type": "KMoveAlongPathEvent", "FrameRange": [0.5, 1], "_impl": {"startPos": [1, 0, 0], "endPos": [0, 1, 0], "startPartName": "Head", "endTargetIndex": 2, "endPartName": "Ground", "alignCurveTangent": true, "isEndPositionRealtime": true, "controlType": 0}})",
         "7a490a47120f0d0000803f15000000001d000000001a0f0d00000000150000803f1d00000000200128003000380040004a04486561645"
         "000580260016a0647726f756e64700078008001000a0a0d0000003f150000803f"},
        // Parts that are ignored, and a movement by itself, are what a path has anyway.
        {R"({"$type": "KMoveAlongPathEvent", "FrameRange": [0.5, 1], "_impl": {}})",
         "7a380a36120f0d0000000015000000001d000000001a0f0d0000000015000000001d00000000200028003000380040005000"
         "58006000700078000a0a0d0000003f150000803f"},
        {R"({"$type": "KTransformModifierByTargetsEvent", "FrameRange": [0.5, 1], "startAnchor": {"tarIndex": 1, "part": "Head", "offset": [0, 1, 0], "realtime": true, "alignGround": true}, "endAnchor": {"tarIndex": 2, "part": "Head", "offset": [0, 2, 0], "realtime": true, "alignGround": true}})",
         "8201420a1f08011204486561641a0f0d00000000150000803f1d00000000200128003001121f08021204486561641a0f0d00000000150"
         "00000401d000000002001280030010a0a0d0000003f150000803f"},
        {R"({"$type": "KHighlightEvent", "FrameRange": [0.5, 1], "highlightTargetIndex": [2, 0]})",
         "9a0104080208000a0a0d0000003f150000803f"},
        {R"({"$type": "KObjectVisibleEvent", "FrameRange": [0.5, 1], "visibility": true, "triggerMode": 1})",
         "b20104080110010a0a0d0000003f150000803f"},
        {R"({"$type": "KRotateEvent", "FrameRange": [0.5, 1], "lookAtTarget": 1, "lookAtIndex": 3})",
         "c20104080110030a0a0d0000003f150000803f"},
        {R"({"$type": "KSetPositionEvent", "FrameRange": [0.5, 1], "position": [1, 2, -1], "useWorldOffset": true, "targetIndex": 4, "isRealtime": true, "partName": "f", "alignToGround": true})",
         "ca011c0a0f0d0000803f15000000401d000080bf1001180420012a016630010a0a0d0000003f150000803f"},
        {R"({"$type": "KCGCameraEvent", "FrameRange": [0.5, 1]})", "ea01000a0a0d0000003f150000803f"},
        {R"({"$type": "KChangeDrawOrderEvent", "FrameRange": [0.5, 1], "SortingLayer": -1, "SortingOrder": 3})",
         "f2010d08ffffffffffffffffff0110030a0a0d0000003f150000803f"},
        {R"({"$type": "KObjectActiveEvent", "FrameRange": [0.5, 1], "targetIndex": 2, "hierarchy": "c", "mode": 1})",
         "fa0107080212016318010a0a0d0000003f150000803f"},
        {R"({"$type": "KSkillStartTimeEvent", "FrameRange": [0.5, 1]})", "c202000a0a0d0000003f150000803f"},
        {R"({"$type": "KSkillEndTimeEvent", "FrameRange": [0.5, 1]})", "ca02000a0a0d0000003f150000803f"},
        {R"({"$type": "KPlayViewActionEvent", "FrameRange": [0.5, 1], "uniqueKey": "b"})",
         "d202030a01620a0a0d0000003f150000803f"},
        {R"({"$type": "KSummonSequenceEvent", "FrameRange": [0.5, 1]})", "da02000a0a0d0000003f150000803f"},
        {R"({"$type": "KTransitionAnimationStateEvent", "FrameRange": [0.5, 1], "state": "b"})",
         "e202030a01620a0a0d0000003f150000803f"},
        {R"({"$type": "KSFXTriggerEvent", "FrameRange": [0.5, 1], "Type": 1, "Action": 1, "Tag": "d", "FadeTime": 2.0, "AudioKey": "f", "Volume": 3.0, "Loop": true, "pitch": 4.0, "offset": 4.5})",
         "b20420080110011a016425000000402a01663500004040380145000080404d000090400a0a0d0000003f150000803f"},
        {R"({"$type": "KPlayMusicEvent", "FrameRange": [0.5, 1], "Group": 1, "AudioKey": "c", "Loop": false, "CrossFadeTime": 2.0, "StartOffset": 2.5, "Volume": 3.0, "Pitch": 3.5})",
         "c2041b0801120163180025000000402d0000204035000040403d000060400a0a0d0000003f150000803f"},
        {R"({"$type": "KStopMusicEvent", "FrameRange": [0.5, 1], "Group": 1, "FadeOutTime": 1.0})",
         "ca04070801150000803f0a0a0d0000003f150000803f"},
        {R"({"$type": "KSwitchMusicStateEvent", "FrameRange": [0.5, 1], "Snapshot": 1, "TransitionTime": 2.0})",
         "d20407080115000000400a0a0d0000003f150000803f"},
        {R"({"$type": "KTweenScaleEvent", "FrameRange": [0.5, 1], "Tween": {"To": [1, 2, 3]}})",
         "c207390a370805120f0d0000000015000000001d000000001a0f0d0000803f15000000401d00004040220f0d0000000015000000001d0"
         "000000028010a0a0d0000003f150000803f"},
        // With curves and colours.
        {R"({"$type": "KShowDialogEvent", "FrameRange": [0.5, 1], "commands": [{"$type": "MessageCutsceneCommand", "DialogKey": "x"}, {"$type": "MessageCutsceneCommand", "DialogKey": ""}]})",
         "5a0d0a0572030a01780a0472020a000a0a0d0000003f150000803f"},
        {R"({"$type": "KCameraMaskEvent", "FrameRange": [0.5, 1], "ColorGradient": {"colorKeys": [[[1, 0, 0.5, 1], 0.5]], "alphaKeys": [[0.5, 1]]}, "doNotReleaseOnFinish": true, "disableBottomShadow": true})",
         "8a012f0a290a1b0a140d0000803f15000000001d0000003f250000803f150000003f120a0d0000003f150000803f100118010a0a0d00"
         "00003f150000803f"},
        {R"({"$type": "KCameraRotateEvent", "FrameRange": [0.5, 1], "rotationCurve": [[0, 1], [1, 3]]})",
         "9201360a340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025000000002d0000000010"
         "0818080a0a0d0000003f150000803f"},
        {R"({"$type": "KObjectRollEvent", "FrameRange": [0.5, 1], "startAngle": 1, "endAngle": 2, "timeCurve": [[0, 1], [1, 3]], "AffectByMass": false})",
         "a201460a050d0000803f12050d000000401a340a160d00000000150000803f180025000000002d000000000a160d0000803f15000040"
         "40180025000000002d000000001008180820000a0a0d0000003f150000803f"},
        {R"({"$type": "KObjectShakeEvent", "FrameRange": [0.5, 1], "magnitudeX": 1, "magnitudeY": 2, "speed": 3, "syncSpeedWithMagnitude": true, "magnitudeOverTime": [[0, 1], [1, 3]]})",
         "aa01470d0000803f15000000401d0000404020012a340a160d00000000150000803f180025000000002d000000000a160d0000803f15"
         "00004040180025000000002d00000000100818080a0a0d0000003f150000803f"},
        {R"({"$type": "KShakeCameraEvent", "FrameRange": [0.5, 1], "magnitudeX": 1, "magnitudeY": 2, "speed": 3, "syncSpeedWithMagnitude": true, "magnitudeOverTime": [[0, 1], [1, 3]]})",
         "ba01470d0000803f15000000401d0000404020012a340a160d00000000150000803f180025000000002d000000000a160d0000803f15"
         "00004040180025000000002d00000000100818080a0a0d0000003f150000803f"},
        {R"({"$type": "KShadowControlEvent", "FrameRange": [0.5, 1], "_alphaCurve": [[0, 1], [1, 3]], "_scaleCurve": [[0, 1], [1, 3]], "_offsetCurve": [[0, 1], [1, 3]], "_timeScale": 2})",
         "d201a7010a340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025000000002d00000000"
         "1008180812340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025000000002d00000000"
         "100818081a340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025000000002d00000000"
         "1008180825000000400a0a0d0000003f150000803f"},
        {R"({"$type": "KTweenViewportRateEvent", "FrameRange": [0.5, 1], "From": 2, "To": 3, "Curve": [[0, 1], [1, 3]]})",
         "da01400d0000004015000040401a340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025"
         "000000002d00000000100818080a0a0d0000003f150000803f"},
        {R"({"$type": "KGlobalTimeScaleEvent", "FrameRange": [0.5, 1], "timeScaleCurve": [[0, 1], [1, 3]], "realLengthTime": 2})",
         "e2013b0a340a160d00000000150000803f180025000000002d000000000a160d0000803f1500004040180025000000002d0000000010"
         "08180815000000400a0a0d0000003f150000803f"},
        {R"({"$type": "KNeedTargetEvent", "FrameRange": [0.5, 1], "TargetList": [2, 1]})",
         "e20304080208010a0a0d0000003f150000803f"},
        {R"({"$type": "KSFXLoopedTrackEvent", "FrameRange": [0.5, 1], "Type": 1, "Tag": "a", "AudioKey": "b", "VolumeCurve": [[0, 1], [1, 3]], "pitch": 2, "offset": 3})",
         "ba044808011201611a016222340a160d00000000150000803f180025000000002d000000000a160d0000803f15000040401800250000"
         "00002d00000000100818082d0000004035000040400a0a0d0000003f150000803f"},
        {R"({"$type": "KRendererEvent", "FrameRange": [0.5, 1], "PropertyName": "x"})",
         "ca07030a01780a0a0d0000003f150000803f"},
        {R"({"$type": "KColorGradientEvent", "FrameRange": [0.5, 1], "PropertyName": "x", "gradient1": {"colorKeys": [[[1, 0, 0.5, 1], 0.5]], "alphaKeys": [[0.5, 1]]}, "gradient2": {"colorKeys": [[[1, 0, 0.5, 1], 0.5]], "alphaKeys": [[0.5, 1]]}, "clearAtEnd": true})",
         "ca075d7a580a290a1b0a140d0000803f15000000001d0000003f250000803f150000003f120a0d0000003f150000803f12290a1b0a14"
         "0d0000803f15000000001d0000003f250000803f150000003f120a0d0000003f150000803f18010a01780a0a0d0000003f150000803"
         "f"},
    };
    for (const auto& [json, bytes] : rows) {
        const auto event = FromJson<Box<KEvent>>(Json::Parse(json));
        EXPECT_EQ(Bytes(event), bytes) << json;
        const auto back = ReadWire<Box<KEvent>>(WriteWire(event));
        EXPECT_EQ(back->EventName(), event->EventName()) << json;
        EXPECT_EQ(Bytes(back), bytes) << json;
    }
}

TEST(StoredForm, OfWhatIsSaid) {
    const std::pair<const char*, const char*> rows[] = {
        {R"({"$type": "MessageCutsceneCommand", "DialogKey": "hour"})", "72060a04686f7572"},
        {R"({"$type": "EmoticonCutsceneCommand", "Actor": "Ladle", "Emoticon": "Clear", "duration": 2})",
         "7a100a070a054c61646c6510001d00000040"},
        {R"({"$type": "SFXCutsceneCommand", "Action": "Stop", "Tag": "rain", "FadeTime": 0.5})",
         "820118080210081a047261696e250000003f2a0038004d00000000"},
    };
    for (const auto& [json, bytes] : rows) {
        const auto command = FromJson<Box<CutsceneCommand>>(Json::Parse(json));
        EXPECT_EQ(Bytes(command), bytes) << json;
        EXPECT_EQ(Bytes(ReadWire<Box<CutsceneCommand>>(WriteWire(command))), bytes) << json;
    }
}

}  // namespace
}  // namespace Kyrra
