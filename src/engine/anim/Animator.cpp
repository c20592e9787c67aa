#include "engine/anim/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"

namespace Engine {
namespace {

// A long frame may run through several short states; a ring of states without length ends here.
constexpr int kMostExitsInAFrame = 8;

}  // namespace

// ---- Life ----------------------------------------------------------------------------------------------------------

void Animator::OnEnable() {
    Prepare();
    App::Current().Part<Animators>().Add(*this);
}

void Animator::OnDisable() {
    App::Current().Part<Animators>().Remove(*this);
    if (!Object().IsActive()) Rebind();
}

void Animator::Prepare() {
    if (_prepared == controller.Get()) return;
    _prepared = controller.Get();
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
        layer.next = entered;
        layer.fade = seconds;
        layer.faded = 0;
    } else {
        layer.current = entered;
        layer.next = {};
    }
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

bool Animator::IsInTransition(int layer) const {
    return layer >= 0 && layer < LayerCount() && _layers[layer].next.state;
}

AnimatorStateInfo Animator::Info(const Playing& playing) {
    if (!playing.state) return {};
    const Clip* clip = playing.state->clip.Get();
    const float length = clip && clip->length > 0 ? clip->length : 1;
    return AnimatorStateInfo(*playing.name, playing.time / length);
}

AnimatorStateInfo Animator::CurrentState(int layer) const {
    return layer >= 0 && layer < LayerCount() ? Info(_layers[layer].current) : AnimatorStateInfo();
}
AnimatorStateInfo Animator::NextState(int layer) const {
    return layer >= 0 && layer < LayerCount() ? Info(_layers[layer].next) : AnimatorStateInfo();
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

const Clip* Animator::CurrentClip(int layer) const {
    const bool there = layer >= 0 && layer < LayerCount() && _layers[layer].current.state;
    return there ? _layers[layer].current.state->clip.Get() : nullptr;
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
    if (!Advance(layer, layer.current, seconds, 1) || !layer.next.state) return;
    if (!layer.next.fresh) layer.faded += seconds;
    const float weight = std::min(1.0f, layer.faded / layer.fade);
    if (Advance(layer, layer.next, seconds, weight) && weight >= 1) layer.current = std::exchange(layer.next, {});
}

bool Animator::Advance(Layer& layer, Playing& playing, float seconds, float weight) {
    bool carried = false;  // entered within this frame, with some of its time left
    for (int exits = 0; exits < kMostExitsInAFrame; ++exits) {
        const AnimatorState* const state = playing.state;
        const Clip* const clip = state->clip.Get();
        const int turn = _turn;
        // An event may play another state, or begin anew.
        const auto goesOn = [&] { return turn == _turn && playing.state == state && !playing.fresh; };
        if (std::exchange(playing.fresh, false)) {
            Pose(playing, weight);
            if (clip) CallEvents(*clip, playing.time, playing.time, true);
            if (!goesOn()) return false;
            if (!carried) return true;
        }
        const float from = playing.time, end = clip ? clip->length : 0;
        playing.time += seconds * state->speed;
        const bool leaves = !state->exit.empty() && playing.time >= end && &playing == &layer.current;
        Pose(playing, weight);
        if (clip) CallEvents(*clip, from, leaves ? end : playing.time, false);
        if (!goesOn()) return false;
        if (!leaves) return true;
        seconds = state->speed > 0 ? (playing.time - end) / state->speed : 0;
        carried = true;
        Enter(layer, state->exit, 0);
    }
    return true;
}

void Animator::Pose(const Playing& playing, float weight) {
    const Clip* clip = playing.state->clip.Get();
    if (!clip) return;
    const auto bound = _bound.try_emplace(clip, *clip, Object()).first;
    bound->second.Pose(playing.time, weight);
}

void Animator::CallEvents(const Clip& clip, float from, float to, bool withStart) {
    if (clip.events.empty()) return;
    const auto call = [&](const ClipEvent& event) {
        MethodArgument argument;
        if (!event.argument.empty()) argument = event.argument;
        Object().Call(event.call, argument);
    };
    const float length = clip.length;
    // Rounds that the time has gone through; each event once in each, in time order.
    const int firstRound = clip.loop && length > 0 ? static_cast<int>(std::floor(from / length)) : 0;
    const int lastRound = clip.loop && length > 0 ? static_cast<int>(std::floor(to / length)) : 0;
    for (int round = firstRound; round <= lastRound; ++round) {
        for (const ClipEvent& event : clip.events) {
            const float at = event.at + static_cast<float>(round) * length;
            if ((at > from || (withStart && at == from)) && at <= to) call(event);
        }
    }
}

// ---- SimpleAnimation -----------------------------------------------------------------------------------------------

void SimpleAnimation::OnEnable() {
    App::Current().Part<Animators>().Add(*this);
    if (!_current && !playing.empty()) Play(std::string(playing));
}

void SimpleAnimation::OnDisable() { App::Current().Part<Animators>().Remove(*this); }

void SimpleAnimation::CrossFade(const std::string& name, float seconds) {
    const auto found = clips.find(name);
    const Clip* clip = found == clips.end() ? nullptr : found->second.Get();
    if (!clip) {
        Log::Warning(Object().Path() + " has no clip \"" + name + "\"");
        return;
    }
    _before = seconds > 0 ? std::move(_current) : nullptr;
    _timeBefore = _time;
    _current = std::make_unique<BoundClip>(*clip, Object());
    _time = _faded = 0;
    _fade = seconds;
    playing = name;
    if (!_before) _current->Pose(0);
}

void SimpleAnimation::Step(float seconds) {
    if (!_current) return;
    _time += seconds;
    if (_before) {
        _timeBefore += seconds;
        _faded += seconds;
        _before->Pose(_timeBefore);
        if (_faded >= _fade) _before.reset();
    }
    _current->Pose(_time, _before ? _faded / _fade : 1);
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
        if (list[i]) step(*list[i]);
    }
    std::erase(list, nullptr);
}

}  // namespace Engine
