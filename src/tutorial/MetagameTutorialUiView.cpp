#include "tutorial/MetagameTutorialUiView.h"

#include "engine/render/Camera.h"
#include "tutorial/TutorialScreenMaskView.h"

namespace Tavrin::Omber::Tutorial::Metagame {

using namespace Engine;

void MetagameTutorialUiView::Fields(FieldVisitor& v) {
    TutorialUiView::Fields(v);
    v("_figureRoot", _figureRoot);
    v("_figureImageRectTransform", _figureImageRectTransform);
}

void MetagameTutorialUiView::Initialize(Locators unmaskRegionLocators, Camera* camera) {
    _unmaskRegionLocators = std::move(unmaskRegionLocators);
    _camera = camera;
    if (_maskView) _maskView->OnMaskAllMaskClicked.Connect(Owned(), [this] { OnMaskAllMaskClicked(); });
}

void MetagameTutorialUiView::SetActive(bool isActive) {
    SetMaskActive(isActive);
    SetTextActive(isActive);
    SetFingerIndicatorActive(isActive);
    SetFigureActive(isActive);
}

void MetagameTutorialUiView::SetFigureActive(bool isActive) { _figureRoot->Object().SetActive(isActive); }

void MetagameTutorialUiView::SetFigureFacing(Facing facing) {
    _figureImageRectTransform->SetLocalScale(ScaleOf(facing));
}

void MetagameTutorialUiView::SetUnmaskRegionToMatch(MaskingTarget target, const std::string& param) {
    const auto index = static_cast<std::size_t>(target);
    const bool isKnown = index < _unmaskRegionLocators.size() && _unmaskRegionLocators[index];
    _maskView->SetUnmaskRegionToMatch(isKnown ? _unmaskRegionLocators[index](param) : std::vector<RectTransform*>(),
                                      _camera.Get());
}

void MetagameTutorialUiView::MatchIndicatorPositionToMask() {
    const Vector2 min = _maskView->CurrentHighlightMinCoordinate(), max = _maskView->CurrentHighlightMaxCoordinate();
    PointAt(min.x, max.x, (min.y + max.y) / 2);
}

}  // namespace Tavrin::Omber::Tutorial::Metagame
