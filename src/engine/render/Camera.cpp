/*
 * Turns a camera's settings into matrices and converts points between world, screen and viewport.
 * The conversions rest on TargetSize, from which PixelRect and, unless it is fixed, the aspect
 * follow; so their results change with the picture, target or screen in use. Drawing itself is
 * left to RenderSystem, which as a friend can reach the size and painter kept here.
 */
#include "engine/render/Camera.h"

#include <cmath>
#include <numbers>

#include "engine/core/App.h"
#include "engine/data/Copy.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Painter.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"

namespace Engine {

ENUM_NAMES(CameraClear, Name, Nothing, Colour)

void Camera::Fields(FieldVisitor& v) {
    // CopyFrom goes through this list, so a setting that is missing here has to be copied there by
    // itself, as the target is.
    v("depth", depth);
    v("viewport", viewport);
    v("clear", clear);
    v("background", background);
    v("layerMask", layerMask);
    v("orthographic", orthographic);
    v("halfHeight", halfHeight);
    v("fieldOfView", fieldOfView);
    v("nearPlane", nearPlane);
    v("aspect", aspect);
    v("sortAxis", sortAxis);
}

// From the first camera on, frames are drawn.
void Camera::OnCreate() { App::Current().Part<RenderSystem>(); }

// The shift needs a layer from 0 to 31. If the table has no "IgnoreRendering", NumberOf gives -1
// and the mask alone decides.
bool Camera::Sees(int layer) const {
    return (layerMask >> layer & 1) != 0 && layer != Layers::NumberOf("IgnoreRendering");
}

Vector2 Camera::TargetSize() const {
    if (_size) return *_size;
    if (target) return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
    return App::Current().Part<Screen>().Size();
}

Rect Camera::PixelRect() const {
    const Vector2 size = TargetSize();
    return {viewport.x * size.x, viewport.y * size.y, viewport.width * size.x, viewport.height * size.y};
}

float Camera::Aspect() const {
    if (aspect) return *aspect;
    const Rect rect = PixelRect();
    return rect.height > 0 ? rect.width / rect.height : 1;
}

void Camera::CopyFrom(const Camera& other) {
    CopyMembers([&](FieldVisitor& v) { const_cast<Camera&>(other).Fields(v); }, [&](FieldVisitor& v) { Fields(v); });
    target = other.target;
    Transform().SetPosition(other.Transform().Position());
    Transform().SetRotation(other.Transform().Rotation());
}

void Camera::ClearNow(const Color& color) {
    if (!_painter) return;
    // The clip would hold the colour within a part of the target, so it is lifted for the moment
    // and then set again.
    const std::optional<Rect> clip = _painter->Clip();
    _painter->SetClip(std::nullopt);
    _painter->Clear(color);
    _painter->SetClip(clip);
}

// ---- Conversions ---------------------------------------------------------------------------------------------------

Matrix Camera::View() const {
    // The scale is fixed at 1, so that of the camera's object doesn't change the view.
    return Matrix::Placement(Transform().Position(), Transform().Rotation(), {1, 1, 1}).Inverse();
}

Matrix Camera::WorldToScreen() const {
    const Rect rect = PixelRect();
    const Vector2 centre = rect.Centre();
    const float half = orthographic ? halfHeight : std::tan(fieldOfView * std::numbers::pi_v<float> / 360);
    // Pixels per unit: a height of 1000 and a halfHeight of 5 give 500 / 5 = 100. In perspective
    // this holds at depth 1, and the last row of the matrix hands on the depth to divide by.
    const float up = rect.height / 2 / half, across = rect.width / 2 / (half * Aspect());
    const Matrix projection =
        orthographic ? Matrix{{{across, 0, 0, centre.x}, {0, up, 0, centre.y}, {0, 0, 1, 0}, {0, 0, 0, 1}}}
                     : Matrix{{{across, 0, centre.x, 0}, {0, up, centre.y, 0}, {0, 0, 1, 0}, {0, 0, 1, 0}}};
    return projection * View();
}

Vector3 Camera::WorldToScreenPoint(const Vector3& world) const {
    const Matrix matrix = WorldToScreen();
    const Vector3 point = matrix.Point(world);
    // In perspective the third and fourth rows are equal, so after the division each depth would
    // be 1; z is taken from the undivided point instead.
    return {point.x, point.y, matrix.AffinePoint(world).z};
}

Vector3 Camera::ScreenToWorldPoint(const Vector3& screen) const {
    const Rect rect = PixelRect();
    const Vector2 centre = rect.Centre();
    const float half = orthographic ? halfHeight : std::tan(fieldOfView * std::numbers::pi_v<float> / 360) * screen.z;
    // From -1 to 1 between the edges: 250 pixels above the centre of a height of 1000 are 0.5,
    // which is 2.5 units with a halfHeight of 5. A side without length counts as its centre.
    const auto share = [](float distance, float length) { return length > 0 ? distance / (length / 2) : 0; };
    const Vector3 seen(share(screen.x - centre.x, rect.width) * half * Aspect(),
                       share(screen.y - centre.y, rect.height) * half, screen.z);
    return Transform().Position() + Transform().Rotation() * seen;
}

Vector3 Camera::WorldToViewportPoint(const Vector3& world) const {
    const Vector3 screen = WorldToScreenPoint(world);
    const Rect rect = PixelRect();
    return {(screen.x - rect.x) / rect.width, (screen.y - rect.y) / rect.height, screen.z};
}

Vector3 Camera::ViewportToWorldPoint(const Vector3& point) const {
    const Rect rect = PixelRect();
    return ScreenToWorldPoint({rect.x + point.x * rect.width, rect.y + point.y * rect.height, point.z});
}

Vector2 ScreenPoint(const Camera* camera, const Vector3& world) {
    return (camera ? camera->WorldToScreenPoint(world) : world).XY();
}

// ---- Drawing -------------------------------------------------------------------------------------------------------

Pixels Camera::RenderTo(int width, int height) {
    return App::Current().Part<RenderSystem>().Picture(*this, width, height);
}

Camera* Camera::Main() { return App::Current().Part<RenderSystem>().MainCamera(); }

}  // namespace Engine
