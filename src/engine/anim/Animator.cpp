#include "engine/anim/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"

namespace Engine {
namespace {

// A long frame may run through several short states; a ring of states without length ends here.
constexpr int kMostExitsInAFrame = 8;
// And one may pass a tiny loop so often that nobody could tell.
constexpr float kMostRoundsInAFrame = 1000;

void CheckClip(const Clip* clip, const std::string& name, SceneObject& object,
               FunctionRef<void(const std::string&)> report) {
    if (!clip) return;
    for (const std::string& address : clip->FindMissing(object)) {
        report("the clip of \"" + name + "\" drives \"" + address + "\", which isn't there");
    }
}

}  // namespace

// ---- Life ----------------------------------------------------------------------------------------------------------

void Animator::OnEnable() {
    Prepare();
    Part<Animators>().Add(*this);
}

void Animator::OnDisable() { Part<Animators>().Remove(*this); }

void Animator::Prepare() {
    // An unloaded controller reads as none, but leaves its layers behind.
    if (_prepared == controller && (controller || _layers.empty())) return;
    _prepared = controller;
    Rebind();
}

void Animator::Rebind() {
    ++_turn;
    _parameters.clear();
    _layers.clear();
    _bound.clear();
    _stopped = false;
    if (!_prepared) return;
    for (const AnimatorParameter& parameter : _prepared->parameters) _parameters[parameter.name] = parameter.value;
    _layers.reserve(_prepared->layers.size());
    for (const AnimatorLayer& source : _prepared->layers) {
        _layers.push_back({&source, {}, {}});
        Enter(_layers.back(), source.start, 0);
    }
}

void Animator::Check(FunctionRef<void(const std::string&)> report) {
    if (!controller) return;
    for (const AnimatorLayer& layer : controller->layers) {
        for (const auto& [name, state] : layer.states) CheckClip(state.clip.Get(), name, Object(), report);
    }
}

// ---- Parameters ----------------------------------------------------------------------------------------------------

void Animator::Set(std::string_view parameter, float value) {
    Prepare();
    const auto found = _parameters.find(parameter);
    if (found == _parameters.end()) {
        Log::Warning(Object().Path() + " has no animation parameter \"" + std::string(parameter) + "\"");
    } else {
        found->second = value;
    }
}

float Animator::Parameter(std::string_view parameter) const {
    const auto found = _parameters.find(parameter);
    return found == _parameters.end() ? 0 : found->second;
}

// ---- States --------------------------------------------------------------------------------------------------------

void Animator::Enter(Layer& layer, std::string_view name, float seconds, float normalizedTime) {
    const auto found = layer.source->states.find(std::string(name));
    if (found == layer.source->states.end()) {
        Log::Warning(Object().Path() + " has no animation state \"" + std::string(name) + "\"");
        return;
    }
    const AnimatorState& state = found->second;
    const Clip* clip = state.clip.Get();
    const Playing entered{&found->first, &state, normalizedTime * (clip ? clip->length : 1), true};
    if (seconds > 0 && layer.current.state) {
        layer.isFrozen = layer.next.state && (layer.isFrozen || !layer.next.fresh);
        layer.next = entered;
        layer.fade = seconds;
        layer.faded = 0;
    } else {
        layer.current = entered;
        layer.next = {};
    }
    ++layer.entries;
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
    Prepare();
    if (layer < 0 || layer >= LayerCount()) return;
    _stopped = false;
    Enter(_layers[layer], state, 0, normalizedTime);
}

void Animator::CrossFade(std::string_view state, float seconds, int layer) {
    Prepare();
    if (layer < 0 || layer >= LayerCount()) return;
    _stopped = false;
    Enter(_layers[layer], state, seconds);
}

const Animator::Layer* Animator::LayerAt(int layer) const {
    return _prepared && layer >= 0 && layer < LayerCount() ? &_layers[layer] : nullptr;
}

bool Animator::IsInTransition(int layer) const {
    const Layer* const found = LayerAt(layer);
    return found && found->next.state;
}

AnimatorStateInfo Animator::Info(const Playing& playing) {
    if (!playing.state) return {};
    const Clip* clip = playing.state->clip.Get();
    const float length = clip && clip->length > 0 ? clip->length : 1;
    return AnimatorStateInfo(*playing.name, playing.time / length);
}

AnimatorStateInfo Animator::CurrentState(int layer) const {
    const Layer* const found = LayerAt(layer);
    return found ? Info(found->current) : AnimatorStateInfo();
}

AnimatorStateInfo Animator::NextState(int layer) const {
    const Layer* const found = LayerAt(layer);
    return found ? Info(found->next) : AnimatorStateInfo();
}

std::vector<const Clip*> Animator::Clips() const {
    std::vector<const Clip*> clips;
    if (!controller) return clips;
    for (const AnimatorLayer& layer : controller->layers) {
        for (const auto& [name, state] : layer.states) {
            const Clip* clip = state.clip.Get();
            if (clip && std::ranges::find(clips, clip) == clips.end()) clips.push_back(clip);
        }
    }
    return clips;
}

// ---- Moving on -----------------------------------------------------------------------------------------------------

void Animator::Update(float seconds) {
    Prepare();
    if (_stopped) return;
    const int turn = _turn;
    for (std::size_t i = 0; turn == _turn && i < _layers.size(); ++i) Step(_layers[i], seconds);
}

bool Animator::TakeTransition(Layer& layer) {
    const auto holds = [&](const AnimatorCondition& condition) {
        const float value = Parameter(condition.parameter);
        switch (condition.test) {
            case AnimatorCondition::Test::Equal: return value == condition.value;
            case AnimatorCondition::Test::NotEqual: return value != condition.value;
            case AnimatorCondition::Test::Less: return value < condition.value;
            case AnimatorCondition::Test::Greater: return value > condition.value;
        }
        return false;
    };
    for (const AnimatorTransition& transition : layer.source->transitions) {
        const std::string& current = *layer.current.name;
        if (transition.from.empty() ? transition.to == current : transition.from != current) continue;
        if (!std::ranges::all_of(transition.when, holds)) continue;
        for (const AnimatorCondition& condition : transition.when) {
            const auto parameter =
                std::ranges::find(_prepared->parameters, condition.parameter, &AnimatorParameter::name);
            if (parameter->kind == ParameterKind::Trigger) _parameters[condition.parameter] = 0;
        }
        Enter(layer, transition.to, transition.seconds);
        return true;
    }
    return false;
}

void Animator::Step(Layer& layer, float seconds) {
    if (!layer.current.state) return;
    if (!layer.next.state) TakeTransition(layer);
    if (layer.next.state) {
        AdvanceFade(layer, seconds);
    } else {
        Advance(layer, seconds);
    }
}

void Animator::Advance(Layer& layer, float seconds) {
    for (int exits = 0; exits < kMostExitsInAFrame; ++exits) {
        Playing& playing = layer.current;
        const AnimatorState& state = *playing.state;
        const Clip* const clip = state.clip.Get();
        const bool isStart = std::exchange(playing.fresh, false);
        const bool waits = isStart && exits == 0;  // its time runs from the next frame on
        const float from = playing.time, end = clip ? clip->length : 0;
        if (!waits) playing.time += seconds * state.speed;
        const bool leaves = !waits && !state.exit.empty() && playing.time >= end;
        const float left = state.speed > 0 ? (playing.time - end) / state.speed : 0;

        const Course course{*this, layer};
        if (const auto bound = Bind(playing)) bound->Pose(playing.time);
        if (course.GoesOn()) CallEvents(state, from, leaves ? end : playing.time, isStart, course);
        if (!course.GoesOn() || !leaves) return;
        Enter(layer, state.exit, 0);
        seconds = left;
    }
}

void Animator::AdvanceFade(Layer& layer, float seconds) {
    Playing &current = layer.current, &next = layer.next;
    const bool isStart = std::exchange(next.fresh, false), isCurrentStart = std::exchange(current.fresh, false);
    const float from = next.time, currentFrom = current.time;
    if (!isStart) {
        next.time += seconds * next.state->speed;
        layer.faded += seconds;
    }
    if (!isCurrentStart) current.time += seconds * current.state->speed;

    const Course course{*this, layer};
    const auto above = Bind(next), below = layer.isFrozen ? nullptr : Bind(current);
    if (above && isStart) above->BeginFade();
    if (above) {
        above->Fade(next.time, std::min(1.0f, layer.faded / layer.fade), below.get(), current.time);
    } else if (below) {
        below->Pose(current.time);
    }
    if (course.GoesOn()) CallEvents(*current.state, currentFrom, current.time, isCurrentStart, course);
    if (course.GoesOn()) CallEvents(*next.state, from, next.time, isStart, course);
    if (course.GoesOn() && layer.faded >= layer.fade) {
        current = std::exchange(next, {});
        layer.isFrozen = false;
    }
}

std::shared_ptr<BoundClip> Animator::Bind(const Playing& playing) {
    const Clip* const clip = playing.state->clip.Get();
    if (!clip) return nullptr;
    std::shared_ptr<BoundClip>& bound = _bound[playing.state];
    if (!bound) bound = std::make_shared<BoundClip>(*clip, Object());
    return bound;
}

void Animator::CallEvents(const AnimatorState& state, float from, float to, bool withStart, const Course& course) {
    const Clip* const clip = state.clip.Get();
    if (!clip || clip->events.empty()) return;
    // One round more at both ends: which one a time belongs to is only nearly known.
    const bool loops = clip->loop && clip->length > 0;
    const auto roundAt = [&](float time) { return loops ? std::floor(time / clip->length) : 0; };
    const float last = roundAt(to) + (loops ? 1 : 0);
    const float first = std::max({0.0f, roundAt(from) - 1, last - kMostRoundsInAFrame});
    std::vector<ClipEvent> due;  // copies: an event may let go of the clip
    for (int i = 0; i <= ToInt(last - first); ++i) {
        for (const ClipEvent& event : clip->events) {
            const float at = event.at + (first + static_cast<float>(i)) * clip->length;
            if ((at > from || (withStart && at == from)) && at <= to) due.push_back(event);
        }
    }
    for (const ClipEvent& event : due) {
        MethodArgument argument;
        if (!event.argument.empty()) argument = event.argument;
        Object().Call(event.call, argument);
        if (!course.GoesOn()) return;
    }
}

// ---- SimpleAnimation -----------------------------------------------------------------------------------------------

void SimpleAnimation::OnEnable() {
    Part<Animators>().Add(*this);
    if (!_current.bound && !playing.empty()) Play(std::string(playing));
}

void SimpleAnimation::OnDisable() { Part<Animators>().Remove(*this); }

void SimpleAnimation::Check(FunctionRef<void(const std::string&)> report) {
    for (const auto& [name, clip] : clips) CheckClip(clip.Get(), name, Object(), report);
}

void SimpleAnimation::CrossFade(const std::string& name, float seconds) {
    const auto found = clips.find(name);
    if (found == clips.end() || !found->second) {
        Log::Warning(Object().Path() + " has no clip \"" + name + "\"");
        return;
    }
    // A fade that is broken off leaves the pose that it had reached, and the next one begins there.
    const bool breaksOff = _before.bound && _faded < _fade;
    // A clip that has run to its end simply plays again: a fade would swallow a short one.
    const bool isOver = _current.clip && !_current.clip->loop && _current.time >= _current.clip->length;
    _fade = _current.bound && !(isOver && _current.clip == found->second) ? seconds : 0;
    _faded = 0;
    _before = breaksOff || _fade <= 0 ? Playing() : std::move(_current);
    _current = {found->second, std::make_shared<BoundClip>(*found->second, Object())};
    playing = name;
    const auto bound = _current.bound;
    bound->BeginFade();
    if (_fade <= 0) bound->Pose(0);
}

void SimpleAnimation::Step(float seconds) {
    _current.time += seconds;
    _before.time += seconds;
    _faded += seconds;
    if (!_current.clip) return;
    // Held: a pose may play another clip.
    const auto bound = _current.bound, before = _before.clip ? _before.bound : nullptr;
    if (_faded < _fade) {
        bound->Fade(_current.time, _faded / _fade, before.get(), _before.time);
    } else {
        _before = {};
        bound->Pose(_current.time);
    }
}

// ---- Animators -----------------------------------------------------------------------------------------------------

Animators::Animators(App& app) {
    app.At(Phase::Animation, 20, [this, &app] {
        const float seconds = app.Clock().Delta();
        Each(_animators, [&](Animator& animator) { animator.Update(seconds); });
        Each(_simple, [&](SimpleAnimation& animation) { animation.Step(seconds); });
    });
}

template <class T, class Step>
void Animators::Each(std::vector<T*>& list, Step step) {
    // By index: an event may switch animators on, which begin in the next frame, or off.
    for (std::size_t i = 0, count = list.size(); i < count; ++i) {
        if (list[i] && list[i]->IsPresent()) step(*list[i]);
    }
    std::erase(list, nullptr);
}

}  // namespace Engine
