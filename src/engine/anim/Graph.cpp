/*
 * Runs a behaviour graph for its owner: Begin() fills in the variables and builds the tree, Tick()
 * steps it, End() stops it and forgets variables and waiting events. Events are collected between
 * ticks and shown to the tree for one tick.
 */
#include "engine/anim/Graph.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Engine {

std::unique_ptr<IActionTask> GraphTasks::MakeAction(const std::string& name) const {
    const auto found = _actions.find(name);
    if (found == _actions.end()) throw Exception("there is no action \"" + name + "\"");
    // Calls the registered maker, so each request gives the caller a task of its own.
    return found->second();
}

std::unique_ptr<IConditionTask> GraphTasks::MakeCondition(const std::string& name) const {
    const auto found = _conditions.find(name);
    if (found == _conditions.end()) throw Exception("there is no condition \"" + name + "\"");
    return found->second();
}

void GraphOwner::OnEnable() {
    // A root left from before the pause is kept, so the graph goes on where it was.
    if (!_root && !_ticking) Begin();
}

void GraphOwner::OnDisable() {
    if (IsDying()) return End();
    if (_root && Object().IsActive()) _root->Pause();
}

void GraphOwner::SetGraph(AssetRef<Graph> replacement) {
    End();
    graph = std::move(replacement);
    if (IsActiveAndEnabled()) Begin();
}

void GraphOwner::Begin() {
    if (!graph) return;
    for (const Json::Member& variable : graph->source["variables"].Members()) {
        // What was set before it began is kept.
        if (!_variables.Has(variable.name)) _variables.Set(variable.name, VariableFrom(variable.value));
    }
    try {
        // If this throws, the root isn't assigned, and Tick() returns at once while there is none.
        _root = BuildGraph(graph->source, *this, Part<GraphTasks>());
    } catch (...) {
        Log::Error("the graph of " + Object().Path() + " can't run: " + CurrentError()->Text());
    }
}

void GraphOwner::End() {
    if (_root) _root->Stop();
    if (_ticking) {
        _ended = true;  // the tick lets go of it
    } else {
        _root.reset();
    }
    _variables.Clear();
    _events.clear();
}

void GraphOwner::Tick() {
    if (!_root || _ticking || IsDying()) return;
    _ticking = true;
    // Events sent during the tick land in the other list and are seen in the next one.
    _seen.swap(_events);
    _root->Tick();
    _seen.clear();
    _ticking = false;
    // Set by an End() from within the tick. The root goes now, and an owner that is still active
    // begins anew.
    if (!std::exchange(_ended, false)) return;
    _root.reset();
    if (IsActiveAndEnabled()) Begin();
}

void GraphOwner::SendEvent(std::string_view name, std::string text) {
    if (_root && !HasEnded()) _events.emplace_back(name, std::move(text));
}

// The first of several events with one name wins. The text lives only until the tick clears the
// list.
const std::string* GraphOwner::Received(std::string_view event) const {
    for (const auto& [name, text] : _seen) {
        if (name == event) return &text;
    }
    return nullptr;
}

}  // namespace Engine
