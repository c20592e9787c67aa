// How objects and components leave: absent at once, told and freed at the end of the frame.

#include "engine/core/App.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Scenes.h"

namespace Engine {

void Scenes::VanishComponent(Component& component) {
    // A second pass would find _running already false and wipe out the OnDisable that is still
    // owed.
    if (!component.IsPresent()) return;
    ++_treeVersion;
    component.Vanish();
    component._owesDisable = component._running;
    component._running = false;
}

void Scenes::VanishTree(SceneObject& object) {
    object.Vanish();
    for (Component* component : object._components) VanishComponent(*component);
    for (SceneObject* child : object._children) VanishTree(*child);
}

// By index: what a handler holds may add more at its own end.
void Scenes::Silence(SceneObject& object) {
    for (std::size_t i = 0; i < object._components.size(); ++i) object._components[i]->_connections.Disconnect();
    for (std::size_t i = 0; i < object._children.size(); ++i) Silence(*object._children[i]);
}

void Destroy(SceneObject* object) {
    // An object that has vanished is already listed or lies below one that is, so nothing is
    // listed and freed twice.
    if (!object || !object->IsPresent()) return;
    Scenes& scenes = App::Current().Part<Scenes>();
    // The whole tree is absent before handlers are cut off and the parent is told, so code that
    // runs from there on finds no half-destroyed tree.
    scenes.VanishTree(*object);
    Scenes::Silence(*object);
    scenes._dying.push_back({object, nullptr});
    SceneObject* const parent = object->_parent;
    scenes.Unlink(*object);
    Scenes::ChildrenChanged(parent);
}

void Destroy(Component* component) {
    // The transform goes only together with its object, which can't do without it.
    if (!component || !component->IsPresent() || component == &component->Transform()) return;
    Scenes& scenes = App::Current().Part<Scenes>();
    scenes.VanishComponent(*component);
    component->_connections.Disconnect();
    scenes._dying.push_back({nullptr, component});
    // Off the object's list, or the object's destructor would delete it as well. It still knows
    // its object, for the callbacks to come.
    std::erase(component->_object->_components, component);
}

void Destroy(SceneObject* object, float seconds) {
    App& app = App::Current();
    app.Part<Scenes>()._timed.push_back({object, app.Clock().Time() + seconds});
}

void Scenes::Farewell(SceneObject& object, bool disable) {
    // By index: a callback may add more, which goes without any.
    for (std::size_t i = 0; i < object._components.size(); ++i) Farewell(*object._components[i], disable);
    for (std::size_t i = 0; i < object._children.size(); ++i) Farewell(*object._children[i], disable);
}

void Scenes::Farewell(Component& component, bool disable) {
    if (disable) {
        // Cleared before the call, so OnDisable comes once, and only for a component that ran when
        // it was destroyed.
        if (std::exchange(component._owesDisable, false)) {
            Guarded(component, "OnDisable", [&] { component.OnDisable(); });
        }
        return;
    }
    if (std::exchange(component._created, false)) {
        Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
    }
    while (!component._ends.empty()) {
        // Taken off the list before it runs: the end may add another, which can move the list's
        // storage, and one that throws isn't run again.
        const std::function<void()> end = std::move(component._ends.back());
        component._ends.pop_back();
        Guarded(component, "the end of its work", end);
    }
    component._connections.Disconnect();  // those that its last callbacks have made
}

bool Scenes::IsHeld(const Dying& entry) const {
    if (!entry.object) return entry.component->IsHeld();
    // Also by a component that was destroyed before its object.
    return IsHeld(*entry.object) || std::ranges::any_of(_held, [&](const Dying& other) {
               return other.component &&
                      (other.component->_object == entry.object || other.component->_object->IsBelow(entry.object));
           });
}

bool Scenes::IsHeld(const SceneObject& object) {
    // One reference to a component or child anywhere below keeps the whole tree, since it is freed
    // as one.
    return object.Referable::IsHeld() || std::ranges::any_of(object._components, &Component::IsHeld) ||
           std::ranges::any_of(object._children, [](const SceneObject* child) { return IsHeld(*child); });
}

void Scenes::Free(SceneObject* object) {
    // Children first; the destructor of an object deletes its components but not its children.
    for (SceneObject* child : object->_children) Free(child);
    delete object;
}

void Scenes::Free(const Dying& entry) {
    if (entry.object) {
        Free(entry.object);
    } else {
        delete entry.component;
    }
}

// Says farewell to what was destroyed, takes it off the lists of the frame and frees what nobody
// refers to. The rest waits in _held and is tried again at each later burial, without a second
// farewell.
void Scenes::Bury() {
    if (_dying.empty() && _held.empty()) return;
    std::vector<Dying> gone = std::move(_held);
    _held.clear();
    while (!_dying.empty()) {
        // Callbacks may destroy more. That lands in the emptied _dying and makes the next batch,
        // while this one stays as it is.
        const std::vector<Dying> batch = std::exchange(_dying, {});
        // All of the batch hears OnDisable before the first OnDestroy, so components that go
        // together can still use each other when they are switched off.
        for (const bool disable : {true, false}) {
            for (const Dying& entry : batch) {
                if (entry.object) {
                    Farewell(*entry.object, disable);
                } else {
                    Farewell(*entry.component, disable);
                }
            }
        }
        gone.insert(gone.end(), batch.begin(), batch.end());
    }
    // These lists hold plain pointers and must drop the absent ones while they can still be asked,
    // so before anything is freed.
    for (auto* list : {&_starting, &_updating, &_lateUpdating, &_interfacePass}) {
        std::erase_if(*list, [](const Component* component) { return !component->IsPresent(); });
    }
    // Single components first: their objects may be gone in the same frame.
    for (const bool components : {true, false}) {
        for (const Dying& entry : gone) {
            if ((entry.object == nullptr) != components) continue;
            if (IsHeld(entry)) {
                if (entry.object) SetScene(*entry.object, nullptr);  // the scene may go first
                // Held components are entered in the first round, which lets IsHeld see them when
                // their objects come up in the second.
                _held.push_back(entry);
            } else {
                Free(entry);
            }
        }
    }
}

void Scenes::End() {
    const float now = _app.Clock().Time();
    // By index, with the size read anew: Destroy tells the parent's components, and they may put
    // more on the list. An entry added here that is due already is still met by this loop before
    // the erasing below.
    for (std::size_t i = 0; i < _timed.size(); ++i) {
        if (_timed[i].at <= now) Destroy(_timed[i].object.Get());
    }
    std::erase_if(_timed, [&](const Timed& entry) { return entry.at <= now; });
    Bury();
}

void Scenes::DestroyScenes(bool withKept) {
    // Takes the first root each time, as Destroy unlinks it and handlers may change the list
    // meanwhile.
    const auto empty = [](Scene& scene) {
        while (!scene.roots.empty()) Destroy(scene.roots.front());
    };
    // Once more for what the last callbacks have made.
    for (bool left = true; left;) {
        for (const auto& scene : _scenes) empty(*scene);
        if (withKept) empty(_kept);
        Bury();
        // The farewells in Bury may have created new roots, so it goes round until the lists stay
        // empty. Kept objects count only when they are to go too.
        left = (withKept && !_kept.roots.empty()) ||
               std::ranges::any_of(_scenes, [](const auto& scene) { return !scene->roots.empty(); });
    }
}

}  // namespace Engine
