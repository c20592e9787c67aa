/*
 * Draws a text in the world from a layout and from pieces of mesh, both made only when needed. A
 * change drops them; the layout returns with the next measuring or drawing, the pieces with the
 * next drawing. Each drawing first finds how many pixels a unit takes on the screen, and builds
 * new pieces when the present ones don't suit that.
 */
#include "engine/text/MeshText.h"

#include <cmath>

#include "engine/scene/Transform.h"
#include "engine/text/Localization.h"

namespace Engine {

MeshText::MeshText() {
    _settings.size = 0.5f;
    _settings.minSize = 0.1f;
    _settings.maxSize = 1;
}

void MeshText::Fields(FieldVisitor& v) {
    Renderer::Fields(v);
    v("text", _text);
    v("alpha", _alpha);
    _settings.Fields(v);
}

void MeshText::OnCreate() {
    // Other languages have other shapes for the same characters.
    App::Current().Part<Localization>().Changed.Connect(Owned(), [this] { Rebuild(); });
}

void MeshText::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    Rebuild();
}

void MeshText::Rebuild() {
    _layout.reset();
    _pieces.clear();
    // Zero suits no scale, which makes the next drawing build. _lastSeen is kept, so a text that
    // changes while it grows still counts as moving.
    _builtFor = 0;
}

Rect MeshText::Place() const { return Object().Rect() ? Object().Rect()->Rect() : Rect(); }

const TextLayout& MeshText::Layout() const {
    if (!_layout) _layout.emplace(_text, _settings, Place().Size());
    return *_layout;
}

Box3 MeshText::Bounds() const {
    if (_text.empty()) return {Transform().Position(), {}};
    const Rect area = Layout().Bounds(Place());
    return BoundsInWorld(Transform().LocalToWorld(), area.Min(), area.Max());
}

void MeshText::Draw(DrawContext& context) {
    if (_text.empty() || _alpha <= 0) return;
    const Matrix toWorld = Transform().LocalToWorld(), toScreen = context.worldToScreen * toWorld;
    // One text height, taken to the screen and divided by its length again, gives the pixels per
    // unit. A size of 0 yields no finite number, and BuildFor then leaves the pieces alone.
    const Vector3 up = toScreen.Point({0, _settings.size, 0}) - toScreen.Point({});
    BuildFor(Vector2{up.x, up.y}.Length() / _settings.size);

    Surface surface = CurrentSurface();
    surface.tint.a *= _alpha;
    for (const TextPiece& piece : _pieces) {
        surface.texture = piece.texture;
        DrawTriangles(context, toWorld, piece.mesh.vertices, piece.mesh.indices, surface);
    }
}

// Pictures of exactly the right size for a text at rest; for one that grows, shrinks or comes nearer, a few sizes that
// are stretched.
void MeshText::BuildFor(float pixelsPerUnit) {
    if (!std::isfinite(pixelsPerUnit) || pixelsPerUnit <= 0) return;
    const auto differs = [&](float other) { return std::abs(other - pixelsPerUnit) > pixelsPerUnit * 1e-3f; };
    const bool rests = _lastSeen == 0 || !differs(_lastSeen);
    _lastSeen = pixelsPerUnit;
    // While moving, pieces serve from exactly the right size up to twice that, so they are shrunk
    // and not enlarged.
    if (rests ? !differs(_builtFor) : _builtFor >= pixelsPerUnit && _builtFor <= pixelsPerUnit * 2) return;
    // Rounds up to the next half power of two: 100 pixels a unit builds for 128, which then lasts
    // from 64 to 128.
    _builtFor = rests ? pixelsPerUnit : std::exp2(std::ceil(std::log2(pixelsPerUnit) * 2) / 2);
    _pieces = Layout().Build(Place(), _builtFor);
}

}  // namespace Engine
