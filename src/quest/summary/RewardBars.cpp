#include "quest/summary/RewardBars.h"

#include <algorithm>

#include "async/executors/Coroutine.h"
#include "async/util/DeltaTimer.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::QuestSummary {

using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

// ---- All of them ---------------------------------------------------------------------------------------------------

void RewardBar::Fields(Engine::FieldVisitor& v) {
    v("_amountText", _amountText);
    v("_canvasGroup", _canvasGroup);
}

void RewardBar::OnCreate() { _canvasGroup->SetAlpha(0); }

Routine RewardBar::Appear(float delayTime) {
    constexpr float kSeconds = 0.3f, kWay = 380;
    co_yield Coroutine::Sleep(delayTime);
    const Engine::Vector3 rest = Transform().LocalPosition();
    for (float time = 0; time < kSeconds; time += DeltaTimer::Timer().DeltaTime()) {
        const float part = time / kSeconds;
        Transform().SetLocalPosition(rest + Engine::Vector3(kWay * (1 - part), 0, 0));
        _canvasGroup->SetAlpha(part);
        co_yield NextFrame;
    }
    Transform().SetLocalPosition(rest);
    _canvasGroup->SetAlpha(1);
}

void RewardBar::ShowAmount(int amount) { _amountText->SetText("+" + std::to_string(amount)); }

// ---- Experience ----------------------------------------------------------------------------------------------------

void ExpRewardBar::Fields(Engine::FieldVisitor& v) {
    RewardBar::Fields(v);
    v("_level", _level);
    v("_expBar", _expBar);
    v("_levelUpFX", _levelUpFX);
    v("_levelUpAvatarFX", _levelUpAvatarFX);
    v("_levelUpLights", _levelUpLights);
}

void ExpRewardBar::Initialize(const PlayerSummaryViewData& player, const PlayerSummaryViewData::ExpTable& expTable) {
    _player = player;
    _expTable = expTable;
    const int level = static_cast<int>(player.OldLevelProgress);
    const auto part = static_cast<float>(player.OldLevelProgress - level);
    _expBefore = ExpAt(level, part);
    ShowLevel(level);
    ShowAmount(0);
    GUI::ShowPart(*_expBar, level, part);
}

Routine ExpRewardBar::Run() {
    co_yield GUI::RunLevels(
        _player.OldLevelProgress, _player.NewLevelProgress, [this](int level, float part) { Fill(level, part); },
        [this](int level) {
            ShowLevel(level);
            _levelUpFX->Play();
            _levelUpAvatarFX->Play();
            for (const auto& light : _levelUpLights) light->SetActive(true);
            OnLevelUp.Raise();
        });
    ShowAmount(_player.TotalExp);
}

void ExpRewardBar::Fill(int level, float part) {
    constexpr float kSoundEvery = 0.3f;
    if (_lastBarRunningTime < 0 || _lastBarRunningTime > kSoundEvery) {
        _lastBarRunningTime = 0;
        OnBarRunning.Raise();
    }
    _lastBarRunningTime += Coroutine::Delta();
    GUI::ShowPart(*_expBar, level, part);
    ShowAmount(std::min(static_cast<int>(ExpAt(level, part) - _expBefore), _player.TotalExp));
}

void ExpRewardBar::ShowLevel(int level) { _level->Set("level", std::to_string(level)); }

double ExpRewardBar::ExpAt(int level, float part) const {
    const int* const from = _expTable.Find(level);
    const int* const to = _expTable.Find(level + 1);
    if (!from) return 0;
    return to ? *from + static_cast<double>(part) * (*to - *from) : *from;
}

// ---- The rest ------------------------------------------------------------------------------------------------------

void SimpleRewardBar::SetAmount(int amount) {
    _amount = amount;
    ShowAmount(0);
}

Routine SimpleRewardBar::Run() {
    constexpr float kSeconds = 0.8f;
    if (_amount > 0) OnStartRun.Raise();
    for (float time = 0; time < kSeconds; time += DeltaTimer::Timer().DeltaTime()) {
        ShowAmount(static_cast<int>(static_cast<float>(_amount) * time / kSeconds));
        co_yield NextFrame;
    }
    ShowAmount(_amount);
}

}  // namespace Tavrin::Omber::QuestSummary
