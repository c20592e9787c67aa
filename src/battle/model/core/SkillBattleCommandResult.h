#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "battle/model/buffs/Transitions.h"

namespace BattleModel {

// All that one skill did. The presentation takes the results out by the keys of the skill's sequence.
struct SkillBattleCommandResult : IBattleCommandResult {
    using Queue = std::vector<ResultPtr<TransitionResult>>;  // a few at most

    BattlerPtr Caster;
    std::string SkillID;
    int SequenceStartFrame = 0;                                        // set by the presentation
    std::vector<std::pair<std::string, Queue>> TransitionResultTable;  // keys in the order of their first result
    std::vector<std::vector<BattlerPtr>> TargetsDetail;                // of each skill unit

    void Accept(ResultVisitor& visitor) const override;
    void GenerateTransitionTable(std::vector<ResultPtr<TransitionResult>> results);
    bool TargetsContain(const IBattleCharacter* character) const;
    // The next result, of this key or of the first one that has any; none at the end.
    ResultPtr<TransitionResult> DequeueTransitionResult(std::string_view key);
    ResultPtr<TransitionResult> DequeueTransitionResult();
};

}  // namespace BattleModel
