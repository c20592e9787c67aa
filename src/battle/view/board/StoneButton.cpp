/*
 * Holds the chosen and broken state of one stone and derives its picture from that and from the
 * panel controller. State changes don't reach the view until TriggerAnim runs, and the view may be
 * absent throughout.
 */
#include "battle/view/board/StoneButton.h"

#include "battle/view/board/StonePanelController.h"

namespace GamePlay {

using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

void StoneButton::Unhighlight() {
    _isChosen = false;
    SetPositionState(ButtonPositionState::Single);
}

void StoneButton::SetPositionState(ButtonPositionState state) {
    if (_buttonView) _buttonView->SetPositionState(state);
}
void StoneButton::SetContent(const BattleModel::Stone& stone) {
    if (_buttonView) _buttonView->SetContent(stone);
}
void StoneButton::SetColliderOn(bool on) {
    if (_buttonView) _buttonView->SetColliderOn(on);
}

// Only a chosen stone breaks, so calling this for the others changes nothing.
void StoneButton::Break() {
    if (!_isChosen) return;
    _isBroken = true;
    _isChosen = false;
}

bool StoneButton::CanClick() const {
    return !_stonePanelController.IsMoving() && _stonePanelController.IsClickable() && !_isBroken;
}

// The order decides: broken wins over everything, and a chosen stone looks Normal while the panel
// moves.
ButtonState StoneButton::ShownState() const {
    if (_isBroken) return ButtonState::Broken;
    if (!_stonePanelController.IsChoosing() || !CanClick()) return ButtonState::Normal;
    if (_isChosen) return ButtonState::Picked;
    return _isPickingCandidate ? ButtonState::CanBePicked : ButtonState::Normal;
}

void StoneButton::TriggerAnim() {
    if (_buttonView) _buttonView->SetButtonState(ShownState());
}

Routine StoneButton::MoveProcess(std::shared_ptr<StoneButton> self) { co_yield self->_movement.Move(); }

// Taking the shared pointer by value keeps the button alive while the routine waits. It waits for
// the view to reach Broken, so TriggerAnim must follow Break.
Routine StoneButton::DestroyProcess(std::shared_ptr<StoneButton> self) {
    if (!self->_isBroken) co_return;
    while (self->_buttonView && self->_buttonView->CurrentState() != ButtonState::Broken) co_yield NextFrame;
    if (self->_buttonView) co_yield self->_buttonView->DestroyButton();
}

Routine StoneButton::ShakeProcess(std::shared_ptr<StoneButton> self) {
    if (self->_buttonView) co_yield self->_buttonView->ShakeCoroutine();
}

}  // namespace GamePlay
