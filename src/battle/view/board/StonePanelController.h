#pragma once

#include <memory>
#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "battle/model/stones/StoneChangeResult.h"
#include "battle/model/stones/StoneInputLogic.h"
#include "battle/view/board/StoneButton.h"

namespace BattleModel {
class StonePanel;
}

namespace GamePlay {

// The board that the player touches. It gives his presses and drags to the present input logic, shows what that picks,
// and replays what the rules change: stones break, then the others slide, while new ones come in from the right. Until
// the last has broken, the board takes no touches.
class StonePanelController final : public BattleModel::IStonePanelController, public BattleModel::IStoneInputView {
public:
    using LogicPtr = std::shared_ptr<BattleModel::StoneInputLogic>;
    using PanelPtr = std::shared_ptr<BattleModel::StonePanel>;

    StonePanelController(int columnCount, int rowCount);

    // ---- Setting up ----
    void SetPanelView(IPanelView<StoneButton>* view) { _panelView = view; }
    void SetStoneInputLogic(LogicPtr logic) { _inputLogic = std::move(logic); }
    void SetPanel(PanelPtr panel);
    // What lies there at the beginning instead of the rules' own stones, row after row. For trying out.
    void OverwriteInitialBoard(std::vector<BattleModel::Stone> board) { _initialBoard = std::move(board); }
    // Once: makes the stones, when there are a board and its picture.
    void Init(IMaskableUIView* bottomUIGroup);
    bool IsPanelExists() const { return _stonePanel != nullptr; }
    const PanelPtr& SharedPanel() const { return _stonePanel; }
    // Once a frame, which is so long.
    void Update(float delta) { _executer.Update(delta); }

    bool IsMoving() const { return _isMoving; }
    bool IsClickable() const { return _isClickable; }
    bool IsChoosing() const { return _isChoosing; }
    bool IsPressed() const { return _isMouseDown; }
    bool IsAIAllowed() { return _inputLogic && _inputLogic->IsAIAllowed(*this); }
    bool IsFullSelected() { return _inputLogic && _inputLogic->IsFullSelected(); }
    // Row after row.
    std::vector<BattleModel::StoneType> GetBoard() const;

    // ---- Touches, by the cell of the stone that they are on ----
    void ButtonDown(int row, int column);
    void HoverEnter(int row, int column);
    void Hover(int row, int column);
    void HoverExit(int row, int column);
    void ButtonUp(int row, int column);
    // The finger has left the board.
    void OutOfPanelBoundary();
    // The press ended where no stone hears of it: outside of the window, or on a stone that is gone.
    void LosePress();

    // ---- For input logics ----
    BattleModel::StonePanel& Panel() override { return *_stonePanel; }
    BattleModel::ISkillInfo* SkillInfo() override { return _panelView ? _panelView->SkillInfo() : nullptr; }
    void HighlightPickingCandidates(int row, int column) override;
    void ClearPickingCandidates() override;
    void SetNormalSelected(int row, int column, int height, int width) override;
    void ClearSelected(int row, int column, int height, int width, bool clearState) override;
    void ClearAllSelected(bool clearState) { ClearSelected(0, 0, _rowCount, _columnCount, clearState); }
    void SetAssistantSkillSelected(int row, int column) override;
    void SelectStoneFail(int row, int column) override;
    bool IsInStonePanelCollider() override { return _isInStonePanelBoundary; }
    void TriggerStoneAudio(const char* name) override;
    void SendStoneEraseData(const BattleModel::StoneEraseData& data) override;
    void PushStoneAction(const BattleModel::StoneAction& action) override;

    // ---- Changes of mode and state ----
    // The logic before comes back at the end.
    void SwitchToAssistantSelect(LogicPtr logic);
    void EndAssistantSelect();
    void SetClickable(bool clickable);
    // Shows what each stone has become.
    void TriggerAnim();
    // All of this colour, those to come too.
    void ChangeStonesToNormalStone(BattleModel::StoneType type);
    void ChangeStonesToTombStone(BattleModel::StoneType type);

private:
    using ButtonPtr = std::shared_ptr<StoneButton>;

    void OnRecieveEraseStoneChangeResult(const BattleModel::EraseStoneChangeResult& result) override;
    void OnRecieveMoveStoneChangeResult(const BattleModel::MoveStoneChangeResult& result) override;
    void OnRecieveAppendStoneChangeResult(const BattleModel::AppendStoneChangeResult& result) override;
    void OnRecieveStoneContentChangeResult(const BattleModel::StoneContentChangeResult& result) override;

    bool IsOnBoard(int row, int column) const {
        return row >= 0 && row < _rowCount && column >= 0 && column < _columnCount;
    }
    ButtonPtr& At(int row, int column) {
        return _stoneButtonPanel[static_cast<std::size_t>(row * _columnCount + column)];
    }
    // Each stone of a rectangle that is there, with its cell.
    template <class F>
    void Each(int row, int column, int height, int width, F call);
    void CreateButton(int row, int column);
    void RefreshContents();
    std::vector<ButtonPtr> CandidatesAround(int row, int column);
    Tavrin::Tessel::Routine ShowChanges();
    void Apply(const BattleModel::StoneChangeResultSet& changes);

    const int _columnCount, _rowCount;
    bool _isChoosing = false, _isMoving = false, _isClickable = true, _isInitialized = false;
    PanelPtr _stonePanel;
    std::vector<BattleModel::Stone> _initialBoard;
    std::vector<ButtonPtr> _stoneButtonPanel;  // row after row
    std::vector<ButtonPtr> _pickingCandidates;
    Engine::Ref<IMaskableUIView> _bottomUIGroup;
    Engine::Ref<IPanelView<StoneButton>> _panelView;

    LogicPtr _inputLogic;
    std::vector<LogicPtr> _inputLogicStack;
    bool _isMouseDown = false;
    int _lastRow = -1, _lastColumn = -1;
    bool _isInStonePanelBoundary = false;

    // What the change that is being shown still has to do.
    std::shared_ptr<Dravel::GroupedCoroutine> _stoneMoveCoroutine, _stoneEraseCoroutine;
    Dravel::CoroutineExecuter _executer;
};

}  // namespace GamePlay
