#pragma once

#include <map>
#include <string>
#include <vector>

#include "battle/model/rules/RuleInterfaces.h"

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
};

// Who fights whom: a battle that is played without the rest of the game.
struct BattleFile {
    std::vector<std::string> Friends;
    // Who acts for a colour, if that isn't the first friend of the colour.
    std::map<StoneType, std::string> Casters;
    std::vector<std::string> Assistants;
    std::vector<std::vector<EnemyEntry>> Waves;
    std::vector<EnemyEntry> Summons;            // how summoned enemies arrive, if not at level 1
    Box<IConditionOfModel> EndCondition;        // ends each wave besides the fall of all enemies
    std::vector<std::vector<StoneType>> Board;  // the stones dealt into each row; none: chance deals
    int PlayerAccountLevel = 1;
    int QuestClearCount = 0;

    void Fields(FieldVisitor& v) {
        v(Key("Friends").Required(), Friends);
        v("Casters", Casters);
        v("Assistants", Assistants);
        v(Key("Waves").Required(), Waves);
        v("Summons", Summons);
        v("EndCondition", EndCondition);
        v("Board", Board);
        v("PlayerAccountLevel", PlayerAccountLevel);
        v("QuestClearCount", QuestClearCount);
    }
};

}  // namespace BattleModel
