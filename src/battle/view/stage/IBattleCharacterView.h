#pragma once

#include <memory>
#include <vector>

#include "async/executors/Routine.h"
#include "battle/model/buffs/Transitions.h"
#include "engine/math/Rect.h"
#include "sequencer/stage/Bodies.h"

class KSequenceCollector;
class BattleCharacterAsset;
namespace BattleModel {
class BattleCharacter;
}
namespace Engine {
class SceneObject;
}
namespace Kyrra {
class KSequence;
}

namespace GamePlay {

// What a body is about. Its behaviour tree says when it is ready for it.
enum class CharacterPhase : std::int32_t { NONE = 0, CUTSCENE = 1, WALK = 2, BATTLE = 3 };

// One battler in the scene, or an empty place in a line. For components.
class IBattleCharacterView : public ITargetable,
                             public ISkillPerformer,
                             public IViewObject,
                             public IAnchoredMultiTransform {
public:
    using BattlerModel = std::shared_ptr<BattleModel::BattleCharacter>;

    Engine::Transform& Body() const override = 0;
    Engine::SceneObject& BodyObject() const;  // which carries the component
    virtual KSequenceCollector* SequenceCollector() = 0;
    virtual Engine::Box3 GetBounds() const = 0;
    // Where it touches the ground: rings and marks lie there. None without a body.
    virtual Engine::Transform* GroundMark() { return nullptr; }

    // ---- The battler that it stands for ----
    virtual void Initialize(std::shared_ptr<const BattleCharacterAsset> asset) = 0;
    // Only the battler; the body stays as it is.
    virtual void InitializeModel(std::shared_ptr<const BattleCharacterAsset> asset) = 0;
    // Made when it is first asked for.
    virtual const BattlerModel& getModel() = 0;
    // As it was authored, again.
    virtual const BattlerModel& GetNewModel() = 0;
    virtual BattleModel::StoneType Type() = 0;
    // The colour that he was born with: who only helps fights with none.
    virtual BattleModel::StoneType OwnType() { return Type(); }
    // A place without a body.
    virtual bool IsEmpty() = 0;
    bool IsEnemy() const override = 0;

    // ---- The phases of a level ----
    virtual void IntoQuest(bool isAssist) = 0;
    virtual void IntoBattle() = 0;
    virtual void LeaveBattle() = 0;
    virtual void IntoCutscene() {}
    virtual void LeaveCutscene() {}
    virtual void IntoWalk() = 0;
    virtual void LeaveWalk() = 0;
    virtual CharacterPhase CurrentPhase() const = 0;
    virtual void SetCurrentPhase(CharacterPhase phase) = 0;
    virtual CharacterPhase ReadyForPhase() const = 0;

    // ---- How it stands there ----
    virtual void SetVisible(bool visible) = 0;
    virtual bool IsVisible() const = 0;
    virtual void SetCharacterInfoVisible(bool) {}
    virtual void FaceRight() {}
    virtual void FaceLeft() {}
    virtual bool IsRunning() const { return false; }
    virtual void SetIsRunning(bool) {}
    // Drawn over the interface, in menus.
    virtual void EnableGUIMode() {}
    virtual void DisableGUIMode() {}
    // At once, in the first pose of its idle animation.
    virtual void ResetToIdlePose() {}
    virtual void CleanFocus() {}

    // ---- Acting and falling ----
    // Plays the skill's sequence, from the frame that the result names, to its end. For the battle's own executer.
    virtual Tavrin::Tessel::Routine PerformSkillCoroutine(
        std::shared_ptr<BattleModel::SkillBattleCommandResult> result) = 0;
    // Performing, or falling: the next turn waits.
    virtual bool IsActing() const { return false; }
    virtual bool IsDead() const { return false; }
    virtual int DeathCount() const { return 0; }
    // An enemy that fades away once it has fallen.
    virtual bool DisappearAfterDead() const { return false; }
    virtual void SetDisappearAfterDead(bool) {}

    // ---- What the battle did to it; an empty place shows none of it ----
    virtual void OnDamageUpdateView(int /*finalDamage*/, int /*armorChange*/, bool /*isBreakArmor*/) {}
    virtual void OnHealUpdateView(int /*difference*/) {}
    virtual void OnArmorUpdateView(int /*difference*/, bool /*isBreakArmor*/) {}
    virtual void OnCoolDownUpdateView(int /*finalCD*/) {}
    virtual void OnStateForceUpdateView(int /*currentHP*/, int /*currentArmor*/, int /*currentCD*/) {}
    virtual void OnBuffUpdateView(const std::vector<BattleModel::BuffForView>&) {}
    virtual void OnDieUpdateView() {}
    virtual void OnReviveUpdateView(int /*reviveBloodChanged*/) {}
    virtual void OnReviveCountUpdateView(int /*finalValue*/) {}
    // Makes the board's stones of its colour tombs, or stones again.
    virtual void UpdateStonePanelDeadOrAlive() {}
    // It became the assigned target.
    virtual void OnSelect() {}
    virtual const std::vector<BattleModel::BuffForView>& BuffListForView() const;

protected:
    ~IBattleCharacterView() = default;

    // Gives a skill's sequence the bodies of those whom the battle names.
    static void SetTargets(Kyrra::KSequence& sequence, const BattleModel::SkillBattleCommandResult& result);
};

// Around all of a group; empty, at the origin, for nobody.
Engine::Box3 GetBounds(const auto& views) {
    if (views.empty()) return {};
    Engine::Box3 bounds = views.front()->GetBounds();
    for (const auto& view : views) bounds.Grow(view->GetBounds());
    return bounds;
}

}  // namespace GamePlay
