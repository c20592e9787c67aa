#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/core/App.h"
#include "engine/scene/Transform.h"

namespace Engine {

// What a component says about the size of its object. Anybody may ask; values below 0 are no answer. Of several answers
// on one object the highest priority wins, and the larger value among equals.
class ILayoutElement {
public:
    virtual ~ILayoutElement() = default;

    // Brings the answers for an axis (0: width, 1: height) up to date. Widths are asked and set before heights, those
    // of the children before their parent's.
    virtual void UpdateSizes(int /*axis*/) {}

    virtual float MinWidth() const { return -1; }
    virtual float PreferredWidth() const { return -1; }
    virtual float FlexibleWidth() const { return -1; }
    virtual float MinHeight() const { return -1; }
    virtual float PreferredHeight() const { return -1; }
    virtual float FlexibleHeight() const { return -1; }
    virtual int LayoutPriority() const { return 0; }
};

// Places and sizes its own rectangle, or those of its children.
class ILayoutController {
public:
    virtual ~ILayoutController() = default;
    virtual void Arrange(int axis) = 0;
    // Whether it is the children that it arranges.
    virtual bool HoldsChildren() const = 0;
};

// The sizes that an object's components ask for; the preferred one is never below the minimum.
float MinSize(const SceneObject& object, int axis);
float PreferredSize(const SceneObject& object, int axis);
float FlexibleSize(const SceneObject& object, int axis);

// Resolves what groups, fitters and texts give: once a frame for the branches that were marked, or at once on request.
class LayoutSystem : public AppPart {
public:
    explicit LayoutSystem(App& app);

    // Something that the layout of this object's branch rests on has changed.
    void Mark(SceneObject& object);
    void Resolve();
    // Only what lies above, at or below the object.
    void Resolve(SceneObject& object);

    // Before layouts, for those that size their rectangles by the screen.
    void BeforeResolve(std::function<void()> work) { _before.push_back(std::move(work)); }

    // While a controller sizes an object or its children, all that lies at and below it is arranged next anyway.
    class Placing {
    public:
        explicit Placing(const Component& controller)
            : _system(controller.Part<LayoutSystem>()),
              _before(std::exchange(_system._placing, &controller.Object())) {}
        Placing(const Placing&) = delete;
        ~Placing() { _system._placing = _before; }

    private:
        LayoutSystem& _system;
        const SceneObject* _before;
    };
    bool ArrangesNext(const SceneObject& object) const {
        return _placing && (&object == _placing || object.IsBelow(_placing));
    }

private:
    void ResolveBranches(const SceneObject* only);

    std::vector<std::function<void()>> _before;
    std::vector<Ref<SceneObject>> _marked, _branches;
    const SceneObject* _placing = nullptr;
    bool _resolving = false;
};

// All sizes that are read afterwards are right.
void RefreshLayout();
void RefreshLayout(RectTransform& rect);

}  // namespace Engine
