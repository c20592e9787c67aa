#pragma once

#include <array>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/board/IPanelView.h"
#include "battle/view/interface/BottomUIController.h"
#include "engine/scene/Component.h"

namespace Engine {
class Graphic;
}

namespace GamePlay {

class AssistantButtonView;
class StonePanelView;

// The bar at the bottom of the screen: the board between two assistants, and what darkens it while it can't be touched.
class BottomUIGroup final : public Engine::Component, public IMaskableUIView {
public:
    // How a part of the bar stands, to be written down and given back.
    struct AnchorParameter {
        Engine::Vector3 localposition, localscale, localrotation;

        void SetParamter(const Engine::Transform& from);
        void SetAnchor(Engine::Transform& to) const;
    };
    // For whoever moves its parts and puts them back.
    AnchorParameter frameParameter, mainPanelParameter, assist1Parameter, assist2Parameter;

    BottomUIGroup() : _bottomUIController(*this) {}

    void Init(BattleModel::ISkillInfo* skillInfo);
    BottomUIController& Controller() { return _bottomUIController; }
    StonePanelView& StonePanel() const { return *_stonePanelView; }
    std::array<AssistantButtonView*, 2> Assistants() const { return {_firstAssistant.Get(), _secondAssistant.Get()}; }

    void SetVisible(bool visible);
    void SetClickable(bool clickable);

    void ShowMask(PanelMaskType type) override { Fade(type, kMaskAlpha); }
    void HideMask(PanelMaskType type) override { Fade(type, 0); }
    void ShowMaskImmediately(PanelMaskType type) override;
    void HideMaskImmediately(PanelMaskType type) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

private:
    static constexpr float kMaskAlpha = 0.5f;

    Engine::Graphic& MaskOf(PanelMaskType type) const;
    void Fade(PanelMaskType type, float alpha);
    Tavrin::Tessel::Routine Fade(Engine::Graphic& mask, float alpha);

    Engine::Ref<StonePanelView> _stonePanelView;
    Engine::Ref<AssistantButtonView> _firstAssistant, _secondAssistant;
    Engine::Ref<Engine::Graphic> _fullPanelMask, _panelMaskForAssistantSkill, _panelMaskForStonePicking;
    Engine::Ref<Engine::SceneObject> _assistantSkillFrame;

    bool _isClickable = false;
    BottomUIController _bottomUIController;
    Dravel::CoroutineExecuter _maskExecuter{*this};
};

}  // namespace GamePlay
