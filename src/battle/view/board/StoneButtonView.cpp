/*
 * Draws one stone and carries its touches to the board. The wanted state and place are only noted
 * when they are set; StateCoroutine, which Init hands to the panel, compares them with the shown
 * ones once a frame, lets TakeState and TakePosition fix the start and end of a change, and has
 * Step carry it out. Scale, turn and lean belong to the image, while sliding and shaking move the
 * component, so they add up without disturbing each other. Init must come first, since the frame
 * loop uses the panel and the button unchecked.
 */
#include "battle/view/board/StoneButtonView.h"

#include <array>
#include <cmath>
#include <numbers>

#include "async/executors/Coroutine.h"
#include "battle/view/board/StonePanelController.h"
#include "battle/view/board/StonePanelView.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Image.h"

namespace GamePlay {

using namespace Engine;
using BattleModel::StoneType;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::NextFrame;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kPickedScale = 1, kOriginalScale = 0.85f;
constexpr float kPickedRotation = 0, kOriginalRotation = 45;  // degrees
// The shake is a cosine of 1.25 turns: it starts at 10 degrees, reaches -10 after 0.084 seconds
// and comes to 0 as the 0.21 seconds end. With a whole number of turns it would end tilted and
// jump back.
constexpr float kShakeDuration = 0.21f, kShakeAngle = 10, kShakeTimes = 1.25f;

// By the place in a selection: where the stone leans, and where its link to the next one stands, if it draws one.
struct Place {
    // A direction only; TakePosition multiplies it by _shiftValue, so {1, 0, 0} at 0.1 moves the
    // image 0.1 to the right.
    Vector3 lean;
    Vector3 link;
    float linkAngle;
    bool hasLink;
};
constexpr float kNear = 0.15f, kFar = 0.72f;
// In the order of ButtonPositionState, whose value PlaceOf uses as an unchecked index, so a new
// state needs its row here. Of a pair only the first stone draws the link; in a square the four
// links run round: UpLeft down, UpRight left, DownRight up, DownLeft right.
constexpr std::array<Place, 9> kPlaces{{
    {{0, 0, 0}, {}, 0, false},                    // Single
    {{1, 0, 0}, {kFar, 0, 0}, 90, true},          // Left
    {{-1, 0, 0}, {-kFar, 0, 0}, 90, false},       // Right
    {{0, -1, 0}, {0, -kFar, 0}, 0, true},         // Up
    {{0, 1, 0}, {0, kFar, 0}, 0, false},          // Down
    {{1, -1, 0}, {kNear, -kFar, 0}, 0, true},     // UpLeft
    {{-1, -1, 0}, {-kFar, -kNear, 0}, 90, true},  // UpRight
    {{1, 1, 0}, {kFar, kNear, 0}, 90, true},      // DownLeft
    {{-1, 1, 0}, {-kNear, kFar, 0}, 0, true},     // DownRight
}};

const Place& PlaceOf(ButtonPositionState state) { return kPlaces[static_cast<std::size_t>(state)]; }

}  // namespace

void StoneButtonView::Fields(FieldVisitor& v) {
    v("goldButton", goldButton);
    v("blackButton", blackButton);
    v("whiteButton", whiteButton);
    v("_buttonImage", _buttonImage);
    v("_touchArea", _touchArea);
    v("_pickedEffect", _pickedEffect);
    v("_tombEffect", _tombEffect);
    v("_combineEffect", _combineEffect);
    v("_flashEffect", _flashEffect);
    v("_positionCurve", _positionCurve);
    v("_rotationCurve", _rotationCurve);
    v("_rotationBackCurve", _rotationBackCurve);
    v("_scaleCurve", _scaleCurve);
    v("_destroyCurve", _destroyCurve);
    v("_processTime", _processTime);
    v("_shiftValue", _shiftValue);
    v("_destroyTime", _destroyTime);
}

void StoneButtonView::Init(StonePanelView& panel, std::shared_ptr<StoneButton> button) {
    _panelView = &panel;
    _stoneButton = std::move(button);
    _stoneButton->SetButtonView(this);
    _stoneButton->SetButtonMovement(this);
    // Links lie over all stones.
    panel.PutAboveStones(*_combineEffect);
    panel.AddPanelWork(StateCoroutine());
}

void StoneButtonView::OnDestroy() {
    // SetCombineEffect places the link in the same space as the stone, not within it, so it is
    // destroyed here together with the stone.
    if (_combineEffect) Engine::Destroy(_combineEffect.Get());
}

// ---- Colour and effect ---------------------------------------------------------------------------------------------

void StoneButtonView::SetContent(const BattleModel::Stone& stone) {
    SetColor(stone.StoneType());
    SetEffect(stone.AttachedEffect());
}

void StoneButtonView::SetColor(StoneType color) {
    _currentColor = color;
    switch (color) {
        case StoneType::Gold: return _buttonImage->SetSprite(goldButton);
        case StoneType::Black: return _buttonImage->SetSprite(blackButton);
        case StoneType::White: return _buttonImage->SetSprite(whiteButton);
        default: break;
    }
}

void StoneButtonView::SetEffect(BattleModel::Effect effect) {
    using BattleModel::Effect;
    // An effect other than these two leaves the tomb picture as it was.
    if (effect == Effect::Normal || effect == Effect::Tomb) _tombEffect->SetActive(effect == Effect::Tomb);
}

void StoneButtonView::SetColliderOn(bool on) { _touchArea->SetCatchesPointer(on); }

// ---- States --------------------------------------------------------------------------------------------------------

Routine StoneButtonView::StateCoroutine() {
    // Broken is still taken over and stepped once before the loop ends; after that, Step no longer
    // writes the scale that DestroyButton animates.
    while (!IsDying() && _currentState != ButtonState::Broken) {
        // State before place: TakePosition asks whether the stone is picked by now.
        if (_nextState != _currentState) TakeState();
        if (_posNextState != _posCurrentState) TakePosition();
        Step(Coroutine::Delta());
        // With the row and column of the moment, so a stone that slides to another cell below a
        // resting finger reports the new one.
        if (_isHovered) _panelView->Controller().Hover(_stoneButton->Row(), _stoneButton->Column());
        co_yield NextFrame;
    }
}

void StoneButtonView::TakeState() {
    const bool isPicked = _nextState == ButtonState::Picked;
    if (_nextState != ButtonState::Broken) {
        // What can be picked stands out from what can't.
        _panelView->Raise(Object(), isPicked || _nextState == ButtonState::CanBePicked);
        SetPicked(isPicked);
    }
    // Starts from what is on the screen, so a change that cuts off another goes on without a jump:
    // picked again at 0.9, the stone grows from 0.9 to 1.
    _fromScale = _buttonImage->Transform().LocalScale().x;
    _destScale = isPicked ? kPickedScale : kOriginalScale;
    _scaling.Restart();
    _currentState = _nextState;
}

void StoneButtonView::TakePosition() {
    const bool isUpright = _posNextState != ButtonPositionState::Single && _currentState == ButtonState::Picked;
    _isTurningBack = !isUpright;
    _fromRotation = _buttonImage->Transform().LocalEulerAngles().z;
    _destRotation = isUpright ? kPickedRotation : kOriginalRotation;
    _fromPosition = _buttonImage->Transform().LocalPosition();
    _destPosition = PlaceOf(_posNextState).lean * _shiftValue;
    _turning.Restart();
    _moving.Restart();
    _posCurrentState = _posNextState;
    // After _posCurrentState is set, since the link is placed by it. It stays hidden until Step
    // has finished the move.
    SetCombineEffect(false);
}

void StoneButtonView::Step(float delta) {
    Engine::Transform& image = _buttonImage->Transform();
    // The share of the time that is over; past its end once, and then no more.
    const auto advance = [&](Change& change, auto apply) {
        if (change.isOver) return;
        // The end is noted before apply runs, so that the calls below set the exact end value
        // instead of the curve's. With _processTime 1 and frames of 0.25 the shares are 0, 0.25,
        // 0.5, 0.75 and 1. A _processTime of 0 goes to the end at once, without the division.
        change.isOver = change.time >= _processTime;
        apply(change.isOver ? 1 : change.time / _processTime);
        change.time += delta;
    };
    advance(_scaling, [&](float share) {
        const float scale = _scaling.isOver ? _destScale : Lerp(_fromScale, _destScale, _scaleCurve.Evaluate(share));
        image.SetLocalScale({scale, scale, 1});
    });
    advance(_turning, [&](float share) {
        const Curve& curve = _isTurningBack ? _rotationBackCurve : _rotationCurve;
        const float way = _turning.isOver ? 1 : curve.Evaluate(share);
        // Not held between the two ends: a curve value of 1.1 on the way from 45 to 0 gives -4.5,
        // a swing past upright.
        image.SetLocalEulerAngles({0, 0, _fromRotation + (_destRotation - _fromRotation) * way});
    });
    advance(_moving, [&](float share) {
        image.SetLocalPosition(_moving.isOver ? _destPosition
                                              : Lerp(_fromPosition, _destPosition, _positionCurve.Evaluate(share)));
        const bool isLinked = _currentState == ButtonState::Picked && _posCurrentState != ButtonPositionState::Single;
        if (_moving.isOver && isLinked) SetCombineEffect(true);
    });
}

void StoneButtonView::SetPicked(bool picked) {
    _pickedEffect->SetActive(picked);
    if (!picked) return SetCombineEffect(false);
    _flashEffect->Play("Pick");
}

void StoneButtonView::SetCombineEffect(bool on) {
    const Place& place = PlaceOf(_posCurrentState);
    _combineEffect->SetActive(on && place.hasLink);
    // For a Left stone at {2, 1, 0} the link stands at {2.72, 1, 0}, turned by 90 degrees. This is
    // the one place that sets it, so it doesn't follow a stone that moves later.
    _combineEffect->Transform().SetLocalPosition(Transform().LocalPosition() + place.link);
    _combineEffect->Transform().SetLocalEulerAngles({0, 0, place.linkAngle});
}

// ---- Breaking and refusing -----------------------------------------------------------------------------------------

Routine StoneButtonView::DestroyButton() {
    if (IsDying()) co_return;
    SetCombineEffect(false);
    _pickedEffect->SetActive(false);
    _flashEffect->Play("Break");
    Engine::Transform& image = _buttonImage->Transform();
    for (float time = 0; time < _destroyTime; time += Coroutine::Delta()) {
        const float scale = _destroyCurve.Evaluate(time / _destroyTime);
        image.SetLocalScale({scale, scale, 1});
        co_yield NextFrame;
        // The object may have been destroyed during the wait; its image mustn't be touched then.
        if (IsDying()) co_return;
    }
    Engine::Destroy(&Object());
}

Routine StoneButtonView::ShakeCoroutine() {
    for (float time = 0; time < kShakeDuration && !IsDying(); time += Coroutine::Delta()) {
        const float turn = time / kShakeDuration * kShakeTimes * 2 * std::numbers::pi_v<float>;
        Transform().SetLocalEulerAngles({0, 0, std::cos(turn) * kShakeAngle});
        co_yield NextFrame;
    }
    if (!IsDying()) Transform().SetLocalEulerAngles({});
}

// ---- Touch ---------------------------------------------------------------------------------------------------------

void StoneButtonView::OnPointerDown(PointerEvent&) {
    // Before Init there is neither a panel nor a button to ask for its cell.
    if (_panelView) _panelView->Controller().ButtonDown(_stoneButton->Row(), _stoneButton->Column());
}

void StoneButtonView::OnPointerUp(PointerEvent&) {
    if (_panelView) _panelView->Controller().ButtonUp(_stoneButton->Row(), _stoneButton->Column());
}

void StoneButtonView::OnPointerEnter(PointerEvent&) {
    _isHovered = true;
    if (_panelView) _panelView->Controller().HoverEnter(_stoneButton->Row(), _stoneButton->Column());
}

void StoneButtonView::OnPointerExit(PointerEvent&) {
    _isHovered = false;
    if (_panelView) _panelView->Controller().HoverExit(_stoneButton->Row(), _stoneButton->Column());
}

}  // namespace GamePlay
