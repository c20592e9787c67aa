#pragma once

#include "engine/math/Rect.h"

namespace Tavrin::Omber::QuestRoad {

// The part of the world that the scene's camera shows. For a component of the scene.
class ICameraViewBound {
public:
    // Without size when there is no box.
    virtual Engine::Box3 Bounds() const = 0;
    // The whole bound moves, to cover exactly this.
    virtual void UpdateBounds(const Engine::Box3& currentBounds) = 0;
    // Only the box changes; nothing moves.
    virtual void UpdateBoundSize(const Engine::Box3& newBounds) = 0;

protected:
    ~ICameraViewBound() = default;
};

}  // namespace Tavrin::Omber::QuestRoad
