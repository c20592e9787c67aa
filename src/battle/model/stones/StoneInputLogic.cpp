#include "battle/model/stones/StoneInputLogic.h"

#include <algorithm>
#include <cstdlib>

#include "battle/model/stones/StonePanel.h"

namespace BattleModel {

// ---- EraseToUseStoneInputLogic -------------------------------------------------------------------------------------

void EraseToUseStoneInputLogic::OnButtonDown(IStoneInputView& view, int row, int column) {
    _firstR = row;
    _firstC = column;
    OnDragIn(view, row, column);
}

void EraseToUseStoneInputLogic::ResetCurrentErase(int row, int column) {
    _firstR = row;
    _firstC = column;
    _currentValidErase = {row, column, 1, 1};
}

void EraseToUseStoneInputLogic::OnDragIn(IStoneInputView& view, int row, int column) {
    if (IsStoneValid(view, row, column) && TrySetNewErase(view, row, column)) SelectCurrentValidErase(view);
}

bool EraseToUseStoneInputLogic::TrySetNewErase(IStoneInputView& view, int row, int column) {
    const GroupEraseStoneAction erase(std::min(_firstR, row), std::min(_firstC, column), std::abs(_firstR - row) + 1,
                                      std::abs(_firstC - column) + 1);
    if (!erase.IsValid(view.Panel())) return false;
    if (erase.eraseCount() > _currentValidErase.eraseCount()) {
        view.TriggerStoneAudio(erase.eraseCount() > 1 ? "stone_combine" : "stone_push");
    }
    _currentValidErase = erase;
    return true;
}

void EraseToUseStoneInputLogic::SelectCurrentValidErase(IStoneInputView& view) {
    const GroupEraseStoneAction& erase = _currentValidErase;
    view.HighlightPickingCandidates(erase.row, erase.column);
    SelectStone(view, erase.row, erase.column, erase.height, erase.width);
    if (ISkillInfo* info = view.SkillInfo()) {
        info->ShowSkillInfo(view.Panel().GetStoneType(_firstR, _firstC), SelectedCount(view));
    }
}

void EraseToUseStoneInputLogic::OnButtonUp(IStoneInputView& view, int, int) {
    if (!view.IsInStonePanelCollider() || SelectedCount(view) == 0) return;
    // A skill may have changed the stones since they were picked.
    if (!_currentValidErase.IsValid(view.Panel()) || !IsEraseValid(view, _currentValidErase)) {
        ClearSelected(view);
        return;
    }
    if (ISkillInfo* info = view.SkillInfo()) info->EndShowSKillInfo();
    view.SendStoneEraseData({view.Panel().GetStoneType(_firstR, _firstC), SelectedCount(view)});
    view.PushStoneAction(_currentValidErase);
    view.TriggerStoneAudio("stone_launch");
    ++_turnCount;
    Deselect(view);
    OnValidErase();
}

void EraseToUseStoneInputLogic::ClearSelected(IStoneInputView& view) {
    view.TriggerStoneAudio("stone_cancel");
    Deselect(view);
    if (ISkillInfo* info = view.SkillInfo()) info->EndShowSKillInfo();
}

void EraseToUseStoneInputLogic::Deselect(IStoneInputView& view) {
    GroupEraseStoneAction& erase = _currentValidErase;
    view.ClearPickingCandidates();
    UnselectStone(view, erase.row, erase.column, erase.height, erase.width, true);
    erase.width = erase.height = 0;
}

// ---- LimitedEraseToUseStoneInputLogic ------------------------------------------------------------------------------

const LimiterPerTurn* LimitedEraseToUseStoneInputLogic::Current() const {
    const auto turn = static_cast<std::size_t>(TurnCount());
    return turn < Limiters.size() ? &Limiters[turn] : nullptr;
}

bool LimitedEraseToUseStoneInputLogic::IsAIAllowed(IStoneInputView&) {
    const LimiterPerTurn* limiter = Current();
    return !limiter || limiter->AllowedAI;
}

bool LimitedEraseToUseStoneInputLogic::IsStoneValid(IStoneInputView& view, int row, int column) {
    const LimiterPerTurn* limiter = Current();
    return !limiter ||
           (row >= limiter->Top && row <= limiter->Bottom && column >= limiter->Left && column <= limiter->Right &&
            (static_cast<int>(view.Panel().GetStoneType(row, column)) & static_cast<int>(limiter->ColorConstraint)) !=
                0);
}

bool LimitedEraseToUseStoneInputLogic::IsEraseValid(IStoneInputView&, const GroupEraseStoneAction& action) {
    const LimiterPerTurn* limiter = Current();
    return !limiter || (action.eraseCount() >= limiter->MinCount && action.eraseCount() <= limiter->MaxCount);
}

}  // namespace BattleModel
