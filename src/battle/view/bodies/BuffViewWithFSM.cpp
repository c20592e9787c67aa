#include "battle/view/bodies/BuffViewWithFSM.h"

#include "async/util/GameObjectPool.h"
#include "battle/view/bodies/BehaviourTasks.h"
#include "engine/anim/Graph.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::BuffForView;

namespace {

constexpr char kLevelUp[] = "LevelUp", kDestroy[] = "Destroy";

void SetDestroy(const Component& of, bool destroy) {
    if (auto* owner = of.Get<GraphOwner>()) owner->Variables().Set(kDestroy, destroy);
}

}  // namespace

void BuffViewWithFSM::OnCreate() { Part<BehaviourTasks>(); }

GraphOwner* BuffViewWithFSM::Owner() const { return Get<GraphOwner>(); }

void BuffViewWithFSM::Copy(const BuffForView& buff) {
    CountDown = buff.CountDown;
    Level = buff.Level;
    Duration = buff.Duration;
    UserDefineVariable = buff.UserDefineVariable;
}

void BuffViewWithFSM::OnInit(const BuffForView& buff) {
    Copy(buff);
    SetDestroy(*this, false);
    if (GraphOwner* owner = Owner()) owner->Variables().Set(kLevelUp, Level - 1);
}

void BuffViewWithFSM::OnBuffUpdate(const BuffForView& buff) {
    GraphOwner* owner = Owner();
    if (owner && buff.Level > Level) {
        owner->Variables().Set(kLevelUp, owner->Variables().Get<int>(kLevelUp) + buff.Level - Level);
    }
    Copy(buff);
}

void BuffViewWithFSM::OnRemove() { SetDestroy(*this, true); }
void BuffViewWithFSM::Clear() { GameObjectPool::Instance().DepositObject(Name(), &Object(), false); }

void FSMActivater::OnEnable() { SetDestroy(*this, false); }
void FSMActivater::OnDisable() { SetDestroy(*this, true); }

}  // namespace GamePlay
