#include "ui/shell/BaseProgressBar.h"

#include <algorithm>

#include "engine/ui/Slider.h"

namespace Tavrin::Omber::GUI {

void BaseProgressBar::Fields(Engine::FieldVisitor& v) {
    v("_loadingBar", _loadingBar);
    v("_loadingSpeed", _loadingSpeed);
    v("_lights", _lights);
}

float BaseProgressBar::AdvanceProgress(float step) {
    return curProgress = std::clamp(curProgress + step, 0.0f, 100.0f);
}

void BaseProgressBar::AdvanceTo(float progressValue) {
    constexpr float kCreepsTo = 90;
    curProgress = std::clamp(progressValue, 0.0f, 100.0f);
    const float shown = _loadingBar->Value();
    Show(curProgress < kCreepsTo ? shown + (kCreepsTo - shown) * _loadingSpeed : curProgress);
}

void BaseProgressBar::Show(float value) {
    _loadingBar->SetValue(value);
    for (std::size_t i = 0; i < _lights.size(); ++i) {
        const float place =
            _lights.size() > 1 ? 100 * static_cast<float>(i) / static_cast<float>(_lights.size() - 1) : 0;
        if (_lights[i]) _lights[i]->SetActive(_loadingBar->Value() >= place);
    }
}

void BaseProgressBar::SetAutoProgress(float targetValue, float stepPerFrame) {
    autoProgressTarget = targetValue;
    autoProgressStep = stepPerFrame;
}

}  // namespace Tavrin::Omber::GUI
