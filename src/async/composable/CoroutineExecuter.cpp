/*
 * Keeps one composed routine and steps it for its owner. Run, Follow and Yield build a new
 * composition out of the held one and the added one, Update steps it, and Clear swaps in an empty
 * group. Once the owning component has ended, whatever is added is disposed of at once.
 */
#include "async/composable/CoroutineExecuter.h"

#include "async/executors/Coroutine.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"

namespace Dravel {

CoroutineExecuter::CoroutineExecuter() : _coroutine(std::make_shared<GroupedCoroutine>()) {}

CoroutineExecuter::CoroutineExecuter(Engine::Component& owner) : CoroutineExecuter() {
    // The executer may be gone before the component ends, so the callback holds a Ref and checks
    // it.
    owner.AtEnd([executer = Engine::Ref<CoroutineExecuter>(this)] {
        if (!executer) return;
        // Set before Clear, so that routines added during the clean-up are turned away too.
        executer->_ended = true;
        executer->Clear();
    });
}

void CoroutineExecuter::Run(CoroutinePtr c) {
    if (_ended) return c->Dispose();
    _coroutine = std::move(_coroutine) + std::move(c);
}

void CoroutineExecuter::Follow(CoroutinePtr c) {
    if (_ended) return c->Dispose();
    _coroutine = std::move(_coroutine) / std::move(c);
}

void CoroutineExecuter::Yield(CoroutinePtr c) {
    if (_ended) return c->Dispose();
    _coroutine = std::move(c) / std::move(_coroutine);
}

void CoroutineExecuter::Run(Routine block) { Run(std::make_shared<Predefined::LogicCoroutine>(std::move(block))); }
void CoroutineExecuter::Follow(Routine block) {
    Follow(std::make_shared<Predefined::LogicCoroutine>(std::move(block)));
}
void CoroutineExecuter::Yield(Routine block) { Yield(std::make_shared<Predefined::LogicCoroutine>(std::move(block))); }

void CoroutineExecuter::Clear() {
    // Swapped out first, so that what the clean-up adds lands in the new group and not in the one
    // being dropped.
    const CoroutinePtr dropped = std::exchange(_coroutine, std::make_shared<GroupedCoroutine>());
    dropped->Dispose();
}

void CoroutineExecuter::Update() {
    // The copy keeps the routine alive while it runs, even if it clears or destroys this executer.
    const CoroutinePtr running = _coroutine;
    running->Update();
}

void CoroutineExecuter::Update(float delta) {
    using Tavrin::Tessel::Coroutine;
    // Put back at the end, also after an exception, because this call may be nested in another
    // executer's step.
    const float outerDelta = Coroutine::Delta();
    Coroutine::SetDelta(delta);
    try {
        Update();
    } catch (...) {
        Engine::Log::CurrentException("a step of a routine ended with an exception");
    }
    Coroutine::SetDelta(outerDelta);
}

}  // namespace Dravel
