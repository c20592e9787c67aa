/*
 * Tells how two frame ranges lie against each other, edges counted in, and writes a range as text.
 */
#include "sequencer/model/FrameRange.h"

#include "engine/text/Format.h"

namespace Kyrra {

FrameRangeOverlap FrameRange::GetOverlap(const FrameRange& r) const {
    using enum FrameRangeOverlap;
    // Against [10; 20], [5; 10] gives ContainsEnd, as one shared frame is enough, and [5; 25]
    // gives IsContained.
    if (r.Start() < Start()) return r.End() < Start() ? MissOnLeft : r.End() > End() ? IsContained : ContainsEnd;
    return r.End() <= End() ? ContainsFull : r.Start() > End() ? MissOnRight : ContainsStart;
}

std::string FrameRange::ToString() const { return Format("[{0}; {1}]", Start(), End()); }

}  // namespace Kyrra
