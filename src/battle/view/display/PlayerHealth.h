#pragma once

#include <vector>

#include "battle/view/stage/BattlerDisplay.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace Engine {
class Label;
class ParticleSystem;
}  // namespace Engine

namespace GamePlay {

// The bars of a battler. Each is an object with a track, and hidden while there is nothing in it.
class PlayerHealthBar : public Engine::Component {
public:
    void UpdateHealthRatio(float ratio) { Fill(_healthBar, ratio); }
    void UpdateArmorRatio(float ratio) { Fill(_armorBar, ratio); }
    void UpdateReviveRatio(float ratio) { Fill(_reviveBar, ratio); }

    void Fields(Engine::FieldVisitor& v) override;

private:
    void Fill(const Engine::Ref<Engine::SceneObject>& bar, float ratio) const;

    Engine::Ref<Engine::SceneObject> _healthBar, _armorBar, _reviveBar, _armorTrack;
    float _margin = 0;  // between a track and what fills it
};

// Health and armour run to their new values one after the other; the way back of a fallen friend fills beside them. A
// circle counts the turns until an enemy acts, or the stones that a friend still needs.
class PlayerHealth final : public Engine::Component, public IPlayerHealth {
public:
    void Init(IBattleCharacterView& view, int maxBlood, int maxArmor, int currentBlood, int armor) override;
    void SetStoneType(BattleModel::StoneType) override {}
    void InitDeathState(bool isDeath, int reviveNeed, int currentCount) override;
    void SetDeathState(bool isDeath) override;
    void UpdateHP(int difference) override { _blood.pending.push_back(difference); }
    // What there is becomes another share of the bar.
    void UpdateMaxHP(int targetHP);
    void UpdateArmor(int difference) override { _armor.pending.push_back(difference); }
    void UpdateReviveCount(int count) override;
    void UpdateCoolDown(int cd) override;
    int FinalHP() const override { return _blood.Final(); }
    int FinalArmor() const override { return _armor.Final(); }
    int CurrentHP() const { return static_cast<int>(_blood.shown); }
    int CurrentArmor() const { return static_cast<int>(_armor.shown); }
    Tavrin::Tessel::Routine OnSelect() override;
    void SetVisible(bool visible) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;
    void OnLateUpdate() override { Follow(); }

private:
    // A value that eases to its target. What comes while it does begins a new way from where it is.
    struct Value {
        int max = 0, model = 0;
        float shown = 0;
        std::vector<int> pending;
        bool isRunning = false;
        float share = 0, from = 0, delta = 0, duration = 1;

        void Set(int current, int maximum);
        float Ratio() const { return max < 1 ? 0 : shown / static_cast<float>(max); }
        int Final() const;
        void Start();
        void Step(float seconds);
    };

    // Unless the display is hidden.
    void Flash(const Engine::Ref<Engine::ParticleSystem>& particles) const;
    void StepRevive(float seconds);
    void ShowRevive() { m_healthBar->UpdateReviveRatio(1 - _currentRevive / static_cast<float>(_reviveNeed)); }
    // On the ground, where a friend has fallen.
    void ShowDeathRing() const;
    void Follow();

    // Authored.
    Engine::Vector3 m_offset;
    Engine::Ref<PlayerHealthBar> m_healthBar;
    Engine::Ref<Engine::Label> m_circleContent;
    Engine::Ref<Engine::SceneObject> m_circle, m_cd1TipFX, m_deathRing;
    Engine::Ref<Engine::ParticleSystem> m_cdFlashFX, m_selectParticle;  // may be none
    Engine::Curve m_scaleCurve;
    float m_selectDuration = 0.2f;

    Engine::Ref<IBattleCharacterView> _view;
    bool _isEnemy = false, _isDead = false;
    Value _blood, _armor;
    int _reviveNeed = 1;
    float _currentRevive = 0;
    std::vector<int> _reviveQueue;
    bool _isReviveChanging = false;
    float _reviveShare = 0, _fromRevive = 0;
    int _nextRevive = 0;
};

}  // namespace GamePlay
