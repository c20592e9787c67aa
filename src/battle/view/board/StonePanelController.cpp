/*
 * Keeps the buttons on the cells in step with the rules' board. Touches that pass the checks go to
 * the input logic, which answers through the highlighting calls or with PushStoneAction. That lets
 * the rules act at once and raises _isMoving; ShowChanges, run by the executer in Update, then
 * takes the results one set after another and turns them into breaks and slides. The view and the
 * panel must be set before Init, which makes the buttons and starts ShowChanges.
 */
#include "battle/view/board/StonePanelController.h"

#include <algorithm>

#include "battle/model/stones/StonePanel.h"
#include "engine/core/Log.h"

namespace GamePlay {

using namespace BattleModel;
using Dravel::GroupedCoroutine;
using Dravel::Predefined::LogicCoroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

// Row and column count from the selection's own corner, and a selection is taken to be at most two
// cells each way: whatever isn't 0 counts as the second. In a square, row 1 and column 0 give
// DownLeft.
ButtonPositionState PlaceIn(int height, int width, int row, int column) {
    using enum ButtonPositionState;
    if (height == 1 && width == 1) return Single;
    if (height == 1) return column == 0 ? Left : Right;
    if (width == 1) return row == 0 ? Up : Down;
    if (row == 0) return column == 0 ? UpLeft : UpRight;
    return column == 0 ? DownLeft : DownRight;
}

}  // namespace

StonePanelController::StonePanelController(int columnCount, int rowCount)
    : _columnCount(columnCount),
      _rowCount(rowCount),
      _stoneButtonPanel(static_cast<std::size_t>(columnCount * rowCount)),
      _stoneMoveCoroutine(std::make_shared<GroupedCoroutine>()),
      _stoneEraseCoroutine(std::make_shared<GroupedCoroutine>()) {}

// ---- Setting up ----------------------------------------------------------------------------------------------------

template <class F>
void StonePanelController::Each(int row, int column, int height, int width, F call) {
    // Clipped to the board: with two rows, row -1 and height 4 run over 0 and 1. Cells without a
    // button are passed over, and the copied pointer keeps the button alive during the call.
    for (int r = std::max(row, 0); r < std::min(row + height, _rowCount); ++r) {
        for (int c = std::max(column, 0); c < std::min(column + width, _columnCount); ++c) {
            if (const ButtonPtr button = At(r, c)) call(*button, r, c);
        }
    }
}

void StonePanelController::SetPanel(PanelPtr panel) {
    _stonePanel = std::move(panel);
    if (_isInitialized) RefreshContents();
}

void StonePanelController::Init(IMaskableUIView* bottomUIGroup) {
    // A call that comes too early changes nothing and may be repeated.
    if (_isInitialized || !_stonePanel || !_panelView) return;
    _isInitialized = true;
    _bottomUIGroup = bottomUIGroup;
    for (int row = 0; row < _rowCount; ++row) {
        for (int column = 0; column < _columnCount; ++column) {
            const auto cell = static_cast<std::size_t>(row * _columnCount + column);
            // Before CreateButton, which reads the stone. A shorter _initialBoard covers the first
            // cells only: four stones on two rows of six leave the other eight as the rules made
            // them.
            if (cell < _initialBoard.size()) {
                _stonePanel->SetStone(row, column, std::make_shared<Stone>(_initialBoard[cell]));
            }
            CreateButton(row, column);
        }
    }
    _executer.Run(ShowChanges());
}

void StonePanelController::CreateButton(int row, int column) {
    const ButtonPtr& button = At(row, column) = std::make_shared<StoneButton>(*this, row, column);
    _panelView->CreateButtonAt(row, column, button);
    button->TriggerAnim();
    button->SetContent(*_stonePanel->GetStone(row, column));
    button->SetColliderOn(true);
}

void StonePanelController::RefreshContents() {
    if (!_stonePanel) return;
    Each(0, 0, _rowCount, _columnCount,
         [&](StoneButton& button, int row, int column) { button.SetContent(*_stonePanel->GetStone(row, column)); });
}

std::vector<StoneType> StonePanelController::GetBoard() const {
    return _stonePanel ? _stonePanel->GetStoneList() : std::vector<StoneType>();
}

// ---- Touches -------------------------------------------------------------------------------------------------------

void StonePanelController::ButtonDown(int row, int column) {
    // A press starts only with a logic present, and the later handlers use it unchecked while
    // _isMouseDown holds, so the logic mustn't be replaced by none during a press.
    if (!_isClickable || _isMoving || !_inputLogic) return;
    _isMouseDown = _isInStonePanelBoundary = true;
    _lastRow = row;
    _lastColumn = column;
    _inputLogic->OnButtonDown(*this, row, column);
}

void StonePanelController::HoverEnter(int row, int column) {
    if (_isMouseDown && _isClickable && !_isMoving) _inputLogic->OnDragIn(*this, row, column);
}

void StonePanelController::Hover(int row, int column) {
    // The stone below the finger calls this each frame, so the logic hears only of a new cell.
    // _isMoving needn't be asked: PushStoneAction ends the press before raising it, and no press
    // begins while it is up.
    if (!_isClickable || !_isMouseDown || (row == _lastRow && column == _lastColumn)) return;
    _lastRow = row;
    _lastColumn = column;
    _inputLogic->OnDrag(*this, row, column);
}

void StonePanelController::HoverExit(int row, int column) {
    if (_isMouseDown && _isClickable && !_isMoving) _inputLogic->OnDragOut(*this, row, column);
}

void StonePanelController::ButtonUp(int row, int column) {
    const bool isHeard = _isMouseDown && _isClickable && !_isMoving;
    // Cleared before the logic hears of the release: if that pushes an action, LosePress finds no
    // press and doesn't report the same release again.
    _isMouseDown = false;
    if (isHeard) _inputLogic->OnButtonUp(*this, row, column);
}

void StonePanelController::OutOfPanelBoundary() {
    if (!_isMouseDown || !_isChoosing) return;
    _isInStonePanelBoundary = false;
    _inputLogic->ClearSelected(*this);
    if (ISkillInfo* info = SkillInfo()) info->EndShowSKillInfo();
}

void StonePanelController::LosePress() {
    if (!_isMouseDown) return;
    // First, as it does nothing once the press is over. It also returns early if nothing was
    // chosen, so the flag is lowered again below, and the logic gets its release with
    // IsInStonePanelCollider() false.
    OutOfPanelBoundary();
    _isInStonePanelBoundary = false;
    ButtonUp(_lastRow, _lastColumn);
}

// ---- For input logics ----------------------------------------------------------------------------------------------

std::vector<StonePanelController::ButtonPtr> StonePanelController::CandidatesAround(int row, int column) {
    const StoneType color = _stonePanel->GetStoneType(row, column);
    // Fits a board of two rows: 0 and 1 are each other's neighbour.
    const int otherRow = 1 - row;
    std::vector<ButtonPtr> candidates{At(row, column)};
    const auto addIfAlike = [&](int r, int c) {
        const bool isAlike = IsOnBoard(r, c) && _stonePanel->GetStoneType(r, c) == color;
        if (isAlike) candidates.push_back(At(r, c));
        return isAlike;
    };
    const bool isPair = addIfAlike(otherRow, column);
    // A diagonal one can only be part of a square.
    for (const int side : {column - 1, column + 1}) {
        // From a gold stone at row 0, column 2, a gold one at row 1, column 3 counts only if both
        // cells between them, row 0, column 3 and row 1, column 2, are gold as well. At most six
        // come together: three columns of two.
        if (addIfAlike(row, side) && isPair) addIfAlike(otherRow, side);
    }
    std::erase(candidates, nullptr);
    return candidates;
}

void StonePanelController::HighlightPickingCandidates(int row, int column) {
    // So this must come before SetNormalSelected, which sets _isChoosing, and
    // ClearPickingCandidates before a ClearSelected that lowers it.
    if (_isChoosing) return;
    for (const ButtonPtr& button : _pickingCandidates) button->RetireFromCandidate();
    if (_bottomUIGroup) _bottomUIGroup->ShowMaskImmediately(PanelMaskType::StonePanel);
    _pickingCandidates = CandidatesAround(row, column);
    for (const ButtonPtr& button : _pickingCandidates) button->ElectedAsCandidate();
}

void StonePanelController::ClearPickingCandidates() {
    if (!_isChoosing) return;
    if (_bottomUIGroup) _bottomUIGroup->HideMaskImmediately(PanelMaskType::StonePanel);
    for (const ButtonPtr& button : std::exchange(_pickingCandidates, {})) {
        button->RetireFromCandidate();
        button->TriggerAnim();
    }
}

void StonePanelController::SetNormalSelected(int row, int column, int height, int width) {
    _isChoosing = _isInStonePanelBoundary = true;
    const auto isInside = [&](int r, int c) {
        return r >= row && r < row + height && c >= column && c < column + width;
    };
    // With a square whose corner is at row 0, column 3, the cell at row 1, column 4 gets
    // DownRight. The pictures follow in one go below, once each button has its state.
    Each(0, 0, _rowCount, _columnCount, [&](StoneButton& button, int r, int c) {
        if (!isInside(r, c)) return button.Unhighlight();
        button.Highlight();
        button.SetPositionState(PlaceIn(height, width, r - row, c - column));
    });
    TriggerAnim();
}

void StonePanelController::ClearSelected(int row, int column, int height, int width, bool clearState) {
    if (clearState) _isChoosing = false;
    Each(row, column, height, width, [](StoneButton& button, int, int) {
        button.Unhighlight();
        button.TriggerAnim();
    });
}

void StonePanelController::SetAssistantSkillSelected(int row, int column) {
    _isChoosing = _isInStonePanelBoundary = true;
    Each(row, column, 1, 1, [](StoneButton& button, int, int) {
        button.Highlight();
        button.TriggerAnim();
    });
}

void StonePanelController::SelectStoneFail(int row, int column) {
    TriggerStoneAudio("stone_error");
    if (IsOnBoard(row, column) && At(row, column)) _executer.Run(StoneButton::ShakeProcess(At(row, column)));
}

void StonePanelController::TriggerStoneAudio(const char* name) {
    if (_panelView) _panelView->TriggerStoneAudio(name);
}

void StonePanelController::SendStoneEraseData(const StoneEraseData& data) {
    if (_panelView) _panelView->TriggerStoneAction(data);
}

void StonePanelController::PushStoneAction(const StoneAction& action) {
    if (!_stonePanel) return;
    LosePress();  // from now on it wouldn't be heard
    _stonePanel->ExecuteStoneAction(action);
    // Without pictures nobody shows it.
    if (_stonePanel->IsChanged() && _isInitialized) _isMoving = true;
}

// ---- Changes of mode and state -------------------------------------------------------------------------------------

void StonePanelController::SwitchToAssistantSelect(LogicPtr logic) {
    if (_panelView) _panelView->SetSelectingMask(true);
    _inputLogicStack.push_back(std::exchange(_inputLogic, std::move(logic)));
}

void StonePanelController::EndAssistantSelect() {
    if (_panelView) _panelView->SetSelectingMask(false);
    // After switching from A to B to C the stack holds A and B: the first end brings back B, the
    // second A, and one more keeps A.
    if (_inputLogicStack.empty()) return;
    _inputLogic = std::move(_inputLogicStack.back());
    _inputLogicStack.pop_back();
}

void StonePanelController::SetClickable(bool clickable) {
    // Before the flag falls, as ButtonUp tells the logic nothing once the board isn't clickable.
    if (!clickable) LosePress();
    _isClickable = clickable;
    TriggerAnim();
}

void StonePanelController::TriggerAnim() {
    Each(0, 0, _rowCount, _columnCount, [](StoneButton& button, int, int) { button.TriggerAnim(); });
}

void StonePanelController::ChangeStonesToNormalStone(StoneType type) {
    if (!_stonePanel) return;
    _stonePanel->SetCurrentAndFutureStonesOfStoneTypeToNormal(type);
    TriggerAnim();
    _stonePanel->PushResultSet();
}

void StonePanelController::ChangeStonesToTombStone(StoneType type) {
    if (!_stonePanel) return;
    _stonePanel->SetCurrentAndFutureStonesOfStoneTypeToTomb(type);
    TriggerAnim();
    _stonePanel->PushResultSet();
}

// ---- Showing what has changed --------------------------------------------------------------------------------------

Routine StonePanelController::ShowChanges() {
    for (;; co_yield NextFrame) {
        while (_stonePanel && _stonePanel->IsChanged()) {
            Apply(_stonePanel->NextChangeResult());
            // Holds the loop until the stones of this set have broken. The same group serves the
            // next set.
            co_yield _stoneEraseCoroutine;
            // Slides aren't waited for. Their group goes to the executer and a new one takes its
            // place, so that the next set's slides don't join a group that is already running.
            if (!_stoneMoveCoroutine->Finished()) {
                _executer.Run(std::exchange(_stoneMoveCoroutine, std::make_shared<GroupedCoroutine>()));
            }
        }
        _isMoving = false;
    }
}

// Whatever can't be shown: the board goes on, with the stones that the rules know.
void StonePanelController::Apply(const StoneChangeResultSet& changes) {
    LosePress();  // the stones below the finger may be others now
    try {
        // A failure drops the rest of this set, but breaks and slides already added still run.
        for (const auto& change : changes.Items) change->ApplyTo(*this);
    } catch (const std::exception&) {
        Engine::Log::CurrentException("the board can't show a change");
        RefreshContents();
    }
}

void StonePanelController::OnRecieveEraseStoneChangeResult(const EraseStoneChangeResult& result) {
    const ButtonPtr button = At(result.Row, result.Column);
    if (!button) return;
    // Highlighted first, because Break takes only a chosen stone. The cell keeps the broken button
    // until a move or an append writes over it.
    button->Highlight();
    button->Break();
    button->TriggerAnim();
    _stoneEraseCoroutine->AddToGroup(std::make_shared<LogicCoroutine>(StoneButton::DestroyProcess(button)));
}

void StonePanelController::OnRecieveMoveStoneChangeResult(const MoveStoneChangeResult& result) {
    const int column = result.Column + result.ColumnShift;
    const ButtonPtr button = At(result.Row, result.Column);
    if (!button || !IsOnBoard(result.Row, column)) return;
    // The old cell isn't emptied, so the order of the results counts: with shifts of -1 the move
    // from column 3 has to come before that from 4, which would otherwise put its button into 3
    // and have it moved on to 2.
    At(result.Row, column) = button;
    // The button answers for its new cell at once, though its picture has yet to slide there.
    button->SetIndex(result.Row, column);
    button->SetColliderOn(true);
    button->SetTargetPosition(_panelView->GetStonePosition(result.Row, column));
    _stoneMoveCoroutine->AddToGroup(std::make_shared<LogicCoroutine>(StoneButton::MoveProcess(button)));
}

void StonePanelController::OnRecieveAppendStoneChangeResult(const AppendStoneChangeResult& result) {
    const auto button = std::make_shared<StoneButton>(*this, result.Row, result.Column);
    // Starts right of the board: with six columns, OutsideColumn 1 gives column 6, the first one
    // past the last, 5.
    _panelView->CreateButtonAt(result.Row, _columnCount - 1 + result.OutsideColumn, button);
    button->SetColliderOn(true);
    At(result.Row, result.Column) = button;
    button->SetContent(*result.Stone);
    button->SetTargetPosition(_panelView->GetStonePosition(result.Row, result.Column));
    _stoneMoveCoroutine->AddToGroup(std::make_shared<LogicCoroutine>(StoneButton::MoveProcess(button)));
}

void StonePanelController::OnRecieveStoneContentChangeResult(const StoneContentChangeResult& result) {
    const ButtonPtr button = At(result.Row, result.Column);
    if (!button) return;
    button->Unhighlight();
    // The content comes from the rules' present stone, not from the result. Nothing is added to
    // the groups, so this change holds nothing up.
    button->SetContent(*_stonePanel->GetStone(result.Row, result.Column));
    button->TriggerAnim();
}

}  // namespace GamePlay
