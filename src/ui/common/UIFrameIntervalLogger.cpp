#include "ui/common/UIFrameIntervalLogger.h"

#include <algorithm>

#include "async/executors/Coroutine.h"
#include "engine/assets/Assets.h"
#include "engine/render/Screen.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "net/AppVariable.h"

using Engine::Format;

namespace {

std::string BuildInfo(Engine::Assets& assets) {
    const auto text = assets.Read("app_variable.json");
    Tavrin::Ostrel::AppVariable variables(text.value_or("{}"));
    const auto get = [&](const char* name) { return variables.Get<std::string>(name, ""); };
    return Format("name: {0}\n#: {1}\nRev: {2}", get("JenkinsJobName"), get("JenkinsBuildNumber"), get("RevisionHash"));
}

}  // namespace

void UIFrameIntervalLogger::Fields(Engine::FieldVisitor& v) {
    v("_resolutionText", _resolutionText);
    v("_intervalText", _intervalText);
    v("_FPSText", _FPSText);
    v("_revisionText", _revisionText);
    v("_hideButtonText", _hideButtonText);
    v("_startButtonText", _startButtonText);
    v("_hideButton", _hideButton);
    v("_startButton", _startButton);
    v("_infoContainer", _infoContainer);
}

void UIFrameIntervalLogger::OnStart() {
    if (!Object().Parent()) Object().KeepAcrossScenes();
    _hideButton->Clicked.Connect(Owned(), [this] { Hide(); });
    _startButton->Clicked.Connect(Owned(), [this] {
        _startButtonText->SetText(_active ? "<color=red> Stop </color>" : "<color=lime> Start </color>");
        Start(!_active);
    });
    _revisionText->SetText(BuildInfo(Part<Engine::Assets>()));
}

void UIFrameIntervalLogger::Start(bool active) {
    _active = active;
    _executor.Clear();
    if (!active) return;
    _statistics = {};
    _executor.Add(FPS());
}

void UIFrameIntervalLogger::Hide() {
    _hideButtonText->SetText(_isHidden ? "Show" : "Hide");
    _infoContainer->SetActive(_isHidden);
    _isHidden = !_isHidden;
    if (_isHidden) Start(false);
}

void UIFrameIntervalLogger::OnUpdate() {
    const float seconds = Clock().UnscaledDelta();
    if (_active && seconds > 0) {
        Statistics& now = _statistics;
        const auto interval = static_cast<std::uint32_t>(seconds * 1000);
        now.maxInterval = std::max(now.maxInterval, interval);
        now.minInterval = std::min(now.minInterval, interval);
        now.accumulatedTime += interval;
        ++now.accumulateCount;
        now.accum += 1 / seconds;
        ++now.frames;
        now.totalAccum += now.accum;
        now.totalFrames += now.frames;

        const Engine::Vector2 screen = Part<Engine::Screen>().Size();
        _intervalText->SetText(IntervalStatString());
        _FPSText->SetText(FPSText());
        _resolutionText->SetText(Format("W: {0}\nH: {1}", screen.x, screen.y));
    }
    _executor.Resume(Clock().Delta());
}

Tavrin::Tessel::Routine UIFrameIntervalLogger::FPS() {
    constexpr float kFrequency = 0.5f;  // seconds

    for (;; co_yield Tavrin::Tessel::Coroutine::Sleep(kFrequency)) {
        Statistics& now = _statistics;
        if (now.frames == 0) continue;
        now.fps = now.accum / static_cast<float>(now.frames);
        now.meanFPS = now.totalAccum / static_cast<float>(now.totalFrames);
        now.minFPS = std::min(now.minFPS, now.fps);
        now.fpsColor = now.fps >= 30 ? "lime" : now.fps > 10 ? "red" : "yellow";
        now.accum = 0;
        now.frames = 0;
    }
}

std::string UIFrameIntervalLogger::MeanInterval() const {
    if (_statistics.accumulateCount <= 9) return "N/A";
    const double mean = static_cast<double>(_statistics.accumulatedTime) / _statistics.accumulateCount;
    return Format("<color={0}>{1:0.0}</color>", mean <= 34 ? "lime" : mean <= 50 ? "orange" : "red", mean);
}

std::string UIFrameIntervalLogger::IntervalStatString() const {
    return Format("<color=magenta>Max:  {0:0.0} </color>\n<color=cyan>Min:  {1:0.0} </color>\nMean: {2}",
                  _statistics.maxInterval, _statistics.minInterval, MeanInterval());
}

std::string UIFrameIntervalLogger::FPSText() const {
    return Format("<color={0}>Cur:  {1:0.0} </color>\nMin:  {2:0.0}\nMean: {3:0.0}", _statistics.fpsColor,
                  _statistics.fps, _statistics.minFPS, _statistics.meanFPS);
}
