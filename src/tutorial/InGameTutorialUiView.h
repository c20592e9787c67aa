#pragma once

#include "battle/view/stage/IBattleTutorials.h"
#include "tutorial/TutorialUiView.h"

namespace Tavrin::Omber::Tutorial::Battle {

// Over battles and roads hands show how stones are erased, and figures explain more than a line can.
class InGameTutorialUiView final : public TutorialUiView, public IInGameTutorialUiView {
public:
    static void Methods(Engine::MethodList& m) {
        m("OnFigureConfirmButtonClicked", &InGameTutorialUiView::OnFigureConfirmButtonClicked);
    }
    void Fields(Engine::FieldVisitor& v) override;

    void OnFigureConfirmButtonClicked() { OnConfirmClicked(); }

    void SetActive(bool isActive) override;
    void SetMaskActive(bool isActive) override { TutorialUiView::SetMaskActive(isActive); }
    void MaskAll() override { TutorialUiView::MaskAll(); }
    using TutorialUiView::SetUnmaskRegionToMatch;
    void SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& regions) override {
        TutorialUiView::SetUnmaskRegionToMatch(regions);
    }
    void UnmaskAll() override;

    void SetTextActive(bool isActive) override { TutorialUiView::SetTextActive(isActive); }
    void SetTextAlpha(float alpha) override { TutorialUiView::SetTextAlpha(alpha); }
    void SetText(const std::string& text) override { TutorialUiView::SetText(text); }
    void SetTextPosition(Engine::Vector2 position) override { TutorialUiView::SetTextPosition(position); }
    void MatchTextPositionToMask() override { TutorialUiView::MatchTextPositionToMask(); }

    void MatchIndicatorPositionToMask() override;
    void SetErase2IndicatorActive(bool isActive) override;
    void SetErase4IndicatorActive(bool isActive) override;
    void SetFingerIndicatorActive(bool isActive) override { TutorialUiView::SetFingerIndicatorActive(isActive); }
    void SetTapFingerIndicatorActive(bool isActive) override;
    void SetTapFingerIndicatorPosition(Engine::Vector2 position);
    void MatchTapFingerIndicatorToTextbox();
    void SetSlideFingerIndicatorActive(bool isActive) override {
        TutorialUiView::SetSlideFingerIndicatorActive(isActive);
    }
    void MatchSlideFingerIndicatorToTextbox() override;

    void SetEraseFigureActive(bool isActive) override;
    void SetReviveFigureActive(bool isActive) override;

private:
    Engine::Ref<Engine::RectTransform> _erase2Indicator, _erase4Indicator, _tapFingerIndicatorRoot;
    Engine::Ref<Engine::SceneObject> _eraseFigureRoot, _reviveFigureRoot;
};

}  // namespace Tavrin::Omber::Tutorial::Battle
