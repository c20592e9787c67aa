#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/data/Fields.h"

namespace BattleModel {

using namespace Engine;
class BattleCharacter;

// The next action of a battler that nobody commands.
struct EnemyActionJudgeResult {
    std::string SkillSetId;
    int TargetIndex = 0;
};

class EnemyAI {
public:
    virtual ~EnemyAI() = default;
    virtual void Fields(FieldVisitor&) {}

    // None leaves the choice to chance.
    virtual std::unique_ptr<EnemyActionJudgeResult> GetAction(const BattleCharacter&) { return nullptr; }
};

// Goes through its list of skill sets again and again, without those that its battler lacks.
class SequenceEnemyAI final : public EnemyAI {
public:
    std::vector<std::string> OrderList;

    void Fields(FieldVisitor& v) override { v("OrderList", OrderList); }
    std::unique_ptr<EnemyActionJudgeResult> GetAction(const BattleCharacter& character) override;

private:
    std::size_t _index = 0;
};

const KindTable& KindsOf(const EnemyAI*);

}  // namespace BattleModel
