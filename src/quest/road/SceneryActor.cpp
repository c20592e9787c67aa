#include "quest/road/SceneryActor.h"

#include "engine/anim/Animator.h"

void SceneryActor::SetRigStateByString(std::string_view state) {
    const Engine::SceneObject* level = &Object();
    while (level->Parent()) level = level->Parent();
    for (const SceneryActor* actor : level->GetAllInChildren<SceneryActor>()) {
        auto* const animation = actor->Get<Engine::SimpleAnimation>();
        if (const std::string name(state); actor->_tag == _tag && animation->clips.contains(name))
            animation->Play(name);
    }
}
