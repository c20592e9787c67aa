#include "battle/view/information/BattlerInfo.h"

#include <algorithm>
#include <cmath>

#include "async/executors/Coroutine.h"
#include "async/util/DeltaTimer.h"
#include "battle/model/core/BattleCharacter.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/effects/CanvasHelpers.h"
#include "battle/view/information/BuffInfo.h"
#include "battle/view/stage/BattleScenery.h"
#include "battle/view/stage/IBattle.h"
#include "data/design/AssetNameRule.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::BuffForView;
using BattleModel::BuffTag;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kAboveAnchor = 1.4f;

// Of the panel: numbers and frame, and the width of a line.
constexpr float kNumbersHeight = 100, kFrameHeight = 110, kTextWidth = 334, kPanelWidth = 428;

// Of a finger that moves the list, in pixels of the screen.
constexpr float kScrollingStartThreshold = 1, kScrollingHorizontalThreshold = 15, kScrollingVerticalLength = 200;

std::string NameOf(const IBattleCharacterView& view) {
    namespace Rule = Tavrin::Omber::AssetNameRule;
    const std::string& id = view.BodyObject().Name();
    const Localization& texts = Localization::Current();
    if (const auto name = texts.Translate(Rule::AssetIdToCharacterNameTermKey(id))) return *name;
    return texts.Translate(Rule::AssetIdToCharacterNameIncludesRankTermKey(id)).value_or(id);
}

}  // namespace

void BattlerInfo::Fields(FieldVisitor& v) {
    v("_infoName", _infoName);
    v("_basicInfo", _basicInfo);
    v("_buffInfoTemplate", _buffInfoTemplate);
    v("TextParent", TextParent);
    v("_background", _background);
    v("_canvas", _canvas);
    v("_scrollRect", _scrollRect);
    v("canvasGroup", canvasGroup);
    _motion.Fields(v);
}

void BattlerInfo::OnCreate() {
    _canvas->SetEnabled(false);
    _scrollRect->SetEnabled(false);  // the finger that moves the list rests on the battler
}

void BattlerInfo::OnUpdate() {
    if (_isPressed && !_isShowing) ShowInfo();
    _infoAnimationExcuter.Update(Clock().Delta());
}

bool BattlerInfo::IsActive() const { return _canvas->IsEnabled(); }
float BattlerInfo::PressedTime() const {
    return _isPressed ? static_cast<float>(Clock().RealTime() - _pressedTime) : 0;
}

// ---- The finger ----------------------------------------------------------------------------------------------------

void BattlerInfo::CheckTargetInfo(IBattleCharacterView& target) {
    if (!std::exchange(_isPressed, true)) _pressedTime = Clock().RealTime();
    _targetToShow = &target;
    ShowInfo();
}

void BattlerInfo::GiveCursorLocation(float x, float y, bool first) {
    if (first) _startScrollingY = y;
    if (_isScrolling) {
        _isScrolling = std::abs(x - _startScrollingX) <= kScrollingHorizontalThreshold;
    } else if (!first && y < _startScrollingY && std::abs(x - _lastCursorX) < kScrollingStartThreshold) {
        _isScrolling = true;
        _startScrollingX = x;
    }
    _lastCursorX = x;
    const float length = std::clamp(_startScrollingY - y, 0.0f, kScrollingVerticalLength);
    if (_showComplete) _scrollRect->SetVerticalPosition(1 - length / kScrollingVerticalLength);
}

float BattlerInfo::ReleaseTargetInfo() {
    const float time = PressedTime();
    _isScrolling = _isPressed = _isShowing = false;
    _targetToShow = nullptr;
    Close();
    return time;
}

void BattlerInfo::ReleaseTargetInfo(IBattleCharacterView& target) {
    if (_targetToShow == &target) ReleaseTargetInfo();
}

void BattlerInfo::ResetTargetToShow() {
    _isShowing = false;
    _targetToShow = nullptr;
    Close();
}

// ---- What it tells -------------------------------------------------------------------------------------------------

void BattlerInfo::ShowInfo() {
    if (IsSupressed || !_targetToShow || PressedTime() <= kHoldTime || !IBattle::Current()) return;
    _isShowing = true;
    ShowNumbers();
    ShowBuffs();
    Place();
    _canvas->SetEnabled(true);
    _infoAnimationExcuter.Clear();
    _infoAnimationExcuter.Run(PlayOpening());
    _targetToShow->OnSelect();
}

void BattlerInfo::ShowNumbers() {
    const BattleModel::BattleCharacter& model = *_targetToShow->getModel();
    const int hp = model.Hp(), most = model.MaxHp();
    const long share = most > 0 ? std::lround(100.0 * hp / most) : 0;
    _infoName->SetText(NameOf(*_targetToShow));
    _basicInfo->SetText(
        Format("HP: <color=#FF8149>{0}/{1}</color> <size=21><color=#868686>({2}%)</color></size>\n"
               "Shield: <color=#F9D785>{3}/{4}</color>",
               hp, most, share, model.Armor(), model.MaxArmor()));
}

void BattlerInfo::ShowBuffs() {
    std::vector<BuffForView> buffs = _targetToShow->BuffListForView();
    std::erase_if(buffs, [](const BuffForView& buff) { return buff.HasTag(BuffTag::Hidden); });
    std::ranges::sort(buffs, std::less<>());
    for (const Ref<BuffInfo>& line : _buffInfos) line->Clear();
    for (std::size_t i = 0; i < buffs.size(); ++i) Line(i).SetContent(buffs[i]);

    RectTransform& list = *TextParent->Rect();
    list.SetSize(0, kTextWidth);
    RefreshLayout(list);
    float height = kNumbersHeight;
    for (const Ref<BuffInfo>& line : _buffInfos) height += line->GetVerticalMargin();
    list.SetSize(1, height);
    _background->SetSize(kPanelWidth, height + kFrameHeight);
}

BuffInfo& BattlerInfo::Line(std::size_t index) {
    if (index == _buffInfos.size()) {
        _buffInfos.push_back(Instantiate(_buffInfoTemplate, {.parent = TextParent.Get()})->Get<BuffInfo>());
    }
    return *_buffInfos[index];
}

void BattlerInfo::Place() {
    const CameraRuler* const ruler = BattleScenery::Current().Ruler.Get();
    if (!ruler || !ruler->UICameraAnchor) return;
    const Engine::Transform& anchor = *ruler->UICameraAnchor;
    const Box3 body = _targetToShow->GetBounds();
    const float aside = body.extents.x + _background->currentSize().x / 2 * Transform().LocalScale().x;
    Vector3 place = anchor.Position() + anchor.Rotation() * Vector3{0, kAboveAnchor, 0};
    place.x = ruler->GameviewToUIPoint(body.centre).x + (_targetToShow->IsEnemy() ? -aside : aside);
    Transform().SetPosition(place);
    Transform().SetRotation(anchor.Rotation());
}

// ---- Motion --------------------------------------------------------------------------------------------------------

void BattlerInfo::Pose(const PopupMotion::Pose& pose) {
    _background->Transform().SetLocalScale(pose.scale);
    canvasGroup->SetAlpha(pose.alpha);
}

Routine BattlerInfo::PlayOpening() {
    for (float share = 0; share <= 1;) {
        share += Part<DeltaTimer>().DeltaTime() / _motion._startDuration;
        Pose(_motion.Coming(share));
        _scrollRect->SetVerticalPosition(1);
        co_yield NextFrame;
    }
    _showComplete = true;
}

void BattlerInfo::Close() {
    _showComplete = false;
    if (!IsActive()) return;
    _infoAnimationExcuter.Clear();
    _infoAnimationExcuter.Run(PlayClosing());
}

Routine BattlerInfo::PlayClosing() {
    for (float share = 0; share <= 1;) {
        share += Coroutine::Delta() / _motion._endDuration;
        Pose(_motion.Going(share));
        co_yield NextFrame;
    }
    _canvas->SetEnabled(false);
}

}  // namespace GamePlay
