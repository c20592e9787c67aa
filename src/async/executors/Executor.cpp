/*
 * Resumes a shared list of work and lets items leave it while it is being walked. Resume, Remove
 * and Clear each open a Pass; removed items are only marked, and the end of the outermost Pass
 * sweeps them out. The executor is a thin handle on the list, and the join routines share the list
 * too, so they can go on after the handle is gone.
 */
#include "async/executors/Executor.h"

#include <algorithm>
#include <vector>

#include "engine/scene/Component.h"

namespace Tavrin::Tessel {

std::shared_ptr<Coroutine> IExecutor::Add(Routine block) {
    auto coroutine = std::make_shared<Coroutine>(std::move(block));
    Add(std::shared_ptr<IResumable>(coroutine));
    return coroutine;
}

// Outlives its executor while it is being resumed.
class Executor::List final : public IResumable {
public:
    struct Item {
        std::shared_ptr<IResumable> resumable;
        bool removed = false;  // stays in its place while a pass runs
    };

    bool Finished() const override { return Count() == 0; }
    std::size_t Count() const { return static_cast<std::size_t>(std::ranges::count(_list, false, &Item::removed)); }
    auto Find(const IResumable& resumable) {
        return std::ranges::find_if(
            _list, [&](const Item& item) { return !item.removed && item.resumable.get() == &resumable; });
    }
    bool Contains(const IResumable& resumable) { return Find(resumable) != _list.end(); }

    std::vector<std::shared_ptr<IResumable>> All() const {
        std::vector<std::shared_ptr<IResumable>> all;
        for (const Item& item : _list) {
            if (!item.removed) all.push_back(item.resumable);
        }
        return all;
    }

    void Add(std::shared_ptr<IResumable> resumable) {
        // Once the owner has ended nobody would resume this, so it is disposed instead of stored.
        if (_ended) return resumable->Dispose();
        _list.push_back({std::move(resumable)});
    }

    bool Remove(const IResumable& resumable) {
        const auto found = Find(resumable);
        if (found == _list.end()) return false;
        const Pass pass(*this);
        Remove(*found);
        return true;
    }

    void Clear() {
        const Pass pass(*this);
        // By index, and no further: a clean-up may add new work.
        for (std::size_t i = 0, count = _list.size(); i < count; ++i) Remove(_list[i]);
    }

    // For good.
    void End() {
        // Set before clearing, so that work added by a clean-up is disposed too and doesn't stay
        // behind.
        _ended = true;
        Clear();
    }

    void Resume(float delta) override {
        const Pass pass(*this);
        // Goes down from the size at the start, so items appended meanwhile are not reached. It
        // uses indexes because an append may move the list.
        for (std::size_t i = _list.size(); i-- > 0;) {
            if (!_list[i].removed) _list[i].resumable->Resume(delta);
        }
        // An exception above skips this, and finished work then stays listed until a later pass
        // marks it.
        for (Item& item : _list) item.removed = item.removed || item.resumable->Finished();
    }

private:
    // Nothing changes its place while one of these lives.
    struct Pass {
        List& items;
        // Passes nest: a body that calls Remove during Resume raises the count to 2, and its
        // return to 1 sweeps nothing. Only the fall to 0 does.
        explicit Pass(List& items) : items(items) { ++items._passes; }
        ~Pass() {
            if (--items._passes == 0) items.Sweep();
        }
    };

    static void Remove(Item& item) {
        if (item.removed) return;
        // Marked before Dispose, so a clean-up that removes the same item again finds it gone and
        // it is disposed once.
        item.removed = true;
        // A copy, since a clean-up may add work and move the list, which leaves the item reference
        // dangling.
        const std::shared_ptr<IResumable> resumable = item.resumable;
        resumable->Dispose();
    }

    void Sweep() {
        // They end when the list is whole again: their clean-up may use it.
        std::vector<std::shared_ptr<IResumable>> gone;
        std::erase_if(_list, [&](const Item& item) {
            if (item.removed) gone.push_back(item.resumable);
            return item.removed;
        });
    }

    std::vector<Item> _list;
    int _passes = 0;
    bool _ended = false;
};

Executor::Executor() : _items(std::make_shared<List>()) {}
Executor::Executor(Engine::Component& owner) : Executor() {
    // A weak reference, so the component doesn't keep the list alive once the executor has been
    // destroyed.
    owner.AtEnd([weak = std::weak_ptr(_items)] {
        if (const auto items = weak.lock()) items->End();
    });
}

// What runs here may destroy the executor, so each call holds the items.
void Executor::Resume(float delta) { std::shared_ptr(_items)->Resume(delta); }
bool Executor::Remove(const IResumable& resumable) { return std::shared_ptr(_items)->Remove(resumable); }
void Executor::Clear() { std::shared_ptr(_items)->Clear(); }

void Executor::Add(std::shared_ptr<IResumable> resumable) { _items->Add(std::move(resumable)); }
std::size_t Executor::Count() const { return _items->Count(); }
bool Executor::Contains(const IResumable& resumable) const { return _items->Contains(resumable); }
std::vector<std::shared_ptr<IResumable>> Executor::Items() const { return _items->All(); }

Routine Executor::Join() { return Coroutine::Join(_items); }

Routine Executor::JoinWhile(std::function<bool()> condition) {
    // Parameters are copied into the routine's frame. Captures would stay in the lambda object,
    // which is gone before the first step.
    return [](std::shared_ptr<List> items, std::function<bool()> condition) -> Routine {
        // An empty list doesn't end this; only the condition does.
        while (condition()) {
            co_yield NextFrame;
            items->Resume(Coroutine::Delta());
        }
    }(_items, std::move(condition));
}

Routine Executor::TimedJoin(float seconds) {
    return [](std::shared_ptr<List> items, float seconds) -> Routine {
        // With 0.5 seconds and frames of 0.2, the rest goes to 0.3, 0.1 and -0.1, and the work is
        // resumed each time, also in the frame that uses up the time. With no time or no work it
        // ends without waiting.
        while (seconds > 0 && !items->Finished()) {
            co_yield NextFrame;
            seconds -= Coroutine::Delta();
            items->Resume(Coroutine::Delta());
        }
    }(_items, seconds);
}

}  // namespace Tavrin::Tessel
