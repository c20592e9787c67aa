#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/core/AssistantSkill.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "data/player/QuestResults.h"
#include "sequencer/stage/ILevelStage.h"

class BattleData;
class CameraRuler;
class SceneCameraRenderPath;
class ITargetableManager;
namespace Engine {
class Random;
}
namespace Tavrin::Omber::Analytics {
class IAnalytics;
}

namespace GamePlay {

class ILevelPhase;

// Numbers that rise from a battler and fade.
class IFloatingTexts {
public:
    virtual ~IFloatingTexts() = default;
    // From a point of the world. One battler's changes appear one after the other.
    virtual void ShowHP(const IBattleCharacterView& battler, const Engine::Vector3& position, int hpChange) = 0;
    virtual void ShowArmor(const IBattleCharacterView& battler, const Engine::Vector3& position, int armorChange,
                           bool isBreakArmor) = 0;
    virtual void ShowDamageWithArmor(const IBattleCharacterView& battler, const Engine::Vector3& position, int hpChange,
                                     int armorChange, bool isBreakArmor) = 0;
};

// What a battle needs of the level that it happens in, besides what its timelines need.
class IBattleLevel : public ILevelStage {
public:
    using Views = std::vector<IBattleCharacterView*>;

    // None when no level is played, or one without battles.
    static IBattleLevel* Current() { return dynamic_cast<IBattleLevel*>(ILevelStage::Current()); }
    // The present level's, if both are there.
    static CameraRuler* CurrentRuler() {
        IBattleLevel* const level = Current();
        return level ? level->Ruler() : nullptr;
    }

    // ---- Who is there ----
    virtual Views Friends() = 0;
    // By the colours of their stones; also those who have no body.
    virtual Views FriendCasters() = 0;
    virtual Views Enemies() = 0;
    virtual Views AssistantViews() = 0;
    virtual std::vector<std::shared_ptr<BattleModel::AssistantSkill>> AssistantSkills() = 0;
    // Another one stands at that place of the line from now on.
    virtual void ReplaceEnemy(std::size_t index, IBattleCharacterView& view) = 0;
    // None when there is no such asset.
    virtual IBattleCharacterView* GetSummonEnemy(std::string_view assetName) = 0;
    virtual IBattleCharacterView* CreateSummonSlot() = 0;
    virtual void ArrangeAssistantView() {}

    // ---- The run that it belongs to ----
    virtual std::shared_ptr<BattleData> PlayerBattleData() = 0;
    // Deals stones and makes free choices. Only battles draw from it, so that a seed repeats them. One for a whole run:
    // the board takes it along from level to level.
    virtual Engine::Random& BattleRandom() = 0;
    virtual int GetPlayerGem() { return 0; }
    virtual bool HasCutscene() { return false; }
    virtual Tavrin::Omber::Analytics::IAnalytics* Analytics() { return nullptr; }
    // The run is over. The first call counts.
    virtual void LevelEnd(Tavrin::Omber::LeaveQuestResult) {}

    // ---- What it shows ----
    virtual ILevelPhase* CurrentPhase() { return nullptr; }
    // The present phase, if it is a battle.
    virtual const ITargetableManager* CurrentTargetableManager() { return nullptr; }
    virtual CameraRuler* Ruler() { return nullptr; }
    virtual SceneCameraRenderPath* RenderPath() { return nullptr; }
    virtual IFloatingTexts* FloatingTexts() { return nullptr; }
    // White for a moment, which hides what the task changes.
    virtual void ShowFlashLight(std::function<void()> task) {
        if (task) task();
    }
};

}  // namespace GamePlay
