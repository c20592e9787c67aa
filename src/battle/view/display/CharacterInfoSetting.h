#pragma once

#include <vector>

#include "battle/view/stage/BattlerDisplay.h"
#include "engine/data/AssetRef.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Engine {
class GraphOwner;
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

// A sign that shows only while somebody lies there; what moves it is a graph of its own.
class DeathView final : public Engine::Component {
public:
    Engine::Ref<Engine::GraphOwner> owner;

    void OnInit() { Deactive(); }
    void Deactive() { Object().SetActive(false); }
    void SetDeath() { Object().SetActive(true); }
    void SetAlive() {}  // it stays until it is told to go

    void Fields(Engine::FieldVisitor& v) override;
};

// All that a battler wears on the screen, to be shown or hidden at once.
class PlayerHUD final : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> target;  // the battler's figure
    Engine::Ref<IBattleCharacterView> character;
    std::vector<Engine::Ref<Engine::Component>> info;  // whatever shows or does something below it at its start

    void SetAllActive(bool active);

    void OnStart() override;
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
