#include "battle/view/interface/CustomUIController.h"

#include <algorithm>
#include <utility>

#include "battle/view/board/StoneButtonView.h"
#include "battle/view/board/StonePanelView.h"
#include "battle/view/information/BattleTip.h"
#include "battle/view/information/BattlerInfo.h"
#include "battle/view/information/SkillInfo.h"
#include "battle/view/interface/AssistantButtonView.h"
#include "battle/view/interface/BottomUIGroup.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/GamePlayCheckContent.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace GamePlay {

using namespace Engine;

namespace {

Box3 BoundsOf(const SceneObject& object) {
    const auto corners = object.Rect()->WorldCorners();
    Box3 bounds{corners[0], {}};
    for (const Vector3& corner : corners) bounds.Grow(corner);
    return bounds;
}

}  // namespace

// ---- BattleUIGroup -------------------------------------------------------------------------------------------------

void BattleUIGroup::Fields(FieldVisitor& v) {
    v("_skillInfo", _skillInfo);
    v("_bottomUI", _bottomUI);
    v("_battleTurn", _battleTurn);
    v("_turnSign", _turnSign);
}

bool BattleUIGroup::IsFor(const ILevelPhase& phase) const {
    return dynamic_cast<const BattleManagerView*>(&phase) != nullptr;
}

void BattleUIGroup::SetVisible(bool visible) {
    Object().SetActive(visible);
    _bottomUI->SetVisible(visible);
}

void BattleUIGroup::SetTurn(const std::string& turn) {
    if (std::exchange(_turn, turn) == turn) return;
    _battleTurn->Set("turn", turn);
    _turnSign->Play("Pop");
}

// ---- CustomUIController --------------------------------------------------------------------------------------------

void CustomUIController::Fields(FieldVisitor& v) {
    v("_battleUI", _battleUI);
    v("_bottomUI", _bottomUI);
    v("_battlerInfo", _battlerInfo);
    v("_battleTip", _battleTip);
    v(Key("_tutorialUiPrefab").Optional(), _tutorialUiPrefab);
    v("_dialogs", _dialogs);
    v("_checkContent", _checkContent);
    v("_leaveButton", _leaveButton);
    v("_curtain", _curtain);
}

void CustomUIController::OnCreate() {
    auto& skillInfo = _battleUI->SkillInfo();
    _bottomUI->Init(&skillInfo);
    skillInfo.OnSkillInfoEnd.Connect(Owned(), [this] { OnSkillInfoEnded(); });
    for (IUIGroup* group : Object().GetAllInChildren<IUIGroup>(true)) group->SetVisible(false);
}

void CustomUIController::SwitchUI(ILevelPhase* phase) {
    if (_currentUI) {
        Bottom().EndAssistantSelect();
        _currentUI->SetVisible(false);
        _currentUI->SetFunctional(false);
    }
    const auto groups = Object().GetAllInChildren<IUIGroup>(true);
    const auto group = std::ranges::find_if(groups, [&](IUIGroup* each) { return phase && each->IsFor(*phase); });
    if (group == groups.end()) return Log::Debug("CustomUI is closed.");
    _currentUI = *group;
    _currentUI->SetVisible(true);
}

void CustomUIController::StartUIFunction() {
    if (_currentUI) _currentUI->SetFunctional(true);
}

void CustomUIController::StopUIFunction() {
    if (_currentUI) _currentUI->SetFunctional(false);
}

BottomUIController& CustomUIController::Bottom() const { return _bottomUI->Controller(); }

StonePanelView& CustomUIController::Stones() const { return _bottomUI->StonePanel(); }

void CustomUIController::SetClickable(bool clickable) { Bottom().SetClickable(clickable); }
void CustomUIController::SetActive(bool active) { Bottom().SetActive(active); }
IStoneBoard& CustomUIController::Board() { return Bottom(); }
void CustomUIController::SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> pick, int index) {
    Bottom().SwitchToAssistantSelect(std::move(pick), index);
}
void CustomUIController::EndAssistantSelect(int index) {
    if (Bottom().CurrentAssistantIndex() == index) Bottom().EndAssistantSelect();
}

CheckPanel* CustomUIController::CheckPanelSmall() { return _dialogs->checkPanelSmall.Get(); }
InformPanel* CustomUIController::InformPanel() { return _dialogs->informPanelSmall.Get(); }

IBattlerInfo* CustomUIController::Information() { return _battlerInfo.Get(); }

void CustomUIController::PlayCurtain(bool falls) {
    if (falls == std::exchange(_hasCurtainFallen, falls)) return;
    _curtain->Object().SetActive(true);
    _curtain->Play(falls ? "black_in" : "black_out");
}

Tavrin::Tessel::Routine CustomUIController::StartBattleTip(int current, int total) {
    return _battleTip->StartBattleTip(current, total);
}

// ---- Lessons -------------------------------------------------------------------------------------------------------

IInGameTutorialUiView* CustomUIController::TutorialUi() {
    if (_tutorialUiView || !_tutorialUiPrefab) return _tutorialUiView.Get();
    _tutorialUiView = Instantiate(_tutorialUiPrefab, {.parent = &Object()})->Get<IInGameTutorialUiView>();
    if (_tutorialUiView) {
        _tutorialUiView->OnConfirmClicked.Connect(Owned(), [this] { OnTutorialFigureConfirmButtonClicked(); });
    }
    return _tutorialUiView.Get();
}

void CustomUIController::SetSuppressingBattlerInfo(bool suppressed) { _battlerInfo->IsSupressed = suppressed; }
void CustomUIController::SetSuppressingSkillInfo(bool suppressed) { _battleUI->SkillInfo().IsSuppressed = suppressed; }
void CustomUIController::SetSuppressingStonePanel(bool suppressed) { Bottom().SetSuppressingStones(suppressed); }
void CustomUIController::SetSuppressingAssistant(bool suppressed) {
    for (AssistantButtonView* button : _bottomUI->Assistants()) button->SetSuppressing(suppressed);
}

std::optional<Box3> CustomUIController::StoneBounds(int row, int column) {
    const StoneButtonView* const stone = Stones().StoneAt(row, column);
    return stone ? std::optional(BoundsOf(stone->Object())) : std::nullopt;
}

std::optional<Box3> CustomUIController::AssistantBounds(int index) {
    const auto buttons = _bottomUI->Assistants();
    if (index < 0 || index >= std::ssize(buttons)) return std::nullopt;
    return BoundsOf(buttons[static_cast<std::size_t>(index)]->Object());
}

}  // namespace GamePlay
