#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/FunctionRef.h"
#include "engine/core/Signal.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A loaded scene: its root objects, in order.
struct Scene {
    std::string name;
    std::vector<SceneObject*> roots;
};

enum class SceneMode { Single, Additive };

// A scene that was found, and how it comes into being.
struct SceneFile {
    SceneFile() = default;
    template <std::invocable Build>
    SceneFile(Build build) : build(std::move(build)) {}

    // Creates roots with SceneObject::Create; their callbacks run afterwards.
    std::function<void()> build;
    // What is read before that, a step a frame until it answers true. None: there is nothing to read.
    std::function<bool()> prepare;
};

// The loading of a scene, from the request to its first frame.
class SceneLoad {
public:
    float Progress() const { return _activated ? 1.0f : _read ? 0.9f : 0.0f; }
    bool IsLoaded() const { return _read; }
    bool IsDone() const { return _activated; }
    // While it isn't allowed, a scene that was read waits.
    void SetActivationAllowed(bool allowed) { _allowed = allowed; }
    int Priority() const { return _priority; }
    void SetPriority(int priority) { _priority = priority; }
    // Why nothing was loaded; the load is done then, and no scene has changed.
    const std::string& Failure() const { return _failure; }

private:
    friend class Scenes;

    std::string _name, _failure;
    SceneMode _mode = SceneMode::Single;
    SceneFile _file;
    bool _allowed = true, _read = false, _activated = false;
    int _priority = 0;
};

// Everything that is in a scene, and the callbacks of its components.
class Scenes : public AppPart {
public:
    explicit Scenes(App& app);
    void Pause(bool paused) override;
    // Tells everybody and destroys all scenes.
    void Close() override;

    // Finds a scene once its load begins. Without a builder: there is no such scene. Throws when it can't be read.
    using Source = std::function<SceneFile(std::string_view name)>;
    void AddSource(Source source) { _sources.push_back(std::move(source)); }
    std::shared_ptr<SceneLoad> LoadScene(std::string_view name, SceneMode mode = SceneMode::Single);
    // After the new scene's callbacks; what handlers create starts in this same frame.
    Signal<const Scene&, SceneMode> SceneLoaded;

    Registry& Classes() { return _classes; }

    // Changes whenever an object or component comes or goes, an object moves in the tree, or is switched on or off.
    std::uint64_t TreeVersion() const { return _treeVersion; }

    // Look-ups in all scenes, kept objects included: active objects first, then inactive ones.
    template <class T>
    std::vector<T*> FindAll() const {
        std::vector<T*> found;
        for (const bool active : {true, false}) {
            EachObject([&](SceneObject& object) {
                if (object.IsActive() == active) object.Collect(found);
                return true;
            });
        }
        return found;
    }
    template <class T>
    T* Find() const {
        const auto all = FindAll<T>();
        return all.empty() ? nullptr : all.front();
    }
    SceneObject* FindByTag(std::string_view tag) const;
    SceneObject* FindByName(std::string_view name) const;
    // Depth first, until the visitor says no.
    void EachObject(const std::function<bool(SceneObject&)>& visit) const;

    // A tree in no scene: never found, never called back. Its maker drops it with FreeTemplate.
    SceneObject* BuildTemplate(const std::function<SceneObject*()>& build);
    static void FreeTemplate(SceneObject* root);

private:
    friend class SceneObject;
    friend class Component;
    friend void Destroy(SceneObject* object);
    friend void Destroy(Component* component);
    friend void Destroy(SceneObject* object, float seconds);
    friend SceneObject* Instantiate(const SceneObject* source, const CopyOptions& options);
    friend Component* InstantiateObjectOf(const Component* source, const CopyOptions& options);

    struct Timed {
        Ref<SceneObject> object;
        float at;
    };
    struct Dying {
        SceneObject* object;  // none: a single component
        Component* component;
    };

    using Callback = void (Component::*)();
    // Which object or component of a copy stands for which of its source.
    struct CopyTable {
        std::vector<std::pair<Component*, Component*>> components;
        std::unordered_map<const Referable*, Referable*> twins;
    };

    // Scene switches.
    void Switch();
    void Read(SceneLoad& load);
    void Activate(SceneLoad& load);
    void DestroyScenes(bool withKept);

    // The tree.
    SceneObject* Make(std::string name, SceneObject* parent, Space space);
    void Unlink(SceneObject& object);
    static void ChildrenChanged(SceneObject* parent);  // which may be none
    void Move(SceneObject& object, SceneObject* parent);
    void Keep(SceneObject& root);
    static void SetScene(SceneObject& object, Scene* scene);
    static SceneObject* CopyTree(const SceneObject& source, SceneObject* parent, CopyTable& table);
    SceneObject* Copy(const SceneObject& source, const CopyOptions& options, CopyTable& table);
    SceneObject* FindWhere(const std::function<bool(const SceneObject&)>& matches) const;

    // Brings "active in the scene" of some trees up to date, with all callbacks that follow.
    void Refresh(std::span<SceneObject* const> roots);
    void Refresh(SceneObject& root);
    void Gather(SceneObject& object);
    void Create(Component& component);
    void RefreshEnabled(Component& component);
    void Begin(Component& component);  // a new component on an active object
    // Calls it on all components that override the callback, as they were when this began.
    void Tell(std::uint16_t callback, const char* name, FunctionRef<void(Component&)> call);

    // Every frame.
    void Start(bool onlyLate);  // only those with a late update, which they still get in this frame
    template <auto Callback>
    void Run(std::vector<Component*>& list, const char* name);

    // Destroying: absent at once; told and freed at the end of the frame.
    void VanishComponent(Component& component);
    void VanishTree(SceneObject& object);
    static void Silence(SceneObject& object);  // once all of them are absent, and nobody can move them out
    void End();
    void Bury();
    static void Farewell(SceneObject& object, bool disable);
    static void Farewell(Component& component, bool disable);
    bool IsHeld(const Dying& entry) const;
    static bool IsHeld(const SceneObject& object);
    static void Free(SceneObject* object);
    static void Free(const Dying& entry);

    App& _app;
    Registry _classes;
    std::uint64_t _treeVersion = 1;
    std::vector<Source> _sources;
    std::vector<std::unique_ptr<Scene>> _scenes;
    Scene _kept;
    Scene* _active;
    Scene* _building = nullptr;            // its objects wait for their callbacks
    std::vector<Ref<Component>> _waiting;  // so do these, which were made or switched elsewhere meanwhile
    int _templating = 0;                   // while it is above 0, new roots are in no scene
    std::vector<std::shared_ptr<SceneLoad>> _loads;
    std::vector<Component*> _starting, _updating, _lateUpdating, _interfacePass;
    std::vector<Timed> _timed;
    std::vector<Dying> _dying;
    std::vector<Dying> _held;           // told, but somebody holds their memory
    std::vector<Component*> _gathered;  // scratch of Refresh()
};

}  // namespace Engine
