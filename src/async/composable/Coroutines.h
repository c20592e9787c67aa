#pragma once

#include <memory>
#include <vector>

#include "async/executors/Coroutine.h"

// Composable routines, which views use for their motions. They are stepped without a time; what needs one asks the
// clock.
namespace Dravel {

using Tavrin::Tessel::Routine;

class ICoroutine {
public:
    virtual ~ICoroutine() = default;
    // Nothing more to do.
    virtual bool Finished() const = 0;
    virtual void Update() = 0;
    // Lets go of the work, with its clean-up. Work that is running ends its step first.
    virtual void Dispose() {}
};

using CoroutinePtr = std::shared_ptr<ICoroutine>;

// Side by side. A group on either side takes in the other one, and is the result. The left one may be none.
CoroutinePtr operator+(CoroutinePtr a, CoroutinePtr b);
CoroutinePtr operator+(CoroutinePtr a, Routine b);
// One after the other.
CoroutinePtr operator/(CoroutinePtr former, CoroutinePtr latter);
CoroutinePtr operator/(CoroutinePtr former, Routine latter);
CoroutinePtr operator/(Routine former, CoroutinePtr latter);

// Routines side by side, stepped from the last to the first. What is added during a step waits for the next one.
class GroupedCoroutine final : public ICoroutine {
public:
    GroupedCoroutine() = default;
    GroupedCoroutine(CoroutinePtr c1, CoroutinePtr c2) : _list{std::move(c1), std::move(c2)} {}

    // Of another group, its members.
    void AddToGroup(CoroutinePtr c);

    bool Finished() const override { return _list.empty(); }
    void Update() override;
    void Dispose() override;

private:
    std::vector<CoroutinePtr> _list;
    bool _updating = false;
    bool _disposed = false;
};

// The latter starts one step after the former has finished. Finished as soon as the latter is.
class OrderedCoroutine final : public ICoroutine {
public:
    OrderedCoroutine(CoroutinePtr former, CoroutinePtr latter)
        : _former(std::move(former)), _latter(std::move(latter)) {}

    bool Finished() const override { return _latter->Finished(); }
    void Update() override { (_former->Finished() ? _latter : _former)->Update(); }
    void Dispose() override {
        _former->Dispose();
        _latter->Dispose();
    }

private:
    CoroutinePtr _former, _latter;
};

namespace Predefined {

// A routine that yields, with all that it may yield elsewhere.
class LogicCoroutine final : public ICoroutine {
public:
    explicit LogicCoroutine(Routine block) : _coroutine(std::move(block)) {}

    bool Finished() const override { return _coroutine.Finished(); }
    void Update() override { _coroutine.Resume(Tavrin::Tessel::Coroutine::Delta()); }
    void Dispose() override { _coroutine.Dispose(); }

private:
    Tavrin::Tessel::Coroutine _coroutine;
};

// Finished so many seconds of game time after it was made.
class WaitSecondsCoroutine final : public ICoroutine {
public:
    explicit WaitSecondsCoroutine(float waitTime);

    bool Finished() const override;
    void Update() override {}

private:
    float _targetTime;
};

}  // namespace Predefined
}  // namespace Dravel
