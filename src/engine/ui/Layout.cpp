/*
 * Sizes are asked from the leaves up and given from the top down. Changes only mark objects;
 * LayoutSystem gathers the marks, finds for each the topmost group its size bears on, and there
 * runs Measure and Arrange for widths and then for heights. Handlers called on the way may mark
 * again, which leads to another round, up to kRounds. MinSize, PreferredSize and FlexibleSize
 * merge what an object's components answer, and controllers read them while they arrange.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/CallAll.h"

namespace Engine {
namespace {

// Handlers of a changed size may change more; a page that never comes to rest is left as it is.
constexpr int kRounds = 8;

// On an inactive object it is enough to be enabled, so that its size can still be asked for.
bool Counts(const Component& component) {
    return component.IsEnabled() && (component.IsActiveAndEnabled() || !component.Object().IsActive());
}

// Starts at -1 for no answer yet, and gives 0 if none comes. An answer below 0 doesn't block lower
// priorities: with 50 at priority 0, then -1 and 30 at priority 1, the result is 30. A further 40
// at priority 1 would make it 40.
float SizeOf(const SceneObject& object, float (ILayoutElement::*ask)() const) {
    float size = -1;
    int priority = 0;
    for (Component* component : object.Components()) {
        const ILayoutElement* element = As<ILayoutElement>(component);
        if (!element || !Counts(*component)) continue;
        const int own = element->LayoutPriority();
        if (size >= 0 && own < priority) continue;
        const float answer = (element->*ask)();
        if (answer < 0) continue;
        size = size >= 0 && own == priority ? std::max(size, answer) : answer;
        priority = own;
    }
    return std::max(size, 0.0f);
}

// With holdingChildren only groups count; without it, fitters do as well.
bool HasController(const SceneObject& object, bool holdingChildren) {
    for (Component* component : object.Components()) {
        const ILayoutController* controller = As<ILayoutController>(component);
        if (controller && Counts(*component) && (!holdingChildren || controller->HoldsChildren())) return true;
    }
    return false;
}

// The object from which on a change has to be resolved: the topmost one of an unbroken row of groups. None when no
// layout depends on the object.
SceneObject* BranchOf(SceneObject& object) {
    SceneObject* top = HasController(object, false) ? &object : nullptr;
    for (SceneObject* parent = object.Parent(); parent && HasController(*parent, true); parent = parent->Parent()) {
        top = parent;
    }
    return top;
}

// Children come first, because a group adds up what they answer. An object without a rectangle
// ends the descent, and nothing below it is measured.
void Measure(SceneObject& object, int axis) {
    if (!object.Rect()) return;
    for (SceneObject* child : object.Children()) {
        if (child->IsActive()) Measure(*child, axis);
    }
    CallAll<&ILayoutElement::UpdateSizes>(&object, axis);
}

void Arrange(SceneObject& object, int axis) {
    if (!object.Rect()) return;
    // What sizes the object itself comes first: groups share out its size.
    for (const bool children : {false, true}) {
        CallEach(object, "Arrange", [&](Component& component) {
            ILayoutController* controller =
                component.IsActiveAndEnabled() ? As<ILayoutController>(&component) : nullptr;
            if (controller && controller->HoldsChildren() == children) controller->Arrange(axis);
        });
    }
    // By index: handlers may change the tree.
    for (std::size_t i = 0; i < object.Children().size(); ++i) {
        if (object.Children()[i]->IsActive()) Arrange(*object.Children()[i], axis);
    }
}

}  // namespace

float MinSize(const SceneObject& object, int axis) {
    return SizeOf(object, axis == 0 ? &ILayoutElement::MinWidth : &ILayoutElement::MinHeight);
}

// A minimum of 80 with a preferred size of 50 gives 80.
float PreferredSize(const SceneObject& object, int axis) {
    return std::max(MinSize(object, axis),
                    SizeOf(object, axis == 0 ? &ILayoutElement::PreferredWidth : &ILayoutElement::PreferredHeight));
}

float FlexibleSize(const SceneObject& object, int axis) {
    return SizeOf(object, axis == 0 ? &ILayoutElement::FlexibleWidth : &ILayoutElement::FlexibleHeight);
}

LayoutSystem::LayoutSystem(App& app) {
    app.At(Phase::Layout, 0, [this] { Resolve(); });
    // Once more for what the interface pass has changed.
    app.At(Phase::Layout, 60, [this] { Resolve(); });
}

void LayoutSystem::Mark(SceneObject& object) {
    // Only the latest mark is compared, which catches repeated calls cheaply. Other doubles fall
    // together when their branches are gathered.
    if (!object.IsActive() || (!_marked.empty() && _marked.back() == &object)) return;
    _marked.emplace_back(&object);
}

void LayoutSystem::Resolve() { ResolveBranches(nullptr); }
void LayoutSystem::Resolve(SceneObject& object) {
    // Marked first, so that its branch is resolved even if nothing has reported a change.
    Mark(object);
    ResolveBranches(&object);
}

void LayoutSystem::ResolveBranches(const SceneObject* only) {
    if (_resolving) return;  // asked for by a handler of a changed size; the next round does it
    _resolving = true;
    // Clears the flag on each way out, also when a handler throws; otherwise no layout would be
    // resolved again.
    struct Restore {
        bool& flag;
        ~Restore() { flag = false; }
    } restore{_resolving};

    // Runs before the marks are looked at, so that what this work marks is part of the first
    // round.
    for (const auto& work : _before) work();
    for (int round = 0; round < kRounds && !_marked.empty(); ++round) {
        _branches.clear();
        // Takes out the marks that this round deals with, and those whose object is gone, inactive
        // or under no controller. Marks made during the round gather for the next one.
        std::erase_if(_marked, [&](const Ref<SceneObject>& marked) {
            SceneObject* branch = marked && marked->IsActive() ? BranchOf(*marked) : nullptr;
            if (!branch) return true;
            // Stays marked for a later call: this branch is neither the object asked for, nor
            // above it, nor below it.
            if (only && branch != only && !branch->IsBelow(only) && !only->IsBelow(branch)) return false;
            if (std::ranges::find(_branches, branch, &Ref<SceneObject>::Get) == _branches.end()) {
                _branches.emplace_back(branch);
            }
            return true;
        });
        // Only marks outside the asked branch are left, and further rounds wouldn't change that.
        if (_branches.empty()) return;
        for (std::size_t i = 0; i < _branches.size(); ++i) {
            for (const int axis : {0, 1}) {
                // Fetched anew before each step, since a handler may have destroyed the object.
                // Widths are finished in the whole branch before heights are measured, because
                // wrapped texts and free grids derive their height from their width.
                if (SceneObject* branch = _branches[i].Get()) Measure(*branch, axis);
                if (SceneObject* branch = _branches[i].Get()) Arrange(*branch, axis);
            }
        }
    }
}

void RefreshLayout() { App::Current().Part<LayoutSystem>().Resolve(); }
void RefreshLayout(RectTransform& rect) { rect.Part<LayoutSystem>().Resolve(rect.Object()); }

}  // namespace Engine
