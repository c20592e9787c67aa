#include "tutorial/InGameTutorialUiView.h"

#include "engine/scene/Transform.h"
#include "tutorial/TutorialScreenMaskView.h"

namespace Tavrin::Omber::Tutorial::Battle {

using namespace Engine;

void InGameTutorialUiView::Fields(FieldVisitor& v) {
    TutorialUiView::Fields(v);
    v("_erase2Indicator", _erase2Indicator);
    v("_erase4Indicator", _erase4Indicator);
    v("_tapFingerIndicatorRoot", _tapFingerIndicatorRoot);
    v("_eraseFigureRoot", _eraseFigureRoot);
    v("_reviveFigureRoot", _reviveFigureRoot);
}

void InGameTutorialUiView::SetActive(bool isActive) {
    SetMaskActive(isActive);
    SetTextActive(isActive);
    SetFingerIndicatorActive(isActive);
    SetTapFingerIndicatorActive(isActive);
    SetSlideFingerIndicatorActive(isActive);
    SetErase2IndicatorActive(isActive);
    SetErase4IndicatorActive(isActive);
    SetEraseFigureActive(isActive);
    SetReviveFigureActive(isActive);
}

void InGameTutorialUiView::UnmaskAll() { _maskView->UnmaskAll(); }

// ---- Hands: these are where they belong at once --------------------------------------------------------------------

void InGameTutorialUiView::MatchIndicatorPositionToMask() {
    if (!_maskView->HasHighlight()) {
        SetErase2IndicatorActive(false);
        SetErase4IndicatorActive(false);
        SetTapFingerIndicatorActive(false);
        return SetFingerIndicatorActive(false);
    }
    const Vector2 min = _maskView->CurrentHighlightMinCoordinate(), max = _maskView->CurrentHighlightMaxCoordinate();
    const Vector2 centre = (min + max) * 0.5f;
    for (const auto& hand : {_erase2Indicator, _erase4Indicator, _tapFingerIndicatorRoot}) {
        hand->SetAnchoredPosition(centre);
    }
    PointAt(min.x, max.x, centre.y);
}

void InGameTutorialUiView::SetErase2IndicatorActive(bool isActive) { _erase2Indicator->Object().SetActive(isActive); }
void InGameTutorialUiView::SetErase4IndicatorActive(bool isActive) { _erase4Indicator->Object().SetActive(isActive); }

void InGameTutorialUiView::SetTapFingerIndicatorActive(bool isActive) {
    _tapFingerIndicatorRoot->Object().SetActive(isActive);
}

void InGameTutorialUiView::SetTapFingerIndicatorPosition(Vector2 position) {
    _tapFingerIndicatorRoot->SetAnchoredPosition(OnCanvas(position));
}

void InGameTutorialUiView::MatchTapFingerIndicatorToTextbox() {
    _tapFingerIndicatorRoot->SetAnchoredPosition(TextBoxLeft());
}

void InGameTutorialUiView::MatchSlideFingerIndicatorToTextbox() {
    _slideFingerIndicatorRoot->SetAnchoredPosition(TextBoxLeft());
}

// ---- Figures -------------------------------------------------------------------------------------------------------

void InGameTutorialUiView::SetEraseFigureActive(bool isActive) { _eraseFigureRoot->SetActive(isActive); }
void InGameTutorialUiView::SetReviveFigureActive(bool isActive) { _reviveFigureRoot->SetActive(isActive); }

}  // namespace Tavrin::Omber::Tutorial::Battle
