#pragma once

#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "engine/scene/Component.h"

// Steps the scene's general executer once a frame, and those that are registered. It goes with its scene, and the work
// with it; the next use finds or makes another.
class ExecuterUpdater : public Engine::Component {
public:
    static ExecuterUpdater& Instance();
    static Dravel::CoroutineExecuter& GeneralUpdateExecuter() { return Instance()._general; }

    // To be stepped after the general one, for as long as both are there.
    static void RegisterExecuter(Dravel::CoroutineExecuter& executer);

    void OnUpdate() override;

private:
    static ExecuterUpdater* GetInstanceOnScene();
    static ExecuterUpdater* CreateInstance();

    static Engine::Ref<ExecuterUpdater> _instance;

    Dravel::CoroutineExecuter _general{*this};
    std::vector<Engine::Ref<Dravel::CoroutineExecuter>> _executerList;
};

// For scenes that bring their own updater or table.
void RegisterExecuters(Engine::Registry& registry);
