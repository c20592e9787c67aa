#include "ui/shell/BaseProgressBar.h"

#include <algorithm>

#include "engine/ui/Slider.h"

namespace Tavrin::Omber::GUI {

void BaseProgressBar::Fields(Engine::FieldVisitor& v) {
    v("_loadingBar", _loadingBar);
    v("_loadingSpeed", _loadingSpeed);
}

float BaseProgressBar::AdvanceProgress(float step) {
    return curProgress = std::clamp(curProgress + step, 0.0f, 100.0f);
}

void BaseProgressBar::AdvanceTo(float progressValue) {
    constexpr float kCreepsTo = 90;
    curProgress = std::clamp(progressValue, 0.0f, 100.0f);
    const float shown = _loadingBar->Value();
    _loadingBar->SetValue(curProgress < kCreepsTo ? shown + (kCreepsTo - shown) * _loadingSpeed : curProgress);
}

void BaseProgressBar::SetAutoProgress(float targetValue, float stepPerFrame) {
    autoProgressTarget = targetValue;
    autoProgressStep = stepPerFrame;
}

}  // namespace Tavrin::Omber::GUI
