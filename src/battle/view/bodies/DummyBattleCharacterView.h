#pragma once

#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/scene/Component.h"
#include "sequencer/targets/TargetableParts.h"

namespace GamePlay {

// An empty place in a team or a line of enemies. It can cast: a colour without a hero still has its skills.
class DummyBattleCharacterView : public Engine::Component,
                                 public IBattleCharacterView,
                                 public Kyrra::ITargetablePartCollector {
public:
    Engine::Transform& Body() const override { return Transform(); }
    KSequenceCollector* SequenceCollector() override;
    Engine::Box3 GetBounds() const override;
    Engine::Transform* GetActingTransform() const override { return &Transform(); }
    Engine::Transform* GetActingTransform(std::string_view) const override { return &Transform(); }

    // It has no parts: what is aimed at one meets the place.
    Engine::Transform* GetTargetedPart(std::string_view) override { return &Transform(); }
    std::vector<std::string> GetTargetablePartList() override { return {}; }

    void Initialize(std::shared_ptr<const BattleCharacterAsset> asset) override { InitializeModel(std::move(asset)); }
    void InitializeModel(std::shared_ptr<const BattleCharacterAsset> asset) override;
    const BattlerModel& getModel() override;
    const BattlerModel& GetNewModel() override;
    BattleModel::StoneType Type() override;
    bool IsEmpty() override { return true; }
    bool IsEnemy() const override { return false; }

    void IntoQuest(bool) override { SetVisible(true); }
    void IntoBattle() override;
    void LeaveBattle() override { SetPhases(CharacterPhase::NONE); }
    void IntoWalk() override { SetPhases(CharacterPhase::WALK); }
    void LeaveWalk() override { SetPhases(CharacterPhase::NONE); }
    CharacterPhase CurrentPhase() const override { return _currentPhase; }
    void SetCurrentPhase(CharacterPhase phase) override { _currentPhase = phase; }
    CharacterPhase ReadyForPhase() const override { return _readyForPhase; }

    void SetVisible(bool visible) override { Object().SetActive(visible); }
    bool IsVisible() const override { return false; }
    void FocusTo(int) override {}
    void UnfocusFrom(int) override {}

    Tavrin::Tessel::Routine PerformSkillCoroutine(
        std::shared_ptr<BattleModel::SkillBattleCommandResult> result) override;

private:
    void SetPhases(CharacterPhase phase) { _currentPhase = _readyForPhase = phase; }

    std::shared_ptr<const BattleCharacterAsset> _characterAsset;
    BattlerModel _characterModel;
    CharacterPhase _currentPhase = CharacterPhase::NONE, _readyForPhase = CharacterPhase::NONE;
};

// A body for an authored battler, named like it, in an empty place or with a view of its own; below the parent, at its
// origin.
IBattleCharacterView& CreateBattler(const std::shared_ptr<const BattleCharacterAsset>& asset,
                                    Engine::SceneObject* parent);

}  // namespace GamePlay
