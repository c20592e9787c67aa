#pragma once

#include <vector>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/information/PopupMotion.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "battle/view/stage/IBattleUI.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

class CompositeImage;
namespace Engine {
class Canvas;
class CanvasGroup;
class Label;
class ScrollView;
class Template;
}  // namespace Engine

namespace GamePlay {

class BuffInfo;

// Opens beside a battler while a finger rests on it: name, health and shield, and what lies on it. The finger moves the
// list by going down.
class BattlerInfo final : public Engine::Component, public IBattlerInfo {
public:
    bool IsSupressed = false;  // doesn't open then

    bool IsActive() const override;
    bool IsPressed() const override { return _isPressed; }
    bool IsScrolling() const override { return _isScrolling; }
    float PressedTime() const override;
    void CheckTargetInfo(IBattleCharacterView& target) override;
    void ShowInfo() override;
    void GiveCursorLocation(float x, float y, bool first) override;
    float ReleaseTargetInfo() override;
    void ReleaseTargetInfo(IBattleCharacterView& target) override;
    void ResetTargetToShow() override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Routine = Tavrin::Tessel::Routine;

    void ShowNumbers();
    void ShowBuffs();
    BuffInfo& Line(std::size_t index);
    // To the left of an enemy, to the right of a friend.
    void Place();
    void Close();
    void Pose(const PopupMotion::Pose& pose);
    Routine PlayOpening();
    Routine PlayClosing();

    // Authored.
    Engine::Ref<Engine::Label> _infoName, _basicInfo;
    Engine::AssetRef<Engine::Template> _buffInfoTemplate;
    Engine::Ref<Engine::SceneObject> TextParent;
    Engine::Ref<CompositeImage> _background;
    Engine::Ref<Engine::Canvas> _canvas;
    Engine::Ref<Engine::ScrollView> _scrollRect;
    Engine::Ref<Engine::CanvasGroup> canvasGroup;
    PopupMotion _motion;

    bool _isPressed = false, _isShowing = false, _showComplete = false;
    double _pressedTime = 0;  // when it began
    Engine::Ref<IBattleCharacterView> _targetToShow;
    std::vector<Engine::Ref<BuffInfo>> _buffInfos;

    bool _isScrolling = false;
    float _startScrollingX = 0, _startScrollingY = 0, _lastCursorX = 0;
    Dravel::CoroutineExecuter _infoAnimationExcuter{*this};
};

}  // namespace GamePlay
