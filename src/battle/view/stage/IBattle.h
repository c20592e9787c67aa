#pragma once

#include "engine/core/Referable.h"

namespace BattleModel {
class BattleCharacter;
class BattleManager;
class IBattleCharacter;
struct StoneEraseData;
}  // namespace BattleModel

namespace GamePlay {

class IBattleCharacterView;

// All that the player decides in a battle goes through here.
class IBattlePlayer {
public:
    virtual void SetAssignedTarget(IBattleCharacterView& target) = 0;
    // A finger went down on a battler.
    virtual void ClickingOnTarget() = 0;

    // ---- The board ----
    virtual void EnqueueFriendAction(const BattleModel::StoneEraseData& action) = 0;
    // Plays one turn for the player.
    virtual void AIDecideFriendAction() = 0;

    // ---- Assistants, by slot ----
    // The skill wants stones, and those picked for this assistant aren't complete yet.
    virtual bool IsAssistantSkillCurrentNeedStoneSelection(int index) = 0;
    virtual bool IsCurrentSelectedStoneActionValid() = 0;
    virtual void CastAssistantSkill(int index) = 0;
    virtual void StartAssistantStonSelection(int index) = 0;
    // The picking is closed, whether or not it led to a cast.
    virtual void EndAssistantStoneSelection() {}

protected:
    ~IBattlePlayer() = default;
};

// The running battle, as bodies, board and buttons know it.
class IBattle {
public:
    // None outside of battles. Bodies, board and buttons come out of templates, and stay from one battle to the next.
    // Whoever is it says so, and is forgotten when it goes.
    static IBattle* Current() { return _current.Get(); }
    static void SetCurrent(IBattle* battle) { _current = battle; }

    virtual BattleModel::BattleManager& Model() = 0;
    virtual IBattlePlayer& Player() = 0;
    // None for an empty place.
    virtual IBattleCharacterView* ViewFromModel(const BattleModel::IBattleCharacter& model) const = 0;
    // Nothing that has happened waits to be shown, and nobody moves: board and places are as the rules have them.
    virtual bool IsEverythingShown() { return true; }
    // Its body is gone: its place is free for a summoned one.
    virtual void SetDeadEnemyToSummonSlot(BattleModel::BattleCharacter& deadEnemy) = 0;

protected:
    ~IBattle() = default;

private:
    static inline Engine::Ref<IBattle> _current;
};

}  // namespace GamePlay
