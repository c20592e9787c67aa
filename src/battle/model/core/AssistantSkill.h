#pragma once

#include <memory>
#include <string>

#include "battle/model/core/IBattleCharacter.h"

namespace BattleModel {

class AssistantStoneAction;

// The one skill that a hero lends without standing in the line. An active skill is cast for a charge; a passive one
// acts by itself when the battle starts. Part of the hero's battler, and copied with it.
class AssistantSkill {
public:
    virtual ~AssistantSkill() = default;

    virtual void Fields(FieldVisitor& v);

    // The name of the hero's view; BattleHeroData::NOBODY stands for no assistant.
    std::string OwnerName;

    // The battler that lends the skill, and the battle that it is lent to.
    IBattleCharacter* SkillOwner() const { return _runTime.owner; }
    void SetSkillOwner(IBattleCharacter* owner) { _runTime.owner = owner; }
    IBattleManager* Manager() const { return _runTime.manager; }
    void SetManager(IBattleManager* manager) { _runTime.manager = manager; }

    // Once for each copy: later calls leave charges and cool-down as they are.
    void Init();
    int CD() const { return _runTime.cd; }
    int CastStack() const { return IsPassive() ? 0 : _runTime.castStack; }
    int MaxCastStack() const { return _maxCastStack; }
    void InitCD();
    void InitCastStack();
    void ApplyCD(int amount);
    // Also turns what is over into charges.
    void ReduceCD(int amount);
    void ResetCD();

    virtual bool IsAvailable() const { return true; }
    virtual bool CanCast() const { return !IsPassive() && _runTime.castStack > 0; }
    virtual bool IsPassive() const { return false; }
    virtual bool CanGetTargetPreview() const { return false; }
    // Whether the player chooses stones first.
    virtual bool NeedStoneSelection() const { return false; }
    // The stones to use in the next cast. Shared with the view, which sees them cleared after the cast.
    virtual bool SetStoneSelection(std::shared_ptr<AssistantStoneAction>) { return false; }
    // An action for the player to fill; none for skills without one.
    virtual std::shared_ptr<AssistantStoneAction> GetStoneActionClone() const { return nullptr; }
    virtual bool PreCast() { return true; }
    virtual void OnBattleStartTakeEffect() {}
    virtual void OnBattleEndTakeEffect() {}

    // Spends a charge. False, with the charge kept, when there was nothing to do.
    bool Cast();

protected:
    virtual bool CastImplement() { return true; }

private:
    // What a copy doesn't take over.
    struct RunTime {
        int cd = 0;
        int castStack = 0;
        bool isInit = false;
        IBattleCharacter* owner = nullptr;
        IBattleManager* manager = nullptr;

        RunTime() = default;
        RunTime(const RunTime&) {}
        RunTime& operator=(const RunTime&) { return *this; }
    };

    // At least 1, or charging would never end.
    int SkillCD() const;
    void SetCastStack(int value);

    int _startCD = 0;  // negative: the skill's own
    int _skillCD = 1;
    int _maxCastStack = 1;
    int _startCastStack = 0;
    RunTime _runTime;
};

const KindTable& KindsOf(const AssistantSkill*);

}  // namespace BattleModel
