/*
 * Keeps executers in a table and steps the enabled ones from OnUpdate. Unregistering empties an
 * entry instead of erasing it, so the table keeps its shape during a pass, and the next OnUpdate
 * clears the gaps before it steps.
 */
#include "async/composable/ExecuterTable.h"

#include <algorithm>

#include "engine/core/App.h"
#include "engine/scene/Scenes.h"

Engine::Ref<ExecuterTable> ExecuterTable::_instance;

ExecuterTable& ExecuterTable::Instance() {
    if (!_instance) _instance = Engine::App::Current().Part<Engine::Scenes>().Find<ExecuterTable>();
    if (!_instance) {
        auto* object = Engine::SceneObject::Create("ExecuterTable");
        _instance = object->AddComponent<ExecuterTable>();
        object->KeepAcrossScenes();
    }
    return *_instance;
}

void ExecuterTable::OnCreate() {
    // A table that came with a scene claims the place here, unless another already has it.
    if (!_instance) _instance = this;
}

ExecuterTable::Entry* ExecuterTable::Find(const Dravel::CoroutineExecuter& executer) {
    const auto found =
        std::ranges::find_if(_registered, [&](const Entry& entry) { return entry.executer == &executer; });
    return found == _registered.end() ? nullptr : &*found;
}

void ExecuterTable::RegisterExecuter(Dravel::CoroutineExecuter& executer, bool enabled) {
    ExecuterTable& table = Instance();
    if (Entry* entry = table.Find(executer)) {
        entry->enabled = enabled;
    } else {
        table._registered.push_back({&executer, enabled});
    }
}

bool ExecuterTable::UnregisterExecuter(const Dravel::CoroutineExecuter& executer) {
    // Reads _instance directly, so unregistering doesn't create a table just to search it.
    Entry* entry = _instance ? _instance->Find(executer) : nullptr;
    if (!entry) return false;
    entry->executer = nullptr;
    return true;
}

void ExecuterTable::OnUpdate() {
    std::erase_if(_registered, [](const Entry& entry) { return !entry.executer; });
    const float delta = Clock().Delta();
    // The count is fixed beforehand: if the second of three registers a fourth, this pass still
    // ends after three. Indexes stay valid when push_back moves the entries.
    for (std::size_t i = 0, count = _registered.size(); i < count; ++i) {
        if (_registered[i].executer && _registered[i].enabled) _registered[i].executer->Update(delta);
    }
    _alwaysRunExecutor.Update(delta);
}
