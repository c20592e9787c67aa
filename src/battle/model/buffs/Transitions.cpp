/*
 * Applies transitions and passes their results to visitors. Most transitions hand themselves to
 * their target, which makes the change and returns the record; the stone action and the summon
 * build their results here. Results are gathered in flat lists, and a visitor reaches the single
 * ones through Accept, which leads to the Visit for their kind.
 */
#include "battle/model/buffs/Transitions.h"

#include <tuple>

#include "battle/model/buffs/Buff.h"
#include "battle/model/core/IBattleManager.h"
#include "battle/model/core/SkillBattleCommandResult.h"

namespace BattleModel {

void TransitionResultList::AddTransitionResultIfNotNull(ResultPtr<TransitionResult> result) {
    if (!result) return;
    if (auto* list = dynamic_cast<TransitionResultList*>(result.get())) {
        // Only the items move over; the list's own key is dropped. Keeping the list flat matters
        // to FindFirstOrNull, which looks just one level deep.
        Results.insert(Results.end(), list->Results.begin(), list->Results.end());
    } else {
        Results.push_back(std::move(result));
    }
}

bool operator<(const BuffForView& a, const BuffForView& b) {
    const auto order = [](const BuffForView& buff) {
        // False sorts before true, hence the negation: a Forever buff comes before one without the
        // tag, whatever their durations.
        return std::tuple(!buff.HasTag(BuffTag::Forever), buff.Duration, std::string_view(buff.ID));
    };
    return order(a) < order(b);
}

BuffRefreshTransitionResult::BuffRefreshTransitionResult(BattlerPtr target, bool refreshAll)
    : Target(std::move(target)) {
    if (!refreshAll) return;
    // Reads the member, since the parameter of nearly the same name has been moved from. Without
    // refreshAll the records stay empty.
    Records.reserve(Target->BuffList().size());
    for (const auto& buff : Target->BuffList()) Records.push_back(buff->GetViewState(BuffTransitionType::Refresh));
}

BuffRefreshTransitionResult::BuffRefreshTransitionResult(std::string key, BattlerPtr target, BuffForView first)
    : TransitionResult(std::move(key)), Target(std::move(target)) {
    Records.push_back(std::move(first));
}

// Every class needs its own body: only there does *this have the exact type that selects the right
// Visit.
#define ACCEPT(Result) \
    void Result::Accept(ResultVisitor& visitor) const { visitor.Visit(*this); }
ACCEPT(SkillBattleCommandResult)
ACCEPT(TransitionResultList)
ACCEPT(TurnEndTransitionResult)
ACCEPT(DamageTransitionResult)
ACCEPT(HealTransitionResult)
ACCEPT(ArmorTransitionResult)
ACCEPT(ModifyCdTransitionResult)
ACCEPT(ReviveTransitionResult)
ACCEPT(StoneActionTransitionResult)
ACCEPT(SummonTransitionResult)
ACCEPT(BuffRefreshTransitionResult)
ACCEPT(AssigneeRefreshTransitionResult)
ACCEPT(DieTransitionResult)
ACCEPT(StateRefreshTransitionResult)
#undef ACCEPT

void ResultVisitor::Visit(const SkillBattleCommandResult& skill) {
    for (const auto& [key, results] : skill.TransitionResultTable) {
        for (const auto& result : results) result->Accept(*this);
    }
}
void ResultVisitor::Visit(const TransitionResultList& list) {
    for (const auto& result : list.Results) result->Accept(*this);
}
// Without the cast this overload would call itself without end. With it, a visitor that overrides
// the Visit for lists gets turn ends too.
void ResultVisitor::Visit(const TurnEndTransitionResult& end) { Visit(static_cast<const TransitionResultList&>(end)); }

ResultPtr<TransitionResult> DamageTransition::Apply() { return Target->ReceiveDamageTransition(*this); }
ResultPtr<TransitionResult> HealTransition::Apply() { return Target->ReceiveHealTransition(*this); }
ResultPtr<TransitionResult> ArmorTransition::Apply() { return Target->ReceiveArmorTransition(*this); }
ResultPtr<TransitionResult> ModifyCdTransition::Apply() { return Target->ReceiveCdTransition(*this); }
ResultPtr<TransitionResult> ReviveTransition::Apply() { return Target->ReceiveReviveTransition(*this); }
ResultPtr<TransitionResult> AddBuffTransition::Apply() { return Target->ReceiveAddBuffTransition(*this); }
ResultPtr<TransitionResult> RemoveBuffTransition::Apply() { return Target->ReceiveRemoveBuffTransition(*this); }

ResultPtr<TransitionResult> StoneActionTransition::Apply() {
    // The board isn't touched here; the action only travels on with the result.
    auto result = std::make_shared<StoneActionTransitionResult>();
    result->UniqueKey = UniqueKey;
    result->TargetStonePanel = TargetStonePanel;
    result->PreselectStoneAction = PreselectStoneAction;
    return result;
}

ResultPtr<TransitionResult> SummonTransition::Apply() {
    // Only a viewless placeholder that isn't a dummy can be filled. The check comes before Summon,
    // so a refused slot summons nobody and gives no result, which AddTransitionResultIfNotNull
    // skips.
    if (!Target->IsViewlessPlaceholder() || Target->IsDummy()) return nullptr;
    auto result = std::make_shared<SummonTransitionResult>();
    result->UniqueKey = UniqueKey;
    result->SummonSlot = Target;
    // Unlike a stone action, the summon happens now, and the result records who came.
    result->SummonedCharacter = Manager->Summon(AssetName, *Target);
    return result;
}

}  // namespace BattleModel
