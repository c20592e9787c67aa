#pragma once

#include "battle/view/board/ButtonMovement.h"

namespace GamePlay {

class StonePanelController;

// The stone that stands at a cell, as the player can touch it.
class StoneButton {
public:
    static constexpr float Speed = 21;  // of sliding, in units of the board a second

    StoneButton(StonePanelController& controller, int row, int column)
        : _stonePanelController(controller), _row(row), _column(column) {}

    int Row() const { return _row; }
    int Column() const { return _column; }
    void SetIndex(int row, int column) {
        _row = row;
        _column = column;
    }
    void SetTargetPosition(const Engine::Vector3& position) { _movement.SetTargetPosition(position); }
    GamePlay::StonePanelController& StonePanelController() const { return _stonePanelController; }
    void SetButtonView(IButtonView* view) { _buttonView = view; }
    void SetButtonMovement(IButtonMovement* movement) { _movement.SetButtonMovement(movement); }

    void Highlight() { _isChosen = true; }
    void Unhighlight();
    void ElectedAsCandidate() { _isPickingCandidate = true; }
    void RetireFromCandidate() { _isPickingCandidate = false; }
    void SetPositionState(ButtonPositionState state);
    void SetContent(const BattleModel::Stone& stone);
    void SetColliderOn(bool on);

    bool IsReadyForBreak() const { return _isChosen && _buttonView && _buttonView->IsPicked(); }
    // Only a chosen one.
    void Break();
    // Shows what it has become.
    void TriggerAnim();

    // For the board's executer. The button lives in their frames, too.
    static Tavrin::Tessel::Routine MoveProcess(std::shared_ptr<StoneButton> self);
    static Tavrin::Tessel::Routine DestroyProcess(std::shared_ptr<StoneButton> self);
    static Tavrin::Tessel::Routine ShakeProcess(std::shared_ptr<StoneButton> self);

private:
    bool CanClick() const;
    ButtonState ShownState() const;

    GamePlay::StonePanelController& _stonePanelController;
    int _row, _column;
    bool _isChosen = false, _isBroken = false, _isPickingCandidate = false;
    ButtonMovement _movement{Speed};
    Engine::Ref<IButtonView> _buttonView;
};

}  // namespace GamePlay
