/*
 * Holds what one stone on the screen knows: its authored parts and curves, the button it stands
 * for, and both state and place twice, as wanted and as shown. The button's calls write the wanted
 * half at once; a routine, run once a frame, takes it over into the shown half and starts the
 * changes that lead there. So a state that is set and set back between two runs leaves no trace on
 * the screen.
 */
#pragma once

#include "battle/view/board/IPanelView.h"
#include "battle/view/board/StoneButton.h"
#include "engine/data/AssetRef.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {
class Graphic;
class Image;
class SimpleAnimation;
class Sprite;
}  // namespace Engine

namespace GamePlay {

class StonePanelView;

// One stone on the screen. It turns upright and grows when it is picked, leans towards those that are picked with it,
// and tells the board where the finger is.
class StoneButtonView final : public Engine::Component,
                              public IButtonView,
                              public IButtonMovement,
                              public Engine::IPointerDownHandler,
                              public Engine::IPointerUpHandler,
                              public Engine::IPointerEnterHandler,
                              public Engine::IPointerExitHandler {
public:
    void Init(StonePanelView& panel, std::shared_ptr<StoneButton> button);

    const StoneButton* Button() const { return _stoneButton.get(); }
    BattleModel::StoneType Type() const { return _currentColor; }

    ButtonState CurrentState() const override { return _currentState; }
    // By the wanted state, so it is true right after SetButtonState(Picked), while CurrentState()
    // may give the old one until the routine has run.
    bool IsPicked() const override { return _nextState == ButtonState::Picked; }
    void SetButtonState(ButtonState state) override { _nextState = state; }
    void SetPositionState(ButtonPositionState state) override { _posNextState = state; }
    void SetContent(const BattleModel::Stone& stone) override;
    void SetColliderOn(bool on) override;
    Tavrin::Tessel::Routine DestroyButton() override;
    Tavrin::Tessel::Routine ShakeCoroutine() override;
    Engine::Vector3 GetCurrentPosition() const override { return Transform().LocalPosition(); }
    // Moves the whole stone; the lean is kept in the image's own position and isn't lost by it.
    void SetCurrentPosition(const Engine::Vector3& position) override { Transform().SetLocalPosition(position); }

    void OnPointerDown(Engine::PointerEvent&) override;
    void OnPointerUp(Engine::PointerEvent&) override;
    void OnPointerEnter(Engine::PointerEvent&) override;
    void OnPointerExit(Engine::PointerEvent&) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnDestroy() override;

private:
    using Routine = Tavrin::Tessel::Routine;

    // From one value to another; at its end as soon as the time is over.
    struct Change {
        float time = 0;
        // Over from the start, so Step leaves the authored scale, turn and place alone until the
        // first Restart.
        bool isOver = true;
        void Restart() { *this = {0, false}; }
    };

    Routine StateCoroutine();
    void TakeState();
    void TakePosition();
    void Step(float delta);
    void SetPicked(bool picked);
    void SetCombineEffect(bool on);
    void SetColor(BattleModel::StoneType color);
    void SetEffect(BattleModel::Effect effect);

    // Authored.
    Engine::AssetRef<Engine::Sprite> goldButton, blackButton, whiteButton;
    Engine::Ref<Engine::Image> _buttonImage;
    Engine::Ref<Engine::Graphic> _touchArea;
    Engine::Ref<Engine::SceneObject> _pickedEffect, _tombEffect, _combineEffect;
    Engine::Ref<Engine::SimpleAnimation> _flashEffect;
    Engine::Curve _positionCurve, _rotationCurve, _rotationBackCurve, _scaleCurve, _destroyCurve;
    float _processTime = 1, _shiftValue = 0.1f, _destroyTime = 1;

    Engine::Ref<StonePanelView> _panelView;
    // Shared, so that touches and the frame loop still find the button when the board has put
    // another one into its cell.
    std::shared_ptr<StoneButton> _stoneButton;
    ButtonState _currentState = ButtonState::Normal, _nextState = ButtonState::Normal;
    ButtonPositionState _posCurrentState = ButtonPositionState::Single, _posNextState = ButtonPositionState::Single;
    BattleModel::StoneType _currentColor = BattleModel::StoneType::None;
    bool _isHovered = false;

    Change _scaling, _moving, _turning;
    // Chooses the curve of the turn: _rotationBackCurve when the stone goes back to 45 degrees.
    bool _isTurningBack = false;
    float _fromScale = 0, _destScale = 0, _fromRotation = 0, _destRotation = 0;
    Engine::Vector3 _fromPosition, _destPosition;
};

}  // namespace GamePlay
