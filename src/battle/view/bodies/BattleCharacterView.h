#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "async/util/GameObjectPool.h"
#include "battle/view/stage/BattlerDisplay.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/math/Color.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {
class GraphOwner;
class ParticleSystem;
class SkeletonRenderer;
}  // namespace Engine
namespace Kyrra {
class TargetablePartCollector;
}

namespace GamePlay {

enum class SkillStage : std::int32_t { NOT_PERFORMING = 0, PERFORMING = 1, AFTER_END_TIME = 2 };

// The body of one battler: what the battle decides becomes motions, colours and numbers here. A behaviour tree chooses
// its animations; this tells the tree what happens, by events and variables.
class BattleCharacterView : public Engine::Component,
                            public IBattleCharacterView,
                            public IRigStateControl,
                            public ISpawnable,
                            public Engine::IPointerDownHandler,
                            public Engine::IPointerUpHandler,
                            public Engine::IPointerEnterHandler,
                            public Engine::IPointerExitHandler,
                            public Engine::IDragHandler {
public:
    Engine::Transform& Body() const override { return Transform(); }
    KSequenceCollector* SequenceCollector() override;
    Engine::GraphOwner& TreeOwner();
    Engine::SkeletonRenderer* currentSkeleton() const;
    Engine::Box3 GetBounds() const override;
    Engine::Transform* GroundMark() override;
    Engine::Transform* GetActingTransform() const override { return GetActingTransform("skeleton"); }
    Engine::Transform* GetActingTransform(std::string_view name) const override;
    Kyrra::TargetablePartCollector* Targetable() const;

    void Initialize(std::shared_ptr<const BattleCharacterAsset> asset) override;
    void InitializeModel(std::shared_ptr<const BattleCharacterAsset> asset) override;
    const BattlerModel& getModel() override;
    const BattlerModel& GetNewModel() override;
    BattleModel::StoneType Type() override;
    BattleModel::StoneType OwnType() override;
    bool IsEmpty() override;
    bool IsEnemy() const override;
    void Reset() override;

    void IntoQuest(bool isAssist) override;
    void IntoBattle() override;
    void LeaveBattle() override;
    void IntoCutscene() override;
    void LeaveCutscene() override;
    void IntoWalk() override;
    void LeaveWalk() override;
    CharacterPhase CurrentPhase() const override { return _currentPhase; }
    void SetCurrentPhase(CharacterPhase phase) override { _currentPhase = phase; }
    CharacterPhase ReadyForPhase() const override { return _readyForPhase; }
    void SetReadyForPhase(CharacterPhase phase) { _readyForPhase = phase; }

    void SetVisible(bool visible) override;
    bool IsVisible() const override { return Object().IsActiveSelf(); }
    void SetCharacterInfoVisible(bool visible) override;
    void FaceRight() override;
    void FaceLeft() override;
    bool IsRunning() const override { return _isRunning; }
    void SetIsRunning(bool running) override { _isRunning = running; }
    void EnableGUIMode() override { SetGUIMode(true); }
    void DisableGUIMode() override { SetGUIMode(false); }
    void ResetToIdlePose() override;

    Tavrin::Tessel::Routine PerformSkillCoroutine(
        std::shared_ptr<BattleModel::SkillBattleCommandResult> result) override;
    void TriggerSkillOver() { _skillStage = SkillStage::NOT_PERFORMING; }
    bool IsPerformingSkill() const { return _skillStage != SkillStage::NOT_PERFORMING; }
    bool IsActing() const override { return IsPerformingSkill() || (_isDead && !IsDeadEnd()); }
    bool IsDead() const override { return _isDead; }
    bool IsSick() const { return _isSick; }
    bool IsAnimated() const { return _isAnimated; }
    // The fall is over, and so is the fading of who disappears.
    bool IsDeadEnd() const { return _isDeadAnimEnd && (_isFadeOutEnd || !_disappearAfterDead); }
    void SetDeadAnimEnd() { _isDeadAnimEnd = true; }
    int DeathCount() const override { return _deathCount; }
    bool DisappearAfterDead() const override { return _disappearAfterDead; }
    void SetDisappearAfterDead(bool disappears) override { _disappearAfterDead = disappears; }

    bool IsRigStateFreeze() const { return _stateStopCounter > 0; }
    void SetRigStateFreeze(bool freeze) override { _stateStopCounter += freeze ? 1 : -1; }
    void SetRigStateByString(std::string_view state) override;
    void ReleaseRigStateFromBT() override { _isAnimated = false; }

    void OnDamageUpdateView(int finalDamage, int armorChange, bool isBreakArmor) override;
    void OnHealUpdateView(int difference) override;
    void OnArmorUpdateView(int difference, bool isBreakArmor) override;
    void OnCoolDownUpdateView(int finalCD) override;
    void OnStateForceUpdateView(int currentHP, int currentArmor, int currentCD) override;
    void OnBuffUpdateView(const std::vector<BattleModel::BuffForView>& updatedBuffs) override;
    void OnDieUpdateView() override;
    void OnReviveUpdateView(int reviveBloodChanged) override;
    void OnReviveCountUpdateView(int finalValue) override;
    void UpdateStonePanelDeadOrAlive() override;
    void OnSelect() override;
    const std::vector<BattleModel::BuffForView>& BuffListForView() const override { return _buffListForView; }

    void FocusTo(int layer) override;
    void UnfocusFrom(int layer) override;
    void CleanFocus() override;

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerEnter(Engine::PointerEvent& event) override;
    void OnPointerExit(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    // Nobody waits for a body that is out of the scene.
    void OnDeactivated() override { TriggerSkillOver(); }

private:
    using Routine = Tavrin::Tessel::Routine;

    void RebuildModel();
    void InitializeBehaviourTree();
    void InitializeGameObjectView();
    void InitializeBattleComponent();
    void GenerateCharacterInfo();
    void InitializeCharacterInfo();
    void SetGUIMode(bool guiMode);

    // The name of the rig's animation; empty, and logged, when there is none.
    std::string FindIdleAnimation() const;

    // Effects, side by side on the worker.
    void BlinkIn(const Engine::Color& color);
    Routine Blink(Engine::Color color, float duration);
    Routine Shake(float offset, float duration);
    Routine FadeOut(float duration);
    Routine GoSoftly();
    Routine Die();
    void SetColor(const char* parameter, const Engine::Color& color);
    void ShowFloatingText(int hpChange, int armorChange, bool isBreakArmor);

    void SetDepth(float depth);
    void SetLayerForHighlightObjects(int layer, bool highlighted);

    // The battler.
    std::shared_ptr<const BattleCharacterAsset> _characterAsset;
    BattlerModel _characterModel;

    // What the tree asks for.
    CharacterPhase _currentPhase = CharacterPhase::NONE, _readyForPhase = CharacterPhase::NONE;
    SkillStage _skillStage = SkillStage::NOT_PERFORMING;
    bool _isDead = false, _isSick = false, _isRunning = false, _isAnimated = false, _isDeadAnimEnd = false;
    int _stateStopCounter = 0;  // requests to stand still

    bool _isAssistant = false;
    bool _isFadeOutEnd = false;
    bool _isGoing = false;  // softly, unless somebody wants to see it all the same
    bool _disappearAfterDead = true;
    int _deathCount = 0;
    Engine::Color _selectColor{0.45f, 0.45f, 0.45f, 1};
    std::string _defaultIdleName;
    std::map<int, int> _layerCounter;  // requests to be lifted, by layer
    std::vector<BattleModel::BuffForView> _buffListForView;

    // Its display; absent outside of quests.
    Engine::Ref<Engine::Transform> _characterInfo;
    Engine::Ref<IPlayerHealth> _playerHealth;
    Engine::Ref<IBuffListView> _playerBuffView;
    Engine::Ref<ITypeIdentifier> _typeIdentifier;
    Engine::Ref<IHighlight> _highlightController;
    Engine::Ref<Engine::ParticleSystem> _dieParticle, _deadParticle;  // falling, and lying there

    Dravel::CoroutineExecuter _worker{*this};
};

}  // namespace GamePlay
