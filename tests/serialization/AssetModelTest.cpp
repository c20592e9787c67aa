// Every type that stored assets may hold, in its place and with its key; and values of each sort, byte for byte.

#include <cxxabi.h>
#include <gtest/gtest.h>

#include <sstream>

#include "battle/model/core/Enums.h"
#include "battle/model/rules/RuleInterfaces.h"
#include "engine/crypto/Encoding.h"
#include "engine/wire/Wire.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/targets/Surrogates.h"
#include "serialization/MemberText.h"
#include "serialization/PrecompiledAssetModel.h"
#include "serialization/StoredValues.h"

using namespace Engine;
using namespace Kyrra;
using namespace BattleModel;

namespace {

using Model = PrecompiledAssetModel;

template <class I>
const KindTable* Kinds() {
    return &KindsOf(static_cast<const I*>(nullptr));
}

// A root's kinds, and the key that they share with it.
struct Group {
    int key;
    const KindTable* kinds;
    const char* names;
};

std::string NameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    return name.get();
}

TEST(PrecompiledAssetModel, KnowsEveryTypeByItsKey) {
    const Group groups[] = {
        {160, Kinds<KTimeline>(), "KAbstractOwnerTimeline"},
        {161, Kinds<VirtualTarget>(), "VirtualMultiTarget"},
        {174, Kinds<KEvent>(),
         "KRendererEvent KSFXLoopedTrackEvent KSFXTriggerEvent KPlayViewActionEvent KSkillEndTimeEvent "
         "KSkillStartTimeEvent KNeedTargetEvent KCameraViewAllObjectEvent KTransitionAnimationStateEvent "
         "KSummonSequenceEvent KTweenScaleEvent KSwitchMusicStateEvent KRotateEvent KObjectShakeEvent "
         "KObjectVisibleEvent KShakeCameraEvent KTweenViewportRateEvent KShadowControlEvent KPlayMusicEvent "
         "KGlobalTimeScaleEvent KChangeDrawOrderEvent KCGCameraEvent KStopMusicEvent KPlaySpecialEffectEvent "
         "KMoveAlongPathEvent KTransformModifierByTargetsEvent KPlayRigAnimationEvent KShowDialogEvent "
         "KPlayRigAnimationUnpausedEvent KHighlightEvent KObjectRollEvent KObjectActiveEvent KCameraMaskEvent "
         "KSetPositionEvent KCameraRotateEvent KColorGradientEvent"},
        {178, Kinds<KTrack>(), "KControlCharacterTrack KControllCameraTrack KRendererTrack KRigAnimationTrack"},
        {184, Kinds<KTimelineSurrogate>(), "KAbstractOwnerTimelineSurrogate"},
        {185, Kinds<VirtualTargetSurrogate>(), "VirtualMultiTargetSurrogate"},
        {187, Kinds<AbstractOwner>(),
         "AbstractOwnerAsSkillPerformer AbstractOwnerAsGeneratedObject AbstractOwnerAsSkillTarget "
         "AbstractOwnerAsCutsceneActor AbstractOwnerAsWorldPoint AbstractOwnerAsViewport "
         "AbstractOwnerAsSlotOnDistance AbstractOwnerAsGroupArea"},
        {223, Kinds<IConditionOfBuff>(),
         "AlwaysTrueB RandomConditionB InverseB OrConditionsB AndConditionsB IntCompareB"},
        {224, Kinds<IConditionOfCharacter>(),
         "AlwaysTrueC RandomConditionC InverseC OrConditionsC AndConditionsC IntCompareC HasBuff "
         "HasConditionalBuff StoneTypeIs AssetIdHasSubString"},
        {225, Kinds<IConditionOfModel>(),
         "AlwaysTrue RandomCondition Inverse OrConditions AndConditions IntCompare ThisSkillSetIdEqual "
         "ThisSkillEffectTagContains CharGroupCondition CharacterHasBuff CharacterEqual BuffCondition "
         "CurrentTurnBelongsTo CharacterInside CharacterCondition"},
        {234, Kinds<IBaseOperation>(),
         "OperateCharacterGroup OperateCharacter ExtraPowerForSkillEffect BonusEffectForSkillProperty "
         "CharacterAddPower OperateThisBuff CharacterGroupAddPower"},
        {235, Kinds<IOperationToBuff>(), "ReplaceBuffTag SetBuffField"},
        {236, Kinds<IOperationToCharacter>(), "AddBuff RemoveBuff CastSkillSet AddCharacterCD"},
        {237, Kinds<IGroupedBuff>(), "AllBuffsOnChar BuffGroupWhere BuffsOnCharGroup"},
        {238, Kinds<IGroupedCharacter>(),
         "SlicedCharGroup OppositeTeamEmptySlots SelftTeamEmptySlots CharGroupWhere UnionCharGroup "
         "IntersectCharGroup PVEEnemyTeam PVEPlayerTeam OppositeTeamChars SelfTeamChars ThisSkillEffectTargets"},
        {239, Kinds<IGroupedInteger>(), "IntsOnCharGroup IntsOnBuffGroup"},
        {240, Kinds<ISingleBuff>(), "SpecifiedBuff BuffOnCharater ThisBuff"},
        {241, Kinds<ISingleCharacter>(),
         "IndexOfChars FieldMinChar ThisBuffCaster ThisSkillCaster FriendAssignee ThisSpecifiedTarget "
         "RandomOfChars ThisBuffOwner EnemyAssignee DeadOrReviveTarget FrontOfChars FieldMaxChar BackOfChars"},
        {242, Kinds<ISingleInteger>(),
         "IntBuffField ThisBuffLevel IntCharaterField CountOfCharGroup CountOfBuffGroup MaxOfInts MinOfInts "
         "SumOfInts SkillCasterPower MultiplyInt PlusInt RandomInt ModuleInt MultiplyFloat ConstanctInt"},
        {243, Kinds<ISingleIntegerOfCharacter>(),
         "IntFieldC PlusIntC ConstantIntC RandomIntC MultiplyFloatC MultiplyIntC ModuleIntC"},
        {244, Kinds<ISingleIntegerOfBuff>(),
         "IntFieldB ModuleIntB ConstantIntB MultiplyFloatB PlusIntB MultiplyIntB RandomIntB"},
        {246, Kinds<CutsceneCommand>(), "EmoticonCutsceneCommand SFXCutsceneCommand MessageCutsceneCommand"},
    };
    const char* const roots =
        "KTimeline VirtualTarget Curve CurveKey WrapMode Box3 Color GradientAlphaKey GradientColorKey Gradient "
        "LayerMask Vector2 Vector3 Vector4 KEvent KEasingType FrameRange ExecuterDispatch KTrack "
        "KTween<Engine::Color> KTween<float> KTween<Engine::Vector2> KTween<Engine::Vector3> "
        "KTween<Engine::Vector4> KTimelineSurrogate VirtualTargetSurrogate AbstractOwnerType AbstractOwner "
        "VirtualTargetType StoredCurveKey StoredCurve StoredBox StoredColour StoredAlphaKey StoredColourKey "
        "StoredGradient StoredLayerBits StoredVec2 StoredVec3 StoredVec4 AudioSFXType MusicType MusicSnapshot "
        "BezierCurve BezierPoint BezierPoint::HandleStyle SFXTriggerAction KObjectActiveEvent::Mode EulerAngle "
        "KObjectVisibleEvent::EventMode TargetablePart AbstractFollowTarget InitializeSpace RotateLookAt "
        "MoveAlongPathImpl VirtualTargetAnchor PositionControlType StoneType BattleTeam NumericCompareOperator "
        "SkillProperty SkillIcon Buff IConditionOfBuff IConditionOfCharacter IConditionOfModel BuffEffect "
        "BuffSequence BuffAction BuffActiveTiming BuffTag CharacterIntegerField BuffIntergerField SetterOp "
        "IBaseOperation IOperationToBuff IOperationToCharacter IGroupedBuff IGroupedCharacter IGroupedInteger "
        "ISingleBuff ISingleCharacter ISingleInteger ISingleIntegerOfCharacter ISingleIntegerOfBuff AddBuffData "
        "CutsceneCommand LevelActorName EmoticonType DialogIconLocate RoadDistance TimelineList BuffActionEntry";

    const auto types = Model::KnownTypes();
    ASSERT_EQ(types.size(), 253u);
    std::size_t index = 0;
    for (const Group& group : groups) {
        std::istringstream names(group.names);
        for (std::string name; names >> name; ++index) {
            const KindRow* kind = group.kinds->ByType(*types[index].type);
            ASSERT_TRUE(kind) << index << " isn't " << name;
            EXPECT_EQ(kind->name, name) << index;
            EXPECT_EQ(types[index].key, group.key) << name;
            EXPECT_EQ(Model::GetKeyImpl(*types[index].type), group.key) << name;
        }
    }
    ASSERT_EQ(index, 160u);
    std::istringstream names(roots);
    int key = Model::kFirstRoot;
    for (std::string name; names >> name; ++index, ++key) {
        EXPECT_TRUE(("::" + NameOf(*types[index].type)).ends_with("::" + name)) << index << " isn't " << name;
        EXPECT_EQ(Model::GetKeyImpl(*types[index].type), key) << name;
    }
    EXPECT_EQ(index, 253u);
    EXPECT_EQ(Model::GetKeyImpl(typeid(std::string)), -1);
}

std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }
// 1 to 9 as floats on the wire.
std::string Float(int value) {
    const float number = static_cast<float>(value);
    return {reinterpret_cast<const char*>(&number), 4};
}
std::string Vector(int x, int y, int z) { return "\x0D" + Float(x) + "\x15" + Float(y) + "\x1D" + Float(z); }

template <class T>
T Read(int key, const std::string& message, const std::any& value = {}) {
    return std::any_cast<T>(Model::Deserialize(key, value, message));
}
int FaultOf(auto&& work) {
    try {
        work();
    } catch (const WireError& error) {
        return static_cast<int>(error.Fault());
    }
    return -1;
}

TEST(PrecompiledAssetModel, StoresValuesOfTheEngine) {
    // A box is stored with all of its size.
    const Box3 box{{0, 1, 0}, {1, 2, 3}};
    const std::string stored = "\x0A\x0F" + Vector(0, 1, 0) + "\x12\x0F" + Vector(2, 4, 6);
    EXPECT_EQ(Model::Serialize(165, box), stored);
    EXPECT_EQ(Model::Serialize(191, StoredBox(box)), stored);
    EXPECT_EQ(Read<Box3>(165, stored), box);
    EXPECT_EQ(Model::Serialize(170, LayerMask(5)), Bytes({8, 5}));
    EXPECT_EQ(Read<LayerMask>(170, Bytes({8, 5})).bits, 5u);

    // What isn't there is zero, or as it was.
    EXPECT_EQ(Read<Vector3>(172, ""), Vector3());
    EXPECT_EQ(Read<Vector3>(172, "\x0D" + Float(5), Vector3(1, 2, 3)), Vector3(5, 2, 3));
    EXPECT_EQ(Read<Color>(166, ""), Color(0, 0, 0, 0));

    EXPECT_EQ(Model::Serialize(175, KEasingType::EaseInQuad), Bytes({8, 3}));
    EXPECT_EQ(Model::Serialize(206, SFXTriggerAction::Stop), Bytes({8, 8}));
    EXPECT_EQ(Read<DialogIconLocate>(249, Bytes({8, 7})), DialogIconLocate{7});
}

TEST(PrecompiledAssetModel, StoredKeysReplaceThoseOfACurve) {
    const auto key = [](int time, int value) {
        return "\x0A\x16\x0D" + Float(time) + "\x15" + Float(value) + Bytes({0x18, 0}) + "\x25" + Float(0) + "\x2D" +
               Float(0);
    };
    const std::string modes = Bytes({0x10, 2, 0x18, 8});
    Curve curve{{0, 1}, {1, 3}};
    curve.SetPreWrapMode(WrapMode::Loop);
    EXPECT_EQ(Model::Serialize(162, curve), key(0, 1) + key(1, 3) + modes);
    EXPECT_EQ(WriteWire(curve), key(0, 1) + key(1, 3) + modes);

    struct Holder {
        Curve curve{{0, 0}, {0.5f, 2}, {1, 0}};
        void Fields(FieldVisitor& v) { v({"curve", 1}, curve); }
    };
    const auto read = [](const std::string& message) {
        return ReadWire<Holder>("\x0A" + std::string(1, static_cast<char>(message.size())) + message).curve;
    };
    EXPECT_EQ(read(key(0, 1) + key(1, 3) + modes), curve);
    EXPECT_EQ(read(modes).Keys(), Holder().curve.Keys());
    EXPECT_EQ(read(modes).PreWrapMode(), WrapMode::Loop);
    EXPECT_EQ(read(key(0, 1) + modes + key(1, 3)).Keys(), std::vector{CurveKey(1, 3)});  // a run of its own
    EXPECT_TRUE(Read<Curve>(162, modes).Keys().empty());
    EXPECT_EQ(Model::Serialize(189, Read<StoredCurveKey>(189, Bytes({0x18, 4}))).substr(10, 2), Bytes({0x18, 4}));
}

TEST(PrecompiledAssetModel, ATimelinesMessageSaysAllOfIt) {
    const auto timeline = Read<Box<KTimeline>>(160, "");
    EXPECT_EQ(timeline->AuthoredLengthTime(), 0);
    EXPECT_EQ(timeline->ExecuterType, ExecuterDispatch::Character);
    EXPECT_FALSE(timeline->AsOwnerTimeline());
    // Its members before its kind.
    const auto owned = Read<Box<KTimeline>>(160, "\x15" + Float(2) + Bytes({0x18, 1, 0x5A, 2, 8, 0}));
    ASSERT_TRUE(owned->AsOwnerTimeline());
    EXPECT_EQ(owned->AuthoredLengthTime(), 2);
    // Into one that is there already, and less than what the message names.
    KTimeline plain;
    plain.Childs().emplace_back(KTrack());
    const auto more = Read<Box<KTimeline>>(160, Bytes({0x5A, 2, 8, 1}), Box<KTimeline>(plain));
    ASSERT_TRUE(more->AsOwnerTimeline());
    EXPECT_EQ(more->GetTracks().size(), 1u);
    EXPECT_EQ(more->AuthoredLengthTime(), plain.AuthoredLengthTime());
    const auto slot = Read<Box<VirtualTarget>>(161, Bytes({8, 8}));
    EXPECT_EQ(slot->Type(), AbstractOwnerType::CutsceneActor);
    EXPECT_FALSE(slot->StoredField());
    EXPECT_TRUE(Read<TimelineList>(251, "").items.empty());
    EXPECT_EQ(Model::Serialize(251, TimelineList()), "");
}

TEST(PrecompiledAssetModel, RefusesWhatIsNoSuchValue) {
    using enum WireFault;
    EXPECT_EQ(FaultOf([] { Model::Serialize(160, Vector3()); }), int(InvalidCast));
    EXPECT_EQ(FaultOf([] { Model::Serialize(217, std::int64_t{2}); }), int(InvalidCast));
    EXPECT_EQ(Model::Serialize(217, std::int32_t{2}), Model::Serialize(217, StoneType::Black)) << "a plain number";
    EXPECT_EQ(FaultOf([] { Model::Serialize(172, Vector4()); }), int(InvalidCast));
    EXPECT_EQ(FaultOf([] { Model::Deserialize(172, Vector4(), ""); }), int(InvalidCast));
    EXPECT_EQ(FaultOf([] { Model::Deserialize(187, {}, ""); }), int(CannotCreate));
    EXPECT_EQ(FaultOf([] { Model::Deserialize(187, {}, Bytes({0x78, 1})); }), int(CannotCreate));
    EXPECT_EQ(Model::Serialize(999, Vector3()), "");
    EXPECT_FALSE(Model::Deserialize(999, {}, "x").has_value());
}

// ---- A member of an asset ------------------------------------------------------------------------------------------

TEST(MemberText, IsNullOrBase64) {
    EXPECT_EQ(MemberText::Write<TimelineList>(nullptr), "null");
    EXPECT_EQ(MemberText::Read<TimelineList>("null", "a"), nullptr);
    TimelineList list;
    EXPECT_EQ(MemberText::Write(&list), "");
    // 0A 07 15 00 00 20 41 18 01: one timeline of ten seconds that the scene plays.
    list.items.emplace_back(KTimeline());
    EXPECT_EQ(MemberText::Write(&list), "CgcVAAAgQRgB");
    const auto back = MemberText::Read<TimelineList>("CgcVAAAgQRgB", "a");
    ASSERT_EQ(back->items.size(), 1u);
    EXPECT_EQ(back->items[0]->AuthoredLengthTime(), 10);
    const std::string text;
    EXPECT_EQ(FaultOf([&] { MemberText::Write(&text); }), int(WireFault::UnexpectedSubtype));
}

TEST(MemberText, SaysWhatIsWrongAndWhere) {
    // Cut off; of a wrong wire type; longer than what it lies in; of two kinds; no Base64.
    const std::string broken[] = {ToBase64("\x0A\x07\x15"), ToBase64(Bytes({0x08, 1})),
                                  ToBase64(Bytes({0x0A, 2, 0x0A, 9})),
                                  ToBase64(Bytes({0x0A, 6, 0x0A, 4, 0x5A, 0, 0x62, 0})), "C?=="};
    for (const std::string& text : broken) {
        try {
            MemberText::Read<TimelineList>(text, "sequences/hour: timelines");
            ADD_FAILURE() << text;
        } catch (const Exception& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("sequences/hour: timelines: ")) << error.what();
        }
    }
}

}  // namespace
