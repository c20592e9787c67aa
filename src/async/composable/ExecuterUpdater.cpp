/*
 * Finds or creates a scene's updater and steps its executers from OnUpdate. The general executer
 * runs before destroyed ones are swept out of the list, so whatever its work destroys is gone
 * before the loop begins.
 */
#include "async/composable/ExecuterUpdater.h"

#include <algorithm>

#include "async/composable/ExecuterTable.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"

Engine::Ref<ExecuterUpdater> ExecuterUpdater::_instance;

ExecuterUpdater& ExecuterUpdater::Instance() {
    if (!_instance) _instance = GetInstanceOnScene();
    return *_instance;
}

ExecuterUpdater* ExecuterUpdater::GetInstanceOnScene() {
    const auto all = Engine::App::Current().Part<Engine::Scenes>().FindAll<ExecuterUpdater>();
    if (all.size() > 1) Engine::Log::Information("There are more than one ExcuterUpdater in this scene");
    // With several in the scene, the first one found does the work.
    if (!all.empty()) return all.front();
    Engine::Log::Warning("No Any Executer Updater On Scene");
    return CreateInstance();
}

ExecuterUpdater* ExecuterUpdater::CreateInstance() {
    Engine::Log::Warning("Auto Create One Updater On Scene");
    return Engine::SceneObject::Create("ExecuterUpdater")->AddComponent<ExecuterUpdater>();
}

void ExecuterUpdater::RegisterExecuter(Dravel::CoroutineExecuter& executer) {
    auto& list = Instance()._executerList;
    // A second registration would step the executer twice a frame; the first keeps its place.
    if (std::ranges::any_of(list, [&](const auto& known) { return known == &executer; })) {
        return Engine::Log::Information("Executer Already In ExecuterList");
    }
    list.emplace_back(&executer);
}

void ExecuterUpdater::OnUpdate() {
    const float delta = Clock().Delta();
    _general.Update(delta);
    std::erase_if(_executerList, [](const auto& executer) { return !executer; });
    // The size is read again each round, so an executer registered by another one's work gets its
    // first step in this same frame.
    for (std::size_t i = 0; i < _executerList.size(); ++i) {
        // An earlier executer in this loop may have destroyed this one.
        if (_executerList[i]) _executerList[i]->Update(delta);
    }
}

void RegisterExecuters(Engine::Registry& registry) {
    registry.Add<ExecuterUpdater>();
    registry.Add<ExecuterTable>();
}
