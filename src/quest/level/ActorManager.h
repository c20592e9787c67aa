#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "battle/model/core/BattleHeroData.h"
#include "battle/view/stage/BattleActors.h"
#include "quest/preload/EnemySet.h"
#include "quest/road/CharacterArrangeCaculator.h"

class BattleCharacterAsset;
namespace Engine {
class SceneObject;
class Transform;
}  // namespace Engine
namespace GamePlay {
class LevelScenery;
}
namespace Tavrin::Omber {
class AssetFactory;
}
namespace Tavrin::Omber::Quest {
class LevelInfo;
}

// The bodies that stand in a level: the team, who casts for its colours, its assistants, the enemies, and the actors of
// cutscenes by their tags. Those who leave are parked in the pool, for the next who wants them.
class ActorManager final : public GamePlay::BattleActors {
public:
    using View = GamePlay::IBattleCharacterView;

    // All outlive it. The node has the children "Friends", "Enemies", "Assistants", "Others" and "HidenActors".
    ActorManager(const Tavrin::Omber::Quest::LevelInfo& level, Tavrin::Omber::AssetFactory& factory,
                 Engine::SceneObject& actors, GamePlay::LevelScenery& scenery);

    void SetupFriends(const std::vector<BattleModel::BattleHeroData>& team);
    void ClearFriends();
    // Another hero, or nobody, stands in for the battler of that colour until he is called back.
    void ApplyFriendMask(BattleModel::StoneType stoneType, const BattleModel::BattleHeroData& heroData);
    void UndoFriendMask(BattleModel::StoneType stoneType);
    // It has changed: measured anew, it takes its places.
    void OnNewFriendLoaded();
    // Whether the same hero walks in it, in whatever coat.
    bool IsInTeam(View& view) const;
    // His body there; none for anybody else.
    View* FindInTeam(std::string_view battler) const;
    // All of them get up, with these shares of their health and, if it is to be restored, their armour.
    static void Recover(const Views& battlers, float bloodRatio, float armorRatio = 0);

    void SetupAssistants(const std::vector<BattleModel::BattleHeroData>& assistants);
    // Those who stand in the scene, as they were authored.
    void SetupAssistants();
    void ClearAssistants();
    void ArrangeAssistantView() override;

    // In their places around a point of the road. Their levels grow by so much.
    void SetupEnemies(const std::string& enemySet, const Engine::Vector3& position, int addLevel);
    // Where the view is by now.
    void SetupEnemies(const std::string& enemySet);
    // Battlers as they were authored, who have no places yet.
    void SetupEnemies(const std::vector<std::string>& assetNames);
    void ClearEnemies();
    View& CreateSummonSlot() override;

    // Somebody or something that stands in the level anyway.
    void AddActor(const std::string& tag, Engine::SceneObject& object);
    // Who isn't there yet appears. None for an unknown tag.
    Engine::Transform* GetTransformByTag(const std::string& tag) override;
    void ClearCutsceneActor();

    // Everybody into his place where the view is by now.
    void ArrangeCharacterView();
    Engine::Vector3 GetFriendSlot(int index, const Engine::Vector3& roadPoint) override;
    Engine::Vector3 GetViewerCenter(const Engine::Vector3& roadPoint) override;

    static void SortByStoneType(Views& views);
    static void SortByName(Views& views);

private:
    // By "Summon-1", "Summon-2", ... or by the enemy's asset.
    View* GetSummonEnemy(std::string_view key) override;
    void FetchFromHierarchy(Views& list) override;
    std::shared_ptr<const BattleCharacterAsset> AssetOf(const std::string& id) const;
    Engine::SceneObject* Node(const char* name) const;
    View& Create(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* node);
    View& Create(const std::string& id, const char* node) { return Create(AssetOf(id), node); }
    View& CreateActor(const std::string& battler);
    // A place that lends its colour, or keeps others in theirs.
    View& CreateNobody(BattleModel::StoneType colour, const char* node);
    // Each with the colour whose place he takes, or leaves.
    void AddFriend(BattleModel::StoneType colour, View& view);
    View* RemoveFriend(BattleModel::StoneType colour);
    void Park(const char* node);
    void DropTags(std::string_view prefix);
    void SetupEnemyModel(View& view, const EnemyCharacterData& data);
    const EnemySetModel& FindEnemySet(const std::string& name) const;
    void ArrangeFriendCharacters();
    // Around a point of the road, with the shifts that their set wants.
    void ArrangeEnemyCharacters(const Engine::Vector3& eventPos, std::span<const float> adjustX,
                                std::span<const float> adjustZ);

    const Tavrin::Omber::Quest::LevelInfo& _level;
    Tavrin::Omber::AssetFactory& _factory;
    Engine::SceneObject& _node;
    GamePlay::LevelScenery& _scenery;
    Tavrin::Omber::QuestRoad::CharacterArrangeCaculator _arrangeCalculator;

    std::map<std::string, Engine::Ref<Engine::SceneObject>, std::less<>> _actors;  // by tag
    std::map<BattleModel::StoneType, View*> _replaced;                             // while others stand in for them
    std::vector<EnemyCharacterData> _summons;
    int _currentEnemyAddLevel = 0;
};
