#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/AnimatorController.h"
#include "engine/anim/AnimatorStates.h"
#include "engine/core/App.h"
#include "engine/scene/Component.h"
#include "engine/scene/Templates.h"

namespace Engine {

// Moves its object through the states of a controller. What is set now acts in the frame's animation phase; Play() and
// CrossFade() change the reported state at once. Switching the component off pauses it; with its object it begins anew.
class Animator : public Component, public IAnimatorStates, public ITemplateCheck {
public:
    AssetRef<AnimatorController> controller;

    void Fields(FieldVisitor& v) override { v("controller", controller); }
    static void Methods(MethodList& m) {
        m("Play", &Animator::PlayState);
        m("SetTrigger", &Animator::Trigger);
    }
    void OnEnable() override;
    void OnDisable() override;
    void OnDeactivated() override { Rebind(); }
    void Check(FunctionRef<void(const std::string&)> report) override;

    void SetBool(std::string_view parameter, bool value) { Set(parameter, value ? 1.0f : 0.0f); }
    void SetInteger(std::string_view parameter, int value) { Set(parameter, static_cast<float>(value)); }
    void SetFloat(std::string_view parameter, float value) { Set(parameter, value); }
    // Used up by the first transition that takes it.
    void SetTrigger(std::string_view parameter) { Set(parameter, 1); }
    float Parameter(std::string_view parameter) const;

    // From this share of the state's clip on.
    void Play(std::string_view state, int layer = 0, float normalizedTime = 0);
    // Mixes into the state; 0 seconds: plays it.
    void CrossFade(std::string_view state, float seconds, int layer = 0);
    // Moves on by hand; 0 poses at once.
    void Update(float seconds);
    // State and parameters as at the beginning.
    void Rebind();
    // Stands still until the next Play().
    void StopPlayback() { _stopped = true; }

    int LayerCount() const { return static_cast<int>(_layers.size()); }
    bool IsInTransition(int layer) const override;
    AnimatorStateInfo CurrentState(int layer) const override;
    AnimatorStateInfo NextState(int layer) const override;
    bool IsRunning() const override { return IsActiveAndEnabled(); }

    std::vector<const Clip*> Clips() const;

private:
    // A state being played.
    struct Playing {
        const std::string* name = nullptr;
        const AnimatorState* state = nullptr;
        float time = 0;
        bool fresh = false;  // its start is still to be posed
    };
    struct Layer {
        const AnimatorLayer* source;
        Playing current, next;
        float faded = 0, fade = 0;  // seconds of the transition
        bool isFrozen = false;      // it broke off another one, and begins with the pose that had been reached
        int entries = 0;            // grows with every state that is entered
    };
    // What an event, or a pose that switches objects, may have ended. The layer may not even exist any more.
    struct Course {
        const Animator& animator;
        const Layer& layer;
        int turn = animator._turn, entries = layer.entries;
        bool GoesOn() const {
            return animator._turn == turn && layer.entries == entries && animator.IsPresent() && animator._prepared;
        }
    };

    void PlayState(const std::string& state) { Play(state); }
    void Trigger(const std::string& parameter) { SetTrigger(parameter); }
    void Prepare();
    void Set(std::string_view parameter, float value);
    void Enter(Layer& layer, std::string_view state, float seconds, float normalizedTime = 0);
    bool TakeTransition(Layer& layer);
    void Step(Layer& layer, float seconds);
    void Advance(Layer& layer, float seconds);
    void AdvanceFade(Layer& layer, float seconds);
    // None when the state has no clip. Shared, as a pose may make everything begin anew.
    std::shared_ptr<BoundClip> Bind(const Playing& playing);
    // Those after `from` up to `to`, in the order of their times, until one leads elsewhere.
    void CallEvents(const AnimatorState& state, float from, float to, bool withStart, const Course& course);
    const Layer* LayerAt(int layer) const;
    static AnimatorStateInfo Info(const Playing& playing);

    AssetRef<AnimatorController> _prepared;  // what the layers belong to
    std::map<std::string, float, std::less<>> _parameters;
    std::vector<Layer> _layers;
    std::map<const AnimatorState*, std::shared_ptr<BoundClip>> _bound;
    int _turn = 0;  // grows whenever everything begins anew
    bool _stopped = false;
};

// Clips by name on one object, without states: one plays, the next is mixed into it.
class SimpleAnimation : public Component, public ITemplateCheck {
public:
    std::map<std::string, AssetRef<Clip>> clips;
    std::string playing;  // also the first one

    void Fields(FieldVisitor& v) override {
        v("clips", clips);
        v("playing", playing);
    }
    static void Methods(MethodList& m) { m("Play", &SimpleAnimation::Play); }
    void OnEnable() override;
    void OnDisable() override;

    void Check(FunctionRef<void(const std::string&)> report) override;

    void AddClip(AssetRef<Clip> clip, const std::string& name) { clips[name] = std::move(clip); }
    void Play(const std::string& name) { CrossFade(name, 0); }
    void CrossFade(const std::string& name, float seconds);

    void Step(float seconds);

private:
    struct Playing {
        AssetRef<Clip> clip;
        std::shared_ptr<BoundClip> bound;
        float time = 0;
    };
    Playing _current, _before;
    float _faded = 0, _fade = 0;
};

// Steps everything that animates, once a frame, in the order of switching on.
class Animators : public AppPart {
public:
    explicit Animators(App& app);

    template <class T>
    void Add(T& component) {
        List<T>().push_back(&component);
    }
    template <class T>
    void Remove(T& component) {
        for (T*& entry : List<T>()) {
            if (entry == &component) entry = nullptr;
        }
    }

private:
    template <class T>
    std::vector<T*>& List() {
        if constexpr (std::is_same_v<T, Animator>) {
            return _animators;
        } else {
            return _simple;
        }
    }
    template <class T, class Step>
    void Each(std::vector<T*>& list, Step step);

    std::vector<Animator*> _animators;
    std::vector<SimpleAnimation*> _simple;
};

}  // namespace Engine
