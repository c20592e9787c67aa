#include "quest/road/SceneSky.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/view/camera/CameraRuler.h"
#include "engine/render/SpriteRenderer.h"

using namespace Engine;

void SceneSky::OnLateUpdate() {
    constexpr float kDistance = 400;
    constexpr float kMargin = 1.04f;  // for a camera that shakes
    constexpr float kHair = 1.001f;   // rounding would leave a line open above an edge that just reaches the top
    const Camera* camera = CameraRuler::MainCamera();
    const auto* picture = Get<SpriteRenderer>();
    if (!camera || !picture || !picture->sprite) return;
    // Below, there is ground before it; but where the camera looks up further, as on high screens, it rises, and its
    // upper edge leans away.
    const Vector3 ahead = Transform().Forward(), seen = camera->Transform().Forward();
    const float lean = std::max(std::asin(seen.y) - std::asin(ahead.y), 0.0f);
    const float halfView = camera->fieldOfView * std::numbers::pi_v<float> / 360;
    const float height = 2 * kDistance * std::tan(halfView);
    const float leaning = 2 * kDistance * std::sin(halfView) / std::cos(halfView + lean);
    const Vector2 size = picture->sprite->Size() / picture->sprite->pixelsPerUnit;
    const float scale = std::max(
        {kMargin * (height / size.y), kMargin * (height * camera->Aspect() / size.x), kHair * leaning / size.y});
    Transform().SetPosition(camera->Transform().Position() + (lean > 0 ? seen : ahead) * kDistance);
    Transform().SetLocalScale({scale, scale, 1});
}
