#pragma once

#include <memory>

#include "async/executors/Coroutine.h"
#include "engine/core/App.h"
#include "engine/scene/Component.h"

namespace Tavrin::Tessel {

// A routine as a task of a component, resumed with the frame's time: `RunTask(MakeTask(Blink()));`
inline std::unique_ptr<Engine::ISteppable> MakeTask(Routine block) {
    struct Task final : Engine::ISteppable {
        Coroutine coroutine;
        explicit Task(Routine block) : coroutine(std::move(block)) {}
        bool Step() override {
            coroutine.Resume(Engine::App::Current().Clock().Delta());
            return !coroutine.Finished();
        }
    };
    return std::make_unique<Task>(std::move(block));
}

}  // namespace Tavrin::Tessel
