#pragma once

#include "sequencer/targets/VirtualTarget.h"

namespace Kyrra {

// A point at one of a timeline's slots: its body or a part of it, and an offset.
class VirtualTargetAnchor {
public:
    static constexpr char IGNORE_PART[] = "__ignorePart";  // the body itself

    std::int32_t tarIndex = 0;  // -1: nobody; else the nearest slot
    std::string part = IGNORE_PART;
    Vector3 offset;
    bool realtime = false;  // where the body is now, not where it belongs
    bool worldOffset = false;
    bool alignGround = false;  // on the road

    void Fields(FieldVisitor& v) {
        v({"tarIndex", 1}, tarIndex);
        v({"part", 2}, part);
        v({"offset", 3}, offset);
        v({"realtime", 4}, realtime);
        v({"worldOffset", 5}, worldOffset);
        v({"alignGround", 6}, alignGround);
    }

    std::shared_ptr<IVirtualTarget> ResolveTarget(KAbstractOwnerTimeline* timeline) const;
    std::shared_ptr<IVirtualTarget> ResolveTargetPart(KAbstractOwnerTimeline* timeline) const;
    // The offset counts in the given space, or in the target's own.
    Vector3 GetAnchorPosition(IVirtualTarget& target, const Transform* offsetSpace = nullptr) const;
};

}  // namespace Kyrra
