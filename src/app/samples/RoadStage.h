#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/model/headless/BattleContent.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleLevel.h"
#include "battle/view/stage/ITargetableManager.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Random.h"
#include "quest/road/CharacterArrangeCaculator.h"

class BattleCharacterAsset;
namespace Engine {
class App;
class Spline;
class Template;
}  // namespace Engine

namespace Tavrin::Omber {

// A piece of road with everybody who is in a battle, for a fight without a quest around it.
class RoadStage : public Engine::Referable, public GamePlay::IBattleLevel, public ITargetableManager {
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

    Views Friends() override { return _friends; }
    Views FriendCasters() override { return _casters; }
    Views Enemies() override { return _enemies; }
    Views AssistantViews() override { return _assistants; }
    std::vector<std::shared_ptr<BattleModel::AssistantSkill>> AssistantSkills() override { return _assistantSkills; }
    void ReplaceEnemy(std::size_t index, GamePlay::IBattleCharacterView& view) override { _enemies[index] = &view; }
    GamePlay::IBattleCharacterView* GetSummonEnemy(std::string_view assetName) override;
    GamePlay::IBattleCharacterView* CreateSummonSlot() override;

    const ITargetableManager* CurrentTargetableManager() override { return this; }
    ITargetable* TargetableFromModel(const BattleModel::IBattleCharacter& model) const override;

    std::shared_ptr<BattleData> PlayerBattleData() override { return _data; }
    Engine::Random& BattleRandom() override { return _random; }
    void LevelEnd(LeaveQuestResult result) override {
        if (!_data->BattleEnd) _data->SetBattleResult(result);
    }
    CameraRuler* Ruler() override { return _ruler.Get(); }
    ::SceneCameraRenderPath* RenderPath() override { return _renderPath.Get(); }
    GamePlay::IFloatingTexts* FloatingTexts() override { return _texts.Get(); }

    const Engine::SceneObject* EffectTemplate(const std::string& key) override;
    ICameraRuler* GetRuler() override;
    Common::Audio::IAudioManagerPresenter* MainAudioPresenter() override;
    Engine::Camera* MainCamera() override;
    IColorControls* SkillMask() override;
    Engine::Transform* ViewBound() override;
    const Engine::Spline* RoadSpline() override { return _road.Get(); }
    Engine::Vector3 GetFriendSlot(int index, const Engine::Vector3& roadPoint) override;
    Engine::Transform* GetTransformByActorTag(const std::string& tag) override;
    std::vector<ITargetable*> Battlers(bool enemies) override;

private:
    using View = GamePlay::IBattleCharacterView;

    std::shared_ptr<const BattleCharacterAsset> AssetOf(const std::string& id);
    View& Add(const std::shared_ptr<const BattleCharacterAsset>& asset, const char* group, bool isAssistant = false);
    View& AddEnemy(const BattleModel::EnemyEntry& entry);
    View& AddCaster(BattleModel::StoneType color);
    void ArrangeTeam();
    static std::vector<Engine::Transform*> BodiesOf(const Views& views);

    Engine::App& _app;
    Engine::Random _random;
    BattleModel::BattleContent _content;
    BattleModel::BattleFile _battle;
    std::shared_ptr<BattleData> _data = std::make_shared<BattleData>();
    std::map<std::string, std::shared_ptr<const BattleCharacterAsset>> _assets;
    std::map<std::string, Engine::AssetRef<Engine::Template>> _effects;

    Engine::Ref<Engine::SceneObject> _stage;
    Engine::Ref<Engine::Spline> _road;
    Engine::Ref<CameraRuler> _ruler;
    Engine::Ref<::SceneCameraRenderPath> _renderPath;
    Engine::Ref<QuestRoad::CameraViewBound> _bound;
    Engine::Ref<GamePlay::IFloatingTexts> _texts;
    std::unique_ptr<QuestRoad::CharacterArrangeCaculator> _arrange;

    Views _friends, _casters, _enemies, _assistants;
    std::vector<std::shared_ptr<BattleModel::AssistantSkill>> _assistantSkills;
};

class Script;

// What bodies can be made to show without a fight: how they perform, are hit, fall and get up.
void AddBodyWords(Script& script);

}  // namespace Tavrin::Omber
