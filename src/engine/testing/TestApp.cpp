#include "engine/testing/TestApp.h"

#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "engine/core/Error.h"

namespace Engine {
namespace {

// A folder that nobody else has.
struct TestPaths : Paths {
    TestPaths() : Paths(NewFolder(), "") {}
    ~TestPaths() override { Files::Delete(DataPath()); }

    static std::string NewFolder() {
        std::string path = (std::filesystem::temp_directory_path() / "omber-test-XXXXXX").string();
        if (!mkdtemp(path.data())) throw Exception("there is no room for a test's files");
        return path;
    }
};

struct TestClipboard : Clipboard {
    using Clipboard::Clipboard;
    void SetText(const std::string& text) override { _text = text; }
    std::string Text() const override { return _text; }

private:
    std::string _text;
};

struct TestBrowser : Browser {
    using Browser::Browser;
    void Open(const std::string& url) override { opened.push_back(url); }

    std::vector<std::string> opened;
};

}  // namespace

TestApp::TestApp(const std::function<void(Registry&)>& classes)
    : _listener([this](LogLevel level, std::string_view text) { _lines.emplace_back(level, text); }) {
    Log::SetConsoleLevel(LogLevel::Error);
    SetStartTime(10);
    Random().Seed(1);
    Install<Paths>(std::make_unique<TestPaths>());
    Install<Engine::Clipboard>(std::make_unique<TestClipboard>(*this));
    auto browser = std::make_unique<TestBrowser>(*this);
    _opened = &browser->opened;
    Install<Browser>(std::move(browser));
    Install<Engine::Http>(std::make_unique<ScriptedHttp>(*this));
    if (classes) classes(Scenes().Classes());
}

TestApp::~TestApp() { Clock().SetWallClock(nullptr); }

void TestApp::Frames(int count) {
    for (int i = 0; i < count; ++i) Step(1.0f / 60);
}

void TestApp::Run(float seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 0.001f))); }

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
