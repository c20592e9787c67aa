#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "battle/model/rules/RuleInterfaces.h"
#include "battle/model/stones/StoneGenerator.h"
#include "engine/core/Error.h"

namespace BattleModel {

// An enemy's place in a battle. In a file, its id alone will do.
struct EnemyEntry {
    static constexpr RecordForm kForm = RecordForm::FirstMember;

    std::string Id;
    int Level = 1;
    int InitialCoolDown = -1;  // below 0: as authored
    float HpRatio = 1;
    float ArmorRatio = 1;
    bool DisappearAfterDefeat = true;  // leaves its place to summoned ones

    void Fields(FieldVisitor& v) {
        v(Key("Id").Required(), Id);
        v("Level", Level);
        v("InitialCoolDown", InitialCoolDown);
        v("HpRatio", HpRatio);
        v("ArmorRatio", ArmorRatio);
        v("DisappearAfterDefeat", DisappearAfterDefeat);
    }
    void OnRestored() const {
        if (Level < 1) throw Exception("Level begins at 1");
        if (!(HpRatio > 0 && HpRatio <= 1 && ArmorRatio >= 0 && ArmorRatio <= 1)) {
            throw Exception("HpRatio and ArmorRatio are shares of 1");
        }
    }
};

// Who fights whom: a battle that is played without the rest of the game.
struct BattleFile {
    std::vector<std::string> Friends;
    // Who acts for a colour, if that isn't the first friend of the colour.
    std::map<StoneType, std::string> Casters;
    std::vector<std::string> Assistants;
    std::vector<std::vector<EnemyEntry>> Waves;
    std::vector<EnemyEntry> Summons;            // who comes when "Summon-1", "Summon-2" and so on are called
    Box<IConditionOfModel> EndCondition;        // ends each wave besides the fall of all enemies
    std::vector<std::vector<StoneType>> Board;  // the stones dealt into each row; none: chance deals
    int PlayerAccountLevel = 1;
    int QuestClearCount = 0;

    void Fields(FieldVisitor& v) {
        v("Friends", Friends);
        v("Casters", Casters);
        v("Assistants", Assistants);
        v("Waves", Waves);
        v("Summons", Summons);
        v("EndCondition", EndCondition);
        v("Board", Board);
        v("PlayerAccountLevel", PlayerAccountLevel);
        v("QuestClearCount", QuestClearCount);
    }
    // None when nobody is called so.
    const EnemyEntry* FindSummon(std::string_view name) const {
        for (std::size_t i = 0; i < Summons.size(); ++i) {
            if (name == "Summon-" + std::to_string(i + 1)) return &Summons[i];
        }
        return nullptr;
    }
    void OnRestored() const {
        if (Friends.empty() || Waves.empty() || std::ranges::any_of(Waves, &std::vector<EnemyEntry>::empty)) {
            throw Exception("a battle needs friends, and enemies in each wave");
        }
        if (!Board.empty()) TutorialStoneGenerator{Board};  // refuses what can't be dealt
    }
};

}  // namespace BattleModel
