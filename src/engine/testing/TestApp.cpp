#include "engine/testing/TestApp.h"

#include <cmath>

#include "engine/render/Render.h"
#include "engine/scene/Templates.h"

namespace Engine {

TestApp::TestApp(const std::function<void(Registry&)>& classes)
    : _listener([this](LogLevel level, std::string_view text) { _lines.emplace_back(level, text); }) {
    Log::SetConsoleLevel(LogLevel::Error);
    SetStartTime(10);
    Random().Seed(1);
    RegisterRender(Scenes().Classes());
    if (classes) classes(Scenes().Classes());
}

TestApp::~TestApp() { Clock().SetWallClock(nullptr); }

void TestApp::Frames(int count) {
    for (int i = 0; i < count; ++i) Step(1.0f / 60);
}

void TestApp::Run(float seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 0.001f))); }

SceneObject* TestApp::Load(std::string_view json) { return Instantiate(&ReadTemplate(json, "test")->Root()); }

void TestApp::SetUtc(Ticks utc, Ticks localOffset) {
    _date.utc = utc;
    _date.offset = localOffset;
    Clock().SetWallClock(&_date);
}

std::vector<std::string> TestApp::Logged(LogLevel level) const {
    std::vector<std::string> lines;
    for (const auto& [of, text] : _lines) {
        if (of == level) lines.push_back(text);
    }
    return lines;
}

}  // namespace Engine
