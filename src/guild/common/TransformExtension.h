#pragma once

#include "engine/scene/Transform.h"

namespace Tavrin::Omber::GUI::Guild::TransformExtension {

// Leads from the space of one object into that of the other.
inline Engine::Matrix TransformTo(const Engine::SceneObject& from, const Engine::SceneObject& to) {
    return to.Transform().WorldToLocal() * from.Transform().LocalToWorld();
}

// An element's rectangle in the space of another object, spanned by its lower left and upper right corners.
inline Engine::Rect RectRelativeTo(const Engine::RectTransform& element, const Engine::SceneObject& to) {
    const Engine::Matrix way = TransformTo(element.Object(), to);
    const Engine::Rect own = element.Rect();
    return Engine::Rect::FromCorners(way.Point(own.Min()).XY(), way.Point(own.Max()).XY());
}

}  // namespace Tavrin::Omber::GUI::Guild::TransformExtension
