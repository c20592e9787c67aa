#pragma once

#include <memory>

#include "async/executors/Coroutine.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace Tavrin::Tessel {

// A routine as a task of a component, resumed with the frame's time: `RunTask(MakeTask(Blink()));`
inline std::unique_ptr<Engine::ISteppable> MakeTask(Routine block) {
    struct Task final : Engine::ISteppable {
        Coroutine coroutine;
        explicit Task(Routine block) : coroutine(std::move(block)) {}
        bool Step() override {
            // As everywhere, it ends only the body that threw it.
            try {
                coroutine.Resume(Engine::App::Current().Clock().Delta());
            } catch (...) {
                Engine::Log::CurrentException("a step of a routine ended with an exception");
            }
            return !coroutine.Finished();
        }
    };
    return std::make_unique<Task>(std::move(block));
}

}  // namespace Tavrin::Tessel
