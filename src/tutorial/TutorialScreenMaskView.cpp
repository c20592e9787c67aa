#include "tutorial/TutorialScreenMaskView.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/ui/ScreenPoints.h"

namespace Tavrin::TutorialScreenMask {

using namespace Engine;

// Grows around points of the screen.
class TutorialScreenMaskView::ScreenBounds {
public:
    void Add(Vector2 point) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    // False also when something stands where no camera sees it.
    bool IsOnScreen() const { return min.x <= max.x && std::isfinite(min.x + min.y) && std::isfinite(max.x + max.y); }

    Vector2 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vector2 max{std::numeric_limits<float>::lowest(), std::numeric_limits<float>::lowest()};
};

void TutorialScreenMaskView::Fields(FieldVisitor& v) {
    v("_canvasRect", _canvasRect);
    v("_maskRoot", _maskRoot);
    v("_highlightRect", _highlightRect);
    v("_maskLeft", _maskLeft);
    v("_maskRight", _maskRight);
    v("_maskTop", _maskTop);
    v("_maskBottom", _maskBottom);
    v("_maskAll", _maskAll);
    v("_maskAllInvisible", _maskAllInvisible);
    v("_highlightRegionScale", _highlightRegionScale);
}

void TutorialScreenMaskView::SetActive(bool isActive) { _maskRoot->SetActive(isActive); }

void TutorialScreenMaskView::Cover(Covers what) {
    for (const auto& part : {_highlightRect, _maskLeft, _maskRight, _maskTop, _maskBottom}) {
        part->Object().SetActive(what == Covers::AroundHighlight);
    }
    _maskAll->Object().SetActive(what == Covers::All);
    _maskAllInvisible->Object().SetActive(what == Covers::AllInvisible);
}

// ---- The highlight -------------------------------------------------------------------------------------------------

bool TutorialScreenMaskView::HasHighlight() const { return _highlightRect->Object().IsActiveSelf(); }

void TutorialScreenMaskView::SetUnmaskRegionCoordinate(Vector2 min, Vector2 max) {
    Cover(Covers::AroundHighlight);
    const Vector2 pad = (max - min) * ((_highlightRegionScale - 1) * 0.5f);
    _hole.Want({min - pad, max + pad, _canvasRect->Size()});
    _highlightMin = min;
    _highlightMax = max;
}

void TutorialScreenMaskView::SetUnmaskRegionToMatch(const std::vector<RectTransform*>& targetRectTransforms,
                                                    const Camera* canvasCamera) {
    ScreenBounds bounds;
    for (const RectTransform* target : targetRectTransforms) {
        const auto corners = target->WorldCorners();
        bounds.Add(ScreenPoint(canvasCamera, corners[0]));
        bounds.Add(ScreenPoint(canvasCamera, corners[2]));
    }
    Highlight(bounds);
}

void TutorialScreenMaskView::SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& allMaskingInformation) {
    ScreenBounds bounds;
    for (const TransformMaskingInfo& info : allMaskingInformation) {
        bounds.Add(ScreenPoint(info.viewingCamera, info.boundsToMask.Min()));
        bounds.Add(ScreenPoint(info.viewingCamera, info.boundsToMask.Max()));
    }
    Highlight(bounds);
}

void TutorialScreenMaskView::Highlight(const ScreenBounds& bounds) {
    if (!bounds.IsOnScreen()) {
        Log::Warning("A lesson shows something that isn't there; nothing is covered");
        return UnmaskAll();
    }
    const Vector2 origin = _canvasRect->Rect().Min();
    const auto onCanvas = [&](Vector2 point) { return PointOnRect(*_canvasRect, point, nullptr).value() - origin; };
    SetUnmaskRegionCoordinate(onCanvas(bounds.min), onCanvas(bounds.max));
}

// ---- What is drawn -------------------------------------------------------------------------------------------------

void TutorialScreenMaskView::OnLateUpdate() {
    _hole.Apply([this](const Hole& hole) { ResizeMasks(hole); });
}

void TutorialScreenMaskView::ResizeMasks(const Hole& hole) {
    const Vector2 size = hole.max - hole.min;
    _highlightRect->SetAnchoredPosition((hole.min + hole.max) * 0.5f);
    _highlightRect->SetSizeDelta(size);
    _maskLeft->SetSize(0, std::max(hole.min.x, 0.0f));
    _maskRight->SetSize(0, std::max(hole.canvas.x - hole.max.x, 0.0f));
    _maskBottom->SetSizeDelta({size.x, std::max(hole.min.y, 0.0f)});
    _maskTop->SetSizeDelta({size.x, std::max(hole.canvas.y - hole.max.y, 0.0f)});
    for (const auto& panel : {_maskBottom, _maskTop}) {
        panel->SetPosition({_highlightRect->Position().x, panel->Position().y, 0});
    }
}

}  // namespace Tavrin::TutorialScreenMask
