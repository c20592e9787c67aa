#include "ui/shell/Preemptable.h"

#include "engine/core/Error.h"

namespace Tavrin::Omber::GUI {

void Preemptable::Push(std::shared_ptr<IResumable> work) {
    if (!work) throw Engine::Exception("an argument is missing: resumable");
    _stack.push_back(std::move(work));
}

void Preemptable::Preempt(std::shared_ptr<IResumable> work) {
    if (Finished()) throw Engine::Exception("Cannot interrupt finished resumable");
    Push(std::move(work));
}

void Preemptable::Resume(float delta) {
    while (!_stack.empty()) {
        const std::shared_ptr<IResumable> work = _stack.back();  // may itself put something on top
        work->Resume(delta);
        if (!work->Finished()) return;
        std::erase(_stack, work);
    }
}

void Preemptable::Dispose() {
    while (!_stack.empty()) {
        const std::shared_ptr<IResumable> work = std::move(_stack.back());
        _stack.pop_back();
        work->Dispose();
    }
}

}  // namespace Tavrin::Omber::GUI
