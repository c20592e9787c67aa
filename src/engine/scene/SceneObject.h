#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Quaternion.h"
#include "engine/scene/ClassInfo.h"
#include "engine/scene/Component.h"

namespace Engine {

class RectTransform;
class Scenes;
struct CopyOptions;
struct Scene;

enum class Placement {
    KeepLocal,  // position, rotation and scale against the parent stay
    KeepWorld,
};

enum class Space {
    World,  // placed by position, rotation and scale
    Rect,   // placed as a rectangle in its parent's
    AsParent,
};

// What a scene is made of: a name, a place and components in order. The scene owns it; hold a Ref.
class SceneObject : public Referable {
public:
    // Active, without rotation, of scale one; usable at once. Without a parent it is a root of the active scene.
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr, Space space = Space::AsParent);

    // Never used again for another object.
    std::int64_t Id() const { return _id; }
    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }
    // 0 to 31; see Layers. -1, which is none, changes nothing.
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = layer < 0 ? _layer : layer; }
    void SetLayerInChildren(int layer);
    // The names from the root down, joined by "/".
    std::string Path() const;

    // The own flag, and whether the object and all its ancestors are on, in a scene.
    bool IsActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active; }
    void SetActive(bool active);

    Engine::Transform& Transform() const { return *_transform; }
    // None when it isn't placed as a rectangle.
    RectTransform* Rect() const { return _rect; }

    // Components. T is a class or an interface; the answer keeps component order.
    template <class T>
    T* AddComponent() {
        return static_cast<T*>(Attach(ClassOf<T>()));
    }
    // None, and an error in the log, when no such class is registered.
    Component* AddComponent(std::string_view className);
    Component* Attach(const ClassInfo& type);
    const std::vector<Component*>& Components() const { return _components; }

    template <class T>
    T* Get() const {
        for (Component* component : _components) {
            if (T* match = As<T>(component)) return match;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAll() const {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    // Depth first, the object itself first.
    template <class T>
    T* GetInChildren(bool withInactive = false) const {
        if (!withInactive && !IsOn()) return nullptr;
        if (T* match = Get<T>()) return match;
        for (SceneObject* child : _children) {
            if (T* match = child->GetInChildren<T>(withInactive)) return match;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool withInactive = false) const {
        std::vector<T*> found;
        CollectInChildren(found, withInactive);
        return found;
    }
    // Nearest first, the object itself first.
    template <class T>
    T* GetInParents() const {
        for (const SceneObject* object = this; object; object = object->_parent) {
            if (T* match = object->Get<T>()) return match;
        }
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInParents() const {
        std::vector<T*> found;
        for (const SceneObject* object = this; object; object = object->_parent) object->Collect(found);
        return found;
    }
    template <class T>
    void Collect(std::vector<T*>& found) const {
        for (Component* component : _components) {
            if (T* match = As<T>(component)) found.push_back(match);
        }
    }
    template <class T>
    void CollectInChildren(std::vector<T*>& found, bool withInactive = false) const {
        if (!withInactive && !IsOn()) return;
        Collect(found);
        for (SceneObject* child : _children) child->CollectInChildren(found, withInactive);
    }

    // Children, in drawing order. Destroyed ones are gone at once.
    SceneObject* Parent() const { return _parent; }
    const std::vector<SceneObject*>& Children() const { return _children; }
    SceneObject* Child(std::size_t index) const { return index < _children.size() ? _children[index] : nullptr; }
    void SetParent(SceneObject* parent, Placement placement = Placement::KeepLocal);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const SceneObject* ancestor) const;
    // A direct path of names, "a/b"; inactive children included. "a#2" is the second that is called "a".
    SceneObject* FindChild(std::string_view path) const;

    // Only for a root: it stays when a single scene replaces the others.
    void KeepAcrossScenes();
    bool IsDying() const { return !IsPresent(); }

    // Calls a method that a component of the object lists, by name. False, and logged, when there is none.
    bool Call(std::string_view method, const MethodArgument& argument = {});

    // All callbacks that some component of the object overrides.
    std::uint16_t Callbacks() const { return _callbacks; }

    // Calls one callback on the components that override it.
    void Notify(std::uint16_t callback, void (Component::*function)());

private:
    friend class Component;
    friend class Scenes;
    friend void Destroy(SceneObject* object);
    friend void Destroy(Component* component);

    SceneObject(std::string name, Space space);
    ~SceneObject() override;

    // A template's objects are in no scene; for look-ups they count by their own flags.
    bool IsOn() const { return _scene ? _active : _activeSelf; }

    std::int64_t _id;
    std::string _name;
    std::string _tag;
    int _layer = 0;
    bool _activeSelf = true;
    bool _active = false;
    std::uint16_t _callbacks = 0;
    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    Engine::Transform* _transform = nullptr;
    RectTransform* _rect = nullptr;
};

// From this call on the object, with everything below it, or the component is absent to everybody, and so is what is
// added to it or put below it later. Its callbacks run at the end of the frame. With seconds: after that much game
// time.
void Destroy(SceneObject* object);
void Destroy(Component* component);
void Destroy(SceneObject* object, float seconds);

struct CopyOptions {
    SceneObject* parent = nullptr;
    std::optional<Vector3> position;  // in the world
    std::optional<Quaternion> rotation;
    bool inactive = false;  // no callback runs before the caller switches it on
};

// A deep copy of a template's root or a living object: children, components, described members. References inside the
// source lead into the copy. It is named like the source.
SceneObject* Instantiate(const SceneObject* source, const CopyOptions& options = {});
// A copy of the component's object; the answer is the component in it.
Component* InstantiateObjectOf(const Component* source, const CopyOptions& options);
template <class T>
    requires std::derived_from<T, Component>
T* Instantiate(const T* source, const CopyOptions& options = {}) {
    return static_cast<T*>(InstantiateObjectOf(source, options));
}

template <class T>
T* Component::Get() const {
    return _object->Get<T>();
}
template <class T>
T* Component::GetInChildren(bool withInactive) const {
    return _object->GetInChildren<T>(withInactive);
}
template <class T>
T* Component::GetInParents() const {
    return _object->GetInParents<T>();
}

}  // namespace Engine
