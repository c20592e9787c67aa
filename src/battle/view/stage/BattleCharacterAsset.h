#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"

namespace Engine {
class Template;
}
namespace BattleModel {
class BattleCharacter;
}

// An authored battler: its rules and its body.
class BattleCharacterAsset : public Engine::Asset {
public:
    std::string name;  // the battler's asset id, and that of its body's object
    std::shared_ptr<const BattleModel::BattleCharacter> character;
    Engine::AssetRef<Engine::Template> prefab;

    // What has to be loaded before it fights, or lends its skill.
    std::vector<std::string> ReferenceEffectKeysForBattle, ReferenceBuffKeysForBattle, ReferenceSFXKeysForBattle;
    std::vector<std::string> ReferenceEffectKeysForAssist, ReferenceBuffKeysForAssist, ReferenceSFXKeysForAssist;
};
