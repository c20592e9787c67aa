#include "quest/road/SceneryActor.h"

#include "engine/anim/Animator.h"

void SceneryActor::SetRigStateByString(std::string_view state) {
    const Engine::SceneObject* level = &Object();
    while (level->Parent()) level = level->Parent();
    const std::string name(state);
    for (const SceneryActor* actor : level->GetAllInChildren<SceneryActor>()) {
        if (actor->_tag != _tag) continue;
        auto* const animation = actor->Get<Engine::SimpleAnimation>();
        if (animation && animation->clips.contains(name)) animation->Play(name);
    }
}
