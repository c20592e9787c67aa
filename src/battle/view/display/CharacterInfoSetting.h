#pragma once

#include <vector>

#include "battle/view/stage/BattlerDisplay.h"
#include "engine/data/AssetRef.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Template;
}  // namespace Engine

namespace GamePlay {

// The colour of a friend, the rank of an enemy.
class TypeIdentifier final : public Engine::Component, public ITypeIdentifier {
public:
    void SetType(BattleModel::StoneType type) override;
    void SetEnemy() override;
    void SetMaster(int masterRank) override;
    void SetDeathState(bool isDeath, BattleModel::StoneType type) override;

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<Engine::Image> mainSprite;
    Engine::AssetRef<Engine::Sprite> goldIdentifier, blackIdentifier, whiteIdentifier, enemyIdentifier;
    std::vector<Engine::Ref<Engine::SceneObject>> masterIdentifier;
    Engine::Ref<Engine::SceneObject> deathIdentifier;
};

// Gives each battler of the scene its display.
class CharacterInfoSetting final : public Engine::Component, public ICharacterInfoSetting {
public:
    Engine::Transform* SetFriendInfo(IBattleCharacterView& view) override;
    Engine::Transform* SetEnemyInfo(IBattleCharacterView& view) override;

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::AssetRef<Engine::Template> _friendCharacterInfo, _enemyCharacterInfo;
};

}  // namespace GamePlay
