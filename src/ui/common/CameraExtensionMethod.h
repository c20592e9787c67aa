#pragma once

#include <algorithm>

#include "engine/render/Camera.h"

namespace Tavrin::Omber::Common::CameraExtensionMethod {

// What stands over a battler stays between the upper edge of the screen and the bar below, as shares of its height.
inline constexpr float MIN_SCREEN_Y = 0.17f, MAX_SCREEN_Y = 0.89f;
// Width to height. What is higher than that only has more sky: the bar below is as high as on this screen.
inline constexpr float HIGHEST_SCREEN = 2.0f / 3;

// The point of the interface's world that lies on the screen where `point` lies for the game's camera.
inline Engine::Vector3 WorldToUICameraPoint(const Engine::Camera& camera, const Engine::Camera& uiCamera,
                                            const Engine::Vector3& point) {
    Engine::Vector3 place = camera.WorldToViewportPoint(point);
    const float lowest = MIN_SCREEN_Y * std::min(camera.Aspect() / HIGHEST_SCREEN, 1.0f);
    place.y = std::clamp(place.y, lowest, MAX_SCREEN_Y);
    return uiCamera.ViewportToWorldPoint(place);
}

// The point, brought down or up to where it is still seen.
inline Engine::Vector3 ClampWorldYPositionByScreen(const Engine::Camera& camera, const Engine::Vector3& point) {
    Engine::Vector3 place = camera.WorldToViewportPoint(point);
    if (place.y >= 0 && place.y <= MAX_SCREEN_Y) return point;
    place.y = std::clamp(place.y, 0.0f, MAX_SCREEN_Y);
    return camera.ViewportToWorldPoint(place);
}

}  // namespace Tavrin::Omber::Common::CameraExtensionMethod
