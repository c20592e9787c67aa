#include "async/composable/ExecuterUpdater.h"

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
    if (!all.empty()) return all.front();
    Engine::Log::Warning("No Any Executer Updater On Scene");
    return CreateInstance();
}

ExecuterUpdater* ExecuterUpdater::CreateInstance() {
    Engine::Log::Warning("Auto Create One Updater On Scene");
    return Engine::SceneObject::Create("ExecuterUpdater")->AddComponent<ExecuterUpdater>();
}

void ExecuterUpdater::OnUpdate() { _general.Update(Clock().Delta()); }

void RegisterExecuters(Engine::Registry& registry) {
    registry.Add<ExecuterUpdater>();
    registry.Add<ExecuterTable>();
}
