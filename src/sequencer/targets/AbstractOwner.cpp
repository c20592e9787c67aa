#include "sequencer/targets/AbstractOwner.h"

#include "async/util/ExtensionMethods.h"
#include "engine/anim/Spline.h"
#include "engine/core/Error.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/targets/VirtualTarget.h"

namespace Kyrra {

void AbstractOwner::CopyFrom(AbstractOwner* source) {
    if (!source) return;
    PrefabName() = source->PrefabName();
    Position() = source->Position();
    TargetIdentifierIndex() = source->TargetIdentifierIndex();
    SkillTargetIndex() = source->SkillTargetIndex();
    ChainFromCaster() = source->ChainFromCaster();
    TagName() = source->TagName();
    Rate() = source->Rate();
}

Vector3 AbstractOwner::GetOwnerPosition(VirtualTarget&) {
    throw Exception("[AbstractOwner] GetOwnerTransform not implement.");
}

Box<AbstractOwner> AbstractOwner::Create(AbstractOwnerType type, AbstractOwner* original) {
    const auto make = [&](auto owner) {
        owner.CopyFrom(original);
        return Box<AbstractOwner>(std::move(owner));
    };
    switch (type) {
        case AbstractOwnerType::SkillPerformer: return make(AbstractOwnerAsSkillPerformer());
        case AbstractOwnerType::SkillTarget: return make(AbstractOwnerAsSkillTarget());
        case AbstractOwnerType::GeneratedObject: return make(AbstractOwnerAsGeneratedObject());
        case AbstractOwnerType::ScreenOrdination:
        case AbstractOwnerType::WorldOrdination: return make(AbstractOwnerAsWorldPoint());
        case AbstractOwnerType::GroupArea: return make(AbstractOwnerAsGroupArea());
        case AbstractOwnerType::CutsceneActor: return make(AbstractOwnerAsCutsceneActor());
        case AbstractOwnerType::CameraViewport: return make(AbstractOwnerAsViewport());
        case AbstractOwnerType::SlotOnDistance: return make(AbstractOwnerAsSlotOnDistance());
    }
    throw Exception(Format("a slot of kind {0} stands for nothing", static_cast<int>(type)));
}

Vector3 AbstractOwnerAsGroupArea::GetOwnerPosition(VirtualTarget& slot) {
    const ISkillPerformer* performer = slot.SkillPerformer();
    const bool enemies = ((performer && performer->IsEnemy() ? 1 : 0) + targetGroup) % 2 != 0;
    std::vector<const Transform*> bodies;
    for (const ITargetable* battler : ILevelStage::Current().Actors().Battlers(enemies)) {
        bodies.push_back(&battler->Body());
    }
    Box3 bounds;
    if (useCollider) {
        bounds = ExtensionMethods::CalcBoundOfTransforms(bodies);
    } else if (!bodies.empty()) {
        bounds.centre = bodies.front()->Position();
        for (const Transform* body : bodies) bounds.Grow(body->Position());
    }
    return {bounds.centre.x + bounds.Size().x * 0.5f * rate, bounds.centre.y, 100};
}

void AbstractOwnerAsSlotOnDistance::CopyFrom(AbstractOwner* source) {
    const auto* same = dynamic_cast<AbstractOwnerAsSlotOnDistance*>(source);
    if (!same) return;
    Distance = same->Distance;
    SlotIndex = same->SlotIndex;
}

Vector3 AbstractOwnerAsSlotOnDistance::GetOwnerPosition(VirtualTarget&) {
    ILevelStage& level = ILevelStage::Current();
    const Spline* road = level.Scenery().RoadSpline();
    if (!road) throw Exception("a place on the road without a road");
    const Vector3 point = road->PositionByDistance(Distance.Value);
    if (SlotIndex == 0) return point;
    return SlotIndex == 4 ? level.Actors().GetViewerCenter(point) : level.Actors().GetFriendSlot(SlotIndex - 1, point);
}

}  // namespace Kyrra
