#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "battle/model/stones/StoneInputLogic.h"
#include "battle/view/information/PopupMotion.h"
#include "battle/view/information/SkillInfoContent.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
class Label;
class LocalizedText;
}  // namespace Engine
namespace Tavrin::Omber::GUI {
class TextCJKWrapping;
}

namespace Tavrin::Omber::BattleUIView {

// The icons of what a skill does, in a row between two frames: one object for each, of which some show.
class SkillInfoIconView : public Engine::Component {
public:
    void UpdateSkillIcon(const SkillInfoContent& content);
    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<Engine::SceneObject> damageIcon, breakArmorIcon, gainArmorIcon, trueDamageIcon, healIcon, buffIcon,
        debuffIcon, leftIconFrame, rightIconFrame;
};

// Tells what the picked stones, or an assistant, would do, for as long as the finger rests on them.
class SkillInfo final : public Engine::Component, public BattleModel::ISkillInfo {
public:
    static SkillInfo* Instance() { return _instance.Get(); }

    bool IsSuppressed = false;  // shows nothing then
    Engine::Signal<> OnSkillInfoEnd;

    bool IsActive() const { return _isActive; }
    void ShowSkillInfo(BattleModel::StoneType type, int count) override;
    void ShowSkillInfo(int assistantIndex);
    void EndShowSKillInfo() override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    using Routine = Tavrin::Tessel::Routine;

    IBattleUIView* BattleUI();
    void Show(const SkillInfoContent& content);
    // Of the skill, which the description's key names.
    void ShowTitle(std::string_view descriptionKey);
    void ChangeContentAlpha(float rate);
    Routine PlayShow();
    Routine PlayHide();

    static inline Engine::Ref<SkillInfo> _instance;

    Engine::Ref<Engine::SceneObject> _popup;
    Engine::Ref<Engine::Label> _title;
    Engine::Ref<Engine::LocalizedText> _localize;
    Engine::Ref<GUI::TextCJKWrapping> _textCjkWrapping;
    Engine::Ref<Engine::CanvasGroup> _backgroundGroup, _contentGroup;
    Engine::Ref<SkillInfoIconView> iconView;
    PopupMotion _motion;

    bool _isActive = false;
    Engine::Ref<IBattleUIView> _battleUI;
    Dravel::CoroutineExecuter _executer{*this};
};

}  // namespace Tavrin::Omber::BattleUIView
