#pragma once

#include <algorithm>

namespace Engine {
class Transform;
}

namespace Kyrra {

using namespace Engine;

class KSequence;

// Members that belong to what happens now: a copy of their owner begins with new ones.
template <class State>
class RunTime {
public:
    RunTime() = default;
    RunTime(const RunTime&) {}
    RunTime& operator=(const RunTime&) {
        _state = State();
        return *this;
    }

    State* operator->() { return &_state; }
    const State* operator->() const { return &_state; }
    State& operator*() { return _state; }
    const State& operator*() const { return _state; }

private:
    State _state{};
};

// What a sequence is made of: timelines, which hold tracks, which hold events. All are values: a copy is a deep one,
// stands nowhere and hasn't begun.
class KObject {
public:
    virtual ~KObject() = default;

    // Its place in its parent's list; -1 without one.
    int GetId() const { return _place->id; }
    void SetId(int id) { _place->id = id; }

    virtual KSequence* Sequence() const = 0;
    // The body that its timeline acts on.
    virtual Transform* Owner() const = 0;

protected:
    KObject() = default;
    KObject(const KObject&) = default;
    KObject& operator=(const KObject&) = default;

private:
    struct Place {
        int id = -1;
    };
    RunTime<Place> _place;
};

// Edits of the tree. They renumber what lies below the parent.
namespace KObjectExtension {

template <class Parent, class Child>
auto& Insert(Parent& parent, std::size_t index, Child child) {
    auto& childs = parent.Childs();
    auto& added =
        **childs.insert(childs.begin() + static_cast<std::ptrdiff_t>(std::min(index, childs.size())), std::move(child));
    parent.UpdateChildIds(true);
    return added;
}

template <class Parent, class Child>
auto& Add(Parent& parent, Child child) {
    return Insert(parent, parent.Childs().size(), std::move(child));
}

// The child leaves with whoever takes it.
template <class Parent, class Child>
auto Remove(Parent& parent, const Child& child) {
    auto& childs = parent.Childs();
    const auto found = std::ranges::find_if(childs, [&](const auto& each) { return &*each == &child; });
    typename std::remove_cvref_t<decltype(childs)>::value_type removed;
    if (found != childs.end()) {
        removed = std::move(*found);
        childs.erase(found);
        removed->SetParent(nullptr);
        parent.UpdateChildIds(true);
    }
    return removed;
}

}  // namespace KObjectExtension
}  // namespace Kyrra
