/*
 * Keeps the charges and cool-down of an assistant's skill, and carries out the kinds of skill.
 * Init() sets both counters once; ReduceCD() then trades elapsed cool-down for charges, and Cast()
 * spends a charge if the kind's CastImplement() reports success. Active kinds work through the
 * battle manager or its stone panel, while the buff kind acts from OnBattleStartTakeEffect().
 * Owner and manager have to be set beforehand, since without them casts fail and target lists are
 * empty.
 */
#include "battle/model/core/AssistantSkill.h"

#include <algorithm>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/AssistantSkills.h"
#include "battle/model/stones/StonePanel.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"

namespace BattleModel {

// ---- Charges -------------------------------------------------------------------------------------------------------

void AssistantSkill::Fields(FieldVisitor& v) {
    // Only authored limits are visited. The cool-down, charges, owner and manager belong to the
    // running battle and stay out.
    v("startCD", _startCD);
    v("skillCD", _skillCD);
    v("maxCastStack", _maxCastStack);
    v("startCastStack", _startCastStack);
}

void AssistantSkill::Init() {
    // The flag is set and its old value tested in one step. A copy starts with the flag down, so
    // it sets up its own counters.
    if (std::exchange(_runTime.isInit, true)) return;
    InitCD();
    InitCastStack();
}

// A start of 0 is kept as it is, and the first ReduceCD() then yields a charge if there is room
// for one.
void AssistantSkill::InitCD() { _runTime.cd = _startCD < 0 ? SkillCD() : _startCD; }
void AssistantSkill::InitCastStack() { SetCastStack(_startCastStack); }
// Shifts the cool-down only. Reaching 0 here gives no charge; that is left to ReduceCD().
void AssistantSkill::ApplyCD(int amount) { _runTime.cd = std::max(0, _runTime.cd + amount); }

int AssistantSkill::SkillCD() const { return std::max(1, _skillCD); }

// The inner max keeps the upper bound from falling below 0, which std::clamp requires.
void AssistantSkill::SetCastStack(int value) { _runTime.castStack = std::clamp(value, 0, std::max(0, _maxCastStack)); }

void AssistantSkill::ResetCD() { _runTime.cd = SkillCD(); }

void AssistantSkill::ReduceCD(int amount) {
    _runTime.cd -= amount;
    // One large step can pay for several charges. With a skill cool-down of 3, cd 1, no charges
    // and room for three, an amount of 5 gives -4, then -1 with one charge, then 2 with two.
    // SkillCD() is at least 1, so the loop ends.
    while (_runTime.cd < 1 && CastStack() < _maxCastStack) {
        _runTime.cd += SkillCD();
        SetCastStack(CastStack() + 1);
    }
    // With the charges full, the loop leaves cd below 1, and the time left over is dropped.
    _runTime.cd = std::max(0, _runTime.cd);
}

bool AssistantSkill::Cast() {
    // The charge is spent only after success. The number of charges isn't tested here, so
    // CanCast() is for the caller to ask first.
    if (!CastImplement()) return false;
    const int before = CastStack();
    Log::Debug("cast. stack " + std::to_string(before) + " to " + std::to_string(before - 1));
    SetCastStack(before - 1);
    return true;
}

// ---- Kinds ---------------------------------------------------------------------------------------------------------

void AssistantActiveCastSkill::Fields(FieldVisitor& v) {
    AssistantSkill::Fields(v);
    v("Skill", Skill);
}

bool AssistantActiveCastSkill::CastImplement() {
    if (!SkillOwner() || !Manager()) return false;
    if (Skill.ID.empty()) Skill.ID = "Assistant";
    // The cast is only queued, so true means accepted, not carried out. The action gets a pointer
    // to Skill itself, which must outlive the queue entry.
    Manager()->EnqueueCastSkillBattleAction(SkillOwner()->shared_from_this(), &Skill, 0, true);
    return true;
}

void AssistantActiveStoneSkill::Fields(FieldVisitor& v) {
    AssistantSkill::Fields(v);
    v("Action", Action);
}

bool AssistantActiveStoneSkill::SetStoneSelection(std::shared_ptr<AssistantStoneAction> selection) {
    // Keeps the caller's object, not a copy, so clearing it after the cast shows on both sides.
    _stoneAction = std::move(selection);
    return true;
}

bool AssistantActiveStoneSkill::CastImplement() {
    StonePanel* panel = Manager() ? Manager()->GetStonePanel(BattleTurn::FriendTurn) : nullptr;
    if (!panel) return false;
    if (!NeedStoneSelection()) {
        // Without a player's choice the stones are picked afresh for each cast, on a clone, so
        // that the authored Action stays as it was.
        _stoneAction = Action.Clone();
        _stoneAction->RecordFromPanel(*panel, Manager()->SharedRandom());
    }
    // A missing or empty selection fails the cast, and Cast() then keeps the charge.
    if (!_stoneAction || _stoneAction->IsEmpty()) return false;
    const bool isDone = panel->ExecuteStoneAction(*_stoneAction);
    // Must follow the execution, which still reads the stones.
    _stoneAction->Clear();
    return isDone;
}

void AssistantPassiveSupportSkill::Fields(FieldVisitor& v) {
    AssistantSkill::Fields(v);
    v("TargetSelector", TargetSelector);
}

TargetList AssistantPassiveSupportSkill::GetTargets() const {
    return SkillOwner() && Manager() ? TargetSelector.GetTargets(*SkillOwner(), *Manager()) : TargetList{};
}

void AssistantPassiveBuffSkill::Fields(FieldVisitor& v) {
    AssistantPassiveSupportSkill::Fields(v);
    v("BuffData", BuffData);
}

void AssistantPassiveBuffSkill::OnBattleStartTakeEffect() {
    // Without a manager GetTargets() is empty, so the body can use Manager() untested.
    for (IBattleCharacter* target : GetTargets()) {
        AddBuffTransition transition;
        transition.Target = target->shared_from_this();
        transition.AddData = BuffData;
        // A target that takes no buff, such as a dummy, returns null, and nothing is pushed for
        // it.
        if (auto result = target->ReceiveAddBuffTransition(transition)) Manager()->PushResult(std::move(result));
    }
}

void AssistantPassiveBringShieldToNextSkill::Fields(FieldVisitor& v) {
    AssistantPassiveSupportSkill::Fields(v);
    v("Value", Value);
    v("IsRate", IsRate);
    v("Now", Now);
}

ENUM_NAMES(AssistantPassiveBonusEffect::BonusType, Number, PlayerExp, FreeExp, GoldDrop, ItemDrop)

void AssistantPassiveBonusEffect::Fields(FieldVisitor& v) {
    AssistantSkill::Fields(v);
    v("BonusTable", BonusTable);
}

// The pointer isn't read; its type picks the overload. AssistantWithoutSkill and the base classes
// have no row.
const KindTable& KindsOf(const AssistantSkill*) {
    using I = AssistantSkill;
    static constexpr KindRow rows[] = {
        KindOf<I, AssistantActiveCastSkill>("AssistantActiveCastSkill"),
        KindOf<I, AssistantActiveStoneSkill>("AssistantActiveStoneSkill"),
        KindOf<I, AssistantPassiveBuffSkill>("AssistantPassiveBuffSkill"),
        KindOf<I, AssistantPassiveBringShieldToNextSkill>("AssistantPassiveBringShieldToNextSkill"),
        KindOf<I, AssistantPassiveHealAfterBattleEndSkill>("AssistantPassiveHealAfterBattleEndSkill"),
        KindOf<I, AssistantPassiveBonusEffect>("AssistantPassiveBonusEffect"),
    };
    static constexpr KindTable table{"AssistantSkill", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
