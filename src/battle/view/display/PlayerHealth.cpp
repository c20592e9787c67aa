#include "battle/view/display/PlayerHealth.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "async/executors/Coroutine.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/stage/BattleScenery.h"
#include "engine/render/Particles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kShortestChange = 0.2f;  // seconds; the whole bar takes one
constexpr float kLeastWidth = 18;        // of a fill, which keeps its round ends

// Fast, then slow.
float Ease(float share) { return std::pow(share - 1, 3.0f) + 1; }

}  // namespace

// ---- PlayerHealthBar -----------------------------------------------------------------------------------------------

void PlayerHealthBar::Fields(FieldVisitor& v) {
    v("_healthBar", _healthBar);
    v("_armorBar", _armorBar);
    v("_reviveBar", _reviveBar);
    v("_armorTrack", _armorTrack);
    v("_margin", _margin);
}

void PlayerHealthBar::Fill(const Ref<SceneObject>& bar, float ratio) const {
    bar->SetActive(ratio > 0);
    if (bar == _armorBar) _armorTrack->SetActive(ratio > 0);
    if (ratio <= 0) return;
    const float room = bar->Parent()->Rect()->Width() - 2 * _margin;
    bar->Rect()->SetSize(0, std::max(kLeastWidth, room * std::min(ratio, 1.0f)));
}

// ---- One value -----------------------------------------------------------------------------------------------------

void PlayerHealth::Value::Set(int current, int maximum) {
    *this = {.max = maximum, .model = current, .shown = static_cast<float>(current)};
}

int PlayerHealth::Value::Final() const {
    return std::clamp(std::accumulate(pending.begin(), pending.end(), model), 0, std::max(max, 0));
}

void PlayerHealth::Value::Start() {
    model = Final();
    pending.clear();
    from = shown;
    delta = static_cast<float>(model) - shown;
    duration = std::max(kShortestChange, max < 1 ? 0 : std::abs(delta) / static_cast<float>(max));
    share = 0;
    isRunning = true;
}

void PlayerHealth::Value::Step(float seconds) {
    shown = from + delta * Ease(share);
    share = std::clamp(share + seconds / duration, 0.0f, 1.0f);
    if (!pending.empty()) return Start();
    if (share < 1) return;
    shown = static_cast<float>(model);
    isRunning = false;
}

// ---- PlayerHealth --------------------------------------------------------------------------------------------------

void PlayerHealth::Fields(FieldVisitor& v) {
    v("m_offset", m_offset);
    v("m_healthBar", m_healthBar);
    v("m_circleContent", m_circleContent);
    v("m_circle", m_circle);
    v("m_cd1TipFX", m_cd1TipFX);
    v(Key("m_cdFlashFX").Optional(), m_cdFlashFX);
    v(Key("m_selectParticle").Optional(), m_selectParticle);
    v(Key("m_deathRing").Optional(), m_deathRing);
    v("m_scaleCurve", m_scaleCurve);
    v("m_selectDuration", m_selectDuration);
}

void PlayerHealth::Init(IBattleCharacterView& view, int maxBlood, int maxArmor, int currentBlood, int armor) {
    _view = &view;
    _isEnemy = view.IsEnemy();
    _blood.Set(currentBlood, maxBlood);
    _armor.Set(armor, maxArmor);
    m_healthBar->UpdateHealthRatio(_blood.Ratio());
    m_healthBar->UpdateArmorRatio(_armor.Ratio());
    m_healthBar->UpdateReviveRatio(0);
    m_cd1TipFX->SetActive(false);
    m_circleContent->SetText("");
    m_circle->Transform().SetLocalScale({1, 1, 1});
    if (_isEnemy) UpdateCoolDown(view.getModel()->CoolDown());
}

void PlayerHealth::InitDeathState(bool isDeath, int reviveNeed, int currentCount) {
    _isDead = isDeath;
    _reviveNeed = std::max(1, reviveNeed);
    if (!_isEnemy) m_circleContent->Object().SetActive(isDeath);
    m_healthBar->UpdateReviveRatio(0);
    ShowDeathRing();
    if (!isDeath) return;
    _currentRevive = static_cast<float>(currentCount);
    UpdateReviveCount(currentCount);
    ShowRevive();
}

void PlayerHealth::SetDeathState(bool isDeath) {
    if (std::exchange(_isDead, isDeath) == isDeath || _isEnemy) return;
    m_healthBar->UpdateReviveRatio(0);
    ShowDeathRing();
    m_circleContent->Object().SetActive(isDeath);
    if (isDeath) {
        if (FinalArmor() > 0) UpdateArmor(-FinalArmor());
        _currentRevive = static_cast<float>(_reviveNeed);
        UpdateReviveCount(0);
    } else {
        _reviveQueue.clear();
        _isReviveChanging = false;
    }
}

void PlayerHealth::UpdateMaxHP(int targetHP) {
    _blood.max = targetHP;
    m_healthBar->UpdateHealthRatio(_blood.Ratio());
}

// It lies on the ground, but comes and goes with the display.
void PlayerHealth::ShowDeathRing() const {
    if (!m_deathRing) return;
    const bool isShown = _isDead && !_isEnemy && _view && Get<Canvas>()->IsEnabled();
    const Engine::Transform* const ground = isShown ? _view->GroundMark() : nullptr;
    m_deathRing->SetParent(ground ? &ground->Object() : &Object());
    m_deathRing->SetActive(ground != nullptr);
}

void PlayerHealth::UpdateReviveCount(int count) {
    m_circleContent->SetText(std::to_string(std::max(0, _reviveNeed - count)));
    _reviveQueue.push_back(count);
}

void PlayerHealth::Flash(const Ref<ParticleSystem>& particles) const {
    if (particles && Get<Canvas>()->IsEnabled()) particles->Restart();
}

void PlayerHealth::UpdateCoolDown(int cd) {
    Flash(m_cdFlashFX);
    m_cd1TipFX->SetActive(cd < 2);
    m_circleContent->SetText(std::to_string(cd));
}

void PlayerHealth::SetVisible(bool visible) {
    Get<Canvas>()->SetEnabled(visible);
    ShowDeathRing();
    if (visible) Follow();
}

// ---- Each frame ----------------------------------------------------------------------------------------------------

void PlayerHealth::OnUpdate() {
    const float delta = Clock().Delta();
    // What a blow took of both is taken from the armour first.
    if (!_armor.isRunning && !_blood.isRunning) {
        if (!_armor.pending.empty()) {
            _armor.Start();
        } else if (!_blood.pending.empty()) {
            _blood.Start();
        }
    }
    if (_armor.isRunning) {
        _armor.Step(delta);
        m_healthBar->UpdateArmorRatio(_armor.Ratio());
    } else if (_blood.isRunning) {
        _blood.Step(delta);
        m_healthBar->UpdateHealthRatio(_blood.Ratio());
    }
    if (_isDead && !_isEnemy) StepRevive(delta);
}

void PlayerHealth::StepRevive(float seconds) {
    if (!_isReviveChanging) {
        if (_reviveQueue.empty()) return;
        _nextRevive = _reviveQueue.front();
        _reviveQueue.erase(_reviveQueue.begin());
        _fromRevive = _currentRevive;
        _reviveShare = 0;
        _isReviveChanging = true;
    }
    const float delta = static_cast<float>(_nextRevive) - _fromRevive;
    _currentRevive = _fromRevive + delta * Ease(_reviveShare);
    const float duration = std::max(kShortestChange, std::abs(delta / static_cast<float>(_reviveNeed)));
    _reviveShare = std::clamp(_reviveShare + seconds / duration, 0.0f, 1.0f);
    if (_reviveShare >= 1) {
        _currentRevive = static_cast<float>(_nextRevive);
        _isReviveChanging = false;
    }
    ShowRevive();
}

// Below the place where the battler stands, wherever a skill takes him.
void PlayerHealth::Follow() {
    const CameraRuler* const ruler = BattleScenery::Current().Ruler.Get();
    if (!_view || !ruler) return;
    Transform().SetPosition(ruler->GameviewToUIPoint(_view->Body().Position()) + m_offset);
    Transform().SetRotation({});
}

Routine PlayerHealth::OnSelect() {
    Flash(m_selectParticle);
    Engine::Transform& circle = m_circle->Transform();
    for (float time = 0; time < m_selectDuration; time += Coroutine::Delta()) {
        const float scale = m_scaleCurve.Evaluate(time / m_selectDuration);
        circle.SetLocalScale({scale, scale, 1});
        co_yield Tavrin::Tessel::NextFrame;
        if (IsDying()) co_return;
    }
    circle.SetLocalScale({1, 1, 1});
}

}  // namespace GamePlay
