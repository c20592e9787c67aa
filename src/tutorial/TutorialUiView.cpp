#include "tutorial/TutorialUiView.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"
#include "tutorial/TutorialScreenMaskView.h"

namespace Tavrin::Omber::Tutorial {

using namespace Engine;

namespace {

// The middle of a box that stands around `centre` as far as the canvas allows.
float Within(float centre, float length, float canvas) {
    if (length >= canvas) return canvas / 2;
    if (centre - length / 2 < 0) return length / 2;
    if (centre + length / 2 > canvas) return canvas - length / 2;
    return centre;
}

float BesideHighlight(float min, float max, float height, float canvas) {
    if (height >= canvas) return canvas / 2;
    if (max + height <= canvas) return max + height / 2;
    if (min - height >= 0) return min - height / 2;
    return Within((min + max) / 2, height, canvas);
}

}  // namespace

void TutorialUiView::Fields(FieldVisitor& v) {
    v("_canvasScaler", _canvasScaler);
    v("_canvasRect", _canvasRect);
    v("_maskView", _maskView);
    v("_textRootRectTransform", _textRootRectTransform);
    v("_textBackgroundRectTransform", _textBackgroundRectTransform);
    v("_tutorialText", _tutorialText);
    v("_tutorialLocalize", _tutorialLocalize);
    v("_tutoriaLocalizationParamsManager", _tutoriaLocalizationParamsManager);
    v("_textCanvasGroup", _textCanvasGroup);
    v("_textBackgroundSizeFitter", _textBackgroundSizeFitter);
    v("_textBackgroundFixedWidth", _textBackgroundFixedWidth);
    v("_slideFingerIndicatorRoot", _slideFingerIndicatorRoot);
    v("_fingerIndicatorRoot", _fingerIndicatorRoot);
    v("_fingerIndicatorImageRectTransform", _fingerIndicatorImageRectTransform);
}

void TutorialUiView::OnLateUpdate() {
    const auto place = [](const Ref<RectTransform>& root) {
        return [&root](Vector2 position) { root->SetAnchoredPosition(position); };
    };
    _textPosition.Apply(place(_textRootRectTransform));
    _fingerPosition.Apply(place(_fingerIndicatorRoot));
    _slideFingerPosition.Apply(place(_slideFingerIndicatorRoot));
    _fingerFacing.Apply([this](Facing facing) { _fingerIndicatorImageRectTransform->SetLocalScale(ScaleOf(facing)); });
}

Vector2 TutorialUiView::OnCanvas(Vector2 position) const {
    return position - (_canvasScaler->ReferenceResolution() - _canvasRect->Size()) * 0.5f;
}

// ---- The mask ------------------------------------------------------------------------------------------------------

void TutorialUiView::SetMaskActive(bool isActive) { _maskView->SetActive(isActive); }
void TutorialUiView::MaskAll() { _maskView->MaskAll(); }
void TutorialUiView::MaskAllInvisible() { _maskView->MaskAllInvisible(); }

void TutorialUiView::SetUnmaskRegionToMatch(const std::vector<RectTransform*>& targetRectTransforms,
                                            const Camera* canvasCamera) {
    _maskView->SetUnmaskRegionToMatch(targetRectTransforms, canvasCamera);
}

void TutorialUiView::SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& allMaskingInformation) {
    _maskView->SetUnmaskRegionToMatch(allMaskingInformation);
}

void TutorialUiView::SetUnmaskRegionCoordinate(Vector2 min, Vector2 max) {
    _maskView->SetUnmaskRegionCoordinate(OnCanvas(min), OnCanvas(max));
}

// ---- The text ------------------------------------------------------------------------------------------------------

void TutorialUiView::SetTextActive(bool isActive) { _textRootRectTransform->Object().SetActive(isActive); }

void TutorialUiView::SetText(const std::string& text) {
    _tutorialText->SetText(text);
    ShowBoxSize();
}

void TutorialUiView::SetTerm(const std::string& termKey, const std::map<std::string, std::string>& parameters) {
    _tutorialLocalize->SetTerm(termKey);
    for (const auto& [name, value] : parameters) _tutoriaLocalizationParamsManager->Set(name, value);
    ShowBoxSize();
}

void TutorialUiView::ShowBoxSize() { Part<LayoutSystem>().Resolve(_textRootRectTransform->Object()); }

void TutorialUiView::SetTextAlpha(float alpha) { _textCanvasGroup->SetAlpha(alpha); }

void TutorialUiView::SetTextPosition(Vector2 position) {
    const float width = _textBackgroundRectTransform->Width();
    _textPosition.Want(OnCanvas({Within(position.x, width, _canvasRect->Width()), position.y}));
}

void TutorialUiView::SetUsePreferredTextWidth(bool usePreferredWidth) {
    _textBackgroundSizeFitter->SetHorizontal(usePreferredWidth ? FitMode::Preferred : FitMode::Off);
    if (!usePreferredWidth) _textBackgroundRectTransform->SetSize(0, _textBackgroundFixedWidth);
}

void TutorialUiView::MatchTextPositionToMask() {
    const Vector2 min = _maskView->CurrentHighlightMinCoordinate(), max = _maskView->CurrentHighlightMaxCoordinate();
    const Vector2 box = _textBackgroundRectTransform->Size(), canvas = _canvasRect->Size();
    _textPosition.Want({Within((min.x + max.x) / 2, box.x, canvas.x), BesideHighlight(min.y, max.y, box.y, canvas.y)});
}

Vector2 TutorialUiView::TextBoxLeft() const {
    return _textPosition.Wanted() - Vector2{_textBackgroundRectTransform->Width() / 2, 0};
}

// ---- Hands ---------------------------------------------------------------------------------------------------------

void TutorialUiView::SetFingerIndicatorActive(bool isActive) { _fingerIndicatorRoot->Object().SetActive(isActive); }

void TutorialUiView::SetFingerIndicatorPosition(Vector2 position) {
    const Vector2 point = OnCanvas(position);
    PointAt(point.x, point.x, point.y);
}

void TutorialUiView::PointAt(float left, float right, float y) {
    const float finger = _fingerIndicatorRoot->Width();
    const bool hasRoom = left - finger > 0;
    _fingerPosition.Want({hasRoom ? left : right + finger, y});
    _fingerFacing.Want(hasRoom ? Facing::ToRight : Facing::ToLeft);
}

void TutorialUiView::SetSlideFingerIndicatorActive(bool isActive) {
    _slideFingerIndicatorRoot->Object().SetActive(isActive);
}

void TutorialUiView::SetSlideFingerIndicatorPosition(Vector2 position) {
    _slideFingerPosition.Want(OnCanvas(position));
}

}  // namespace Tavrin::Omber::Tutorial
