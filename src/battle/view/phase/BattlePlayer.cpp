#include "battle/view/phase/BattlePlayer.h"

#include <algorithm>

#include "battle/model/core/BattleCharacter.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/stage/BattleData.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/core/Error.h"

namespace GamePlay {

using namespace BattleModel;

// ---- Targets -------------------------------------------------------------------------------------------------------

void BattlePlayer::SetAssignedTarget(IBattleCharacterView& target) {
    if (_allowedAssignTargets && std::ranges::find(*_allowedAssignTargets, &target) == _allowedAssignTargets->end()) {
        return;
    }
    const auto model = target.getModel();
    if (!model) return;
    PlayerBattleCommander& player = _battle.Model().PlayerCommander();
    if (target.IsEnemy()) {
        player.IssueAssignEnemyCharacterCommand(model);
    } else {
        player.IssueAssignFriendCharacterCommand(model);
    }
    target.OnSelect();
    OnAssignedTargetChanged();
}

// ---- The board -----------------------------------------------------------------------------------------------------

bool BattlePlayer::IsAsked() const {
    const BattleManager& model = _battle.Model();
    return model.State() == BattleManager::BattleState::TurnExecuting &&
           model.CurrentTurn() == BattleTurn::FriendTurn && !model.PlayerCommander().IsCommandingFinished();
}

void BattlePlayer::IssueErase() {
    if (_battle.Model().IsPlayerAllDead() || _battle.Model().IsBattleFinished()) _erases.clear();
    if (_erases.empty() || !IsAsked()) return;
    const StoneEraseData erase = _erases.front();
    _erases.pop_front();
    RecordErase(erase);
    _battle.Model().PlayerCommander().IssueStoneConsumeCommand(erase);
}

void BattlePlayer::AIDecideFriendAction() {
    if (!_erases.empty() || !IsAsked()) return;
    _battle.Model().PlayerCommander().IssueRandomStoneConsumeCommandByController(
        _battle.Ui().Board().Controller(), [this](const StoneEraseData& erase) { RecordErase(erase); });
}

void BattlePlayer::RecordErase(const StoneEraseData& data) {
    OnErase(data);
    _battle.Level().PlayerBattleData()->BattleRecord.RecordEraseStoneAction(data);
    _battle.ShowTurn();
}

// ---- Assistants ----------------------------------------------------------------------------------------------------

void BattlePlayer::PlaySound(const char* name) {
    if (auto* audio = _battle.Level().Scenery().MainAudioPresenter()) audio->PlayGameAudio(name);
}

bool BattlePlayer::IsCurrentSelectedStoneActionValid() { return _pick && !_pick->IsEmpty() && _pick->IsFullSelected(); }

bool BattlePlayer::IsAssistantSkillCurrentNeedStoneSelection(int index) {
    const bool isPicked = _pickingAssistant == index && IsCurrentSelectedStoneActionValid();
    return _battle.Model().IsNeedStoneSelection(index) && !isPicked;
}

void BattlePlayer::CastAssistantSkill(int index) {
    if (!_battle.Model().CanAssistantCast(index) || IsAssistantSkillCurrentNeedStoneSelection(index)) return;
    OnCastAssistantSkill();
    PlaySound("assistant_launch");
    _battle.Model().PlayerCommander().IssueCastAssistantSkillCommand(
        index, _pickingAssistant == index && _pick ? _pick : std::make_shared<AssistantStoneAction>());
    _battle.Level().PlayerBattleData()->BattleRecord.RecordAssistantAction(index);
}

void BattlePlayer::StartAssistantStonSelection(int index) {
    BattleManager& model = _battle.Model();
    if (!model.CanAssistantCast(index)) return;
    if (!model.IsNeedStoneSelection(index)) {
        throw Engine::Exception("Try to start assistant stone selection with other type assistant skill.");
    }
    OnCastAssistantSkill();
    PlaySound("assistant_start");
    _pick = model.GetStoneSelectionClone(index);
    _pickingAssistant = index;
    _battle.Ui().SwitchToAssistantSelect(_pick, index);
}

void BattlePlayer::EndAssistantStoneSelection() {
    _pick = nullptr;
    _pickingAssistant = -1;
}

}  // namespace GamePlay
