/*
 * Fits canvases to the screen or a camera, and draws and hit-tests the graphics below them. The
 * system fits the canvases before layout is resolved and has the roots prepare their graphics;
 * Draw() and Hit() then walk the same flat list, one forwards, the other backwards. Refresh()
 * gathers that list and a table of style levels from the tree, and does so again only when the
 * tree's version has changed. Graphics below a nested canvas are in the list of the root, which
 * draws them.
 */
#include "engine/ui/Canvas.h"

#include <cstring>
#include <numbers>

#include "engine/data/EnumNames.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScreenPoints.h"

namespace Engine {
namespace {

// Rectangles that don't meet give an empty one, not a negative size: 0 to 10 and 20 to 30 give min
// 20 and max 10, which is raised to 20. Draw() skips items with an empty clip.
Rect Intersection(const Rect& a, const Rect& b) {
    const Vector2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
    const Vector2 max{std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height)};
    return Rect::FromCorners(min, {std::max(min.x, max.x), std::max(min.y, max.y)});
}

// Its place among canvases; equal ones stand in hierarchy order.
std::pair<int, int> OrderOf(const Canvas* canvas) { return {canvas->Layer().Position(), canvas->SortingOrder()}; }

bool IsNear(const Vector3& a, const Vector3& b) {
    const auto near = [](float x, float y) { return std::abs(x - y) <= 1e-6f * std::max({1.0f, std::abs(x)}); };
    return near(a.x, b.x) && near(a.y, b.y) && near(a.z, b.z);
}

bool IsNear(const Quaternion& a, const Quaternion& b) {
    // q and -q are the same turn, hence the absolute value.
    return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 1 - 1e-7f;
}

}  // namespace

ENUM_NAMES(CanvasMode, Name, Screen, Camera, World)
ENUM_NAMES(ScaleMode, Name, Match, Expand, Shrink)

// ---- Canvas --------------------------------------------------------------------------------------------------------

void Canvas::Fields(FieldVisitor& v) {
    Visual::Fields(v);
    v("mode", _mode);
    v(Key("camera").Optional(), _camera);
    v("distance", _distance);
    v("catchesPointer", _catchesPointer);
}

void Canvas::OnEnable() {
    // Collect() leaves out what lies below a disabled canvas, so the lists of the canvases above
    // must be gathered again.
    Part<CanvasSystem>().ForgetContents();
    Fit();
}

void Canvas::OnDisable() { Part<CanvasSystem>().ForgetContents(); }

void Canvas::SetMode(CanvasMode mode) {
    _mode = mode;
    Fit();
}

void Canvas::SetCamera(Engine::Camera* camera) {
    _camera = camera;
    Fit();
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    for (const SceneObject* object = Object().Parent(); object; object = object->Parent()) {
        if (const Canvas* canvas = object->Get<Canvas>()) root = canvas;
    }
    return *root;
}

// Sets the pixels per unit and, for screen and camera canvases, the rectangle itself. A world
// canvas stays where the scene puts it, and a nested one only takes over the number of its root.
void Canvas::Fit() {
    RectTransform* const rect = Object().Rect();
    if (!rect || !Object().IsActive()) return;
    if (const Canvas& root = Root(); &root != this) {
        _pixelsPerUnit = root._pixelsPerUnit;
        return;
    }
    const Engine::Camera* const camera = _mode == CanvasMode::World && !_camera ? Camera::Main() : _camera.Get();
    if (_mode == CanvasMode::World) {
        if (!camera) return;
        // Measures how many pixels one unit of the canvas takes at its place, along the camera's
        // up direction.
        const Vector3 place = rect->Position(), above = place + camera->Transform().Up() * rect->Scale().y;
        const float pixels = (ScreenPoint(camera, above) - ScreenPoint(camera, place)).Length();
        // A little nearer or farther isn't worth new pictures of all characters.
        const float change = pixels / _pixelsPerUnit;
        // At 10 pixels per unit the number stays until the measure falls below 6.7 or rises above
        // 15.
        if (std::isfinite(pixels) && pixels > 0 && (change < 0.67f || change > 1.5f)) _pixelsPerUnit = pixels;
        return;
    }

    const Vector2 pixels = IsOnScreen() ? Part<Screen>().Size() : camera->PixelRect().Size();
    const CanvasScaler* scaler = Get<CanvasScaler>();
    _pixelsPerUnit = scaler && scaler->IsEnabled() ? scaler->ScaleFor(pixels) : 1;
    // Written so that NaN is caught too; a comparison with <= would let it pass.
    if (!(_pixelsPerUnit > 0) || !std::isfinite(_pixelsPerUnit)) _pixelsPerUnit = 1;
    float scale = _pixelsPerUnit;
    Vector3 place = pixels / 2;
    Quaternion rotation;
    if (!IsOnScreen()) {
        // Half the height that the camera sees at that distance. The field of view is a full angle
        // in degrees: 60 at a distance of 10 gives 10 * tan(30°), about 5.77.
        const float halfHeight = camera->orthographic
                                     ? camera->halfHeight
                                     : _distance * std::tan(camera->fieldOfView * std::numbers::pi_v<float> / 360);
        // 1080 pixels at 2 per unit are 540 units; if the camera sees a height of 10.8, the scale
        // becomes 10.8 / 540 = 0.02.
        scale = 2 * halfHeight / (pixels.y / _pixelsPerUnit);
        place = camera->Transform().Position() + camera->Transform().Forward() * _distance;
        rotation = camera->Transform().Rotation();
    }
    // Only what differs: a moved canvas is projected anew.
    rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect->SetPivot({0.5f, 0.5f});
    rect->SetSizeDelta((scaler ? scaler->PartOf(pixels) : pixels) / _pixelsPerUnit);
    if (!IsNear(rect->LocalScale(), {scale, scale, scale})) rect->SetLocalScale({scale, scale, scale});
    if (!IsNear(rect->Rotation(), rotation)) rect->SetRotation(rotation);
    if (!IsNear(rect->Position(), place)) rect->SetPosition(place);
}

void Canvas::Refresh() {
    const std::uint64_t version = Part<Scenes>().TreeVersion();
    if (_treeVersion == version) return;
    _treeVersion = version;
    _items.clear();
    _levels.clear();
    // Level 0 belongs to no component: Draw() puts the painter's clip there, and the other levels
    // build on it.
    _levels.push_back({-1, nullptr, nullptr, {}});
    Collect(Object(), 0);
}

// Goes depth first, so parents come before children and later items lie over earlier ones. The
// level is a copy: what an object's stylers add reaches its children, not its siblings.
void Canvas::Collect(SceneObject& object, int level) {
    if (!object.IsActive() || !object.Rect()) return;
    if (const Canvas* canvas = object.Get<Canvas>(); canvas && !canvas->IsEnabled()) return;
    const auto addLevels = [&](bool stylingItself) {
        for (Component* component : object.Components()) {
            const ICanvasStyler* styler = As<ICanvasStyler>(component);
            if (!styler || styler->StylesItself() != stylingItself) continue;
            _levels.push_back({level, component, styler, {}});
            level = static_cast<int>(_levels.size()) - 1;
        }
    };
    // Stylers that style themselves come before the graphics of their object, the rest after them,
    // where they touch only the children.
    addLevels(true);
    for (Component* component : object.Components()) {
        if (Graphic* graphic = As<Graphic>(component)) _items.push_back({graphic, level});
    }
    addLevels(false);
    for (SceneObject* child : object.Children()) Collect(*child, level);
}

void Canvas::Prepare() {
    Refresh();
    // By index: mesh modifiers may change the tree.
    for (std::size_t i = 0; i < _items.size(); ++i) {
        if (_items[i].graphic->IsActiveAndEnabled()) _items[i].graphic->Prepare(_pixelsPerUnit);
    }
}

Box3 Canvas::Bounds() const {
    Box3 bounds;
    if (!Object().Rect() || IsOnScreen()) return bounds;
    const auto corners = Object().Rect()->WorldCorners();
    bounds.centre = corners[0];
    for (const Vector3& corner : corners) bounds.Grow(corner);
    return bounds;
}

bool Canvas::IsMeantFor(const Engine::Camera& camera) const {
    if (IsOnScreen() || !IsRoot()) return false;
    return _mode == CanvasMode::Camera ? _camera == &camera : Visual::IsMeantFor(camera);
}

void Canvas::Draw(DrawContext& context) { Draw(context.painter, context.worldToScreen, &context.camera); }

std::optional<std::pair<int, int>> Canvas::OverlayOrder() const {
    if (!IsOnScreen() || !IsRoot()) return std::nullopt;
    return OrderOf(this);
}

void Canvas::Draw(Painter& painter, const Matrix& worldToScreen, const Engine::Camera* camera) {
    Prepare();
    // Compared byte by byte with the view of the last call, so two views drawn in turn raise the
    // number each time.
    if (std::memcmp(&worldToScreen, &_view, sizeof _view) != 0) {
        _view = worldToScreen;
        ++_viewVersion;
    }
    const std::optional<Rect> outside = painter.Clip();
    std::optional<Rect> clip = _levels[0].style.clip = outside;
    for (std::size_t i = 1; i < _levels.size(); ++i) {
        Level& level = _levels[i];
        // The level above has a lower index and is finished already. Starting from its style each
        // time keeps tints from multiplying over frames.
        level.style = _levels[level.above].style;
        if (level.component->IsActiveAndEnabled()) level.styler->Style(level.style, worldToScreen);
    }
    for (const Item& item : _items) {
        Graphic& graphic = *item.graphic;
        if (!graphic.IsActiveAndEnabled() || (camera && !camera->Sees(graphic.Object().Layer()))) continue;
        const CanvasStyle& style = _levels[item.level].style;
        if (style.clip && (style.clip->width <= 0 || style.clip->height <= 0)) continue;
        if (style.clip != clip) {
            clip = style.clip;
            painter.SetClip(clip);
        }
        Guarded(graphic, "Draw", [&] { graphic.Draw(painter, style, worldToScreen, _viewVersion); });
    }
    if (clip != outside) painter.SetClip(outside);
}

SceneObject* Canvas::Hit(Vector2 screenPoint, Engine::Camera* camera) {
    if (!_catchesPointer) return nullptr;
    Refresh();
    const Matrix worldToScreen = WorldToScreen(camera);
    // Climbs past this canvas to the top of the tree, so that a filter anywhere above can turn the
    // point down.
    const auto accepts = [&](const SceneObject* object) {
        for (; object; object = object->Parent()) {
            for (Component* component : object->Components()) {
                const IRaycastFilter* filter = As<IRaycastFilter>(component);
                if (filter && component->IsActiveAndEnabled() && !filter->Accepts(screenPoint, camera)) return false;
            }
        }
        return true;
    };
    // Backwards, as the last drawn lies on top. The test of the rectangle comes before the climb
    // through the parents, which then runs only for graphics under the point.
    for (auto item = _items.rbegin(); item != _items.rend(); ++item) {
        const Graphic& graphic = *item->graphic;
        if (!graphic.IsActiveAndEnabled() || (camera && !camera->Sees(graphic.Object().Layer()))) continue;
        if (IsRectAt(graphic.Rect(), screenPoint, worldToScreen) && graphic.CatchesPointer() &&
            accepts(&graphic.Object())) {
            return &graphic.Object();
        }
    }
    return nullptr;
}

// ---- CanvasScaler --------------------------------------------------------------------------------------------------

void CanvasScaler::Fields(FieldVisitor& v) {
    v("resolution", _resolution);
    v("mode", _mode);
    v("match", _match);
    v("widest", _widest);
}

void CanvasScaler::SetReferenceResolution(Vector2 resolution) {
    _resolution = resolution;
    Apply();
}

void CanvasScaler::SetMode(ScaleMode mode) {
    _mode = mode;
    Apply();
}

void CanvasScaler::SetMatchShare(float share) {
    _match = share;
    Apply();
}

void CanvasScaler::Apply() {
    if (Canvas* canvas = Get<Canvas>(); canvas && canvas->IsActiveAndEnabled()) canvas->Fit();
}

float CanvasScaler::ScaleFor(Vector2 screen) const {
    const float byWidth = screen.x / _resolution.x, byHeight = screen.y / _resolution.y;
    switch (_mode) {
        // Between the logarithms, so that doubling and halving weigh the same: 2 across and 0.5
        // down with a match of 0.5 give 1, where a plain mean gives 1.25.
        case ScaleMode::Match: return std::exp2(Lerp(std::log2(byWidth), std::log2(byHeight), _match));
        // The reference area fits whole; with Shrink it covers the whole screen instead.
        case ScaleMode::Expand: return std::min(byWidth, byHeight);
        case ScaleMode::Shrink: return std::max(byWidth, byHeight);
    }
    return 1;
}

Vector2 CanvasScaler::PartOf(Vector2 screen) const {
    // A limit of 2 makes 2000 by 1000 of a screen of 2400 by 1000; 0 sets none.
    return {_widest > 0 ? std::min(screen.x, screen.y * _widest) : screen.x, screen.y};
}

// ---- RectMask ------------------------------------------------------------------------------------------------------

void RectMask::Style(CanvasStyle& style, const Matrix& worldToScreen) const {
    Vector2 min{1e30f, 1e30f}, max{-1e30f, -1e30f};
    // A turned rectangle clips by the upright box around it. Rect() is there while drawing, as
    // Collect() passes over objects without one.
    for (const Vector3& corner : Object().Rect()->WorldCorners()) {
        const Vector3 place = worldToScreen.Point(corner);
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
    const Rect area = Rect::FromCorners(min, max);
    style.clip = style.clip ? Intersection(*style.clip, area) : area;
}

bool RectMask::Accepts(Vector2 screenPoint, const Camera* camera) const {
    const RectTransform* rect = Object().Rect();
    return !rect || IsRectAt(*rect, screenPoint, WorldToScreen(camera));
}

// ---- CanvasSystem --------------------------------------------------------------------------------------------------

CanvasSystem::CanvasSystem(App& app) : _scenes(app.Part<Scenes>()) {
    // Asked for anew each time: handlers of a new size, and mesh modifiers, may change the tree.
    app.Part<LayoutSystem>().BeforeResolve([this] {
        for (std::size_t i = 0; i < All().size(); ++i) All()[i]->Fit();
    });
    app.At(Phase::Layout, 100, [this] {
        // Roots are enough, as their lists hold the graphics of nested canvases.
        for (std::size_t i = 0; i < Roots().size(); ++i) _roots[i]->Prepare();
    });
}

const std::vector<Canvas*>& CanvasSystem::All() {
    if (_treeVersion != _scenes.TreeVersion()) {
        _treeVersion = _scenes.TreeVersion();
        _all.clear();
        _scenes.EachObject([this](SceneObject& object) {
            if (object.IsActive()) object.Collect(_all);
            return true;
        });
    }
    return _all;
}

const std::vector<Canvas*>& CanvasSystem::Roots() {
    _roots.clear();
    for (Canvas* canvas : All()) {
        if (!canvas->IsActiveAndEnabled() || !canvas->IsRoot()) continue;
        // Goes behind equal ones, so these keep the order of All().
        _roots.insert(std::ranges::upper_bound(_roots, OrderOf(canvas), {}, OrderOf), canvas);
    }
    return _roots;
}

// Resets the mark by which Refresh() knows its lists to be current. It does so for each listed
// canvas, as a change may concern any canvas above.
void CanvasSystem::ForgetContents() {
    for (Canvas* canvas : All()) canvas->_treeVersion = 0;
}

}  // namespace Engine
