#pragma once

#include <functional>

#include "async/executors/Routine.h"
#include "engine/scene/Component.h"
#include "quest/summary/SummaryViewData.h"
#include "ui/common/UIParticleSystemCollection.h"

namespace Engine {
class CanvasGroup;
class Label;
class LocalizedParams;
class RectTransform;
}  // namespace Engine

namespace Tavrin::Omber::QuestSummary {

// Something that the player has gained, counted up before his eyes. Unseen until it appears.
class RewardBar : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    // Comes in from the right, after a delay.
    Tessel::Routine Appear(float delayTime);
    virtual Tessel::Routine Run() = 0;

protected:
    void ShowAmount(int amount);

private:
    Engine::Ref<Engine::Label> _amountText;
    Engine::Ref<Engine::CanvasGroup> _canvasGroup;
};

// His experience: a bar that goes through his levels.
class ExpRewardBar final : public RewardBar {
public:
    void Fields(Engine::FieldVisitor& v) override;

    void Initialize(const PlayerSummaryViewData& player, const PlayerSummaryViewData::ExpTable& expTable);
    Tessel::Routine Run() override;

    Engine::Signal<> OnBarRunning;  // again and again, while the bar moves
    Engine::Signal<> OnLevelUp;

private:
    void Fill(int level, float part);
    void ShowLevel(int level);
    double ExpAt(int level, float part) const;

    Engine::Ref<Engine::LocalizedParams> _level;
    Engine::Ref<Engine::RectTransform> _expBar;
    Engine::Ref<Common::CanvasUI::UIParticleSystemCollection> _levelUpFX, _levelUpAvatarFX;
    std::vector<Engine::Ref<Engine::SceneObject>> _levelUpLights;  // stay, as on his heroes
    PlayerSummaryViewData _player;
    PlayerSummaryViewData::ExpTable _expTable;
    double _expBefore = 0;
    float _lastBarRunningTime = -1;  // seconds ago; below 0: never
};

// Coins, or souls.
class SimpleRewardBar final : public RewardBar {
public:
    void SetAmount(int amount);
    Tessel::Routine Run() override;

    Engine::Signal<> OnStartRun;

private:
    int _amount = 0;
};

}  // namespace Tavrin::Omber::QuestSummary
