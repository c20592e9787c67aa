#pragma once

#include <functional>
#include <memory>

#include "async/executors/Coroutine.h"

namespace Engine {
class Component;
}

namespace Tavrin::Tessel {

class IExecutor : public IResumable {
public:
    virtual void Add(std::shared_ptr<IResumable> resumable) = 0;
    // The common way to start work. Its first step is the executor's next resume.
    std::shared_ptr<Coroutine> Add(Routine block);
};

// Work that is resumed together, newest first. What it lets go of runs its clean-up at once; what is running then,
// after its step. Its own work may destroy it.
class Executor final : public IExecutor {
public:
    Executor();
    // For the routines of a component, which resumes them where it wants:
    //     void OnUpdate() override { _executor.Resume(Clock().Delta()); }
    //     Executor _executor{*this};
    // They end right after its OnDestroy, while all that they use is still there. What is added later is let go of.
    explicit Executor(Engine::Component& owner);
    Executor(const Executor&) = delete;
    Executor& operator=(const Executor&) = delete;
    ~Executor() override { Clear(); }

    // What is added while this runs waits for the next call. An exception ends the call.
    void Resume(float delta) override;
    bool Finished() const override { return Count() == 0; }
    bool Empty() const { return Count() == 0; }
    std::size_t Count() const;
    bool Contains(const IResumable& resumable) const;
    // In the order in which they were added.
    std::vector<std::shared_ptr<IResumable>> Items() const;

    void Add(std::shared_ptr<IResumable> resumable) override;
    using IExecutor::Add;
    // False when it isn't here.
    bool Remove(const IResumable& resumable);
    void Clear();

    // Resumes the executor until it is empty; the first time at once.
    Routine Join();
    // As long as the condition holds. It is asked first, and again after each resume.
    Routine JoinWhile(std::function<bool()> condition);
    // Until the time is over or nothing is left; the rest stays.
    Routine TimedJoin(float seconds);

private:
    class List;

    std::shared_ptr<List> _items;
};

}  // namespace Tavrin::Tessel
