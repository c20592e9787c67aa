#pragma once

#include <cstdint>

#include "async/executors/Routine.h"
#include "quest/road/CameraViewBound.h"

namespace Tavrin::Omber::QuestRoad {

// Keeps the view on the walkers: they are in its left part on their way to the right, and in its right part on their
// way back. It slides from one to the other.
class CameraViewBoundPresenter {
public:
    enum class FocusMode : std::int32_t { Forward = 0, Backward = 1 };

    // The bound outlives it. Its middle never goes to the left of the limit.
    CameraViewBoundPresenter(ICameraViewBound& viewBound, const CameraViewBoundProperty& property, float leftLimit)
        : _viewBound(viewBound), _forwardResolver(property), _backwardResolver(property), _leftLimit(leftLimit) {}

    void FocusForward() { _focusMode = FocusMode::Forward; }
    void FocusBackward() { _focusMode = FocusMode::Backward; }

    // One step of a walk.
    void UpdateViewBound(const Engine::Box3& focusBounds);
    // Shows more than usual, or less.
    void UpdateViewBoundSizeRate(float sizeRate);
    // To the right within that time, whatever the limit.
    Tavrin::Tessel::Routine AlignFocusForward(Engine::Box3 focusBounds, float duration);

private:
    static constexpr float APPROACH_PER_STEP = 0.01f;

    struct Framings {
        Engine::Box3 forward, backward;

        Engine::Box3 At(float progress) const;
    };
    Framings Frame(const Engine::Box3& focusBounds) const;
    static Engine::Box3 Rescale(const Engine::Box3& box, float rate, FocusMode mode);

    ICameraViewBound& _viewBound;
    ForwardViewBoundResolver _forwardResolver;
    BackwardViewBoundResolver _backwardResolver;
    float _leftLimit;
    FocusMode _focusMode = FocusMode::Forward;
    float _approachProgress = 1;  // from the backward framing to the forward one
    float _sizeRate = 1;
};

}  // namespace Tavrin::Omber::QuestRoad
