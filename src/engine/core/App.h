#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Inbox.h"

namespace Engine {

class Random;

// What happens in a frame, in this order.
enum class Phase {
    SceneSwitch,  // loads that are ready and allowed become active
    Clocks,       // the frame number and the frame's deltas are fixed
    Inbox,        // work from other threads, finished requests, native messages
    Input,        // keys, then pointer events, then text
    Start,
    Update,
    Animation,  // tweens, animators and their events, rigs, particles, sounds, videos
    LateUpdate,
    Layout,
    Render,
    End,  // what was destroyed hears it and is freed
    Count,
};

// One piece of the running engine that lives as long as the App: the scenes, the sounds, the pointer. It hooks itself
// into the frame with App::At.
class AppPart {
public:
    virtual ~AppPart() = default;
    // The window was hidden, or is shown again.
    virtual void Pause(bool /*paused*/) {}
    // The program ends; all other parts are still there.
    virtual void Close() {}
    // What shall last must reach the disk: all parts have heard of the pause or the end, and nobody has waited yet.
    virtual void Save() {}
};

// A running program: its clocks, its frame loop and all that the engine holds. Everything of the outside world hangs on
// it, and a test can replace each piece. Only one lives at a time.
class App {
public:
    App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;
    ~App();

    // The living App. Only the engine and the asynchronous runtime ask for it; all else is handed what it needs.
    static App& Current();
    static bool Exists();

    Engine::Clock& Clock() { return _clock; }
    Engine::Inbox& Inbox() { return _inbox; }
    // The shared source of chance.
    Engine::Random& Random() { return *_random; }

    // Work of every frame, in a phase; smaller orders run first.
    void At(Phase phase, int order, std::function<void()> work);

    // A part of the engine, made when it is first asked for.
    template <class T>
    T& Part() {
        auto found = _partsByType.find(typeid(T));
        if (found != _partsByType.end()) [[likely]]
            return static_cast<T&>(*found->second);
        return static_cast<T&>(Add(typeid(T), std::make_unique<T>(*this)));
    }
    // Puts a part of one's own, of T or derived from it, in the place of T. Before T is first asked for.
    template <class T>
    T& Install(std::unique_ptr<T> part) {
        return static_cast<T&>(Add(typeid(T), std::move(part)));
    }

    // One frame of this length.
    void Frame(float seconds) { Frame(seconds, seconds); }
    // One frame after this much time of the world. It is at most 0.1 s long, so that a load makes nothing jump.
    void LiveFrame(double seconds);
    // Live frames, 60 a second, until somebody ends the program.
    void RunLive();

    // For whoever owns the window.
    void Pause(bool paused);
    // Ends the program after this frame.
    void Quit() { _quitting = true; }
    bool IsQuitting() const { return _quitting; }

private:
    struct Hook {
        int order;
        std::function<void()> work;
    };

    AppPart& Add(std::type_index type, std::unique_ptr<AppPart> part);
    void Save();
    void Frame(float seconds, double realSeconds);

    Engine::Clock _clock;
    Engine::Inbox _inbox;
    std::unique_ptr<Engine::Random> _random;
    std::vector<std::unique_ptr<Hook>> _hooks[static_cast<int>(Phase::Count)];
    std::vector<std::unique_ptr<AppPart>> _parts;  // destroyed newest first
    std::unordered_map<std::type_index, AppPart*> _partsByType;
    bool _quitting = false;
};

}  // namespace Engine
