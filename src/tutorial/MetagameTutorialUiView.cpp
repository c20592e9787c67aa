#include "tutorial/MetagameTutorialUiView.h"

#include "engine/render/Camera.h"
#include "engine/ui/ScrollView.h"
#include "tutorial/TutorialScreenMaskView.h"

namespace Tavrin::Omber::Tutorial::Metagame {

using namespace Engine;

void MetagameTutorialUiView::Fields(FieldVisitor& v) {
    TutorialUiView::Fields(v);
    v("_figureRoot", _figureRoot);
    v("_figureImageRectTransform", _figureImageRectTransform);
    v("_faceRoot", _faceRoot);
}

void MetagameTutorialUiView::Initialize(Locators unmaskRegionLocators, Camera* camera) {
    _unmaskRegionLocators = std::move(unmaskRegionLocators);
    _camera = camera;
    if (_maskView) _maskView->OnMaskAllMaskClicked.Connect(Owned(), [this] { OnMaskAllMaskClicked(); });
}

void MetagameTutorialUiView::SetActive(bool isActive) {
    LetMove();
    SetMaskActive(isActive);
    SetTextActive(isActive);
    SetFingerIndicatorActive(isActive);
    SetFigureActive(isActive);
}

void MetagameTutorialUiView::SetFigureActive(bool isActive) {
    _figureRoot->Object().SetActive(isActive);
    _faceRoot->Object().SetActive(!isActive);
}

void MetagameTutorialUiView::SetFigureFacing(Facing facing) {
    _figureImageRectTransform->SetLocalScale(ScaleOf(facing));
}

void MetagameTutorialUiView::SetUnmaskRegionToMatch(MaskingTarget target, const std::string& param) {
    const auto index = static_cast<std::size_t>(target);
    const bool isKnown = index < _unmaskRegionLocators.size() && _unmaskRegionLocators[index];
    const std::vector<RectTransform*> targets =
        isKnown ? _unmaskRegionLocators[index](param) : std::vector<RectTransform*>();
    HoldStill(targets);
    _maskView->SetUnmaskRegionToMatch(targets, _camera.Get());
}

void MetagameTutorialUiView::HoldStill(const std::vector<RectTransform*>& targets) {
    LetMove();
    for (const RectTransform* target : targets) {
        ScrollView* const list = target->Object().GetInParents<ScrollView>();
        if (!list || !list->IsEnabled()) continue;
        list->SetEnabled(false);
        _heldStill.emplace_back(list);
    }
}

void MetagameTutorialUiView::LetMove() {
    for (const auto& list : _heldStill) {
        if (list) list->SetEnabled(true);
    }
    _heldStill.clear();
}

void MetagameTutorialUiView::MatchIndicatorPositionToMask() {
    if (!_maskView->HasHighlight()) return SetFingerIndicatorActive(false);
    const Vector2 min = _maskView->CurrentHighlightMinCoordinate(), max = _maskView->CurrentHighlightMaxCoordinate();
    PointAt(min.x, max.x, (min.y + max.y) / 2);
}

}  // namespace Tavrin::Omber::Tutorial::Metagame
