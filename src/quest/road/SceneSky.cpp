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
    const Camera* camera = CameraRuler::MainCamera();
    const auto* picture = Get<SpriteRenderer>();
    if (!camera || !picture || !picture->sprite) return;
    const float height = 2 * kDistance * std::tan(camera->fieldOfView * std::numbers::pi_v<float> / 360);
    const Vector2 size = picture->sprite->Size() / picture->sprite->pixelsPerUnit;
    const float scale = kMargin * std::max(height / size.y, height * camera->Aspect() / size.x);
    // Below, there is ground before it; but where the camera looks up further, as on high screens, it rises.
    const Vector3 ahead = Transform().Forward(), seen = camera->Transform().Forward();
    Transform().SetPosition(camera->Transform().Position() + (seen.y > ahead.y ? seen : ahead) * kDistance);
    Transform().SetLocalScale({scale, scale, 1});
}
