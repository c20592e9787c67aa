#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "battle/model/stones/StoneAction.h"
#include "battle/view/stage/IBattle.h"
#include "engine/core/Signal.h"

namespace GamePlay {

class BattleManagerView;

// What the player decides in a battle, on its way to the rules.
class BattlePlayer final : public IBattlePlayer {
public:
    using Views = std::vector<IBattleCharacterView*>;

    // The battle outlives it.
    explicit BattlePlayer(BattleManagerView& battle) : _battle(battle) {}

    // For lessons.
    Engine::Signal<> OnAssignedTargetChanged, OnClickingTarget, OnTouchedAnywhere, OnCastAssistantSkill;
    Engine::Signal<const BattleModel::StoneEraseData&> OnErase;

    void SetAssignedTarget(IBattleCharacterView& target) override;
    // Only these may be assigned; nobody with an empty list; none: all.
    void SetAllowedAssignTargets(std::optional<Views> targets) { _allowedAssignTargets = std::move(targets); }
    void ClickingOnTarget() override { OnClickingTarget(); }

    // An erase that comes while the enemies are still deciding belongs to the player's next turn.
    void EnqueueFriendAction(const BattleModel::StoneEraseData& action) override { _erases.push_back(action); }
    void AIDecideFriendAction() override;
    // Gives the rules his next erase, if they ask for one.
    void IssueErase();

    bool IsAssistantSkillCurrentNeedStoneSelection(int index) override;
    bool IsCurrentSelectedStoneActionValid() override;
    void CastAssistantSkill(int index) override;
    void StartAssistantStonSelection(int index) override;
    // A cast that is under way keeps the stones that were picked for it.
    void EndAssistantStoneSelection() override;

private:
    bool IsAsked() const;
    void RecordErase(const BattleModel::StoneEraseData& data);
    void PlaySound(const char* name);

    BattleManagerView& _battle;
    std::optional<Views> _allowedAssignTargets;
    std::deque<BattleModel::StoneEraseData> _erases;  // for his next turns

    // What is picked for an assistant's skill, and for whose: only he can cast with it.
    std::shared_ptr<BattleModel::AssistantStoneAction> _pick;
    int _pickingAssistant = -1;
};

}  // namespace GamePlay
