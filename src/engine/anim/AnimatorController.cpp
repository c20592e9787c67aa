/*
 * Translates a controller between its JSON data and the lists that it keeps, and checks that its
 * names fit together. Two converters give parameters and conditions a short form, one JSON member
 * each, and the Fields methods attach them to the lists they convert. Flags and numbers alike are
 * held as one float. OnRestored compares names across states, transitions and parameters, so it
 * needs the data to be in place already.
 */
#include "engine/anim/AnimatorController.h"

#include <algorithm>

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Engine {
namespace {

// A flag becomes 1 or 0, so a condition written as true asks for the same value as one written as
// 1. Whatever is neither flag nor number ends in the exception, which names the entry.
float NumberIn(const Json& value, const std::string& name) {
    if (const bool* flag = value.If<bool>()) return *flag ? 1.0f : 0.0f;
    if (const auto* whole = value.If<std::int64_t>()) return static_cast<float>(*whole);
    if (const auto* number = value.If<double>()) return static_cast<float>(*number);
    throw Exception("\"" + name + "\" is a " + std::string(value.KindName()) + ", not a number or a flag");
}

// {"IsShow": false, "Speed": 1.5, "Go": "trigger"}
struct Parameters final : MemberConverter {
    // "trigger" is the one text allowed; any other goes on to NumberIn and is refused. A trigger
    // keeps the value 0, so it begins unset.
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        auto& parameters = *static_cast<std::vector<AnimatorParameter>*>(member);
        // Without this, reading into a list that is already filled would add to it.
        parameters.clear();
        for (const Json::Member& entry : value.Members()) {
            AnimatorParameter parameter{entry.name};
            if (entry.value.IsText() && entry.value.Text() == "trigger") {
                parameter.kind = ParameterKind::Trigger;
            } else {
                parameter.value = NumberIn(entry.value, entry.name);
                // The kind follows from how the value is written: false gives Bool, 1.5 gives
                // Float, and what is left, such as 3, gives Integer. NumberIn has already thrown
                // for everything else.
                parameter.kind = entry.value.Is<bool>()     ? ParameterKind::Bool
                                 : entry.value.Is<double>() ? ParameterKind::Float
                                                            : ParameterKind::Integer;
            }
            parameters.push_back(std::move(parameter));
        }
    }
    // The kind decides the form, as the float alone can't tell a flag from a number: 1 goes out as
    // true for Bool, but as 1 for Integer.
    Json Write(const void* member, const JsonOptions&) const override {
        Json object = Json::Object();
        for (const AnimatorParameter& parameter : *static_cast<const std::vector<AnimatorParameter>*>(member)) {
            switch (parameter.kind) {
                case ParameterKind::Trigger: object.Add(parameter.name, "trigger"); break;
                case ParameterKind::Bool: object.Add(parameter.name, parameter.value != 0); break;
                case ParameterKind::Integer: object.Add(parameter.name, RoundToInt(parameter.value)); break;
                case ParameterKind::Float: object.Add(parameter.name, static_cast<double>(parameter.value)); break;
            }
        }
        return object;
    }
} constexpr kParameters;

// {"IsShow": true, "Count": ">2"}
struct Conditions final : MemberConverter {
    // ">2" is taken apart: '>' stands at place 3 of kTests, which is Test::Greater, and the rest
    // is parsed as JSON and gives 2. "!true" works too, and means not equal to 1. A value without
    // a sign keeps the test Equal.
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        auto& conditions = *static_cast<std::vector<AnimatorCondition>*>(member);
        conditions.clear();
        for (const Json::Member& entry : value.Members()) {
            AnimatorCondition condition{entry.name};
            if (const std::string* text = entry.value.If<std::string>()) {
                // An empty text has no front(). The blank that replaces it isn't in kTests, so it
                // is refused like any unknown sign.
                const std::size_t place = std::string_view(kTests).find(text->empty() ? ' ' : text->front());
                if (place == std::string_view::npos) throw Exception("\"" + *text + "\" is no test; write \">2\"");
                condition.test = static_cast<AnimatorCondition::Test>(place);
                condition.value = NumberIn(Json::Parse(text->substr(1)), entry.name);
            } else {
                condition.value = NumberIn(entry.value, entry.name);
            }
            conditions.push_back(std::move(condition));
        }
    }
    // That a value was read from a flag isn't kept, so true goes out as a number.
    Json Write(const void* member, const JsonOptions&) const override {
        Json object = Json::Object();
        for (const AnimatorCondition& condition : *static_cast<const std::vector<AnimatorCondition>*>(member)) {
            const Json value(condition.value);
            if (condition.test == AnimatorCondition::Test::Equal) {
                object.Add(condition.parameter, value);
            } else {
                object.Add(condition.parameter, kTests[static_cast<int>(condition.test)] + value.Text());
            }
        }
        return object;
    }
    // Must keep the order of AnimatorCondition::Test, as places in this text are cast to the enum
    // and back.
    static constexpr char kTests[] = "=!<>";
} constexpr kConditions;

}  // namespace

void AnimatorTransition::Fields(FieldVisitor& v) {
    v("from", from);
    v("to", to);
    v({"when", kConditions}, when);
    v("seconds", seconds);
}

void AnimatorController::Fields(FieldVisitor& v) {
    v({"parameters", kParameters}, parameters);
    v("layers", layers);
}

// Throws at the first name that fails; the role in the message tells which field holds it.
void AnimatorController::OnRestored() {
    for (const AnimatorLayer& layer : layers) {
        const auto check = [&](const std::string& state, const char* role) {
            if (!layer.states.contains(state)) {
                throw Exception("layer \"" + layer.name + "\" has no state \"" + state + "\" (" + role + ")");
            }
        };
        check(layer.start, "start");
        for (const auto& [name, state] : layer.states) {
            // An empty exit is no name but the lack of one.
            if (!state.exit.empty()) check(state.exit, "exit");
        }
        for (const AnimatorTransition& transition : layer.transitions) {
            // Only `from` may be empty, for every other state; `to` must name a state of this same
            // layer.
            if (!transition.from.empty()) check(transition.from, "from");
            check(transition.to, "to");
            for (const AnimatorCondition& condition : transition.when) {
                if (std::ranges::find(parameters, condition.parameter, &AnimatorParameter::name) == parameters.end()) {
                    throw Exception("there is no parameter \"" + condition.parameter + "\"");
                }
            }
        }
    }
}

}  // namespace Engine
