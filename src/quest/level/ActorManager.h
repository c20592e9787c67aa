#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/model/core/BattleHeroData.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "battle/view/stage/IBattleLevel.h"
#include "quest/preload/EnemySet.h"

class BattleCharacterAsset;
namespace Engine {
class SceneObject;
class Transform;
}  // namespace Engine
namespace GamePlay {
class ILevelManager;
}
namespace Tavrin::Omber {
class AssetFactory;
}

// The bodies that stand in a level: the team, who casts for its colours, its assistants, the enemies, and the actors of
// cutscenes by their tags. Those who leave are parked in the pool, for the next who wants them.
class ActorManager {
public:
    using View = GamePlay::IBattleCharacterView;
    using Views = GamePlay::IBattleLevel::Views;

    // All outlive it. The node has the children "Friends", "Enemies", "Assistants", "Others" and "HidenActors".
    ActorManager(GamePlay::ILevelManager& level, Tavrin::Omber::AssetFactory& factory, Engine::SceneObject& actors)
        : _level(level), _factory(factory), _node(actors) {}

    const Views& Friends() const { return _friends; }
    // One for each colour, in their order.
    const Views& FriendCasters() const { return _friendCasters; }
    const Views& Enemies() const { return _enemies; }
    const Views& Assistants() const { return _assistants; }
    const std::vector<std::shared_ptr<BattleModel::AssistantSkill>>& AssistantSkills();

    void SetupFriends(const std::vector<BattleModel::BattleHeroData>& team);
    void ClearFriends();
    // Another hero stands in for the battler of that colour until he is called back.
    void ApplyFriendMask(BattleModel::StoneType stoneType, const BattleModel::BattleHeroData& heroData);
    void UndoFriendMask(BattleModel::StoneType stoneType);
    // All of them get up, with these shares of their health and, if it is to be restored, their armour.
    static void Recover(const Views& battlers, float bloodRatio, float armorRatio = 0);

    void SetupAssistants(const std::vector<BattleModel::BattleHeroData>& assistants);
    void ClearAssistants();

    // In their places around a point of the road. Their levels grow by so much.
    void SetupEnemies(const std::string& enemySet, const Engine::Vector3& position, int addLevel);
    void ClearEnemies();
    void ReplaceEnemy(std::size_t index, View& view) { _enemies.at(index) = &view; }
    // By "Summon-1", "Summon-2", ... or by the enemy's asset. None when the set calls in nobody like that.
    View* GetSummonEnemy(std::string_view key);
    View& CreateSummonSlot();

    // Somebody or something that stands in the level anyway.
    void AddActor(const std::string& tag, Engine::SceneObject& object);
    // Who isn't there yet appears. None for an unknown tag.
    Engine::Transform* GetTransformByTag(const std::string& tag);
    void ClearCutsceneActor();

private:
    std::shared_ptr<const BattleCharacterAsset> AssetOf(const std::string& id) const;
    Engine::SceneObject* Node(const char* name) const;
    View& Create(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* node);
    View& Create(const std::string& id, const char* node) { return Create(AssetOf(id), node); }
    // A place that lends its colour, or keeps others in theirs.
    View& CreateNobody(BattleModel::StoneType colour, const char* node);
    // Each with the colour whose place he takes, or leaves.
    void AddFriend(BattleModel::StoneType colour, View& view);
    View* RemoveFriend(BattleModel::StoneType colour);
    void Park(const char* node);
    void DropTags(std::string_view prefix);
    void SetupEnemyModel(View& view, const EnemyCharacterData& data);
    const EnemySetModel& FindEnemySet(const std::string& name) const;

    GamePlay::ILevelManager& _level;
    Tavrin::Omber::AssetFactory& _factory;
    Engine::SceneObject& _node;

    std::map<std::string, Engine::Ref<Engine::SceneObject>, std::less<>> _actors;  // by tag
    Views _friends, _friendCasters, _enemies, _assistants;
    std::map<BattleModel::StoneType, View*> _replaced;  // while others stand in for them
    std::vector<std::shared_ptr<BattleModel::AssistantSkill>> _assistantSkills;
    std::vector<EnemyCharacterData> _summons;
    int _currentEnemyAddLevel = 0;
};
