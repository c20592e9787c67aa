#pragma once

#include <vector>

#include "battle/model/core/IBattleCharacter.h"
#include "engine/core/Referable.h"
#include "sequencer/stage/Bodies.h"

// Knows the bodies of battlers. The phase of a level that is a battle is one.
class ITargetableManager {
public:
    // None when it has no body here.
    virtual ITargetable* TargetableFromModel(const BattleModel::IBattleCharacter& model) const = 0;
    // List by list, for a sequence; battlers without a body leave an empty place.
    virtual std::vector<std::vector<Engine::Ref<ITargetable>>> AllTargetListsToView(
        const std::vector<std::vector<BattleModel::BattlerPtr>>& lists) const;

protected:
    ~ITargetableManager() = default;
};
