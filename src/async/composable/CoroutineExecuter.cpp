#include "async/composable/CoroutineExecuter.h"

namespace Dravel {

CoroutineExecuter::CoroutineExecuter() : _coroutine(std::make_shared<GroupedCoroutine>()) {}

void CoroutineExecuter::Run(CoroutinePtr c) { _coroutine = std::move(_coroutine) + std::move(c); }
void CoroutineExecuter::Run(Routine block) { _coroutine = std::move(_coroutine) + std::move(block); }
void CoroutineExecuter::Follow(CoroutinePtr c) { _coroutine = std::move(_coroutine) / std::move(c); }
void CoroutineExecuter::Follow(Routine block) { _coroutine = std::move(_coroutine) / std::move(block); }

void CoroutineExecuter::Clear() {
    const CoroutinePtr dropped = std::exchange(_coroutine, std::make_shared<GroupedCoroutine>());
    dropped->Dispose();
}

void CoroutineExecuter::Update() {
    const CoroutinePtr running = _coroutine;
    running->Update();
}

}  // namespace Dravel
