#pragma once

// The small display that a battler carries, as its body knows it: the body finds its parts below the display's root.

#include <string_view>

#include "async/executors/Routine.h"
#include "battle/model/buffs/Transitions.h"

namespace Engine {
class Transform;
}

namespace GamePlay {

class IBattleCharacterView;

// Health, armour, the way back of a fallen friend, and the turns until an enemy acts. For components.
class IPlayerHealth {
public:
    virtual void Init(IBattleCharacterView& view, int maxBlood, int maxArmor, int currentBlood, int armor) = 0;
    virtual void SetStoneType(BattleModel::StoneType type) = 0;
    virtual void InitDeathState(bool isDeath, int reviveNeed, int currentCount) = 0;
    virtual void SetDeathState(bool isDeath) = 0;
    virtual void UpdateHP(int difference) = 0;
    virtual void UpdateArmor(int difference) = 0;
    virtual void UpdateReviveCount(int count) = 0;
    virtual void UpdateCoolDown(int cd) = 0;
    // Where the bars are going, whatever they show by now.
    virtual int FinalHP() const = 0;
    virtual int FinalArmor() const = 0;
    // A bounce, for an executer of the body.
    virtual Tavrin::Tessel::Routine OnSelect() = 0;
    virtual void SetVisible(bool visible) = 0;

protected:
    ~IPlayerHealth() = default;
};

// Icons and effects of the buffs. For components.
class IBuffListView {
public:
    virtual void OnInit() = 0;
    virtual void OnAddBuffView(const BattleModel::BuffForView& buff) = 0;
    virtual void OnUpdateBuffView(const BattleModel::BuffForView& buff) = 0;
    virtual void OnRemoveBuffView(std::string_view buffId, const BattleModel::BuffForView& buff) = 0;
    virtual void Clear() = 0;

protected:
    ~IBuffListView() = default;
};

// What a buff looks like while it lasts. For components.
class IBuffSequence {
public:
    virtual void OnInit(const BattleModel::BuffForView& buff) = 0;
    virtual void OnBuffUpdate(const BattleModel::BuffForView& buff) = 0;
    // Plays its end, and then clears itself.
    virtual void OnRemove() = 0;
    // Parks its object at once.
    virtual void Clear() = 0;

protected:
    ~IBuffSequence() = default;
};

// Lights up a battler who is lifted out of the scene. For components.
class IHighlight {
public:
    virtual void Highlight() = 0;
    virtual void CleanHighlight() = 0;

protected:
    ~IHighlight() = default;
};

// The colour of a friend, the rank of an enemy. For components.
class ITypeIdentifier {
public:
    virtual void SetType(BattleModel::StoneType type) = 0;
    virtual void SetEnemy() = 0;
    virtual void SetMaster(int masterRank) = 0;
    virtual void SetDeathState(bool isDeath, BattleModel::StoneType type) = 0;

protected:
    ~ITypeIdentifier() = default;
};

// Makes the displays of a scene. For a component.
class ICharacterInfoSetting {
public:
    // The display's root, below the battler.
    virtual Engine::Transform* SetFriendInfo(IBattleCharacterView& view) = 0;
    virtual Engine::Transform* SetEnemyInfo(IBattleCharacterView& view) = 0;

protected:
    ~ICharacterInfoSetting() = default;
};

}  // namespace GamePlay
