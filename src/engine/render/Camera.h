#pragma once

#include <optional>

#include "engine/render/Renderer.h"

namespace Engine {

enum class CameraClear { Nothing, Colour };
const EnumTable& NamesOf(CameraClear);

// Sees the objects of its layers and draws them, far first. Conversions work on disabled cameras too.
class Camera : public Component {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;

    float depth = 0;  // cameras draw in this order
    Rect viewport{0, 0, 1, 1};
    CameraClear clear = CameraClear::Colour;
    Color background{0, 0, 0, 1};
    LayerMask layerMask;
    bool orthographic = true;
    float halfHeight = 5;    // of an orthographic view, in units
    float fieldOfView = 60;  // of a perspective view, from top to bottom, in degrees
    float nearPlane = 0.3f;
    std::optional<float> aspect;      // none: follows the viewport
    std::optional<Vector3> sortAxis;  // none: the view's forward
    AssetRef<Texture> target;         // none: the screen

    // None sees "IgnoreRendering".
    bool Sees(int layer) const;
    float Aspect() const;
    // Its part of the screen or target, in pixels.
    Rect PixelRect() const;
    // All settings, and the place in the world.
    void CopyFrom(const Camera& other);
    // Fills the whole screen or target while it is being drawn: in OnPreRender.
    void ClearNow(const Color& color = {0, 0, 0, 1});

    // Pixels from the lower left of the screen; z is the depth along the view.
    Matrix WorldToScreen() const;
    Vector3 WorldToScreenPoint(const Vector3& world) const;
    Vector3 ScreenToWorldPoint(const Vector3& screen) const;
    // 0 to 1 over its part of the screen.
    Vector3 WorldToViewportPoint(const Vector3& world) const;
    Vector3 ViewportToWorldPoint(const Vector3& viewport) const;

    // Draws what it sees into a picture of this size.
    Pixels RenderTo(int width, int height);

    // The enabled one tagged "MainCamera".
    static Camera* Main();

private:
    friend class RenderSystem;

    Vector2 TargetSize() const;
    // From the world to its own axes.
    Matrix View() const;

    std::optional<Vector2> _size;  // of the picture it is drawing into
    Painter* _painter = nullptr;   // while it draws
};

// Where a point of the world is on the screen. Without a camera, as on a screen canvas, the world's units are pixels.
Vector2 ScreenPoint(const Camera* camera, const Vector3& world);

}  // namespace Engine
