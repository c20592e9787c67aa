/*
 * Hooks scene switching and component callbacks into the phases of the app's frame, and keeps the
 * object tree that both work on. Refresh() recomputes which objects are active and then calls
 * OnCreate, OnEnable, OnDisable and OnDeactivated as needed. A component with per-frame callbacks
 * waits in _starting from its first enabling, and Start() moves it into the lists that Run()
 * walks. While a scene is being built, _building holds these callbacks back until Activate() has
 * the whole tree.
 */
#include "engine/scene/Scenes.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/CallAll.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// A component whose class has none of these is never queued in _starting, so it costs nothing per
// frame.
constexpr std::uint16_t kPerFrame = kHasStart | kHasUpdate | kHasLateUpdate | kHasInterfacePass;

// One flag is shared by the whole walk, so a visitor's "no" deep in the tree ends every level
// above it too. The index and the size are read anew at each step because a visitor may change the
// children.
void EachIn(SceneObject& object, const std::function<bool(SceneObject&)>& visit, bool& going) {
    going = going && visit(object);
    for (std::size_t i = 0; going && i < object.Children().size(); ++i) EachIn(*object.Children()[i], visit, going);
}

}  // namespace

Scenes::Scenes(App& app) : _app(app) {
    _scenes.push_back(std::make_unique<Scene>());
    _active = _scenes.back().get();
    app.At(Phase::SceneSwitch, 0, [this] { Switch(); });
    app.At(Phase::Start, 0, [this] { Start(false); });
    app.At(Phase::Update, 0, [this] { Run<&Component::OnUpdate>(_updating, "OnUpdate"); });
    app.At(Phase::LateUpdate, 0, [this] {
        // What was first enabled since the Start phase gets OnStart here, so that its OnLateUpdate
        // can follow in this same frame.
        Start(true);
        Run<&Component::OnLateUpdate>(_lateUpdating, "OnLateUpdate");
    });
    app.At(Phase::Layout, 50, [this] { Run<&Component::OnInterfacePass>(_interfacePass, "OnInterfacePass"); });
    app.At(Phase::End, 0, [this] { End(); });
}

// ---- Making and moving ---------------------------------------------------------------------------------------------

SceneObject* Scenes::Make(std::string name, SceneObject* parent, Space space) {
    if (space == Space::AsParent) space = parent && parent->Rect() ? Space::Rect : Space::World;
    auto* object = new SceneObject(std::move(name), space);
    object->_parent = parent;
    if (parent) {
        parent->_children.push_back(object);
        object->_scene = parent->_scene;
        object->_layer = parent->_layer;
    } else if (_templating == 0) {
        // Under a template build a new root gets no list and no scene; its children then inherit
        // the null scene from it.
        _active->roots.push_back(object);
        object->_scene = _active;
    }
    if (object->_rect) object->_rect->Arrange();
    // Below a destroyed parent the new object is destroyed as well, before any callback. The
    // caller still gets a pointer rather than null.
    if (parent && !parent->IsPresent()) {
        Destroy(object);
        return object;
    }
    Refresh(*object);
    ChildrenChanged(parent);
    return object;
}

// Takes the object out of its parent's list or its scene's roots, but leaves _scene as it was. The
// caller has to link it again or drop it.
void Scenes::Unlink(SceneObject& object) {
    ++_treeVersion;
    if (SceneObject* parent = std::exchange(object._parent, nullptr)) {
        std::erase(parent->_children, &object);
    } else if (object._scene) {
        std::erase(object._scene->roots, &object);
    }
}

void Scenes::ChildrenChanged(SceneObject* parent) {
    if (parent) parent->Notify(kHasChildrenChanged, &Component::OnChildrenChanged);
}

void Scenes::Move(SceneObject& object, SceneObject* parent) {
    // An object that becomes a root stays in its own scene; one that is in no scene goes to the
    // active one.
    Scene* home = object._scene ? object._scene : _active;
    SceneObject* const before = object._parent;
    Unlink(object);
    object._parent = parent;
    (parent ? parent->_children : home->roots).push_back(&object);
    SetScene(object, parent ? parent->_scene : home);
    object._transform->Moved();
    if (object._rect) object._rect->Arrange();
    ChildrenChanged(before);
    ChildrenChanged(parent);
}

void Scenes::SetScene(SceneObject& object, Scene* scene) {
    // A tree lies in one scene as a whole, so when the top already matches, nothing below needs a
    // visit.
    if (object._scene == scene) return;
    object._scene = scene;
    for (SceneObject* child : object._children) SetScene(*child, scene);
}

void Scenes::Keep(SceneObject& root) {
    // _kept isn't part of _scenes, so clearing that list leaves these roots alone. Keeping a root
    // twice does nothing.
    if (!root.IsPresent() || root._parent || !root._scene || root._scene == &_kept) return;
    std::erase(root._scene->roots, &root);
    _kept.roots.push_back(&root);
    SetScene(root, &_kept);
}

// ---- Activity and callbacks ----------------------------------------------------------------------------------------

void Scenes::Gather(SceneObject& object) {
    // Reads the parent's _active, so parents must be settled before their children; the recursion
    // goes top down for that.
    const bool active = object._scene && object._activeSelf && (!object._parent || object._parent->_active);
    // An unchanged object ends the descent. If a parent goes off and one child was off by its own
    // flag, that child's subtree was inactive already and gets no callbacks.
    if (active == object._active || !object.IsPresent()) return;
    object._active = active;
    ++_treeVersion;
    // Only collected here: callbacks may change the very lists this walk is reading.
    _gathered.insert(_gathered.end(), object._components.begin(), object._components.end());
    for (SceneObject* child : object._children) Gather(*child);
}

void Scenes::Refresh(std::span<SceneObject* const> roots) {
    if (_building) {
        for (SceneObject* root : roots) {
            // Held through a Ref to the transform, since the object may be destroyed before the
            // build ends. Template objects have no scene and need no callbacks.
            if (root->_scene) _waiting.emplace_back(root->_transform);
        }
        return;
    }
    // Callbacks may call this again; each call works on its own end of the list.
    const std::size_t begin = _gathered.size();
    for (SceneObject* root : roots) Gather(*root);
    const std::size_t end = _gathered.size();
    // Every component of the batch is created before the first is enabled, so OnEnable can rely on
    // its neighbours' OnCreate. Access is by index because a nested call may grow the list and
    // move its storage.
    for (std::size_t i = begin; i < end; ++i) Create(*_gathered[i]);
    for (std::size_t i = begin; i < end; ++i) {
        Component& component = *_gathered[i];
        RefreshEnabled(component);
        const bool hears = (component._class->callbacks & kHasDeactivated) && component._created;
        // Checked after OnDisable has run, which may have switched the object on again or
        // destroyed the component.
        if (!hears || component._object->_active || !component.IsPresent()) continue;
        Guarded(component, "OnDeactivated", [&] { component.OnDeactivated(); });
    }
    _gathered.resize(begin);
}

void Scenes::Refresh(SceneObject& root) {
    SceneObject* const roots[] = {&root};
    Refresh(roots);
}

void Scenes::Create(Component& component) {
    if (component._created || !component.IsPresent() || !component._object->_active) return;
    // Set before the call, so that a Refresh() started from within OnCreate doesn't run it a
    // second time.
    component._created = true;
    Guarded(component, "OnCreate", [&] { component.OnCreate(); });
}

void Scenes::RefreshEnabled(Component& component) {
    const bool runs = component._enabled && component._created && component.IsPresent() && component._object->_active;
    // Callbacks follow only a change of this combined state, so calling this again is harmless.
    // _running is also set before the callback, for calls from inside it.
    if (runs == component._running) return;
    component._running = runs;
    if (runs) {
        // _queued keeps a component that goes on, off and on again before Start() from standing in
        // the list twice; _started keeps it out for good afterwards.
        if (!component._started && !component._queued && (component._class->callbacks & kPerFrame)) {
            component._queued = true;
            _starting.push_back(&component);
        }
        Guarded(component, "OnEnable", [&] { component.OnEnable(); });
    } else {
        Guarded(component, "OnDisable", [&] { component.OnDisable(); });
    }
}

void Scenes::Begin(Component& component) {
    ++_treeVersion;
    if (_building) {
        _waiting.emplace_back(&component);
        return;
    }
    Create(component);
    RefreshEnabled(component);
}

void Scenes::Start(bool onlyLate) {
    if (_starting.empty()) return;
    std::vector<Component*> batch;
    // What OnStart enables lands in the emptied _starting and waits for a later Start() instead of
    // changing the batch during the loop.
    batch.swap(_starting);
    std::vector<Component*> waiting;
    for (Component* component : batch) {
        const std::uint16_t callbacks = component->_class->callbacks;
        if (component->_running && onlyLate && !(callbacks & kHasLateUpdate)) {
            waiting.push_back(component);
            continue;
        }
        // Cleared even if the component is off by now, or RefreshEnabled() could never queue it
        // again.
        component->_queued = false;
        if (!component->_running) continue;  // it comes back when it is switched on again
        component->_started = true;
        // A component joins these lists once and stays when it is disabled; Run() skips it by its
        // _running flag.
        if (callbacks & kHasUpdate) _updating.push_back(component);
        if (callbacks & kHasLateUpdate) _lateUpdating.push_back(component);
        if (callbacks & kHasInterfacePass) _interfacePass.push_back(component);
        if (callbacks & kHasStart) Guarded(*component, "OnStart", [&] { component->OnStart(); });
    }
    // Those put off go in front of what was queued meanwhile, which keeps the order of enabling.
    _starting.insert(_starting.begin(), waiting.begin(), waiting.end());
}

// The try block surrounds the inner loop, so it isn't entered per component. i moves on before the
// call: if entry 1 of 3 throws, i is 2, the error is logged and the outer loop resumes with entry
// 2. The count is fixed at the start, so components added during the run wait for the next one.
template <auto Callback>
void Scenes::Run(std::vector<Component*>& list, const char* name) {
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count;) {
        Component* component = nullptr;
        try {
            while (i < count) {
                component = list[i++];
                if (component->_running) [[likely]]
                    (component->*Callback)();
            }
        } catch (...) {
            Log::CurrentException(std::string(component->ClassName()) + "::" + name + " on " +
                                  component->Object().Path());
        }
    }
}

// ---- The program as a whole ----------------------------------------------------------------------------------------

void Scenes::Tell(std::uint16_t callback, const char* name, FunctionRef<void(Component&)> call) {
    std::vector<Component*> listeners;
    EachObject([&](SceneObject& object) {
        // The object's flags combine those of its components, so Collect() also brings in some
        // that don't override the callback; the loop below filters by class.
        if (object._callbacks & callback) object.Collect(listeners);
        return true;
    });
    for (Component* component : listeners) {
        if (!(component->_class->callbacks & callback) || !component->_created || !component->IsPresent()) continue;
        Guarded(*component, name, [&] { call(*component); });
    }
}

void Scenes::Close() {
    Tell(kHasQuit, "OnQuit", [](Component& component) { component.OnQuit(); });
    // Comes after OnQuit, so that listeners still find everything in place.
    DestroyScenes(true);
    // Nobody steps the routines that hold these any more, and what they use is still there.
    for (const Dying& entry : std::exchange(_held, {})) Free(entry);
}

void Scenes::Pause(bool paused) {
    Tell(kHasPause, "OnPause", [&](Component& component) { component.OnPause(paused); });
}

// ---- Loading scenes ------------------------------------------------------------------------------------------------

std::shared_ptr<SceneLoad> Scenes::LoadScene(std::string_view name, SceneMode mode) {
    auto load = std::make_shared<SceneLoad>();
    load->_name = name;
    load->_mode = mode;
    _loads.push_back(load);
    return load;
}

void Scenes::Switch() {
    // Walks a copy, because builders and callbacks may call LoadScene(). Such a load is taken up
    // at the next switch.
    for (const auto& load : std::vector(_loads)) {
        if (!load->_read) Read(*load);
        if (load->_read && load->_allowed && !load->_activated) Activate(*load);
    }
    // Nobody can allow any more what nobody else holds.
    std::erase_if(_loads,
                  [](const auto& load) { return load->_activated || (!load->_allowed && load.use_count() == 1); });
}

void Scenes::Read(SceneLoad& load) {
    SceneFile& file = load._file;
    try {
        // The first source that supplies a builder wins. While prepare still answers false, the
        // builder is already set, so later frames skip the search and only prepare again.
        for (std::size_t i = 0; !file.build && i < _sources.size(); ++i) file = _sources[i](load._name);
        if (!file.build) throw Exception("no scene is called \"" + load._name + "\"");
        load._read = !file.prepare || file.prepare();
    } catch (...) {
        load._failure = CurrentError()->Text();
        Log::Error("scene \"" + load._name + "\" was not loaded: " + load._failure);
        // With both flags set, Switch() neither reads nor activates it again and drops it from the
        // list.
        load._read = load._activated = true;
    }
}

void Scenes::Activate(SceneLoad& load) {
    if (load._mode == SceneMode::Single) {
        // Objects point to their Scene, so they are destroyed before the list is cleared.
        DestroyScenes(false);
        _scenes.clear();
    }
    _scenes.push_back(std::make_unique<Scene>(load._name));
    Scene& scene = *_scenes.back();
    // The old pointer may be gone after the clearing. With Single this is the new scene, with
    // Additive still the oldest one.
    _active = _scenes.front().get();

    // Roots made by the builder belong to the new scene; those made later, in callbacks, go to the
    // active one again.
    Scene* const before = std::exchange(_active, &scene);
    _building = &scene;
    try {
        std::exchange(load._file, {}).build();
    } catch (...) {
        load._failure = CurrentError()->Text();
        Log::Error("scene \"" + load._name + "\" was built only in part: " + load._failure);
    }
    // Has to be reset before the calls below, which would otherwise only put everything back into
    // _waiting.
    _building = nullptr;
    _active = before;

    // What was made elsewhere, for example to be kept across scenes, comes first: the scene may use it.
    for (const Ref<Component>& component : std::exchange(_waiting, {})) {
        if (!component || component->_object->_scene == &scene) continue;
        Refresh(component->Object());
        // Refresh() reaches only objects whose activity changed. A component added to an object
        // that was already active needs Begin(); for one that was just handled it calls nothing
        // again.
        if (component && component->_object->_active) Begin(*component);
    }
    const std::vector<SceneObject*> roots = scene.roots;
    Refresh(roots);
    SceneLoaded(scene, load._mode);
    // Set last, so handlers of SceneLoaded still see IsDone() as false.
    load._activated = true;
}

// ---- Look-ups ------------------------------------------------------------------------------------------------------

void Scenes::EachObject(const std::function<bool(SceneObject&)>& visit) const {
    bool going = true;
    const auto each = [&](const Scene& scene) {
        for (std::size_t i = 0; going && i < scene.roots.size(); ++i) EachIn(*scene.roots[i], visit, going);
    };
    for (const auto& scene : _scenes) each(*scene);
    each(_kept);
}

// The first active match ends the walk, while the first inactive one is only remembered. With an
// inactive A before an active B, the answer is B; without B, the whole tree is walked and the
// answer is A.
SceneObject* Scenes::FindWhere(const std::function<bool(const SceneObject&)>& matches) const {
    SceneObject *active = nullptr, *inactive = nullptr;
    EachObject([&](SceneObject& object) {
        if (matches(object)) {
            SceneObject*& slot = object.IsActive() ? active : inactive;
            if (!slot) slot = &object;
        }
        return active == nullptr;
    });
    return active ? active : inactive;
}

SceneObject* Scenes::FindByTag(std::string_view tag) const {
    return FindWhere([&](const SceneObject& object) { return object.Tag() == tag; });
}

SceneObject* Scenes::FindByName(std::string_view name) const {
    return FindWhere([&](const SceneObject& object) { return object.Name() == name; });
}

}  // namespace Engine
