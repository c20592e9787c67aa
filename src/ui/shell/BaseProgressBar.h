#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Slider;
}

namespace Tavrin::Omber::GUI {

// How far something has come, in percent.
class IProgressBar {
public:
    virtual ~IProgressBar() = default;
    // Answers how far it is then; it is shown by the next AdvanceTo().
    virtual float AdvanceProgress(float step) = 0;
    virtual void AdvanceTo(float progressValue) = 0;
    virtual void SetAutoProgress(float targetValue, float stepPerFrame) = 0;
    virtual float CurrentProgress() const = 0;
    virtual void SetStartTime(float time) = 0;
};

// Whatever is reported, the bar creeps towards 90 with each report; from there on it tells the truth.
class BaseProgressBar : public Engine::Component, public IProgressBar {
public:
    void Fields(Engine::FieldVisitor& v) override;

    float AdvanceProgress(float step) override;
    void AdvanceTo(float progressValue) override;
    void SetAutoProgress(float targetValue, float stepPerFrame) override;
    float CurrentProgress() const override { return curProgress; }
    void SetStartTime(float time) override { startTime = time; }

private:
    void Show(float value);

    Engine::Ref<Engine::Slider> _loadingBar;  // from 0 to 100
    // Spread over the length of the bar; each goes on when the bar has reached it.
    std::vector<Engine::Ref<Engine::SceneObject>> _lights;
    float _loadingSpeed = 0.03f;
    float autoProgressTarget = 0, autoProgressStep = 0.5f;
    float startTime = 0;
    float curProgress = 0;
};

}  // namespace Tavrin::Omber::GUI
