#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Blackboard.h"
#include "engine/core/App.h"
#include "engine/data/AssetRef.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"

namespace Engine {

class GraphOwner;

enum class TaskStatus { Running, Success, Failure };

// Something that a graph does for a while. Stop() is called once for every Start(), whatever ended it.
class IActionTask {
public:
    virtual ~IActionTask() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual void Start() {}
    // May end the first time; the graph then goes on at once.
    virtual TaskStatus Update() = 0;
    virtual void Stop() {}
    virtual void Pause() {}

    GraphOwner* owner = nullptr;
};

class IConditionTask {
public:
    virtual ~IConditionTask() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual bool Check() = 0;

    GraphOwner* owner = nullptr;
};

// The tasks that graphs may name.
class GraphTasks : public AppPart {
public:
    explicit GraphTasks(App&) {}

    template <class T>
    void Add(std::string_view name = ShortTypeName<T>()) {
        if constexpr (std::derived_from<T, IActionTask>) {
            _actions[std::string(name)] = [] { return std::make_unique<T>(); };
        } else {
            _conditions[std::string(name)] = [] { return std::make_unique<T>(); };
        }
    }
    // Throw when there is no such task.
    std::unique_ptr<IActionTask> MakeAction(const std::string& name) const;
    std::unique_ptr<IConditionTask> MakeCondition(const std::string& name) const;

private:
    std::map<std::string, std::function<std::unique_ptr<IActionTask>()>> _actions;
    std::map<std::string, std::function<std::unique_ptr<IConditionTask>()>> _conditions;
};

// An authored graph: variables, and a tree of branches or a machine of states.
//     {"variables": {"Name": ""}, "select": [{"sequence": [{"event": "GO", "into": "Name"}, {"do": "PlayTask"}]}, ...]}
//     {"variables": {}, "start": "A", "states": {"A": {"do": [{"do": "PlayTask"}], "go": [{"to": "B", "event": "X"}]}}}
class Graph : public Asset {
public:
    explicit Graph(Json source) : source(std::move(source)) {}
    Json source;
};

// One node of a running graph.
class GraphNode {
public:
    virtual ~GraphNode() = default;
    virtual TaskStatus Tick() = 0;
    // Ends what is running in it.
    virtual void Stop() {}
    virtual void Pause() {}
    // For a node that was passed before the running one: whether it still lets through. Actions and events do.
    virtual bool StillHolds() { return true; }
};

// Runs a graph on its object, once a frame. Switching it off pauses the running task; with its object the graph ends,
// and begins anew with the next activation.
class GraphOwner : public Component {
public:
    AssetRef<Graph> graph;

    void Fields(FieldVisitor& v) override { v("graph", graph); }
    void OnEnable() override;
    void OnDisable() override;
    void OnDeactivated() override { End(); }
    void OnDestroy() override { End(); }
    void OnUpdate() override { Tick(); }

    void SetGraph(AssetRef<Graph> replacement);
    void Tick();
    // Seen by exactly the next tick.
    void SendEvent(std::string_view name, std::string text = {});
    Blackboard& Variables() { return _variables; }

    // For nodes: the text of an event that came since the last tick; null when it didn't.
    const std::string* Received(std::string_view event) const;
    // A task has ended the graph, or its object, within the present tick: nothing more begins in it.
    bool HasEnded() const { return _ended || IsDying(); }

private:
    void Begin();
    void End();

    Blackboard _variables;
    std::unique_ptr<GraphNode> _root;
    std::vector<std::pair<std::string, std::string>> _events, _seen;
    bool _ticking = false;
    bool _ended = false;  // by its own tick
};

Variable VariableFrom(const Json& value);

// Builds what runs from what is written. Throws with a text that names the fault.
std::unique_ptr<GraphNode> BuildGraph(const Json& source, GraphOwner& owner, const GraphTasks& tasks);

}  // namespace Engine
