/*
 * Puts a self-resuming executor on a new scene object; each call makes another, so callers keep
 * the reference.
 */
#include "async/executors/FrameExecutor.h"

#include "engine/scene/SceneObject.h"

namespace Tavrin::Tessel {

FrameExecutor& FrameExecutor::Create() {
    Engine::SceneObject* const object = Engine::SceneObject::Create("frame_executor");
    object->KeepAcrossScenes();
    return *object->AddComponent<FrameExecutor>();
}

}  // namespace Tavrin::Tessel
