#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/anim/Clip.h"

namespace Engine {

enum class ParameterKind : std::uint8_t { Bool, Integer, Float, Trigger };

struct AnimatorParameter {
    std::string name;
    ParameterKind kind = ParameterKind::Bool;
    float value = 0;  // at the beginning

    void Fields(FieldVisitor& v) {
        v("name", name);
        v("kind", kind);
        v("value", value);
    }
};

struct AnimatorCondition {
    enum class Test : std::uint8_t { Equal, NotEqual, Less, Greater };

    std::string parameter;
    Test test = Test::Equal;
    float value = 1;

    void Fields(FieldVisitor& v) {
        v("parameter", parameter);
        v("test", test);
        v("value", value);
    }
};

// One thing that an animated object may be doing.
struct AnimatorState {
    AssetRef<Clip> clip;  // none: it changes nothing, and lasts as long as it is asked to
    float speed = 1;
    std::string exit;  // where it goes at the end of its clip

    void Fields(FieldVisitor& v) {
        v("clip", clip);
        v("speed", speed);
        v("exit", exit);
    }
};

struct AnimatorTransition {
    std::string from;  // empty: from every other state
    std::string to;
    std::vector<AnimatorCondition> when;  // all must hold
    float seconds = 0;

    void Fields(FieldVisitor& v);
};

struct AnimatorLayer {
    std::string name;
    std::string start;
    std::map<std::string, AnimatorState> states;
    std::vector<AnimatorTransition> transitions;

    void Fields(FieldVisitor& v) {
        v("name", name);
        v("start", start);
        v("states", states);
        v("transitions", transitions);
    }
};

// The states of an animated object, shared by all that move alike.
class AnimatorController : public Asset {
public:
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers;

    void Fields(FieldVisitor& v);
    // Refuses names that lead nowhere.
    void OnRestored();
};

}  // namespace Engine
