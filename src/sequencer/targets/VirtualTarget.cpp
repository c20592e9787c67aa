/*
 * Finds or makes the scene object that a timeline's slot stands for, and answers where it and its
 * parts are. Body and OriginalBody search lazily through InitBody, whose Find branches on the
 * owner type and ends in Found for what exists already or in Made for what the slot must remove
 * later. Setters that change who is meant go through OnChange, which lets go of the body so that
 * the next request searches again. The shared state sits in _now: the body that acts, the origin
 * it belongs to, the parts collector and the object to remove.
 */
#include "sequencer/targets/VirtualTarget.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/CameraExtensionMethod.h"

namespace Kyrra {

namespace CameraExtensionMethod = Tavrin::Omber::Common::CameraExtensionMethod;

namespace {

// The stage's own camera goes first and the engine's main one second. Both can be missing, so
// callers check for null.
Camera* ViewingCamera() {
    Camera* camera = ILevelStage::Current().Scenery().MainCamera();
    return camera ? camera : Camera::Main();
}

// No higher than the bars at the upper edge leave room for, and no lower than the screen.
Vector3 KeepOnScreen(const Vector3& point) {
    const Camera* camera = ViewingCamera();
    return camera ? CameraExtensionMethod::ClampWorldYPositionByScreen(*camera, point) : point;
}

}  // namespace

// The cast picks the copy constructor; without it this constructor would delegate to itself.
VirtualTarget::VirtualTarget(const VirtualMultiTarget& several)
    : VirtualTarget(static_cast<const VirtualTarget&>(several)) {
    SetParent(several.Parent());
}

VirtualTarget::~VirtualTarget() {
    // Whoever let go of the timeline without stopping it.
    if (SceneObject* left = _now->removeOnStop.Get()) Destroy(left);
}

// Restore can leave the slot without a field, so one of the current type is created on first use.
AbstractOwner& VirtualTarget::Field() {
    if (!_field) _field = AbstractOwner::Create(_type, nullptr);
    return *_field;
}

// ---- Changes -------------------------------------------------------------------------------------------------------

void VirtualTarget::SetType(AbstractOwnerType type) {
    if (type == _type) return;
    _field = AbstractOwner::Create(type, _field.Get());
    _type = type;
    OnChange();
}

void VirtualTarget::SetPrefabName(const std::string& name) {
    if (name == Field().PrefabName()) return;
    Field().PrefabName() = name;
    // For the two point types the name only labels the object made for them, so it is renamed in
    // place. For other types the body is let go of.
    const bool isPoint = _type == AbstractOwnerType::ScreenOrdination || _type == AbstractOwnerType::WorldOrdination;
    if (!isPoint) {
        OnChange();
    } else if (Transform* body = _now->body.Get()) {
        body->Object().SetName(name);
    }
}

void VirtualTarget::SetTagName(const std::string& name) {
    // exchange stores the new value and returns the old one, so setting an equal value keeps the
    // body. The next two setters work alike: index 2 over 2 does nothing, 3 over 2 calls OnChange.
    if (std::exchange(Field().TagName(), name) != name) OnChange();
}
void VirtualTarget::SetIdentifierIndex(int index) {
    if (std::exchange(Field().TargetIdentifierIndex(), index) != index) OnChange();
}
void VirtualTarget::SetSkillTargetIndex(int index) {
    if (std::exchange(Field().SkillTargetIndex(), index) != index) OnChange();
}
void VirtualTarget::SetPosition(const Vector3& position) {
    // A new position moves the body that is there already; it neither releases the body nor clears
    // the timeline's shadow.
    if (std::exchange(Field().Position(), position) != position) ApplyPosition();
}

void VirtualTarget::OnChange() {
    Clear();
    if (Parent()) Parent()->ClearShadow();
}

void VirtualTarget::ApplyPosition() {
    // Looks only at the known body, so that setting a position doesn't start a search. A body made
    // later gets the position from Find.
    Transform* body = _now->body.Get();
    if (!body) return;
    const Vector3& position = Field().Position();
    if (_type == AbstractOwnerType::WorldOrdination) body->SetPosition(position);
    if (_type == AbstractOwnerType::ScreenOrdination) {
        const Camera* camera = ViewingCamera();
        if (camera) body->SetPosition(camera->ViewportToWorldPoint(position));
    }
}

// The reverse of ApplyPosition: the point is turned into the coordinates the type stores, the
// world's or the viewport's, and then set. Other types, or a screen point without a camera, stay
// as they are.
void VirtualTarget::ApplyPositionFromWorldPoint(const Vector3& point) {
    if (_type == AbstractOwnerType::WorldOrdination) SetPosition(point);
    if (_type == AbstractOwnerType::ScreenOrdination) {
        if (const Camera* camera = ViewingCamera()) SetPosition(camera->WorldToViewportPoint(point));
    }
}

// ---- The body ------------------------------------------------------------------------------------------------------

Transform* VirtualTarget::Body() {
    // What was made for the timeline and went with a battler isn't made anew in the middle.
    if (!_now->body && _now->poolKey.empty()) InitBody();
    return _now->body.Get();
}
Transform* VirtualTarget::OriginalBody() {
    // The key is empty for found bodies and for objects made without a pool, so those are looked
    // for again. A pooled object that is gone stays gone until Clear or Initialize empties the
    // key.
    if (!_now->origin && _now->poolKey.empty()) InitBody();
    return _now->origin.Get();
}

void VirtualTarget::Initialize() {
    // InitBody takes back only what was made. Without Clear, a search that finds nothing would
    // leave the earlier body in place.
    Clear();
    InitBody();
}

void VirtualTarget::Clear() {
    ClearGeneratedObject();
    _now->body = _now->origin = nullptr;
    _now->targetable = nullptr;
}

void VirtualTarget::ClearGeneratedObject() {
    // Both members are emptied before the object goes, so a second call finds nothing to remove.
    // The key is emptied even if the object is gone already, which lets Body search again.
    const Ref<SceneObject> made = std::exchange(_now->removeOnStop, {});
    const std::string key = std::exchange(_now->poolKey, {});
    if (!made) return;
    if (key.empty()) {
        Destroy(made.Get());
    } else {
        GameObjectPool::Instance().DepositObject(key, made.Get(), false);
    }
}

void VirtualTarget::InitBody() {
    // Must come before Find, since Made overwrites removeOnStop and the earlier object would be
    // lost.
    ClearGeneratedObject();
    // A stored field may be absent or of another kind than _type; Find reads its values, so it is
    // created to match first.
    _field = AbstractOwner::Create(_type, _field.Get());
    Find();
    // The flag is touched only when there is no body. Clear doesn't reset it, so a slot that fails
    // again and again warns once at most.
    if (_now->body || std::exchange(_now->hasFailed, true)) return;
    const KSequence* sequence = Parent() ? Parent()->Sequence() : nullptr;
    if (Parent() && !sequence) return;  // it went with its body, and its timelines are being stopped
    const Transform* performer = Parent() ? Parent()->SkillPerformerBody() : nullptr;
    const std::string_view fault = _type == AbstractOwnerType::SkillTarget
                                       ? "TargetIdentifier {0} of timeline {1}.{2}.{3} cannot find any target."
                                       : "{4} of timeline {1}.{2}.{3} isn't there.";
    // Both texts share one list of arguments: {0} is used only for a skill target, {4} only for
    // the others.
    Log::Warning(Format(fault, IdentifierIndex(), performer ? performer->Name() : "nobody",
                        sequence ? sequence->Name() : "no sequence", Parent() ? Parent()->DisplayName() : "",
                        DisplayName()));
}

// origin is the object as a whole and body the part of it that acts. parts may be null; requests
// for a part then fall back to the body.
void VirtualTarget::Found(Transform* origin, Transform* body, ITargetablePartCollector* parts) {
    _now->origin = origin;
    _now->body = body;
    _now->targetable = parts;
}

void VirtualTarget::Made(SceneObject* object, std::string poolKey) {
    Found(&object->Transform(), &object->Transform());
    _now->removeOnStop = object;
    // The slot keeps its own copy of the key. When SetPrefabName has changed the field already,
    // the old object still goes back under its old name.
    _now->poolKey = std::move(poolKey);
}

// Sets the body through Found or Made, or leaves _now alone when there is nothing to find;
// InitBody takes the missing body as failure.
void VirtualTarget::Find() {
    // The part of a body that moves when it acts.
    const auto acting = [](Transform& origin) {
        const auto* anchored = origin.Object().Get<IAnchoredTransform>();
        return anchored ? anchored->GetActingTransform() : &origin;
    };
    const auto partsBelow = [](Transform* body) {
        return body ? body->Object().GetInChildren<ITargetablePartCollector>(true) : nullptr;
    };
    ILevelStage& level = ILevelStage::Current();
    switch (_type) {
        case AbstractOwnerType::SkillPerformer: {
            const ISkillPerformer* performer = SkillPerformer();
            KSequence* sequence = Parent() ? Parent()->Sequence() : nullptr;
            // Without a performer the sequence's own transform stands in for it.
            Transform* origin = performer ? &performer->Body() : sequence ? &sequence->Transform() : nullptr;
            if (!origin) break;
            // A performer can have several acting parts, so the tag name chooses among them,
            // unlike the other types, which use the acting helper.
            const auto* anchored = origin->Object().Get<IAnchoredMultiTransform>();
            Transform* body = anchored ? anchored->GetActingTransform(TagName()) : origin;
            Found(origin, body, partsBelow(body));
            break;
        }
        case AbstractOwnerType::SkillTarget: {
            const KSequence* sequence = Parent() ? Parent()->Sequence() : nullptr;
            // A negative identifier becomes a huge unsigned number, so the one comparison with the
            // size refuses it too.
            const auto list = static_cast<std::size_t>(IdentifierIndex());
            if (!sequence || list >= sequence->TargetViews().size()) break;
            const auto& targets = sequence->TargetViews()[list];
            if (targets.empty()) break;
            // The index is clamped to the list: with three targets, 5 gives the last, 2, and -1
            // gives 0. An empty list has to be left before this, as last would be -1 and the
            // clamp's bounds would cross.
            const int last = static_cast<int>(targets.size()) - 1;
            const ITargetable* target =
                targets[static_cast<std::size_t>(std::clamp(SkillTargetIndex(), 0, last))].Get();
            if (!target) break;
            Transform& origin = target->Body();
            Transform* body = acting(origin);
            Found(&origin, body, partsBelow(body));
            break;
        }
        case AbstractOwnerType::GeneratedObject: {
            const std::string& name = PrefabName();
            const SceneObject* source = name.empty() ? nullptr : level.Scenery().EffectTemplate(name);
            if (!source) break;
            SceneObject* object = GameObjectPool::Instance().GetOrCreateObject(name, source);
            // An object from the pool may carry the marker from an earlier use, so it is added
            // only when missing.
            if (!object->Get<KyrraGeneratedObject>()) object->AddComponent<KyrraGeneratedObject>();
            Made(object, name);
            break;
        }
        case AbstractOwnerType::ScreenOrdination:
        case AbstractOwnerType::WorldOrdination:
            // Made without a key, so it is destroyed when let go of. ApplyPosition needs the body
            // that Made sets.
            Made(SceneObject::Create(PrefabName()));
            ApplyPosition();
            break;
        case AbstractOwnerType::GroupArea:
        case AbstractOwnerType::SlotOnDistance: {
            const Vector3 place = Field().GetOwnerPosition(*this);
            Made(SceneObject::Create(_type == AbstractOwnerType::GroupArea ? "Group Area" : "SlotOnRoad"));
            _now->body->SetPosition(place);
            break;
        }
        case AbstractOwnerType::CutsceneActor: {
            Transform* origin = level.Actors().GetTransformByTag(TagName());
            // The collector must sit on the actor itself here; performers and targets are searched
            // through their children.
            if (origin) Found(origin, acting(*origin), origin->Object().Get<ITargetablePartCollector>());
            break;
        }
        case AbstractOwnerType::CameraViewport: {
            Transform* origin = level.Scenery().ViewBound();
            if (origin) Found(origin, acting(*origin));
            break;
        }
    }
}

// Reads only what was found already and gives the zero vector otherwise, whereas RealTimePosition
// starts a search through Body.
Vector3 VirtualTarget::OriginalPosition() { return _now->origin ? _now->origin->Position() : Vector3(); }
Vector3 VirtualTarget::RealTimePosition() {
    const Transform* body = Body();
    return body ? body->Position() : Vector3();
}
::ISkillPerformer* VirtualTarget::SkillPerformer() const { return Parent() ? Parent()->SkillPerformer() : nullptr; }

// ---- Its parts -----------------------------------------------------------------------------------------------------

Transform* VirtualTarget::GetPartTransformByName(std::string_view partName) {
    // Body comes first because the search behind it also sets targetable. If the collector or the
    // part is missing, the whole body is the answer, which may itself be null.
    Transform* body = Body();
    if (!_now->targetable) {
        Log::Error("Cannot get part transform from null virtual target.");
        return body;
    }
    if (Transform* part = _now->targetable->GetTargetedPart(partName)) return part;
    Log::Error("Cannot find part [" + std::string(partName) + "] under " + (body ? body->Name() : "nobody"));
    return body;
}

Vector3 VirtualTarget::GetPartPositionByName(std::string_view partName) {
    const Transform* part = GetPartTransformByName(partName);
    // The clamped position also enters the offset and the original position, which are computed
    // from this one.
    return part ? KeepOnScreen(part->Position()) : Vector3();
}
Vector3 VirtualTarget::GetPartOffsetByName(std::string_view partName) {
    return GetPartPositionByName(partName) - RealTimePosition();
}
Vector3 VirtualTarget::GetPartOriginalPositionByName(std::string_view partName) {
    // Puts the part's present offset onto the origin: with the origin at x 0, the body moved to x
    // 4 and the part at x 5, the result is x 1.
    return OriginalPosition() + GetPartOffsetByName(partName);
}

std::string VirtualTarget::DisplayName() {
    switch (_type) {
        case AbstractOwnerType::SkillPerformer: return "SkillPerformer";
        case AbstractOwnerType::SkillTarget:
            return Parent() && Parent()->IsMultiTarget()
                       ? Format("Multi-target, Identifier {0}", IdentifierIndex())
                       : Format("(Identifier {0}, Index {1})", IdentifierIndex(), SkillTargetIndex());
        case AbstractOwnerType::GeneratedObject: return Format("Prefab [{0}]", PrefabName());
        case AbstractOwnerType::ScreenOrdination: return Format("Screen [{0}]", PrefabName());
        case AbstractOwnerType::WorldOrdination: return Format("World [{0}]", PrefabName());
        // The rate is a fraction, so 0.5 is shown as 50 percent.
        case AbstractOwnerType::GroupArea: return Format("Group Area (Rate {0}%)", Field().Rate() * 100);
        case AbstractOwnerType::CutsceneActor: return Format("Actor [{0}]", TagName());
        case AbstractOwnerType::CameraViewport: return "Camera Viewport";
        case AbstractOwnerType::SlotOnDistance: {
            const auto* place = dynamic_cast<AbstractOwnerAsSlotOnDistance*>(&Field());
            // A stored field of another kind can still be here before InitBody has run; the name
            // is then "Unknown Type".
            if (!place) break;
            const float distance = place->Distance.Value;
            if (place->SlotIndex == 0) return Format("Origin on Distance[{0}]", distance);
            if (place->SlotIndex == 4) return Format("CameraPos on Distance[{0}]", distance);
            return Format("Friend[{0}] on Distance[{1}]", place->SlotIndex, distance);
        }
    }
    return "Unknown Type";
}

// ---- The others ----------------------------------------------------------------------------------------------------

VirtualMultiTarget::VirtualMultiTarget(int interval, int identifierIndex) : VirtualMultiTarget() {
    _frameInterval = interval;
    // Written straight into the field, since a new slot has no body to let go of and no timeline
    // to tell.
    Field().TargetIdentifierIndex() = identifierIndex;
}
VirtualMultiTarget::VirtualMultiTarget(VirtualTarget& single) : VirtualMultiTarget() {
    // Only the field's values are taken over. The type stays SkillTarget, and the body is searched
    // for anew.
    Field().CopyFrom(&single.Field());
    SetParent(single.Parent());
}
void VirtualMultiTarget::RefreshShadow() {
    // Interval and chaining don't change who is meant, so the body stays and only the timeline's
    // shadow is refreshed.
    if (Parent()) Parent()->RefreshShadow();
}

// Members are initialised in the order of their declaration. Asking for the transform first makes
// a slot find its body, so the original position is then read from a known origin.
VirtualTargetPart::VirtualTargetPart(IVirtualTarget& target, std::string_view partName)
    : _body(target.GetPartTransformByName(partName)),
      _originalPosition(target.GetPartOriginalPositionByName(partName)) {}

Vector3 VirtualTargetPart::GetPartPositionByName(std::string_view) {
    // Follows the part while it exists and falls back to the saved position after that. Unlike the
    // slot's own answer, it isn't clamped to the screen.
    return _body ? _body->Position() : _originalPosition;
}

// Asking nobody for a part is logged as an error; questions about the whole body are answered
// silently with null or zero.
Transform* EmptyVirtualTarget::GetPartTransformByName(std::string_view partName) {
    Log::Error(Format("You should not get transform of part [{0}] from a EmptyVirtualTarget", partName));
    return nullptr;
}
Vector3 EmptyVirtualTarget::GetPartPositionByName(std::string_view partName) {
    Log::Error(Format("You should not get position of part [{0}] from a EmptyVirtualTarget", partName));
    return {};
}
Vector3 EmptyVirtualTarget::GetPartOriginalPositionByName(std::string_view partName) {
    Log::Error(Format("You should not get original position of part [{0}] from a EmptyVirtualTarget", partName));
    return {};
}

}  // namespace Kyrra
