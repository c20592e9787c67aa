/*
 * Draws the outline and the name of each active object that has a size over the picture.
 * DrawOverlay goes through the objects of the scenes and asks CornersOf for four points on the
 * screen, then hands neighbouring points to DrawLine and the second point to DrawName. Objects
 * with a RectTransform are measured by it, others by their bounds.
 */
#include "omber-look/Outlines.h"

#include <array>

#include "engine/render/Camera.h"
#include "engine/render/Painter.h"
#include "engine/scene/Scenes.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"

using namespace Engine;

namespace Look {
namespace {

constexpr float kTextSize = 14;
constexpr Color32 kLine(255, 216, 115, 200);

void DrawLine(Painter& painter, Vector2 from, Vector2 to) {
    const Vector2 along = to - from;
    // This also keeps the division by the length below away from zero.
    if (along.Length() < 1) return;
    // Half a pixel to each side makes a line one pixel wide: for along (10, 0), side is (0, 10) *
    // 0.05 = (0, 0.5).
    const Vector2 side = Vector2{-along.y, along.x} * (0.5f / along.Length());
    const ScreenVertex corners[] = {
        {from - side, kLine, {}}, {from + side, kLine, {}}, {to + side, kLine, {}}, {to - side, kLine, {}}};
    static constexpr std::uint32_t kQuad[] = {0, 1, 2, 2, 3, 0};
    painter.Draw(nullptr, corners, kQuad);
}

void DrawName(Painter& painter, const std::string& name, Vector2 corner) {
    TextSettings settings;
    settings.size = kTextSize;
    settings.rich = settings.wrap = false;
    settings.alignment = TextAnchor::UpperLeft;
    settings.outlineWidth = 2;
    const TextLayout layout(name, settings, {});
    const Vector2 size = layout.PreferredSize();
    // The box of the name starts 2 to the right of the corner and has its upper end at the height
    // of the corner.
    for (const TextPiece& piece : layout.Build({corner.x + 2, corner.y - size.y, size.x, size.y}, 1)) {
        std::vector<ScreenVertex> vertices;
        for (const Vertex& vertex : piece.mesh.vertices) {
            vertices.push_back({vertex.position.XY(), vertex.color, vertex.uv});
        }
        painter.Draw(piece.texture.Get(), vertices, piece.mesh.indices);
    }
}

// The corners of an object as they are seen; none when it has no size.
std::optional<std::array<Vector2, 4>> CornersOf(const SceneObject& object, const Camera* worldCamera) {
    std::array<Vector3, 4> corners;
    const Camera* camera = worldCamera;
    if (const RectTransform* rect = object.Rect()) {
        corners = rect->WorldCorners();
        const Canvas* canvas = object.GetInParents<Canvas>();
        if (canvas) canvas = &canvas->Root();
        // The order matters: a canvas on the screen needs no camera, but a camera of the canvas's
        // own, asked for last, replaces either choice. The root canvas decides, not the nearest
        // one.
        if (canvas && canvas->IsOnScreen()) camera = nullptr;
        if (canvas && canvas->Camera()) camera = canvas->Camera();
    } else if (const auto* bounded = object.Get<IBounded>()) {
        const Box3 box = bounded->Bounds();
        // Bounds without extents would put four equal points and a name on one spot.
        if (box.extents == Vector3()) return std::nullopt;
        const Vector3 min = box.Min(), max = box.Max();
        // The face at min.z stands for the whole box. Its corners go round from the lower left
        // over the upper left, so that neighbours in the array share an edge and the second is
        // where the name goes.
        corners = {min, {min.x, max.y, min.z}, {max.x, max.y, min.z}, {max.x, min.y, min.z}};
    } else {
        return std::nullopt;
    }
    std::array<Vector2, 4> seen;
    for (std::size_t i = 0; i < corners.size(); ++i) seen[i] = ScreenPoint(camera, corners[i]);
    return seen;
}

}  // namespace

void Outlines::DrawOverlay(Painter& painter) {
    const Scenes& scenes = App::Current().Part<Scenes>();
    // Without a main camera, one found in the scenes serves for objects that stand in the world.
    const Camera* camera = Camera::Main() ? Camera::Main() : scenes.Find<Camera>();
    scenes.EachObject([&](SceneObject& object) {
        const auto corners = object.IsActive() ? CornersOf(object, camera) : std::nullopt;
        if (!corners) return true;
        // The remainder leads from the last corner back to the first and closes the outline.
        for (std::size_t i = 0; i < corners->size(); ++i) DrawLine(painter, (*corners)[i], (*corners)[(i + 1) % 4]);
        DrawName(painter, object.Name(), (*corners)[1]);
        return true;
    });
}

}  // namespace Look
