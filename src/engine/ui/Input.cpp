#include "engine/ui/Input.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"

namespace Engine {
namespace {

// A press that moves farther than this is a drag.
constexpr float kDragDistance = 10;

bool Holds(const std::vector<Ref<SceneObject>>& chain, const SceneObject* object) {
    return std::ranges::any_of(chain, [&](const Ref<SceneObject>& link) { return link == object; });
}

}  // namespace

Input::Input(App& app) : _app(app) {
    app.At(Phase::Input, 0, [this] { Dispatch(); });
}

// ---- From outside --------------------------------------------------------------------------------------------------

void Input::Pause(bool paused) {
    if (!paused) return;
    _heldKeys = 0;
    _queue.clear();  // nor of a press that waits for its frame
    if (!_event.isPressed) return;
    _clickHandler = nullptr;
    PointerUp(_event.position);
}

void Input::Press(InputKey key) {
    if (key == InputKey::Back || key == InputKey::Return) _pressedKeys |= 1u << static_cast<int>(key);
    _typed.push_back({key, {}});
}

void Input::Hold(InputKey key, bool isDown) {
    const std::uint32_t bit = 1u << static_cast<int>(key);
    _heldKeys = isDown ? _heldKeys | bit : _heldKeys & ~bit;
}

void Input::PointerMove(Vector2 position) {
    if (!_queue.empty() && _queue.back().motion == Motion::Move) {
        _queue.back().position = position;
    } else {
        _queue.push_back({Motion::Move, position});
    }
}

void Input::Type(std::string text) {
    if (!text.empty()) _typed.push_back({{}, std::move(text)});
}

// ---- The frame -----------------------------------------------------------------------------------------------------

void Input::Dispatch() {
    _keys = std::exchange(_pressedKeys, 0);
    if (TextInput()) _keys &= ~(1u << static_cast<int>(InputKey::Back));
    _wentDown = _wentUp = false;
    _event.movement = {};

    std::swap(_queue, _handling);
    for (const QueuedMotion& motion : _handling) Handle(motion);
    if (_handling.empty() && _isKnown) Hover();  // things move under a pointer at rest
    _handling.clear();
    CallAll<&IColliderHandler::OnColliderOver>(_overCollider.Get());
    DispatchText();
}

void Input::DispatchText() {
    std::swap(_typed, _typing);
    for (const QueuedText& typed : _typing) {
        ITextInput* input = TextInput();
        if (!input) break;
        try {
            if (typed.text.empty()) {
                input->OnKey(typed.key);
            } else {
                input->OnType(typed.text);
            }
        } catch (...) {
            Log::CurrentException("a text that is being edited");
        }
    }
    _typing.clear();
}

void Input::Handle(const QueuedMotion& motion) {
    if (!std::isfinite(motion.position.x) || !std::isfinite(motion.position.y)) return;
    if (motion.motion == (_event.isPressed ? Motion::Down : Motion::Up)) return;  // it is so already
    _event.movement = _isKnown ? motion.position - _event.position : Vector2();
    _event.position = motion.position;
    _isKnown = true;
    Hover();
    if (motion.motion == Motion::Down) return Down();
    if (_event.isPressed && _event.movement != Vector2()) Move();
    if (motion.motion == Motion::Up) Up();
}

void Input::Select(SceneObject* object) {
    SceneObject* const before = _event.selected.Get();
    if (before == object) return;
    _event.selected = object;
    CallAll<&ISelectionHandler::OnDeselected>(before);
}

void Input::Down() {
    _wentDown = true;
    SceneObject* const hit = _event.hovered.Get();
    SceneObject* handler = PointerHandlerOf(hit, PointerKind::Down);
    SceneObject* const clickHandler = PointerHandlerOf(hit, PointerKind::Click);
    if (!handler) handler = clickHandler;
    SceneObject* const dragHandler = PointerHandlerOf(hit, PointerKind::Drag);
    _event.isPressed = true;
    _event.isDragging = false;
    _event.pressPosition = _event.position;
    _event.pressCamera = _event.camera;
    _event.pressed = hit;
    _event.handler = handler;
    _event.dragged = dragHandler;
    _clickHandler = clickHandler;
    _pressedCollider = _overCollider;

    Select(handler);
    CallAll<&IDragHandler::OnDragPossible>(_event.dragged.Get(), _event);
    SendPointer(_event.handler.Get(), PointerKind::Down, _event);
    CallAll<&IColliderHandler::OnColliderPressed>(_pressedCollider.Get());
}

void Input::Move() {
    if (!_event.isDragging) {
        if ((_event.position - _event.pressPosition).Length() <= kDragDistance) return;
        _event.isDragging = true;  // also when nobody takes the drag
        if (_event.dragged && _event.handler != _event.dragged) {
            // Another object takes the pointer over: the press ends, and there will be no click.
            const Ref<SceneObject> handler = std::exchange(_event.handler, {});
            _clickHandler = nullptr;
            SendPointer(handler.Get(), PointerKind::Up, _event);
        }
        SendPointer(_event.dragged.Get(), PointerKind::BeginDrag, _event);
    }
    SendPointer(_event.dragged.Get(), PointerKind::Drag, _event);
}

void Input::Up() {
    _wentUp = true;
    _event.isPressed = false;
    CallAll<&IColliderHandler::OnColliderReleased>(_pressedCollider.Get());
    _pressedCollider = nullptr;
    SendPointer(_event.handler.Get(), PointerKind::Up, _event);
    if (_clickHandler && PointerHandlerOf(_event.hovered.Get(), PointerKind::Click) == _clickHandler.Get()) {
        SendPointer(_clickHandler.Get(), PointerKind::Click, _event);
    }
    if (std::exchange(_event.isDragging, false)) {
        SendPointer(_event.dragged.Get(), PointerKind::EndDrag, _event);
    }
    _event.pressed = _event.handler = _event.dragged = _clickHandler = nullptr;
}

// ---- What is under the pointer -------------------------------------------------------------------------------------

void Input::Hover() {
    const Hit hit = Find(_event.position);
    _event.hovered = hit.object;
    _event.camera = hit.camera;

    // Handlers may change the tree, so the new chain is fixed before anybody hears of it.
    _chain.clear();
    for (SceneObject* object = hit.object; object; object = object->Parent()) _chain.emplace_back(object);
    std::swap(_chain, _entered);
    for (const Ref<SceneObject>& left : _chain) {
        if (left && !Holds(_entered, left.Get())) SendPointer(left.Get(), PointerKind::Exit, _event);
    }
    for (std::size_t i = 0; i < _entered.size(); ++i) {
        SceneObject* object = _entered[i].Get();
        if (object && !Holds(_chain, object)) SendPointer(object, PointerKind::Enter, _event);
    }

    SceneObject* const collider = hit.isCollider ? _event.hovered.Get() : nullptr;
    if (_overCollider == collider) return;
    const Ref<SceneObject> before = std::exchange(_overCollider, collider);
    CallAll<&IColliderHandler::OnColliderLeft>(before.Get());
    CallAll<&IColliderHandler::OnColliderEntered>(_overCollider.Get());
}

void Input::RefreshTargets() {
    Scenes& scenes = _app.Part<Scenes>();
    if (_treeVersion == scenes.TreeVersion()) return;
    _treeVersion = scenes.TreeVersion();
    _cameras.clear();
    _colliders.clear();
    scenes.EachObject([&](SceneObject& object) {
        if (!object.IsActive()) return true;
        for (Component* component : object.Components()) {
            if (Engine::Camera* camera = As<Engine::Camera>(component)) _cameras.push_back(camera);
            if (Collider* collider = As<Collider>(component)) _colliders.push_back(collider);
        }
        return true;
    });
}

Input::Hit Input::Find(Vector2 position) {
    RefreshTargets();
    _canvases = _app.Part<CanvasSystem>().Roots();
    for (auto canvas = _canvases.rbegin(); canvas != _canvases.rend(); ++canvas) {
        if (!(*canvas)->IsOnScreen()) continue;
        if (SceneObject* object = (*canvas)->Hit(position, nullptr)) return {object, nullptr, false};
    }
    // The highest last; of equal ones the later has drawn over the other.
    _camerasByDepth.clear();
    for (Engine::Camera* camera : _cameras) {
        if (!camera->IsActiveAndEnabled() || camera->target || !camera->PixelRect().Contains(position)) continue;
        _camerasByDepth.insert(std::ranges::upper_bound(_camerasByDepth, camera->depth, {}, &Engine::Camera::depth),
                               camera);
    }
    for (auto camera = _camerasByDepth.rbegin(); camera != _camerasByDepth.rend(); ++camera) {
        if (const Hit hit = FindBefore(**camera, position); hit.object) return hit;
    }
    return {};
}

Input::Hit Input::FindBefore(Engine::Camera& camera, Vector2 position) {
    // The order in which the camera draws them, nearest first.
    SceneObject* object = nullptr;
    const Canvas* nearest = nullptr;
    const auto distance = [&](const Canvas* canvas) {
        return camera.WorldToScreenPoint(canvas->Transform().Position()).z;
    };
    for (auto it = _canvases.rbegin(); it != _canvases.rend(); ++it) {
        Canvas* canvas = *it;
        if (!canvas->IsMeantFor(camera)) continue;
        const bool isBehind =
            nearest && (nearest->Layer() != canvas->Layer() || nearest->SortingOrder() != canvas->SortingOrder() ||
                        distance(nearest) <= distance(canvas));
        if (isBehind) continue;
        if (SceneObject* hit = canvas->Hit(position, &camera)) {
            object = hit;
            nearest = canvas;
        }
    }
    if (object) return {object, &camera, false};

    const float near = camera.nearPlane;
    const Vector3 origin = camera.ScreenToWorldPoint({position.x, position.y, near});
    const Vector3 direction = camera.ScreenToWorldPoint({position.x, position.y, near + 1}) - origin;
    float closest = INFINITY;
    for (const Collider* collider : _colliders) {
        if (!camera.Sees(collider->Object().Layer())) continue;
        const std::optional<float> met = collider->Hit(origin, direction);
        if (!met || *met >= closest || !HearsPointer(&collider->Object())) continue;
        closest = *met;
        object = &collider->Object();
    }
    return {object, &camera, object != nullptr};
}

}  // namespace Engine
