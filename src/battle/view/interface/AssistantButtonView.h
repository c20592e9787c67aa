#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace BattleModel {
class BattleManager;
}
namespace Engine {
class Image;
class LocalizedParams;
class LocalizedText;
}  // namespace Engine

namespace GamePlay {

class AssistantCDView;
class BottomUIController;
class IBattleCharacterView;

// The portrait of somebody who helps from beside the board. Held, it tells what they would do; let go on it, they do
// it, or ask for stones first.
class AssistantButtonView final : public Engine::Component,
                                  public Engine::IPointerDownHandler,
                                  public Engine::IPointerUpHandler,
                                  public Engine::IPointerEnterHandler,
                                  public Engine::IPointerExitHandler {
public:
    void SetPanel(BottomUIController* panel);
    // By the place in the team. Nobody leaves an empty frame.
    void SetAssistant(int index, IBattleCharacterView* view);
    void SetClickable(bool clickable);
    // For lessons: not to be touched at all.
    void SetSuppressing(bool suppressed) { _isSuppressed = suppressed; }

    // While stones are picked for it.
    void IntoWorkingState() { _isInWorkingState = true; }
    void LeaveWorkingState();

    void OnPointerDown(Engine::PointerEvent&) override { PressTrigger(); }
    void OnPointerUp(Engine::PointerEvent&) override { ReleaseTrigger(); }
    void OnPointerEnter(Engine::PointerEvent&) override { _isHovered = true; }
    // Leaving it takes the press back.
    void OnPointerExit(Engine::PointerEvent&) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

private:
    using Routine = Tavrin::Tessel::Routine;

    static BattleModel::BattleManager* Model();
    bool CanCast() const;
    void PressTrigger();
    void ReleaseTrigger();
    void EndPress();
    void CastSkill();
    void Refresh();
    void ShowReady(bool ready);
    void ScaleTo(float scale);
    Routine ScaleChange(float target);
    Routine Refuse();

    // Authored.
    Engine::Ref<Engine::SceneObject> _cardPart, _passiveMode, _upLight, _noAssistant, _readyLight, _castLight;
    Engine::Ref<Engine::Image> _sd, _ground, _mark;
    Engine::Ref<AssistantCDView> _cdMode;
    Engine::Ref<Engine::LocalizedText> _state;
    Engine::Ref<Engine::LocalizedParams> _stateValues;
    Engine::Curve _failRotationCurve, _allPressedScaleCurve;

    Engine::Ref<BottomUIController> _panelController;
    int _assistantIndex = -1;
    bool _isClickable = true, _isSuppressed = false, _isInWorkingState = false;
    bool _isPressed = false, _isHovered = false;
    bool _isReady = false;
    float _currentScale = 1;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace GamePlay
