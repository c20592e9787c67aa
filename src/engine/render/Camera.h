#pragma once

#include <optional>

#include "engine/render/Renderer.h"

namespace Engine {

enum class CameraClear { Nothing, Colour };

// Sees the objects of its layers and draws them, far first. Conversions work on disabled cameras too.
class Camera : public Component {
public:
    void Fields(FieldVisitor& v) override;

    float depth = 0;  // cameras draw in this order
    Rect viewport{0, 0, 1, 1};
    CameraClear clear = CameraClear::Colour;
    Color background{0, 0, 0, 1};
    std::uint32_t layerMask = 0xFFFFFFFF;
    bool orthographic = true;
    float halfHeight = 5;    // of an orthographic view, in units
    float fieldOfView = 60;  // of a perspective view, from top to bottom, in degrees
    float nearPlane = 0.3f;
    std::optional<float> aspect;      // none: follows the viewport
    std::optional<Vector3> sortAxis;  // none: the view's forward

    bool Sees(int layer) const { return layerMask >> layer & 1; }
    float Aspect() const;
    // Its part of the screen, in pixels.
    Rect PixelRect() const;
    void CopyFrom(const Camera& other);
    void ClearNow();

    // Pixels from the lower left of the screen; z is the depth along the view.
    Matrix WorldToScreen() const;
    Vector3 WorldToScreenPoint(const Vector3& world) const;
    Vector3 ScreenToWorldPoint(const Vector3& screen) const;
    Vector3 WorldToViewportPoint(const Vector3& world) const;
    Vector3 ViewportToWorldPoint(const Vector3& viewport) const;

    // Draws what it sees into a picture of this size.
    Pixels RenderTo(int width, int height);

    // The enabled one tagged "MainCamera".
    static Camera* Main();
};

}  // namespace Engine
