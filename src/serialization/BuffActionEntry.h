#pragma once

#include <optional>

#include "battle/model/buffs/Buff.h"

namespace BattleModel {

// When a buff acts, and how: one entry of its table, on its own.
struct BuffActionEntry {
    BuffActiveTiming key{};
    std::optional<BuffEffect> value;

    void Fields(FieldVisitor& v) {
        v({"key", 1}, key);
        v({"value", 2}, value);
    }
};

}  // namespace BattleModel
