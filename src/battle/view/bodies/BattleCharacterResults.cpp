// How a body shows what the battle did to it.

#include <cmath>
#include <numbers>

#include "battle/view/bodies/BattleCharacterView.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/anim/Graph.h"
#include "engine/render/Particles.h"
#include "engine/render/Rig.h"
#include "ui/common/TransformControl.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::BuffForView;
using BattleModel::BuffTransitionType;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr Color kClear{0, 0, 0, 0}, kHurt{1, 0, 0, 1}, kHealed{0, 1, 0, 1};

}  // namespace

// ---- What the battle did to it -------------------------------------------------------------------------------------

void BattleCharacterView::ShowFloatingText(int hpChange, int armorChange, bool isBreakArmor) {
    IFloatingTexts* texts = BattleScenery::Current().FloatingTexts.Get();
    const Engine::Transform* acting = GetActingTransform();
    if (!texts || !acting) return;
    if (hpChange != 0 && armorChange != 0) {
        texts->ShowDamageWithArmor(*this, acting->Position(), hpChange, armorChange, isBreakArmor);
    } else if (armorChange != 0) {
        texts->ShowArmor(*this, acting->Position(), armorChange, isBreakArmor);
    } else if (hpChange != 0) {
        texts->ShowHP(*this, acting->Position(), hpChange);
    }
}

void BattleCharacterView::OnDamageUpdateView(int finalDamage, int armorChange, bool isBreakArmor) {
    if (!IsPerformingSkill() && !_isDead) TreeOwner().SendEvent("HIT_EVENT");
    const bool isHidden = std::ranges::any_of(
        _buffListForView, [](const BuffForView& buff) { return buff.HasTag(BattleModel::BuffTag::DoNotDisplayHit); });
    if (!isHidden) {
        BlinkIn(kHurt);
        _worker.Run(Shake(0.3f, 0.2f));
    }
    if (_playerHealth) {
        _playerHealth->UpdateHP(-finalDamage);
        _playerHealth->UpdateArmor(armorChange);
    }
    ShowFloatingText(-finalDamage, armorChange, isBreakArmor);
}

void BattleCharacterView::OnHealUpdateView(int difference) {
    BlinkIn(kHealed);
    if (_playerHealth) _playerHealth->UpdateHP(difference);
    ShowFloatingText(difference, 0, false);
}

void BattleCharacterView::OnArmorUpdateView(int difference, bool isBreakArmor) {
    if (_playerHealth) _playerHealth->UpdateArmor(difference);
    ShowFloatingText(0, difference, isBreakArmor);
}

void BattleCharacterView::OnCoolDownUpdateView(int finalCD) {
    if (!IsEnemy() || IsEmpty() || !_playerHealth) return;
    _playerHealth->UpdateCoolDown(finalCD);
    _worker.Run(_playerHealth->OnSelect());
}

void BattleCharacterView::OnStateForceUpdateView(int currentHP, int currentArmor, int currentCD) {
    if (!_playerHealth) return;
    _playerHealth->UpdateHP(currentHP - _playerHealth->FinalHP());
    _playerHealth->UpdateArmor(currentArmor - _playerHealth->FinalArmor());
    if (IsEnemy()) _playerHealth->UpdateCoolDown(currentCD);
}

void BattleCharacterView::OnBuffUpdateView(const std::vector<BuffForView>& updatedBuffs) {
    for (const BuffForView& buff : updatedBuffs) {
        const auto shown = std::ranges::find(_buffListForView, buff.ID, &BuffForView::ID);
        if (buff.Type == BuffTransitionType::Add) {
            _buffListForView.push_back(buff);
            if (_playerBuffView) _playerBuffView->OnAddBuffView(buff);
        } else if (buff.Type == BuffTransitionType::Remove) {
            std::erase_if(_buffListForView, [&](const BuffForView& other) { return other.ID == buff.ID; });
            if (_playerBuffView) _playerBuffView->OnRemoveBuffView(buff.ID, buff);
        } else {
            if (shown != _buffListForView.end()) *shown = buff;
            if (_playerBuffView) _playerBuffView->OnUpdateBuffView(buff);
        }
    }
}

void BattleCharacterView::UpdateStonePanelDeadOrAlive() {
    if (IBattleUI* ui = BattleScenery::Current().Ui.Get(); ui && !IsEnemy()) ui->Board().SetTombs(Type(), _isDead);
}

void BattleCharacterView::OnReviveUpdateView(int reviveBloodChanged) {
    _isDead = _isSick = _isRunning = _isDeadAnimEnd = _isFadeOutEnd = false;
    if (_deadParticle) _deadParticle->Stop();
    if (_playerHealth) {
        _playerHealth->SetDeathState(false);
        _playerHealth->UpdateHP(reviveBloodChanged);
    }
    if (_typeIdentifier) _typeIdentifier->SetDeathState(false, Type());
    UpdateStonePanelDeadOrAlive();
}

void BattleCharacterView::OnReviveCountUpdateView(int finalValue) {
    if (_playerHealth) _playerHealth->UpdateReviveCount(finalValue);
}

void BattleCharacterView::OnSelect() {
    if (_playerHealth) _worker.Run(_playerHealth->OnSelect());
    BlinkIn(_selectColor);
}

void BattleCharacterView::OnDieUpdateView() {
    if (!IsEnemy()) ++_deathCount;
    _worker.Run(Die());
}

Routine BattleCharacterView::Die() {
    if (_isDead) co_return;
    _isDead = true;
    if (_dieParticle) _dieParticle->Play();
    if (IsPerformingSkill()) TreeOwner().SendEvent("SKILL_STOP");
    co_yield NextFrame;

    if (IsEnemy() && _disappearAfterDead) {
        while (!_isDeadAnimEnd) co_yield NextFrame;
        co_yield FadeOut(1.5f);
        _isFadeOutEnd = true;
        LeaveBattle();
        if (IBattle* battle = IBattle::Current()) battle->SetDeadEnemyToSummonSlot(*getModel());
        co_return;
    }
    if (!IsEnemy()) {
        UpdateStonePanelDeadOrAlive();
        if (_playerHealth) _playerHealth->SetDeathState(true);
        if (_typeIdentifier) _typeIdentifier->SetDeathState(true, Type());
        _isFadeOutEnd = true;
    }
    while (_dieParticle && !_dieParticle->IsStopped()) co_yield NextFrame;
    if (_isDead && _deadParticle) _deadParticle->Play();
}

// ---- Effects -------------------------------------------------------------------------------------------------------

void BattleCharacterView::SetColor(const char* parameter, const Color& color) {
    SkeletonRenderer* skeleton = currentSkeleton();
    if (!skeleton) return;
    PropertyBlock block = skeleton->GetPropertyBlock();
    block.Set(parameter, color);
    skeleton->SetPropertyBlock(std::move(block));
}

void BattleCharacterView::BlinkIn(const Color& color) { _worker.Run(Blink(color, 0.2f)); }

Routine BattleCharacterView::Blink(Color color, float duration) {
    for (float t = 0; t < duration; t += Clock().Delta()) {
        color.a = std::sin(t * std::numbers::pi_v<float> / duration);
        SetColor("_AddColor", color);
        co_yield NextFrame;
    }
    SetColor("_AddColor", kClear);
}

Routine BattleCharacterView::Shake(float offset, float duration) {
    const Engine::Transform* acting = GetActingTransform();
    if (!acting) co_return;
    ITransformControl& control = TransformControlExtension::GetTransformControl(*acting);
    control.SetOriginPosition(acting->LocalPosition(), false);
    for (float t = 0; t < duration; t += Clock().Delta() * _worker.timeScale) {
        const float share = std::sin(t * std::numbers::pi_v<float> / duration);
        control.SetControlOffset(PositionControlType::Shake, {-offset * share, 0, 0});
        co_yield NextFrame;
    }
    control.SetControlOffset(PositionControlType::Shake, {});
}

Routine BattleCharacterView::GoSoftly() {
    constexpr float kSeconds = 0.3f;
    for (float left = kSeconds; left > 0 && _isGoing; left -= Clock().Delta()) {
        SetColor("_Color", {1, 1, 1, left / kSeconds});
        co_yield NextFrame;
    }
    if (_isGoing) SetVisible(false);
}

Routine BattleCharacterView::FadeOut(float duration) {
    for (float t = duration; t > 0; t -= Clock().Delta()) {
        const float share = t / duration;
        SetColor("_Color", {share, share, share, share});
        co_yield NextFrame;
    }
    SetColor("_Color", kClear);
}

}  // namespace GamePlay
