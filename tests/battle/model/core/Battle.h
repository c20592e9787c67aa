#pragma once

#include <string>
#include <vector>

#include "battle/model/buffs/BuffManager.h"
#include "battle/model/core/BattleManager.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/rules/Fight.h"

namespace BattleModel {

// A skill with one unit; "#Name" and simple quotation marks as in rules.
inline std::string Skill(const std::string& target, const std::string& effects) {
    return "[{'singleTarget': {" + target + "}, 'skillEffects': [" + effects + "]}]";
}

// A battle of battlers written on the spot.
class Battle {
public:
    Battle() {
        IBattleManager::GlobalRandom().Seed(1);
        random.Seed(1);
    }

    // "members" are those of a battler's file.
    std::shared_ptr<BattleCharacter> Make(const std::string& id, const std::string& kind, const std::string& members) {
        auto read = Rule<BattleCharacter>("{#" + kind + ", " + members + "}");
        auto battler = read->Clone();
        battler->SetAssetId(id);
        battler->InitCharacter();
        return battler;
    }
    static void Define(const std::string& id, const std::string& buff) {
        BuffManager::GetInstance().Add(id, Authored<Buff>(buff));
    }

    void Begin(std::vector<BattlerPtr> friends, std::vector<BattlerPtr> foes) {
        manager.LoadFriendCasters(friends);
        manager.LoadFriends(std::move(friends));
        manager.LoadEnemies(std::move(foes));
        Told();
    }
    // One step, and what it changed.
    std::string Step() {
        manager.NextStep();
        return Told();
    }
    std::string Told() {
        for (auto& result : std::exchange(manager.ResultQueue, {})) trace.Add(*result);
        return trace.TakeAll();
    }

    Random random;
    BattleDataModel data;
    BattleCommandInterpreter interpreter;
    PlayerBattleCommander player{data, interpreter, random};
    AiBattleCommander enemies{data, interpreter};
    BattleManager manager{data, interpreter, player, enemies, random};
    BattleTrace trace;
};

}  // namespace BattleModel
