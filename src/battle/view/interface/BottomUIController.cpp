#include "battle/view/interface/BottomUIController.h"

#include "battle/view/board/AssistantNeedPlayerSelectStoneInputLogic.h"
#include "battle/view/board/StonePanelView.h"
#include "battle/view/interface/AssistantButtonView.h"
#include "battle/view/interface/BottomUIGroup.h"
#include "battle/view/stage/IBattle.h"

namespace GamePlay {

StonePanelController& BottomUIController::Stones() const { return _bottomUIView.StonePanel().Controller(); }

// ---- Touchable or not ----------------------------------------------------------------------------------------------

void BottomUIController::SetClickable(bool clickable) {
    _isClickable = clickable;
    const bool isOpen = _isClickable && _isActive;
    Stones().SetClickable(isOpen && !_areStonesSuppressed);
    _bottomUIView.SetClickable(isOpen);
    for (AssistantButtonView* button : _bottomUIView.Assistants()) button->SetClickable(isOpen);
}

void BottomUIController::SetActive(bool active) {
    _isActive = active;
    SetClickable(_isClickable);
}

void BottomUIController::SetSuppressingStones(bool suppressed) {
    _areStonesSuppressed = suppressed;
    SetClickable(_isClickable);
}

void BottomUIController::SetAssistants(std::span<IBattleCharacterView* const> views) {
    std::size_t index = 0;
    for (AssistantButtonView* button : _bottomUIView.Assistants()) {
        button->SetPanel(this);
        button->SetAssistant(static_cast<int>(index), index < views.size() ? views[index] : nullptr);
        ++index;
    }
}

// ---- Assistants ----------------------------------------------------------------------------------------------------

bool BottomUIController::AssistantButtonClick(int index) {
    IBattle* const battle = IBattle::Current();
    if (!_isClickable || !_isActive || !battle) return false;
    const bool wasChoosing = IsAssistantChoosing();
    const bool needsStones = battle->Player().IsAssistantSkillCurrentNeedStoneSelection(index);
    if (!needsStones) battle->Player().CastAssistantSkill(index);
    if (wasChoosing) {
        EndAssistantSelect();
    } else if (needsStones) {
        battle->Player().StartAssistantStonSelection(index);
    }
    return !needsStones;
}

void BottomUIController::SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> pick, int index) {
    if (IsAssistantChoosing()) EndAssistantSelect();
    _currentAssistantIndex = index;
    _bottomUIView.Assistants()[index == 0 ? 0 : 1]->IntoWorkingState();
    Stones().SwitchToAssistantSelect(std::make_shared<AssistantNeedPlayerSelectStoneInputLogic>(std::move(pick)));
    _bottomUIView.ShowMaskImmediately(PanelMaskType::Assistant);
}

void BottomUIController::EndAssistantSelect() {
    if (!IsAssistantChoosing()) return;
    const int index = std::exchange(_currentAssistantIndex, -1);
    Stones().ClearAllSelected(true);
    Stones().EndAssistantSelect();
    _bottomUIView.Assistants()[index == 0 ? 0 : 1]->LeaveWorkingState();
    _bottomUIView.HideMaskImmediately(PanelMaskType::Assistant);
    if (IBattle* battle = IBattle::Current()) battle->Player().EndAssistantStoneSelection();
}

// ---- The board -----------------------------------------------------------------------------------------------------

bool BottomUIController::IsPanelExists() const { return Stones().IsPanelExists(); }
std::shared_ptr<BattleModel::StonePanel> BottomUIController::Panel() const { return Stones().SharedPanel(); }
void BottomUIController::SetPanel(std::shared_ptr<BattleModel::StonePanel> panel) {
    Stones().SetPanel(std::move(panel));
    Stones().Init(&_bottomUIView);
}
void BottomUIController::SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) {
    Stones().SetStoneInputLogic(std::move(logic));
}
BattleModel::IStonePanelController& BottomUIController::Controller() { return Stones(); }
void BottomUIController::SetTombs(BattleModel::StoneType type, bool dead) {
    dead ? Stones().ChangeStonesToTombStone(type) : Stones().ChangeStonesToNormalStone(type);
}

}  // namespace GamePlay
