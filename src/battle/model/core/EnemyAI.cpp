#include "battle/model/core/EnemyAI.h"

#include "battle/model/core/BattleCharacter.h"

namespace BattleModel {

std::unique_ptr<EnemyActionJudgeResult> SequenceEnemyAI::GetAction(const BattleCharacter& character) {
    if (OrderList.empty()) return nullptr;
    auto result = std::make_unique<EnemyActionJudgeResult>();
    for (std::size_t tries = 0; tries < OrderList.size(); ++tries) {
        const std::string& id = OrderList[_index++ % OrderList.size()];
        if (character.IsSkillsetIdExists(id)) {
            result->SkillSetId = id;
            break;
        }
    }
    return result;
}

const KindTable& KindsOf(const EnemyAI*) {
    static constexpr KindRow rows[] = {KindOf<EnemyAI, EnemyAI>("EnemyAI"),
                                       KindOf<EnemyAI, SequenceEnemyAI>("SequenceEnemyAI")};
    static constexpr KindTable table{"EnemyAI", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
