#include "engine/render/RenderSystem.h"

#include <algorithm>
#include <tuple>

#include "engine/render/Camera.h"
#include "engine/render/IAnimated.h"
#include "engine/render/Painter.h"
#include "engine/render/PictureLoads.h"
#include "engine/render/PicturePainter.h"
#include "engine/render/Screen.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// A painter of pictures has all textures for itself; it goes when it wasn't needed for so long.
constexpr int kFramesKept = 30;

// Whether a box reaches into a view. It may say yes for one that passes close by a corner.
bool Reaches(const Matrix& toScreen, const Rect& rect, float nearPlane, const Box3& box) {
    const Vector3 min = box.Min(), max = box.Max();
    int beyond[5] = {};
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 point(corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z);
        const Vector3 p = toScreen.AffinePoint(point);
        const auto& last = toScreen.m[3];
        const float w = last[0] * point.x + last[1] * point.y + last[2] * point.z + last[3];
        beyond[0] += p.x <= rect.x * w;
        beyond[1] += p.x >= (rect.x + rect.width) * w;
        beyond[2] += p.y <= rect.y * w;
        beyond[3] += p.y >= (rect.y + rect.height) * w;
        beyond[4] += p.z < nearPlane;
    }
    return std::ranges::none_of(beyond, [](int corners) { return corners == 8; });
}

}  // namespace

RenderSystem::RenderSystem(App& app) : _app(app), _loads(app.Part<PictureLoads>()) {
    app.At(Phase::Animation, 30, [this] { Animate(); });
    app.At(Phase::Render, 0, [this] { Render(); });
}

RenderSystem::~RenderSystem() = default;

void RenderSystem::SetTarget(IFrameTarget* target) {
    _target = target;
    if (target) _loads.Begin();
}

void RenderSystem::Collect() {
    const Scenes& scenes = _app.Part<Scenes>();
    if (_treeVersion == scenes.TreeVersion()) return;
    _treeVersion = scenes.TreeVersion();
    _visuals.clear();
    _cameras.clear();
    _overlays.clear();
    _animated.clear();
    scenes.EachObject([this](SceneObject& object) {
        if (!object.IsActive()) return true;
        for (Component* component : object.Components()) {
            if (auto* visual = As<Visual>(component)) _visuals.push_back(visual);
            if (auto* camera = As<Camera>(component)) _cameras.push_back(camera);
            if (auto* overlay = As<IOverlay>(component)) _overlays.push_back({component, overlay});
            if (auto* animated = As<IAnimated>(component)) _animated.push_back({component, animated});
        }
        return true;
    });
}

std::vector<Camera*> RenderSystem::CamerasByDepth() {
    Collect();
    std::vector<Camera*> cameras = _cameras;
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
    return cameras;
}

void RenderSystem::Animate() {
    Collect();
    const float seconds = _app.Clock().Delta();
    const auto animated = _animated;
    for (const auto& [component, interface] : animated) {
        if (!component->IsActiveAndEnabled()) continue;
        Guarded(*component, "Animate", [&] { interface->Animate(seconds); });
    }
}

std::vector<RenderSystem::Seen> RenderSystem::InView(const Camera& camera) const {
    const Matrix toScreen = camera.WorldToScreen();
    const Rect rect = camera.PixelRect();
    const Vector3 position = camera.Transform().Position(),
                  axis = camera.sortAxis.value_or(camera.Transform().Forward());
    std::vector<Seen> seen;
    for (Visual* visual : _visuals) {
        if (!visual->IsActiveAndEnabled() || !visual->IsMeantFor(camera)) continue;
        const Box3 bounds = visual->Bounds();
        if (bounds.extents == Vector3() || !Reaches(toScreen, rect, camera.nearPlane, bounds)) continue;
        seen.push_back({visual, visual->Layer().Position(), visual->SortingOrder(),
                        Dot(visual->Transform().Position() - position, axis) + visual->SortOffset(),
                        visual->IsOnTop()});
    }
    std::ranges::stable_sort(
        seen, {}, [](const Seen& entry) { return std::tuple(entry.onTop, entry.layer, entry.order, -entry.distance); });
    return seen;
}

Camera* RenderSystem::MainCamera() {
    Collect();
    const auto main = std::ranges::find_if(_cameras, [](Camera* camera) {
        return camera->IsActiveAndEnabled() && camera->Object().Tag() == "MainCamera";
    });
    return main == _cameras.end() ? nullptr : *main;
}

void RenderSystem::Render() {
    const std::vector<Camera*> cameras = CamerasByDepth();
    Painter* const painter = _target ? &_target->Begin(_app.Part<Screen>().Size()) : nullptr;
    if (painter) {
        _loads.HandTo(*painter);
        painter->Clear({0, 0, 0, 1});
    }
    const std::int64_t frame = _app.Clock().FrameNumber();
    if (frame > _picturesUsed + kFramesKept) _pictures.reset();
    std::vector<Ref<Visual>> visible;
    const auto found = [&](Visual& visual) {
        if (std::exchange(visual._seenIn, frame) != frame) visible.emplace_back(&visual);
        if (std::exchange(visual._visible, true)) return;
        visual.Object().Notify(kHasVisibility, &Component::OnBecameVisible);
    };
    for (Camera* camera : cameras) {
        if (!camera->IsActiveAndEnabled()) continue;
        if (painter && camera->target) {
            DrawInto(*camera->target, *camera, found);
        } else {
            Draw(*camera, painter, found);
        }
    }
    for (const Ref<Visual>& before : _visible) {
        if (!before || before->_seenIn == frame) continue;
        before->_visible = false;
        before->Object().Notify(kHasVisibility, &Component::OnBecameInvisible);
    }
    _visible = std::move(visible);
    if (!painter) return;
    DrawOverlays(*painter);
    _target->End();
}

void RenderSystem::Draw(Camera& camera, Painter* painter, SeenHandler found) {
    // Given back however the drawing ends: a callback may draw the same camera into a picture.
    struct Restore {
        Camera& camera;
        Painter* painter;
        std::optional<Vector2> size;
        ~Restore() {
            camera._painter = painter;
            camera._size = size;
        }
    } restore{camera, camera._painter, camera._size};
    camera._painter = painter;
    if (painter) camera._size = painter->Size();

    CallAll<&Component::OnPreRender>(&camera.Object());
    Collect();
    const std::vector<Seen> seen = InView(camera);
    std::vector<SceneObject*> told;
    for (const Seen& entry : seen) {
        found(*entry.visual);
        SceneObject& object = entry.visual->Object();
        if (!(object.Callbacks() & kHasWillRender) || std::ranges::find(told, &object) != told.end()) continue;
        told.push_back(&object);
        CallAll<&Component::OnWillRender>(&object, camera);
    }
    if (!painter) return;

    const ClipScope clip(*painter, camera.PixelRect());
    if (camera.clear == CameraClear::Colour) painter->Clear(camera.background);
    DrawContext context{camera, *painter, camera.WorldToScreen()};
    for (const Seen& entry : seen) {
        if (!entry.visual->IsActiveAndEnabled()) continue;
        Guarded(*entry.visual, "Draw", [&] { entry.visual->Draw(context); });
    }
}

void RenderSystem::DrawInto(Texture& target, Camera& camera, SeenHandler found) {
    PicturePainter& painter = PainterFor(target.Width(), target.Height());
    painter.Clear({0, 0, 0, 1});
    Draw(camera, &painter, found);
    target.Replace(painter.Read());
}

void RenderSystem::DrawOverlays(Painter& painter) {
    Collect();
    struct Ordered {
        std::pair<int, int> order;
        Component* component;
        IOverlay* overlay;
    };
    std::vector<Ordered> overlays;
    for (const auto& [component, overlay] : _overlays) {
        const auto order = component->IsActiveAndEnabled() ? overlay->OverlayOrder() : std::nullopt;
        if (order) overlays.push_back({*order, component, overlay});
    }
    std::ranges::stable_sort(overlays, {}, &Ordered::order);
    for (const Ordered& entry : overlays) {
        Guarded(*entry.component, "DrawOverlay", [&] { entry.overlay->DrawOverlay(painter); });
    }
}

// ---- On request ----------------------------------------------------------------------------------------------------

void RenderSystem::Draw(Painter& painter) {
    painter.Clear({0, 0, 0, 1});
    for (Camera* camera : CamerasByDepth()) {
        if (camera->IsActiveAndEnabled() && !camera->target) Draw(*camera, &painter, [](Visual&) {});
    }
    DrawOverlays(painter);
}

PicturePainter& RenderSystem::PainterFor(int width, int height) {
    const Vector2 size(static_cast<float>(width), static_cast<float>(height));
    _picturesUsed = _app.Clock().FrameNumber();
    if (!_pictures || _pictures->Size() != size) _pictures = std::make_unique<PicturePainter>(width, height);
    return *_pictures;
}

Pixels RenderSystem::Picture() {
    const Screen& screen = _app.Part<Screen>();
    PicturePainter& painter = PainterFor(screen.Width(), screen.Height());
    Draw(painter);
    return painter.Read();
}

std::optional<Pixels> RenderSystem::Shown() {
    if (!_target) return std::nullopt;
    Draw(_target->Begin(_app.Part<Screen>().Size()));
    return _target->Read();
}

Pixels RenderSystem::Picture(Camera& camera, int width, int height, Camera* second) {
    PicturePainter& painter = PainterFor(width, height);
    painter.Clear({0, 0, 0, 1});
    Draw(camera, &painter, [](Visual&) {});
    if (second) Draw(*second, &painter, [](Visual&) {});
    return painter.Read();
}

}  // namespace Engine
