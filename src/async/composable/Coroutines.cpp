/*
 * Combines routines to run side by side or one after another, and lets one routine wait for
 * another. The plus operator gathers routines in a GroupedCoroutine, the slash operator makes an
 * OrderedCoroutine, and plain blocks are first wrapped by Logic. A group steps its members, drops
 * the finished ones and puts off its own clearing while a step is under way.
 */
#include "async/composable/Coroutines.h"

#include "engine/core/App.h"

namespace Dravel {
namespace {

// True for the length of a step, however it ends.
class Updating {
public:
    explicit Updating(bool& flag) : _flag(flag) { _flag = true; }
    ~Updating() { _flag = false; }

private:
    // A reference to the group's own flag, so the group has to outlive the step.
    bool& _flag;
};

// Whoever waits no longer has no use for the rest.
class LetGo {
public:
    // Holds no share in the routine. In Join the parameter lives in the coroutine's frame and
    // outlasts this guard.
    explicit LetGo(const CoroutinePtr& routine) : _routine(*routine) {}
    ~LetGo() {
        if (!_routine.Finished()) _routine.Dispose();
    }

private:
    ICoroutine& _routine;
};

CoroutinePtr Logic(Routine block) { return std::make_shared<Predefined::LogicCoroutine>(std::move(block)); }

}  // namespace

Routine Join(CoroutinePtr routine) {
    const LetGo atEnd(routine);
    for (;;) {
        // Stepped before the first wait, so a routine that finishes in one step costs no extra
        // frame.
        routine->Update();
        if (routine->Finished()) co_return;
        co_yield Tavrin::Tessel::NextFrame;
    }
}

CoroutinePtr operator+(CoroutinePtr a, CoroutinePtr b) {
    if (!a) return b;
    // An existing group is extended in place and returned, so chains of plus stay one flat group.
    // Whoever else holds that group sees the new member too.
    if (auto* group = dynamic_cast<GroupedCoroutine*>(a.get())) {
        group->AddToGroup(std::move(b));
        return a;
    }
    if (auto* group = dynamic_cast<GroupedCoroutine*>(b.get())) {
        group->AddToGroup(std::move(a));
        return b;
    }
    return std::make_shared<GroupedCoroutine>(std::move(a), std::move(b));
}

CoroutinePtr operator+(CoroutinePtr a, Routine b) { return std::move(a) + Logic(std::move(b)); }

CoroutinePtr operator/(CoroutinePtr former, CoroutinePtr latter) {
    return std::make_shared<OrderedCoroutine>(std::move(former), std::move(latter));
}
CoroutinePtr operator/(CoroutinePtr former, Routine latter) { return std::move(former) / Logic(std::move(latter)); }
CoroutinePtr operator/(Routine former, CoroutinePtr latter) { return Logic(std::move(former)) / std::move(latter); }

void GroupedCoroutine::AddToGroup(CoroutinePtr c) {
    if (const auto* group = dynamic_cast<GroupedCoroutine*>(c.get())) {
        // Copied first, because a vector can't insert a range of its own elements, as it would if
        // a group were added to itself.
        const std::vector<CoroutinePtr> members = group->_list;
        _list.insert(_list.end(), members.begin(), members.end());
    } else {
        _list.push_back(std::move(c));
    }
}

void GroupedCoroutine::Update() {
    // A member that steps its own group again would start a second pass over the same list; such a
    // call does nothing.
    if (_updating) return;
    {
        const Updating updating(_updating);
        // Runs from the back, so erasing at i moves only members that were already stepped. Those
        // added during the pass land behind it and wait for the next Update.
        for (std::size_t i = _list.size(); i-- > 0 && !_disposed;) {
            _list[i]->Update();
            if (!_list[i]->Finished()) continue;
            const CoroutinePtr finished = std::move(_list[i]);
            _list.erase(_list.begin() + static_cast<std::ptrdiff_t>(i));
            finished->Dispose();  // an ordered pair may still hold work
        }
    }
    // Makes up for a Dispose that came from within a member's step, now that the list may be
    // emptied.
    if (_disposed) Dispose();
}

void GroupedCoroutine::Dispose() {
    // During a step the list stays as it is, since the loop in Update still indexes it. The
    // members are disposed of now and again after the pass, so they have to bear a second call.
    _disposed = _updating;
    const std::vector<CoroutinePtr> members = _updating ? _list : std::exchange(_list, {});
    for (const CoroutinePtr& member : members) member->Dispose();
}

namespace Predefined {

// The wait counts from construction, not from the first step: made at time 10 with 2 seconds, it
// is over at 12, even if it was queued behind other work until then.
WaitSecondsCoroutine::WaitSecondsCoroutine(float waitTime)
    : _targetTime(Engine::App::Current().Clock().Time() + waitTime) {}

bool WaitSecondsCoroutine::Finished() const { return Engine::App::Current().Clock().Time() >= _targetTime; }

}  // namespace Predefined
}  // namespace Dravel
