#include "battle/view/board/StonePanelView.h"

#include "battle/view/board/StoneButtonView.h"
#include "battle/view/stage/IBattle.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScreenPoints.h"
#include "sequencer/stage/ILevelStage.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace GamePlay {

using namespace Engine;

void StonePanelView::Fields(FieldVisitor& v) {
    v("stoneButtonView", stoneButtonView);
    v("totalWidth", totalWidth);
    v("totalHeight", totalHeight);
    v("tempStoneList", tempStoneList);
    v("_isManuallySet", _isManuallySet);
    v("anchorTransform", anchorTransform);
    v("_raisedAnchor", _raisedAnchor);
    v("_linkAnchor", _linkAnchor);
}

void StonePanelView::Init(BattleModel::ISkillInfo* skillInfo) {
    _skillInfo = skillInfo;
    _stonePanelController.SetPanelView(this);
    _stonePanelController.SetStoneInputLogic(std::make_shared<BattleModel::EraseToUseStoneInputLogic>());
    if (_isManuallySet) _stonePanelController.OverwriteInitialBoard(tempStoneList);
}

Vector3 StonePanelView::GetStonePosition(int row, int column) const {
    const float width = totalWidth / ColumnCount, height = totalHeight / RowCount;
    return {(static_cast<float>(column) + 0.5f) * width - totalWidth / 2,
            totalHeight / 2 - (static_cast<float>(row) + 0.5f) * height, 0};
}

void StonePanelView::CreateButtonAt(int row, int column, std::shared_ptr<StoneButton> button) {
    SceneObject* const object = Instantiate(stoneButtonView, {.parent = anchorTransform.Get()});
    auto* const view = object ? object->Get<StoneButtonView>() : nullptr;
    if (!view) throw Exception("there is no picture for stones");
    const Vector3 position = GetStonePosition(row, column);
    view->SetCurrentPosition(position);
    button->SetTargetPosition(position);
    view->Init(*this, std::move(button));
}

void StonePanelView::Raise(SceneObject& stone, bool raised) {
    const Ref<SceneObject>& anchor = raised ? _raisedAnchor : anchorTransform;
    if (stone.Parent() != anchor.Get()) stone.SetParent(anchor.Get());
}

void StonePanelView::PutAboveStones(SceneObject& link) { link.SetParent(_linkAnchor.Get()); }

// ---- Each frame ----------------------------------------------------------------------------------------------------

void StonePanelView::OnUpdate() {
    const float delta = Clock().Delta();
    _executer.Update(delta);
    _stonePanelController.Update(delta);
    if (!_stonePanelController.IsPressed()) return;
    if (!Part<Input>().IsPointerHeld()) {
        _stonePanelController.LosePress();
    } else if (_stonePanelController.IsInStonePanelCollider() && !IsFingerOnBoard()) {
        _stonePanelController.OutOfPanelBoundary();
    }
}

bool StonePanelView::IsFingerOnBoard() const {
    const auto* canvas = GetInParents<Canvas>();
    const Camera* const camera = canvas ? canvas->Root().Camera() : nullptr;
    return IsRectAt(*Object().Rect(), Part<Input>().PointerPosition(), WorldToScreen(camera));
}

// ---- Towards the battle --------------------------------------------------------------------------------------------

void StonePanelView::TriggerStoneAction(const BattleModel::StoneEraseData& data) {
    IBattle* const battle = IBattle::Current();
    if (!battle) return Log::Error("StonePanelView is only available in Battle phase");
    battle->Player().EnqueueFriendAction(data);
}

void StonePanelView::TriggerStoneAudio(const char* name) {
    if (auto* audio = ILevelStage::Current().Scenery().MainAudioPresenter()) audio->PlayGameAudio(name);
}

StoneButtonView* StonePanelView::StoneAt(int row, int column) const {
    for (StoneButtonView* view : Object().GetAllInChildren<StoneButtonView>(true)) {
        const StoneButton* const button = view->Button();
        const bool isBroken = view->CurrentState() == ButtonState::Broken;
        if (button && !isBroken && button->Row() == row && button->Column() == column) return view;
    }
    return nullptr;
}

void StonePanelView::AutoClick() {
    StonePanelController& controller = _stonePanelController;
    IBattle* const battle = IBattle::Current();
    if (!battle || !controller.IsClickable() || controller.IsMoving() || !controller.IsAIAllowed()) return;
    battle->Player().AIDecideFriendAction();
    controller.TriggerAnim();
}

}  // namespace GamePlay
