/*
 * Lets the player choose stones in two stages: pressing or dragging in only marks a stone in the
 * view and remembers its position, while releasing records it in the shared action or takes it
 * back. Leaving a stone unmarks it unless it is recorded.
 */
#include "battle/view/board/AssistantNeedPlayerSelectStoneInputLogic.h"

#include "battle/model/stones/StonePanel.h"

namespace GamePlay {

using Logic = AssistantNeedPlayerSelectStoneInputLogic;

Logic::AssistantNeedPlayerSelectStoneInputLogic(std::shared_ptr<BattleModel::AssistantStoneAction> pick)
    : _action(std::move(pick)) {
    // Starts from no picks, whatever the shared action held before.
    _action->Clear();
}

bool Logic::IsFit(View& view, int row, int column) const {
    return _action->IsFit(view.Panel().GetStoneType(row, column));
}
bool Logic::IsWanted(View& view, int row, int column) const {
    return !_action->IsFullSelected() && IsFit(view, row, column);
}

void Logic::OnButtonDown(View& view, int row, int column) {
    _lastR = row;
    _lastC = column;
    if (IsWanted(view, row, column)) {
        // A fitting stone beyond the full count gets no failure signal; only an unfit one does.
        view.SetAssistantSkillSelected(row, column);
    } else if (!IsFit(view, row, column)) {
        view.SelectStoneFail(row, column);
    }
}

void Logic::OnDragIn(View& view, int row, int column) {
    _lastR = row;
    _lastC = column;
    if (IsWanted(view, row, column)) view.SetAssistantSkillSelected(row, column);
}

void Logic::OnDragOut(View& view, int, int) {
    if (!IsLastRecorded()) UnselectStone(view, _lastR, _lastC, false);
}

void Logic::OnButtonUp(View& view, int, int) {
    if (!view.IsInStonePanelCollider()) {
        // Releasing outside the panel changes no record.
        if (!IsLastRecorded()) UnselectStone(view, _lastR, _lastC, false);
    } else if (IsLastRecorded()) {
        // Tested before IsWanted, which doesn't know whether a stone is already recorded.
        UnselectStone(view, _lastR, _lastC, false);
        _action->RemoveRecord(_lastR, _lastC);
        view.TriggerStoneAudio("stone_cancel");
    } else if (IsWanted(view, _lastR, _lastC)) {
        _action->Record(_lastR, _lastC);
        view.TriggerStoneAudio("stone_select");
    } else {
        UnselectStone(view, _lastR, _lastC, false);
    }
}

}  // namespace GamePlay
