#pragma once

#include <map>
#include <string>

#include "battle/model/buffs/Transitions.h"
#include "battle/model/stones/StoneAction.h"

namespace BattleModel {

// A battle told in words: a line for each result that changed something, under a heading for each turn.
class BattleTrace {
public:
    void Add(const IBattleCommandResult& result);
    void AddErase(const StoneEraseData& erase);
    // What is finished since the last call: a turn's lines come at its end.
    std::string Take();
    // The same, with the lines of a turn that was not ended.
    std::string TakeAll();

private:
    struct Seen {
        std::string name;
        int hp = 0;
        int coolDown = 0;
    };

    void AddSkill(const struct SkillBattleCommandResult& skill);
    // Answers whether the result is of that kind.
    bool AddChange(const TransitionResult& result);
    bool AddBuffs(const TransitionResult& result);
    bool AddLives(const TransitionResult& result);
    Seen& See(const BattlerPtr& battler);
    const std::string& Name(const BattlerPtr& battler) { return See(battler).name; }
    void Line(const std::string& text);

    std::map<BattlerPtr, Seen> _seen;
    std::map<std::string, int> _countOfIds;  // the second "e0001" is "e0001-2"
    BattlerPtr _friendFocus, _enemyFocus;
    std::string _done, _lines, _indent;
    int _turn = 0;
};

}  // namespace BattleModel
