#pragma once

#include <algorithm>

#include "engine/render/Camera.h"

// Shares of the screen's height, for what must keep clear of its edges.
namespace Tavrin::Omber::Common::CameraExtensionMethod {

inline constexpr float MIN_SCREEN_Y = 0.17f, MAX_SCREEN_Y = 0.89f;

// Where the page's camera sees what the game's camera sees at a point.
inline Engine::Vector3 WorldToUICameraPoint(const Engine::Camera& camera, const Engine::Camera& uiCamera,
                                            const Engine::Vector3& gameviewPoint) {
    Engine::Vector3 point = camera.WorldToViewportPoint(gameviewPoint);
    point.y = std::clamp(point.y, MIN_SCREEN_Y, MAX_SCREEN_Y);
    return uiCamera.ViewportToWorldPoint(point);
}

// The point, or the highest one that still counts as on the screen.
inline Engine::Vector3 ClampWorldYPositionByScreen(const Engine::Camera& camera, const Engine::Vector3& point) {
    Engine::Vector3 seen = camera.WorldToViewportPoint(point);
    seen.y = std::clamp(seen.y, 0.0f, MAX_SCREEN_Y);
    return camera.ViewportToWorldPoint(seen);
}

}  // namespace Tavrin::Omber::Common::CameraExtensionMethod
