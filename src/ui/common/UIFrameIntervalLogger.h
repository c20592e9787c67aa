#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

// Shows over everything how long frames take.
class UIFrameIntervalLogger final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    // All since it was started.
    struct Statistics {
        std::uint32_t maxInterval = 0, minInterval = std::numeric_limits<std::uint32_t>::max();  // milliseconds
        std::uint64_t accumulatedTime = 0;
        std::uint32_t accumulateCount = 0;
        // Sums of the present sample's rates, and of these sums after each frame.
        float accum = 0, totalAccum = 0;
        int frames = 0, totalFrames = 0;
        float fps = 0, minFPS = 99999, meanFPS = 0;
        const char* fpsColor = "lime";
    };

    std::string MeanInterval() const;
    std::string IntervalStatString() const;
    std::string FPSText() const;
    void Start(bool active);
    void Hide();
    // Takes a sample again and again.
    Tavrin::Tessel::Routine FPS();

    Engine::Ref<Engine::Label> _resolutionText, _intervalText, _FPSText, _revisionText, _hideButtonText,
        _startButtonText;
    Engine::Ref<Engine::Button> _hideButton, _startButton;
    Engine::Ref<Engine::SceneObject> _infoContainer;
    bool _isHidden = false, _active = false;
    Statistics _statistics;
    Tavrin::Tessel::Executor _executor{*this};
};
