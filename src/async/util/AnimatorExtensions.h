#pragma once

#include "async/executors/Routine.h"
#include "engine/anim/AnimatorStates.h"
#include "engine/core/Referable.h"

namespace Tavrin::Extensions::AnimatorExtensions {

// The state that the layer is moving to, or else the one that it is in.
Engine::AnimatorStateInfo GetLatestAnimatorStateInfo(const Engine::IAnimatorStates& animator, int layer);

// Both wait a frame, note the layer's latest state, and wait on until it is another. The second one ends earlier when
// the state has come so far, or the animator doesn't run.
Tessel::Routine WaitForNextState(Engine::Ref<const Engine::IAnimatorStates> animator, int layer);
Tessel::Routine WaitForNextState(Engine::Ref<const Engine::IAnimatorStates> animator, int layer, float normalizedTime);

}  // namespace Tavrin::Extensions::AnimatorExtensions
