#pragma once

#include <memory>
#include <string>

#include "engine/core/App.h"

namespace BattleModel {
class Buff;
}

// All battlers by their asset ids, battlers/<model>.json with the body of the same name, and the rules of buffs, which
// are read when the first battler needs them.
class BattlerAssets : public Engine::AppPart {
public:
    explicit BattlerAssets(Engine::App& app);
    ~BattlerAssets() override;

private:
    std::shared_ptr<BattleModel::Buff> ReadBuff(const std::string& id) const;

    Engine::App& _app;
};
