#pragma once

#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "engine/scene/Component.h"

// Steps the registered executers once a frame, in the order of their registration, and then one that is always there.
// The one instance is made when it is first asked for, and stays across scenes.
class ExecuterTable : public Engine::Component {
public:
    static ExecuterTable& Instance();

    // Again: only changes whether it is enabled. Its first step is the next frame's.
    static void RegisterExecuter(Dravel::CoroutineExecuter& executer, bool enabled);
    // False when it wasn't registered.
    static bool UnregisterExecuter(const Dravel::CoroutineExecuter& executer);
    static Dravel::CoroutineExecuter& AlwaysRunExecutor() { return Instance()._alwaysRunExecutor; }

    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Entry {
        Engine::Ref<Dravel::CoroutineExecuter> executer;  // absent once unregistered or destroyed
        bool enabled;
    };

    Entry* Find(const Dravel::CoroutineExecuter& executer);

    static Engine::Ref<ExecuterTable> _instance;

    std::vector<Entry> _registered;
    Dravel::CoroutineExecuter _alwaysRunExecutor{*this};
};
