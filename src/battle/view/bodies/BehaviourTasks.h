#pragma once

#include "engine/core/App.h"

namespace GamePlay {

// Adds what the behaviour graphs of battlers and buffs may do and ask; see BehaviourTasks.cpp.
class BehaviourTasks : public Engine::AppPart {
public:
    explicit BehaviourTasks(Engine::App& app);
};

}  // namespace GamePlay
