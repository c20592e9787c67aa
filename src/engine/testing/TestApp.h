#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/App.h"
#include "engine/core/Desktop.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/math/Random.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/ScriptedHttp.h"
#include "engine/testing/Touch.h"
#include "engine/ui/Input.h"

namespace Engine {

// An App without window, sound or network that a test steps by hand. Its clock starts at 10 s, its chance at seed 1,
// its files lie in a folder of its own that goes with it.
class TestApp : public App {
public:
    // Knows the engine's component classes, and these.
    explicit TestApp(const std::function<void(Registry&)>& classes = {});
    ~TestApp();

    // One frame of this length, taken as given.
    void Step(float seconds) { Frame(seconds); }
    // Frames of 1/60 s.
    void Frames(int count);
    void Run(float seconds);

    void SetStartTime(double seconds) { Clock().SetStartTime(seconds); }
    // From here on the dates stand still; the local time is UTC plus the offset.
    void SetUtc(Ticks utc, Ticks localOffset = 0);

    // Also one that no source of texts has.
    void SetLanguage(const std::string& language);

    Engine::Scenes& Scenes() { return Part<Engine::Scenes>(); }
    SceneObject* Create(std::string name, SceneObject* parent = nullptr) {
        return SceneObject::Create(std::move(name), parent);
    }
    // A copy of what a template's text describes; see scene/Templates.h.
    SceneObject* Load(std::string_view json);

    // Answers all requests.
    ScriptedHttp& Http() { return static_cast<ScriptedHttp&>(Part<Engine::Http>()); }
    // The program's own files.
    const std::string& DataPath() { return Part<Paths>().DataPath(); }
    // What was copied last.
    std::string Clipboard() { return Part<Engine::Clipboard>().Text(); }
    // The pages that were opened in the browser, in order.
    const std::vector<std::string>& Opened() const { return *_opened; }

    // The names of the clips that were played, in order; those that went on after a pause once more.
    const std::vector<std::string>& Sounds() const { return _sounds; }

    void SetScreen(int width, int height, float dpi = 0);

    // Dispatched in the next frame, as many as are wanted.
    void PointerDown(float x, float y) { Input().PointerDown({x, y}); }
    void PointerMove(float x, float y) { Input().PointerMove({x, y}); }
    void PointerUp(float x, float y) { Input().PointerUp({x, y}); }
    void Press(InputKey key) { Input().Press(key); }
    void Type(std::string text) { Input().Type(std::move(text)); }
    // These step the frames that they take: a press and a release in the middle of an object, and a drag. A tap that
    // would meet another object throws.
    void Tap(const SceneObject& object) { Tap(TouchPointOf(object)); }
    void Tap(Vector2 point);
    void Drag(Vector2 from, Vector2 to, int frames = 10);
    // Where the middle of an object is seen.
    Vector2 ScreenPointOf(const SceneObject& object) const { return Engine::ScreenPointOf(object); }
    Engine::Input& Input() { return Part<Engine::Input>(); }

    // The log's lines of one level, since the start.
    std::vector<std::string> Logged(LogLevel level) const;

private:
    struct FixedDate : WallClock {
        Ticks utc = 0, offset = 0;
        Ticks UtcNow() const override { return utc; }
        Ticks LocalOffset(Ticks) const override { return offset; }
    };

    FixedDate _date;
    const std::vector<std::string>* _opened;
    std::vector<std::string> _sounds;
    Connections _connections;
    std::vector<std::pair<LogLevel, std::string>> _lines;
    Log::Listener _listener;
};

}  // namespace Engine
