/*
 * Turns a stored anchor into a target and a point in the world: an index picks the slot, a name
 * may pick a part, and an offset and the road adjust the position.
 */
#include "sequencer/targets/VirtualTargetAnchor.h"

#include "engine/scene/Transform.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/stage/RoadSpline.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

std::shared_ptr<IVirtualTarget> VirtualTargetAnchor::ResolveTarget(KAbstractOwnerTimeline* timeline) const {
    if (tarIndex == -1 || !timeline || timeline->TargetList().empty()) return std::make_shared<EmptyVirtualTarget>();
    // With three slots, index 7 gives slot 2 and -2 gives slot 0; only -1 means nobody.
    const int last = static_cast<int>(timeline->TargetList().size()) - 1;
    return timeline->TargetList()[static_cast<std::size_t>(std::clamp(tarIndex, 0, last))];
}

std::shared_ptr<IVirtualTarget> VirtualTargetAnchor::ResolveTargetPart(KAbstractOwnerTimeline* timeline) const {
    auto target = ResolveTarget(timeline);
    return part == IGNORE_PART ? target : std::make_shared<VirtualTargetPart>(*target, part);
}

Vector3 VirtualTargetAnchor::GetAnchorPosition(IVirtualTarget& target, const Transform* offsetSpace) const {
    // Body must be asked first: it makes a slot search, while OriginalPosition only reads what was
    // found.
    const Transform* body = target.Body();
    Vector3 position = target.OriginalPosition();
    if (body && part != IGNORE_PART) {
        position = realtime ? target.GetPartPositionByName(part) : target.GetPartOriginalPositionByName(part);
    } else if (body && realtime) {
        position = body->Position();
    }
    if (!offsetSpace) offsetSpace = target.OriginalBody();
    if (body && offsetSpace && !worldOffset) {
        // At exactly 180 degrees z is negated, so the turn doesn't flip it: unscaled, (1, 0, 2)
        // becomes (-1, 0, 2).
        const bool isTurned = offsetSpace->EulerAngles().y == 180;
        position += offsetSpace->VectorToWorld({offset.x, offset.y, isTurned ? -offset.z : offset.z});
    } else {
        position += offset;
    }
    // Comes last, so that the offset is already in the point put on the road.
    const Spline* road = alignGround ? ILevelStage::Current().Scenery().RoadSpline() : nullptr;
    return road ? RoadSplineExtensionMethod::CalculatePositionWithZ(*road, position) : position;
}

}  // namespace Kyrra
