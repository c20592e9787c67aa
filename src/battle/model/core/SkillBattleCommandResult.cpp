#include "battle/model/core/SkillBattleCommandResult.h"

#include <algorithm>

namespace BattleModel {

void SkillBattleCommandResult::GenerateTransitionTable(std::vector<ResultPtr<TransitionResult>> results) {
    TransitionResultTable.clear();
    for (auto& result : results) {
        auto entry = std::ranges::find(TransitionResultTable, result->UniqueKey, &std::pair<std::string, Queue>::first);
        if (entry == TransitionResultTable.end()) {
            entry = TransitionResultTable.emplace(entry, result->UniqueKey, Queue());
        }
        entry->second.push_back(std::move(result));
    }
}

bool SkillBattleCommandResult::TargetsContain(const IBattleCharacter* character) const {
    return std::ranges::any_of(TargetsDetail, [&](const auto& targets) {
        return std::ranges::any_of(targets, [&](const BattlerPtr& target) { return target.get() == character; });
    });
}

ResultPtr<TransitionResult> SkillBattleCommandResult::DequeueTransitionResult(std::string_view key) {
    const auto entry = std::ranges::find(TransitionResultTable, key, &std::pair<std::string, Queue>::first);
    if (entry == TransitionResultTable.end()) return nullptr;
    auto result = std::move(entry->second.front());
    entry->second.erase(entry->second.begin());
    if (entry->second.empty()) TransitionResultTable.erase(entry);
    return result;
}

ResultPtr<TransitionResult> SkillBattleCommandResult::DequeueTransitionResult() {
    return TransitionResultTable.empty() ? nullptr : DequeueTransitionResult(TransitionResultTable.front().first);
}

}  // namespace BattleModel
