#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Referable.h"
#include "engine/core/Signal.h"
#include "engine/data/Fields.h"

namespace Engine {

class App;
class Camera;
class Clock;
class SceneObject;
class Transform;
struct ClassInfo;

template <class T>
const ClassInfo& ClassOf();

// What a method called by name may be given.
using MethodArgument = std::variant<std::monostate, bool, int, float, std::string>;

// Behaviour and data on a scene object. Callbacks are public, and called by the engine alone.
class Component : public Referable {
public:
    // The members that are stored, copied and animated; see data/Fields.h. A derived class begins with its base's.
    virtual void Fields(FieldVisitor&) {}

    // Once, when the object is first active in the scene.
    virtual void OnCreate() {}
    // Whenever "component enabled and object active in the scene" changes, at once.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // The object is no longer active; also for a component that was switched off before.
    virtual void OnDeactivated() {}
    // Once, at the next Phase::Start; with a late update also before the next late updates, whichever comes first.
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // After the frame's layout.
    virtual void OnInterfacePass() {}
    // The own rectangle changed its size.
    virtual void OnRectChanged() {}
    // A child came, went, moved in the order, was switched on or off, or its rectangle changed its size.
    virtual void OnChildrenChanged() {}
    // A renderer on the object enters or leaves the view of all cameras.
    virtual void OnBecameVisible() {}
    virtual void OnBecameInvisible() {}
    // Before each drawing of the object by a camera.
    virtual void OnWillRender(Camera&) {}
    // On a camera's object, before that camera draws.
    virtual void OnPreRender() {}
    // At the end of the frame that destroyed it; only if OnCreate has run.
    virtual void OnDestroy() {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnQuit() {}
    // After the members were read, before OnCreate.
    virtual void OnRestored() {}
    // After a clip or an override has written members of a living component.
    virtual void OnFieldsChanged() {}

    SceneObject& Object() const { return *_object; }
    Engine::Transform& Transform() const;
    const std::string& Name() const;
    std::string_view ClassName() const;
    const ClassInfo& Class() const { return *_class; }

    // Switches the component itself; its methods and handlers go on working.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }
    bool IsActiveAndEnabled() const { return _running; }
    // True in the callbacks of a component that is being destroyed.
    bool IsDying() const { return !IsPresent(); }

    // Look-ups on the component's object; see SceneObject.
    template <class T>
    T* Get() const;
    template <class T>
    T* GetInChildren(bool withInactive = false) const;
    template <class T>
    T* GetInParents() const;

    Engine::Clock& Clock() const;
    // A part of the running App: Part<Input>().
    template <class T, class Running = App>
    T& Part() const {
        return Running::Current().template Part<T>();
    }
    // Connections that end when the component is destroyed, at once.
    Connections& Owned() { return _connections; }
    // Runs right after OnDestroy, the last added first, while all that the component may use is still there. For parts
    // of the component that have work going on.
    void AtEnd(std::function<void()> end) { _ends.push_back(std::move(end)); }

private:
    friend class SceneObject;
    friend class Scenes;
    friend void Destroy(Component* component);

    SceneObject* _object = nullptr;
    const ClassInfo* _class = nullptr;
    bool _enabled = true;
    bool _created = false;
    bool _running = false;  // enabled, on an active object, and told so
    bool _started = false;
    bool _queued = false;       // waits for OnStart
    bool _owesDisable = false;  // destroyed while it ran
    Connections _connections;
    std::vector<std::function<void()>> _ends;
};

}  // namespace Engine

#include "engine/scene/SceneObject.h"
