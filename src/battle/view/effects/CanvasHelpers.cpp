#include "battle/view/effects/CanvasHelpers.h"

#include <algorithm>

#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"

using namespace Engine;

void CompositeImage::Fields(FieldVisitor& v) {
    v("minSize", _minSize);
    v("maxSize", _maxSize);
}

void CompositeImage::SetSize(float x, float y) {
    RectTransform* rect = Object().Rect();
    if (!rect) return;
    const auto within = [](float value, float min, float max) { return std::max(min, std::min(value, max)); };
    rect->SetSize(0, within(x, _minSize.x, _maxSize.x));
    rect->SetSize(1, within(y, _minSize.y, _maxSize.y));
}

Vector2 CompositeImage::currentSize() const { return Object().Rect() ? Object().Rect()->Size() : Vector2(); }
Vector3 CompositeImage::currentPosition() const { return Object().Rect() ? Transform().Position() : Vector3(); }

namespace {

void MatchHeight(const Component& component, bool onWiderScreens) {
    auto* scaler = component.Get<CanvasScaler>();
    if (!scaler) return;
    const Vector2 screen = component.Part<Screen>().Size(), page = scaler->ReferenceResolution();
    const float difference = screen.x / screen.y - page.x / page.y;
    scaler->SetMatchShare((onWiderScreens ? difference > 0 : difference < 0) ? 1 : 0);
}

}  // namespace

void CustomCanvasScale::OnStart() { MatchHeight(*this, true); }
void CustomLoadingCanvasScaler::OnStart() { MatchHeight(*this, false); }
