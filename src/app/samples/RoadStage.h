#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/model/headless/BattleContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleLevel.h"
#include "quest/road/CharacterArrangeCaculator.h"

class BattleCharacterAsset;
namespace Engine {
class App;
}

namespace Tavrin::Omber {

// A piece of road with everybody who is in a battle, for a fight without a quest around it.
class RoadStage : public Engine::Referable, public GamePlay::IBattleLevel, public GamePlay::BattleActors {
public:
    // Builds it in the scene, and becomes the level that is played. The file is one of content/battles/.
    RoadStage(Engine::App& app, const std::string& content, const std::string& battleFile);
    ~RoadStage() override;

    const BattleModel::BattleFile& Battle() const { return _battle; }
    // The same seed and the same erases repeat the battle.
    void SetSeed(std::uint32_t seed);
    bool isFought = false;  // somebody has begun the fight

    // Puts that wave into its places.
    void SetupEnemies(std::size_t wave);

    GamePlay::IBattleCharacterView& CreateSummonSlot() override;
    Engine::Transform* GetTransformByTag(const std::string& tag) override;
    Engine::Vector3 GetFriendSlot(int index, const Engine::Vector3& roadPoint) override;

    BattleActors& Actors() override { return *this; }
    GamePlay::BattleScenery& Scenery() override { return *_scenery; }
    const std::shared_ptr<BattleData>& PlayerBattleData() override { return _data; }
    void LevelEnd(LeaveQuestResult result) override {
        if (!_data->BattleEnd) _data->SetBattleResult(result);
    }

private:
    using View = GamePlay::IBattleCharacterView;

    View* GetSummonEnemy(std::string_view assetName) override;
    std::shared_ptr<const BattleCharacterAsset> AssetOf(const std::string& id);
    View& Add(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* group, bool isAssistant = false);
    View& AddEnemy(const BattleModel::EnemyEntry& entry);
    View& AddCaster(BattleModel::StoneType color);
    void ArrangeTeam();
    static std::vector<Engine::Transform*> BodiesOf(const Views& views);

    Engine::App& _app;
    BattleModel::BattleContent _content;
    BattleModel::BattleFile _battle;
    std::shared_ptr<BattleData> _data = std::make_shared<BattleData>();
    std::map<std::string, std::shared_ptr<const BattleCharacterAsset>> _assets;

    Engine::Ref<Engine::SceneObject> _stage;
    std::unique_ptr<GamePlay::BattleScenery> _scenery;
    std::unique_ptr<QuestRoad::CharacterArrangeCaculator> _arrange;
};

class Script;

// What bodies can be made to show without a fight: how they perform, are hit, fall and get up.
void AddBodyWords(Script& script);

}  // namespace Tavrin::Omber
