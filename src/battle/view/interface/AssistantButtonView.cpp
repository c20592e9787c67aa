#include "battle/view/interface/AssistantButtonView.h"

#include "async/executors/Coroutine.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/model/core/BattleManager.h"
#include "battle/view/information/SkillInfo.h"
#include "battle/view/interface/AssistantCDView.h"
#include "battle/view/interface/BottomUIController.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "data/design/AssetNameRule.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Image.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::StoneType;
using Tavrin::Omber::BattleUIView::SkillInfo;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kPressedScale = 1.05f, kWorkingScale = 1.1f;
constexpr float kScaleTime = 0.2f, kFailTime = 0.6f;  // seconds
constexpr float kFailAngle = 30;                      // degrees
const Color kAwake{1, 1, 1, 1}, kResting{0.63f, 0.56f, 0.53f, 1};

// Ids without a rank belong to samples.
std::string PortraitOf(const std::string& assetId) {
    const bool hasRank = assetId.find('s') != std::string::npos;
    return Tavrin::Omber::AssetNameRule::AssetIdToAvatarImageName(hasRank ? assetId : assetId + "s3");
}

}  // namespace

void AssistantButtonView::Fields(FieldVisitor& v) {
    v("_cardPart", _cardPart);
    v("_passiveMode", _passiveMode);
    v("_upLight", _upLight);
    v("_noAssistant", _noAssistant);
    v("_readyLight", _readyLight);
    v("_castLight", _castLight);
    v("_sd", _sd);
    v("_ground", _ground);
    v("_mark", _mark);
    v("_cdMode", _cdMode);
    v("_state", _state);
    v("_stateValues", _stateValues);
    v("_failRotationCurve", _failRotationCurve);
    v("_allPressedScaleCurve", _allPressedScaleCurve);
}

// ---- What it shows -------------------------------------------------------------------------------------------------

void AssistantButtonView::SetPanel(BottomUIController* panel) { _panelController = panel; }

void AssistantButtonView::SetAssistant(int index, IBattleCharacterView* view) {
    _assistantIndex = index;
    const bool isThere = view && !view->IsEmpty();
    _noAssistant->SetActive(!isThere);
    _cardPart->SetActive(isThere);
    _state->Object().SetActive(false);  // until the rules know it
    if (!isThere) return;

    Assets& assets = Part<Assets>();
    const std::string name = PortraitOf(view->getModel()->AssetId());
    const auto portrait = assets.Load<Sprite>("characters/" + name);
    if (!portrait) return Log::Error("Cannot find sprite " + name);
    _sd->SetSprite(portrait);
    const StoneType type = view->OwnType();
    const std::string color = type == StoneType::Gold ? "gold" : type == StoneType::Black ? "black" : "white";
    _mark->SetSprite(assets.Load<Sprite>("mark_" + color));
    _ground->SetSprite(assets.Load<Sprite>("grounds/" + color));
    ShowReady(false);
}

BattleModel::BattleManager* AssistantButtonView::Model() {
    IBattle* const battle = IBattle::Current();
    return battle ? &battle->Model() : nullptr;
}

void AssistantButtonView::OnUpdate() {
    Refresh();
    _executer.Update(Clock().Delta());
}

void AssistantButtonView::Refresh() {
    BattleModel::BattleManager* const model = Model();
    if (!model || !model->IsAssistantExists(_assistantIndex)) return;
    if (model->State() == BattleModel::BattleManager::BattleState::Prepare) return;
    const bool isPassive = model->IsAssistantPassive(_assistantIndex);
    _passiveMode->SetActive(isPassive && model->IsAssistantAvailable(_assistantIndex));
    _state->Object().SetActive(!isPassive);
    if (isPassive) return;
    if (model->CanAssistantCast(_assistantIndex)) {
        if (!_isReady) ShowReady(true);
        const bool isPicked = _isInWorkingState && IBattle::Current()->Player().IsCurrentSelectedStoneActionValid();
        _upLight->SetActive(isPicked);
        const char* const state = isPicked ? "Battle/cast" : _isInWorkingState ? "Battle/pick" : "Battle/ready";
        if (_state->Term() != state) _state->SetTerm(state);
        return;
    }
    const int cd = model->GetAssistantCd(_assistantIndex);
    if (cd < 1) return;
    if (_isReady) ShowReady(false);
    if (_cdMode->CurrentCD() == cd) return;
    _cdMode->SetCD(cd);
    _stateValues->Set("turns", std::to_string(cd));
    _state->SetTerm(cd == 1 ? "Battle/turnLeft" : "Battle/turnsLeft");
}

void AssistantButtonView::ShowReady(bool ready) {
    _isReady = ready;
    for (const Ref<Image>& part : {_sd, _ground, _mark}) part->SetColor(ready ? kAwake : kResting);
    _readyLight->SetActive(ready);
    _upLight->SetActive(false);
    if (ready) _cdMode->SetCD(0);
}

// ---- Touch ---------------------------------------------------------------------------------------------------------

void AssistantButtonView::SetClickable(bool clickable) {
    _isClickable = clickable;
    // Whoever is held while the bar closes does nothing any more.
    if (!clickable && _isPressed) EndPress();
}

bool AssistantButtonView::CanCast() const {
    const BattleModel::BattleManager* const model = Model();
    return model && model->IsAssistantExists(_assistantIndex) &&
           (model->IsAssistantPassive(_assistantIndex) || model->CanAssistantCast(_assistantIndex));
}

void AssistantButtonView::PressTrigger() {
    if (_isPressed || !_isClickable || _isSuppressed || !_panelController) return;
    if (!Model() || !Model()->IsAssistantExists(_assistantIndex)) return;
    if (!CanCast()) {
        ScaleTo(1);
        return _executer.Run(Refuse());  // to its end, however soon the finger leaves
    }
    _isPressed = _isHovered = true;
    ScaleTo(_isInWorkingState ? kWorkingScale : kPressedScale);
    if (SkillInfo* info = SkillInfo::Instance()) info->ShowSkillInfo(_assistantIndex);
}

void AssistantButtonView::ReleaseTrigger() {
    if (!_isPressed) return;
    if (_isHovered && CanCast()) CastSkill();
    EndPress();
}

void AssistantButtonView::OnPointerExit(PointerEvent&) {
    _isHovered = false;
    ReleaseTrigger();
}

void AssistantButtonView::EndPress() {
    _isPressed = false;
    ScaleTo(_isInWorkingState ? kPressedScale : 1);
    if (SkillInfo* info = SkillInfo::Instance(); info && info->IsActive()) info->EndShowSKillInfo();
}

void AssistantButtonView::LeaveWorkingState() {
    _isInWorkingState = false;
    _upLight->SetActive(false);
    if (!_isPressed) ScaleTo(1);
}

void AssistantButtonView::CastSkill() {
    if (!Model()->IsAssistantAvailable(_assistantIndex)) return;
    if (!_panelController->AssistantButtonClick(_assistantIndex)) return;
    _castLight->SetActive(false);
    _castLight->SetActive(true);
}

// ---- Motion --------------------------------------------------------------------------------------------------------

void AssistantButtonView::ScaleTo(float scale) {
    _executer.Clear();
    _cardPart->Transform().SetLocalEulerAngles({});
    _executer.Run(ScaleChange(scale));
}

Routine AssistantButtonView::ScaleChange(float target) {
    const float from = _currentScale;
    for (float time = 0;; time += Coroutine::Delta()) {
        const bool isOver = time >= kScaleTime;
        _currentScale = isOver ? target : Lerp(from, target, _allPressedScaleCurve.Evaluate(time / kScaleTime));
        _cardPart->Transform().SetLocalScale({_currentScale, _currentScale, 1});
        if (isOver) break;
        co_yield NextFrame;
    }
}

Routine AssistantButtonView::Refuse() {
    if (auto* audio = BattleScenery::Current().MainAudioPresenter()) audio->PlayGameAudio("assistant_failed");
    for (float time = 0; time < kFailTime; time += Coroutine::Delta()) {
        const float turn = _failRotationCurve.Evaluate(time / kFailTime);
        _cardPart->Transform().SetLocalEulerAngles({0, 0, turn * kFailAngle});
        co_yield NextFrame;
    }
    _cardPart->Transform().SetLocalEulerAngles({});
}

}  // namespace GamePlay
