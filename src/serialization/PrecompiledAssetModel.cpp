/*
 * Keeps one table of the types that stored assets may hold, and turns values into messages and
 * back by key. The table is built on first use: a list of types, a list of roots with a write and
 * a read function each, and a map from type to key. GetKeyImpl looks a type up in the map, while
 * Serialize and Deserialize find a root by its place, the key less 160, and call its function on
 * the value in the std::any. Since a root's key is its place, the order of the roots has to agree
 * with the numbers written out for the kinds.
 */
#include "serialization/PrecompiledAssetModel.h"

#include <typeindex>
#include <unordered_map>

#include "battle/model/rules/Conditions.h"
#include "battle/model/rules/Groups.h"
#include "battle/model/rules/Integers.h"
#include "battle/model/rules/Operations.h"
#include "engine/core/TypeName.h"
#include "engine/wire/Wire.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/CameraEvents.h"
#include "sequencer/events/CharacterEvents.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/KPlaySpecialEffectEvent.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/events/MarkerEvents.h"
#include "sequencer/events/RendererEvents.h"
#include "sequencer/events/TransformEvents.h"
#include "sequencer/targets/Surrogates.h"
#include "serialization/BuffActionEntry.h"
#include "serialization/StoredValues.h"
#include "ui/common/BezierCurve.h"
#include "ui/common/ITransformControl.h"

using namespace Engine;
using namespace Kyrra;
using namespace BattleModel;
using namespace BattleModel::BuffEnums;

namespace {

// ---- How a root is handed over -------------------------------------------------------------------------------------

template <class T>
struct Handed {
    using Type = T;
};
// Chosen when KindsOf accepts what NoObjectOf<T>() gives, so for roots with kinds. They travel in
// a Box<T>, because a std::any that holds a T by value can't hold an object derived from it.
template <class T>
    requires requires { KindsOf(NoObjectOf<T>()); }
struct Handed<T> {
    using Type = Box<T>;
};

// Both members are plain function pointers, so the lambdas in RootOf must not capture anything.
struct Root {
    std::string (*write)(const std::any& value);
    std::any (*read)(const std::any& value, std::string_view message);
};

// A plain number does for any enumeration.
template <class T>
std::conditional_t<std::is_enum_v<T>, T, const T&> Cast(const std::any& value) {
    // The pointer form of any_cast gives null for another type or an empty std::any instead of
    // throwing, so the failure reaches the caller as a WireError. Unless T is an enumeration, the
    // result refers into the std::any, which has to outlive it.
    if (const T* const cast = std::any_cast<T>(&value)) return *cast;
    if constexpr (std::is_enum_v<T>) {
        // any_cast matches types exactly: a std::int32_t is taken, an unsigned or a 64-bit number
        // is refused.
        if (const auto* const number = std::any_cast<std::int32_t>(&value)) return static_cast<T>(*number);
    }
    throw WireError(WireFault::InvalidCast, "the value isn't of the type " + std::string(ShortTypeName<T>()));
}

// Stored is the record that stands for T: its own, or that of a value of the engine.
template <class T, class Stored = T>
constexpr Root RootOf() {
    // Where Stored differs from T, its constructor makes the record on the way in: a Box3 is
    // written as a StoredBox.
    return {[](const std::any& value) { return WriteWire<Stored>(Cast<T>(value)); },
            [](const std::any& value, std::string_view message) -> std::any {
                // An empty std::any asks for a new value. Otherwise the record starts from the
                // given one and the message is read over it.
                const bool isNew = !value.has_value();
                Stored record = isNew ? Stored() : Stored(Cast<T>(value));
                ReadWire(message, &record, TypeOf<Stored>(), isNew);
                if constexpr (std::is_same_v<T, Stored>) {
                    return record;
                } else {
                    // The caller gets the engine's type back, not the record: key 165 takes and
                    // returns a Box3, though its message is read as a StoredBox.
                    return record.Convert();
                }
            }};
}

// ---- The list ------------------------------------------------------------------------------------------------------

// Kinds stand beside the key of their root. That counts the roots before it, so that a new root comes last of all.
struct Model {
    std::vector<StoredType> types;
    std::vector<Root> roots;
    std::unordered_map<std::type_index, int> keys;

    // The key is taken as given and compared with nothing, so it has to be changed by hand when
    // the root it means moves.
    template <class... T>
    void Kinds(int key) {
        (types.push_back({&typeid(T), key}), ...);
    }
    template <class T, class Stored = typename Handed<T>::Type>
    void Value() {
        // The key is worked out before the root is pushed, while roots.size() still counts just
        // the roots before it: 14 for KEvent, so 174. The entry names T even where a Box<T> is
        // handed over, so GetKeyImpl knows KEvent, not Box<KEvent>.
        types.push_back({&typeid(T), PrecompiledAssetModel::kFirstRoot + static_cast<int>(roots.size())});
        if constexpr (std::is_same_v<Stored, Box<T>>) {
            roots.push_back(RootOf<Stored>());
        } else {
            roots.push_back(RootOf<T, Stored>());
        }
    }
    template <class... T>
    void Roots() {
        (Value<T>(), ...);
    }

    Model() {
        // 160 kinds and 93 roots make 253. The number only spares the vector from growing; a new
        // type works without a change here.
        types.reserve(253);
        // Kinds add no roots, so they don't move any key. The roots get 160 to 188 from
        // AddTimelines, 189 to 216 from AddValues, 217 to 245 from AddRules and 246 to 252 from
        // the list below.
        AddKinds();
        AddTimelines();
        AddValues();
        AddRules();
        Roots<CutsceneCommand, LevelActorName, EmoticonType, DialogIconLocate, RoadDistance, TimelineList,
              BuffActionEntry>();
        for (const StoredType& type : types) keys.emplace(*type.type, type.key);
    }

    // Each number is 160 plus the count of roots before the one meant. IConditionOfModel is the
    // ninth root of AddRules, after 57 from the two methods before it: 160 + 57 + 8 = 225. A root
    // inserted ahead of it would make it 226 and leave the numbers from there on one short.
    void AddKinds() {
        Kinds<KAbstractOwnerTimeline>(160);
        Kinds<VirtualMultiTarget>(161);
        Kinds<KRendererEvent, KSFXLoopedTrackEvent, KSFXTriggerEvent, KPlayViewActionEvent, KSkillEndTimeEvent,
              KSkillStartTimeEvent, KNeedTargetEvent, KCameraViewAllObjectEvent, KTransitionAnimationStateEvent,
              KSummonSequenceEvent, KTweenScaleEvent, KSwitchMusicStateEvent, KRotateEvent, KObjectShakeEvent,
              KObjectVisibleEvent, KShakeCameraEvent, KTweenViewportRateEvent, KShadowControlEvent, KPlayMusicEvent,
              KGlobalTimeScaleEvent, KChangeDrawOrderEvent, KCGCameraEvent, KStopMusicEvent, KPlaySpecialEffectEvent,
              KMoveAlongPathEvent, KTransformModifierByTargetsEvent, KPlayRigAnimationEvent, KShowDialogEvent,
              KPlayRigAnimationUnpausedEvent, KHighlightEvent, KObjectRollEvent, KObjectActiveEvent, KCameraMaskEvent,
              KSetPositionEvent, KCameraRotateEvent, KColorGradientEvent>(174);
        Kinds<KControlCharacterTrack, KControllCameraTrack, KRendererTrack, KRigAnimationTrack>(178);
        Kinds<KAbstractOwnerTimelineSurrogate>(184);
        Kinds<VirtualMultiTargetSurrogate>(185);
        Kinds<AbstractOwnerAsSkillPerformer, AbstractOwnerAsGeneratedObject, AbstractOwnerAsSkillTarget,
              AbstractOwnerAsCutsceneActor, AbstractOwnerAsWorldPoint, AbstractOwnerAsViewport,
              AbstractOwnerAsSlotOnDistance, AbstractOwnerAsGroupArea>(187);

        // A type has one key, so a condition that serves several roots needs a class for each:
        // AlwaysTrueB under IConditionOfBuff, AlwaysTrueC under IConditionOfCharacter and
        // AlwaysTrue under IConditionOfModel.
        Kinds<AlwaysTrueB, RandomConditionB, InverseB, OrConditionsB, AndConditionsB, IntCompareB>(223);
        Kinds<AlwaysTrueC, RandomConditionC, InverseC, OrConditionsC, AndConditionsC, IntCompareC, HasBuff,
              HasConditionalBuff, StoneTypeIs, AssetIdHasSubString>(224);
        Kinds<AlwaysTrue, RandomCondition, Inverse, OrConditions, AndConditions, IntCompare, ThisSkillSetIdEqual,
              ThisSkillEffectTagContains, CharGroupCondition, CharacterHasBuff, CharacterEqual, BuffCondition,
              CurrentTurnBelongsTo, CharacterInside, CharacterCondition>(225);
        Kinds<OperateCharacterGroup, OperateCharacter, ExtraPowerForSkillEffect, BonusEffectForSkillProperty,
              CharacterAddPower, OperateThisBuff, CharacterGroupAddPower>(234);
        Kinds<ReplaceBuffTag, SetBuffField>(235);
        Kinds<AddBuff, RemoveBuff, CastSkillSet, AddCharacterCD>(236);
        Kinds<AllBuffsOnChar, BuffGroupWhere, BuffsOnCharGroup>(237);
        Kinds<SlicedCharGroup, OppositeTeamEmptySlots, SelftTeamEmptySlots, CharGroupWhere, UnionCharGroup,
              IntersectCharGroup, PVEEnemyTeam, PVEPlayerTeam, OppositeTeamChars, SelfTeamChars,
              ThisSkillEffectTargets>(238);
        Kinds<IntsOnCharGroup, IntsOnBuffGroup>(239);
        Kinds<SpecifiedBuff, BuffOnCharater, ThisBuff>(240);
        Kinds<IndexOfChars, FieldMinChar, ThisBuffCaster, ThisSkillCaster, FriendAssignee, ThisSpecifiedTarget,
              RandomOfChars, ThisBuffOwner, EnemyAssignee, DeadOrReviveTarget, FrontOfChars, FieldMaxChar, BackOfChars>(
            241);
        Kinds<IntBuffField, ThisBuffLevel, IntCharaterField, CountOfCharGroup, CountOfBuffGroup, MaxOfInts, MinOfInts,
              SumOfInts, SkillCasterPower, MultiplyInt, PlusInt, RandomInt, ModuleInt, MultiplyFloat, ConstanctInt>(
            242);
        Kinds<IntFieldC, PlusIntC, ConstantIntC, RandomIntC, MultiplyFloatC, MultiplyIntC, ModuleIntC>(243);
        Kinds<IntFieldB, ModuleIntB, ConstantIntB, MultiplyFloatB, PlusIntB, MultiplyIntB, RandomIntB>(244);
        Kinds<EmoticonCutsceneCommand, SFXCutsceneCommand, MessageCutsceneCommand>(246);
    }

    void AddTimelines() {
        Roots<KTimeline, VirtualTarget>();
        // With two types given, callers hand over the first and the message is laid out as the
        // second.
        Value<Curve, StoredCurve>();
        Value<CurveKey, StoredCurveKey>();
        Value<WrapMode>();
        Value<Box3, StoredBox>();
        Value<Color, StoredColour>();
        Value<GradientAlphaKey, StoredAlphaKey>();
        Value<GradientColorKey, StoredColourKey>();
        Value<Gradient, StoredGradient>();
        Value<LayerMask, StoredLayerBits>();
        Roots<Vector2, Vector3, Vector4, KEvent, KEasingType, Kyrra::FrameRange, ExecuterDispatch, KTrack, KTweenColor,
              KTweenFloat, KTweenVector2, KTweenVector3, KTweenVector4, KTimelineSurrogate, VirtualTargetSurrogate,
              AbstractOwnerType, AbstractOwner, VirtualTargetType>();
    }

    void AddValues() {
        // The records are roots as well, so one layout can be read in two ways: key 163 yields a
        // CurveKey, key 189 the StoredCurveKey itself, with its tangentMode.
        Roots<StoredCurveKey, StoredCurve, StoredBox, StoredColour, StoredAlphaKey, StoredColourKey, StoredGradient,
              StoredLayerBits, StoredVec2, StoredVec3, StoredVec4>();
        Roots<AudioSFXType, MusicType, MusicSnapshot, BezierCurve, BezierPoint, BezierPoint::HandleStyle,
              SFXTriggerAction, KObjectActiveEvent::Mode, EulerAngle, KObjectVisibleEvent::EventMode, TargetablePart,
              AbstractFollowTarget, InitializeSpace, RotateLookAt, MoveAlongPathImpl, VirtualTargetAnchor,
              PositionControlType>();
    }

    void AddRules() {
        Roots<StoneType, BattleTeam, NumericCompareOperator, SkillProperty, SkillIcon, Buff, IConditionOfBuff,
              IConditionOfCharacter, IConditionOfModel, BuffEffect, BuffSequence, BuffAction, BuffActiveTiming, BuffTag,
              CharacterIntegerField, BuffIntergerField, SetterOp, IBaseOperation, IOperationToBuff,
              IOperationToCharacter, IGroupedBuff, IGroupedCharacter, IGroupedInteger, ISingleBuff, ISingleCharacter,
              ISingleInteger, ISingleIntegerOfCharacter, ISingleIntegerOfBuff, AddBuffData>();
    }
};

// Built once, at the first call, even if several threads arrive together. It then stays unchanged
// until the program ends, which keeps the span from KnownTypes and the pointers from FindRoot
// valid.
const Model& TheModel() {
    static const Model model;
    return model;
}

const Root* FindRoot(int key) {
    const auto& roots = TheModel().roots;
    // Below 160 the subtraction wraps round to a huge index, which isn't used, because the next
    // line tests the key itself first. Key 252 gives 92, the last root; 253 gives none.
    const std::size_t index = static_cast<std::size_t>(key) - PrecompiledAssetModel::kFirstRoot;
    return key >= PrecompiledAssetModel::kFirstRoot && index < roots.size() ? &roots[index] : nullptr;
}

}  // namespace

std::span<const StoredType> PrecompiledAssetModel::KnownTypes() { return TheModel().types; }

int PrecompiledAssetModel::GetKeyImpl(const std::type_info& type) {
    const auto found = TheModel().keys.find(type);
    return found == TheModel().keys.end() ? -1 : found->second;
}

std::string PrecompiledAssetModel::Serialize(int key, const std::any& value) {
    const Root* root = FindRoot(key);
    return root ? root->write(value) : std::string();
}

std::any PrecompiledAssetModel::Deserialize(int key, const std::any& value, std::string_view message) {
    const Root* root = FindRoot(key);
    if (!root) return {};
    try {
        return root->read(value, message);
    } catch (const WireError&) {
        // Passed on as it is, so that an InvalidCast from Cast keeps its fault instead of turning
        // into Malformed below.
        throw;
    } catch (const Exception& fault) {  // what a class itself refuses
        throw WireError(WireFault::Malformed, fault.what());
    }
}
