#include "engine/testing/TestApp.h"

#include <cmath>

#include "engine/Project.h"
#include "engine/audio/Audio.h"
#include "engine/render/Screen.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Templates.h"
#include "engine/text/Localization.h"

namespace Engine {
namespace {

struct TestClipboard : Clipboard {
    using Clipboard::Clipboard;
    void SetText(const std::string& text) override { _text = text; }
    std::string Text() const override { return _text; }

private:
    std::string _text;
};

struct TestBrowser : Browser {
    using Browser::Browser;
    bool Open(const std::string& url) override {
        opened.push_back(url);
        return true;
    }

    std::vector<std::string> opened;
};

}  // namespace

TestApp::TestApp(const std::function<void(Registry&)>& classes)
    : _listener([this](LogLevel level, std::string_view text) { _lines.emplace_back(level, text); }) {
    Log::SetConsoleLevel(LogLevel::Error);
    SetStartTime(10);
    Random().Seed(1);
    Install<Paths>(std::make_unique<PassingPaths>());
    Install<Engine::Clipboard>(std::make_unique<TestClipboard>(*this));
    auto browser = std::make_unique<TestBrowser>(*this);
    // Taken before the browser is moved into the app. The move hands over ownership only, so the
    // list keeps its address while that browser stays installed.
    _opened = &browser->opened;
    Install<Browser>(std::move(browser));
    Install<Engine::Http>(std::make_unique<ScriptedHttp>(*this));
    RegisterEngine(Scenes().Classes());
    Part<Audio>().Started.Connect(_connections,
                                  [this](const AudioSource& source) { _sounds.push_back(source.Clip()->Name()); });
    if (classes) classes(Scenes().Classes());
}

// The clock may hold a pointer to _date, a member that is gone before the base class App is
// destroyed.
TestApp::~TestApp() { Clock().SetWallClock(nullptr); }

void TestApp::Frames(int count) {
    for (int i = 0; i < count; ++i) Step(1.0f / 60);
}

// Rounds up to whole frames: 0.26 s is 15.6 and takes 16. The small deduction keeps a product just
// above a whole number from costing one frame more; 0.25 s still takes 15.
void TestApp::Run(float seconds) { Frames(static_cast<int>(std::ceil(seconds * 60 - 0.001f))); }

SceneObject* TestApp::Load(std::string_view json) { return Instantiate(&ReadTemplate(json, "test")->Root()); }

void TestApp::SetUtc(Ticks utc, Ticks localOffset) {
    _date.utc = utc;
    _date.offset = localOffset;
    Clock().SetWallClock(&_date);
}

void TestApp::SetLanguage(const std::string& language) {
    auto& localization = Part<Localization>();
    // A language that is not supported yet gets a source that names it but holds no texts, so that
    // it can be chosen all the same.
    if (!localization.IsSupported(language)) {
        auto source = std::make_unique<LocalizationSource>();
        source->languages.push_back(language);
        localization.AddSource(AssetRef<LocalizationSource>(std::move(source)));
    }
    localization.SetLanguage(language);
}

void TestApp::SetScreen(int width, int height, float dpi) { Part<Screen>().Resize(width, height, dpi); }

void TestApp::Tap(Vector2 point) {
    PointerDown(point.x, point.y);
    // Press and release go into separate frames, so that the program sees the pointer held in
    // between.
    Frames(1);
    PointerUp(point.x, point.y);
    Frames(1);
}

void TestApp::Drag(Vector2 from, Vector2 to, int frames) {
    PointerDown(from.x, from.y);
    Frames(1);
    for (int i = 1; i <= frames; ++i) {
        // Starts at i = 1, since the press already stands at the start; with 10 frames the moves
        // go in tenths and the last reaches the end. The whole drag takes two frames more than
        // asked, for press and release.
        const Vector2 point = Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
        PointerMove(point.x, point.y);
        Frames(1);
    }
    PointerUp(to.x, to.y);
    Frames(1);
}

std::vector<std::string> TestApp::Logged(LogLevel level) const {
    std::vector<std::string> lines;
    for (const auto& [of, text] : _lines) {
        if (of == level) lines.push_back(text);
    }
    return lines;
}

}  // namespace Engine
