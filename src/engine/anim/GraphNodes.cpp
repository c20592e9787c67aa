/*
 * Turns an authored graph into a tree of nodes and runs it tick by tick. The Builder picks a node
 * type by the keys it finds in the JSON and calls itself for the children. A tick then goes from
 * the root downwards, and each node answers Running, Success or Failure to the one above. Branches
 * and machines remember what is running, so that Stop and Pause reach it. Tests and steps share
 * variables and events through the owner, which must outlive the nodes.
 */
#include <algorithm>

#include "engine/anim/Graph.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

using Node = std::unique_ptr<GraphNode>;

// Needed only while building: the nodes capture the owner and their own values, not the builder,
// so a temporary one will do.
class Builder {
public:
    Builder(GraphOwner& owner, const GraphTasks& tasks) : _owner(owner), _tasks(tasks) {}
    Node Make(const Json& source) const;
    std::vector<Node> MakeAll(const Json& list) const;
    // What an item asks for: any of a condition, a variable and an event.
    std::vector<Node> MakeTests(const Json& source) const;

private:
    Node MakeMachine(const Json& source) const;
    // A task's parameters stand beside its name.
    template <class Task>
    std::unique_ptr<Task> Fill(std::unique_ptr<Task> task, const Json& source) const {
        // Guarded() reads the owner for its log text, so no task may get into a node without one.
        task->owner = &_owner;
        MembersFromJson(source, [&](FieldVisitor& v) { task->Fields(v); }, {});
        return task;
    }

    GraphOwner& _owner;
    const GraphTasks& _tasks;
};

// Calls a task. One that throws has failed, and the rest of the graph goes on.
template <class Task, class Call>
void Guarded(const Task& task, Call call) {
    try {
        call();
    } catch (...) {
        // The exception ends here, and what the call should have set keeps its earlier value.
        // Callers therefore begin with the value that means failure.
        Log::CurrentException("a task in the graph of " + task.owner->Object().Path());
    }
}

// ---- Leaves --------------------------------------------------------------------------------------------------------

class Action final : public GraphNode {
public:
    explicit Action(std::unique_ptr<IActionTask> task) : _task(std::move(task)) {}
    // A task that is destroyed while running still gets its Stop().
    ~Action() override { Stop(); }

    TaskStatus Tick() override {
        // Running rather than Failure, because a Sequence or Selector above then returns at once
        // and doesn't go on to its next child.
        if (_task->owner->HasEnded()) return TaskStatus::Running;
        TaskStatus status = TaskStatus::Failure;
        Guarded(*_task, [&] {
            // The flag is set before the call, so a Start() that throws is still followed by a
            // Stop().
            if (!std::exchange(_running, true)) _task->Start();
            // If Start() led to Stop() on this node, the task is no longer running and must not be
            // updated.
            if (_running) status = _task->Update();
        });
        if (status != TaskStatus::Running) Stop();
        return status;
    }
    void Stop() override {
        // Clearing the flag first makes a repeated or nested Stop() do nothing, even when the
        // task's own Stop() throws.
        if (std::exchange(_running, false)) Guarded(*_task, [&] { _task->Stop(); });
    }
    void Pause() override {
        if (_running) Guarded(*_task, [&] { _task->Pause(); });
    }

private:
    std::unique_ptr<IActionTask> _task;
    bool _running = false;
};

class Condition final : public GraphNode {
public:
    explicit Condition(std::function<bool()> test) : _test(std::move(test)) {}
    TaskStatus Tick() override { return _test() ? TaskStatus::Success : TaskStatus::Failure; }
    // Tests anew, so a Sequence notices a condition that turns false while a later child runs.
    bool StillHolds() override { return _test(); }

private:
    std::function<bool()> _test;
};

// Does something in passing.
class Step final : public GraphNode {
public:
    explicit Step(std::function<bool()> work) : _work(std::move(work)) {}
    TaskStatus Tick() override { return (_passed = _work()) ? TaskStatus::Success : TaskStatus::Failure; }
    // Repeats the last answer instead of doing the work again. An event is seen by one tick only,
    // so asking again would break off a Sequence on the tick after the event.
    bool StillHolds() override { return _passed; }

private:
    std::function<bool()> _work;
    bool _passed = false;
};

// ---- Branches ------------------------------------------------------------------------------------------------------

class Branch : public GraphNode {
public:
    explicit Branch(std::vector<Node> children) : _children(std::move(children)) {}
    void Stop() override {
        if (_running >= 0) _children[std::exchange(_running, -1)]->Stop();
    }
    void Pause() override {
        if (_running >= 0) _children[_running]->Pause();
    }

protected:
    std::vector<Node> _children;
    // Index of the child whose last answer was Running; -1 when there is none.
    int _running = -1;
};

// All in order; what was asked before the running child must go on holding.
class Sequence final : public Branch {
public:
    using Branch::Branch;
    TaskStatus Tick() override {
        // With children [if, event, do] and the third running, _running is 2: the first two are
        // asked whether they still hold, but not ticked. If one doesn't, the third is stopped.
        // With -1 the loop is skipped.
        for (int i = 0; i < _running; ++i) {
            if (_children[i]->StillHolds()) continue;
            Stop();
            return TaskStatus::Failure;
        }
        // Goes on with the running child, or begins at 0 when _running is -1.
        for (int i = std::max(_running, 0); i < static_cast<int>(_children.size()); ++i) {
            // Set before the tick, so that a Stop() arriving from within it reaches this child.
            _running = i;
            const TaskStatus status = _children[i]->Tick();
            if (status == TaskStatus::Running) return status;
            _running = -1;
            if (status == TaskStatus::Failure) return status;
        }
        return TaskStatus::Success;
    }
    bool StillHolds() override {
        return std::ranges::all_of(_children, [](const Node& child) { return child->StillHolds(); });
    }
};

// The first that doesn't fail. Those above the running one are tried anew each time, and may take its place.
class Selector final : public Branch {
public:
    using Branch::Branch;
    TaskStatus Tick() override {
        for (int i = 0; i < static_cast<int>(_children.size()); ++i) {
            const bool wasRunning = i == _running;
            const TaskStatus status = _children[i]->Tick();
            // Forgotten before the Stop() below, which would otherwise end the very child that has
            // just answered Running.
            if (wasRunning) _running = -1;
            if (status == TaskStatus::Failure) continue;
            // Ends a lower child that is being displaced. If child 2 was running and child 1 now
            // answers Running, child 1 has already started when child 2 is stopped, and _running
            // becomes 1.
            Stop();
            if (status == TaskStatus::Running) _running = i;
            return status;
        }
        return TaskStatus::Failure;
    }
    bool StillHolds() override {
        // One child is enough here, and an Action counts as holding, so a Selector with an Action
        // directly in it holds. An empty one doesn't.
        return std::ranges::any_of(_children, [](const Node& child) { return child->StillHolds(); });
    }
};

// ---- States --------------------------------------------------------------------------------------------------------

class Machine final : public GraphNode {
public:
    struct Way {
        std::vector<Node> tests;  // none: once the state's work is done
        std::string to;
    };
    struct State {
        Node work;
        std::vector<Way> ways;
    };

    // _start and _current point into the map, which is not changed after this.
    Machine(std::map<std::string, State> states, const std::string& start)
        : _states(std::move(states)), _start(&_states.at(start)) {}

    // Takes at most one way per tick, then ticks the work of the state it has arrived in. The
    // answer is Running throughout, so a Sequence never gets past a machine.
    TaskStatus Tick() override {
        const auto taken = std::ranges::find_if(_current->ways, [&](const Way& way) {
            // Tests are ticked in order up to the first that fails. A way without tests opens on
            // the tick after the work ended, since _done is set further down.
            return way.tests.empty() ? _done : std::ranges::all_of(way.tests, [](const Node& test) {
                return test->Tick() == TaskStatus::Success;
            });
        });
        if (taken != _current->ways.end()) {
            State& next = _states.at(taken->to);
            // Stop() also resets to the start state, so _current must be set after it. A way back
            // to the same state stops its work and begins it again.
            Stop();
            _current = &next;
        }
        // Failure counts as done too, and finished work isn't ticked again until the state is
        // entered anew.
        if (!_done) _done = _current->work->Tick() != TaskStatus::Running;
        return TaskStatus::Running;
    }
    void Stop() override {
        _current->work->Stop();
        _current = _start;
        _done = false;
    }
    void Pause() override { _current->work->Pause(); }

private:
    std::map<std::string, State> _states;
    State* const _start;
    State* _current = _start;
    bool _done = false;
};

// ---- Variables -----------------------------------------------------------------------------------------------------

bool Compare(const Variable& left, int method, const Variable& right) {
    // Values of different types compare only as int with float, both taken as float: 2 against 2.5
    // by method 2 becomes 2.0 < 2.5, which is true. Other mixtures are false by every method.
    if (left.index() != right.index()) {
        const int *a = std::get_if<int>(&left), *b = std::get_if<int>(&right);
        if (a && std::holds_alternative<float>(right)) return Compare(static_cast<float>(*a), method, right);
        if (b && std::holds_alternative<float>(left)) return Compare(left, method, static_cast<float>(*b));
        return false;
    }
    switch (method) {
        case 0: return left == right;
        case 1: return left > right;
        case 2: return left < right;
        case 3: return left >= right;
        case 4: return left <= right;
        default: return false;
    }
}

// ---- Builder -------------------------------------------------------------------------------------------------------

std::vector<Node> Builder::MakeAll(const Json& list) const {
    std::vector<Node> nodes;
    for (const Json& item : list.Items()) nodes.push_back(Make(item));
    return nodes;
}

// Each key found adds one test. The event comes last, so its text is stored only when the
// condition and the variable have let through.
std::vector<Node> Builder::MakeTests(const Json& source) const {
    GraphOwner& owner = _owner;
    std::vector<Node> tests;
    if (source.Has("if")) {
        // Shared because std::function needs a callable that can be copied, which a captured
        // unique_ptr would prevent.
        std::shared_ptr<IConditionTask> task = Fill(_tasks.MakeCondition(source["if"].Text()), source);
        const bool* inverted = source["not"].If<bool>();
        tests.push_back(std::make_unique<Condition>([task, wanted = !(inverted && *inverted)] {
            bool holds = false;
            // With "not": true, wanted is false and a Check() of false holds. A Check() that
            // throws leaves holds at false, inverted or not.
            Guarded(*task, [&] { holds = task->Check() == wanted; });
            return holds;
        }));
    }
    if (source.Has("variable")) {
        const std::int64_t* method = source["method"].If<std::int64_t>();
        tests.push_back(std::make_unique<Condition>([&owner, name = source["variable"].Text(),
                                                     value = VariableFrom(source["value"]),
                                                     how = method ? static_cast<int>(*method) : 0] {
            const Variable* variable = owner.Variables().Find(name);
            // A variable that isn't set fails the test, whatever the comparison.
            return variable && Compare(*variable, how, value);
        }));
    }
    if (source.Has("event")) {
        const std::string into = source["into"].IsText() ? source["into"].Text() : "";
        tests.push_back(std::make_unique<Step>([&owner, event = source["event"].Text(), into] {
            const std::string* text = owner.Received(event);
            if (text && !into.empty()) owner.Variables().Set(into, *text);
            return text != nullptr;
        }));
    }
    return tests;
}

// The first key found decides, in this order; tests are looked for only when none of these keys is
// there.
Node Builder::Make(const Json& source) const {
    if (source.Has("states")) return MakeMachine(source);
    if (source.Has("select")) return std::make_unique<Selector>(MakeAll(source["select"]));
    if (source.Has("sequence")) return std::make_unique<Sequence>(MakeAll(source["sequence"]));
    if (source.Has("do")) return std::make_unique<Action>(Fill(_tasks.MakeAction(source["do"].Text()), source));
    if (source.Has("set")) {
        return std::make_unique<Step>(
            [&owner = _owner, name = source["set"].Text(), value = VariableFrom(source["to"])] {
                owner.Variables().Set(name, value);
                return true;
            });
    }
    std::vector<Node> tests = MakeTests(source);
    if (tests.empty()) throw Exception("this is no node: " + source.ToText());
    // Several tests act as one node, which holds only while each of them does.
    return tests.size() == 1 ? std::move(tests.front()) : std::make_unique<Sequence>(std::move(tests));
}

Node Builder::MakeMachine(const Json& source) const {
    std::map<std::string, Machine::State> states;
    for (const auto& [name, state] : source["states"].Members()) {
        Machine::State& made = states[name];
        // An empty list makes a Sequence that succeeds on its first tick, so the state is done at
        // once.
        made.work = std::make_unique<Sequence>(MakeAll(state["do"]));
        for (const Json& way : state["go"].Items()) {
            made.ways.push_back({MakeTests(way), way["to"].Text()});
        }
    }
    const std::string start = source["start"].Text();
    // Used only after the states have all been made, because a way may lead to one written further
    // down. Machine relies on it when it looks names up.
    const auto check = [&](const std::string& name) {
        if (!states.contains(name)) throw Exception("there is no state \"" + name + "\"");
    };
    check(start);
    for (const auto& [name, state] : states) {
        for (const Machine::Way& way : state.ways) check(way.to);
    }
    return std::make_unique<Machine>(std::move(states), start);
}

}  // namespace

// The type chosen here decides what Compare() can match: 1 becomes an int and equals 1.0, but not
// the text "1". Null becomes an empty text.
Variable VariableFrom(const Json& value) {
    if (const bool* flag = value.If<bool>()) return *flag;
    if (const auto* whole = value.If<std::int64_t>()) return static_cast<int>(*whole);
    if (const auto* number = value.If<double>()) return static_cast<float>(*number);
    return value.IsNull() ? std::string() : value.Text();
}

std::unique_ptr<GraphNode> BuildGraph(const Json& source, GraphOwner& owner, const GraphTasks& tasks) {
    return Builder(owner, tasks).Make(source);
}

}  // namespace Engine
