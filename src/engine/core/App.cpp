/*
 * Owns the engine's parts and drives the frame. Parts add hooks with At, and Frame runs them phase
 * by phase, with the clock and the inbox served at the start of their own phases. Exceptions from
 * hooks, and from parts being paused, saved or closed, are logged one by one, so the others still
 * get their turn. At the end all parts are closed and saved before the first is destroyed.
 */
#include "engine/core/App.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/Error.h"
#include "engine/core/FunctionRef.h"
#include "engine/core/Log.h"
#include "engine/core/Worker.h"
#include "engine/math/Random.h"

namespace Engine {
namespace {

App* current = nullptr;

// An exception ends only this one.
void Guarded(const char* ending, FunctionRef<void()> work) {
    try {
        work();
    } catch (...) {
        Log::CurrentException(ending);
    }
}

}  // namespace

App::App() : _random(std::make_unique<Engine::Random>()) {
    // Throwing here leaves the living App in place, since the destructor of an unfinished one
    // doesn't run.
    if (current) throw Exception("only one App may live at a time");
    current = this;
    _random->Seed(static_cast<std::uint32_t>(_clock.UtcNow()));
}

App::~App() {
    // By index, because a part that closes may make another, which would invalidate an iterator;
    // the new one is then closed too.
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        Guarded("a part of the program was not closed", [&] { _parts[i]->Close(); });
    }
    Save();
    // Before the parts, which they may use, and what they have left for us too.
    Worker::EndAll();
    _inbox.Clear();
    while (!_parts.empty()) _parts.pop_back();
    // Comes last, so that parts can still reach App::Current while they are destroyed.
    current = nullptr;
}

App& App::Current() {
    if (!current) throw Exception("no App is running");
    return *current;
}

bool App::Exists() { return current != nullptr; }

void App::At(Phase phase, int order, std::function<void()> work) {
    auto& hooks = _hooks[static_cast<int>(phase)];
    // Behind hooks of the same order, so equal ones run in the order in which they were added.
    auto place = std::ranges::upper_bound(hooks, order, {}, [](const auto& hook) { return hook->order; });
    hooks.insert(place, std::make_unique<Hook>(order, std::move(work)));
}

AppPart& App::Add(std::type_index type, std::unique_ptr<AppPart> part) {
    AppPart& added = *part;
    _parts.push_back(std::move(part));
    _partsByType[type] = &added;
    return added;
}

// After a load of 3 s the frame is 0.1 s long, while the real time still moves by 3 s.
void App::LiveFrame(double seconds) { Frame(static_cast<float>(std::min(seconds, 0.1)), seconds); }

void App::RunLive() {
    using SteadyClock = std::chrono::steady_clock;
    constexpr auto kFrame = std::chrono::microseconds(1'000'000 / 60);
    // Begins one frame back, so that the first frame has a length of about 1/60 s and not 0.
    for (auto last = SteadyClock::now() - kFrame; !_quitting;) {
        const auto now = SteadyClock::now();
        LiveFrame(std::chrono::duration<double>(now - last).count());
        last = now;
        // Counted from the frame's start: after 5 ms of work it waits about 11.7 ms, and after
        // more than 1/60 s not at all.
        if (!_quitting) std::this_thread::sleep_until(now + kFrame);
    }
}

void App::Pause(bool paused) {
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        Guarded("a part of the program was not told of a pause", [&] { _parts[i]->Pause(paused); });
    }
    if (paused) Save();
}

void App::Save() {
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        Guarded("a part of the program was not saved", [&] { _parts[i]->Save(); });
    }
}

void App::Frame(float seconds, double realSeconds) {
    for (int phase = 0; phase < static_cast<int>(Phase::Count); ++phase) {
        if (phase == static_cast<int>(Phase::Clocks)) _clock.Advance(seconds, realSeconds);
        if (phase == static_cast<int>(Phase::Inbox)) _inbox.Run();
        const auto& hooks = _hooks[phase];
        for (std::size_t i = 0; i < hooks.size(); ++i) {
            // Inserting moves only the pointers in the vector, so the hook's address serves to
            // find its place again: if its work adds one before index 2, it now stands at 3 and
            // the loop goes on at 4.
            const Hook* const hook = hooks[i].get();
            Guarded("a part of the frame ended with an exception", hook->work);
            // It may have made a part whose hooks stand before it; they wait for the next frame.
            while (hooks[i].get() != hook) ++i;
        }
    }
}

}  // namespace Engine
