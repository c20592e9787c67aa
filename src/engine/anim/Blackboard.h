/*
 * Holds the variables of a graph by name, each of one of four kinds, and lets a task's parameter
 * be either a fixed value or a reference to such a variable. A Bound parameter looks its variable
 * up again at each Get(), so it follows later changes.
 */
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/data/Fields.h"

namespace Engine {

using Variable = std::variant<bool, int, float, std::string>;

// The named values of a behaviour graph.
class Blackboard {
public:
    bool Has(std::string_view name) const { return _values.contains(name); }
    // Replaces the kind along with the value: a name that held an int may hold a text afterwards.
    void Set(std::string_view name, Variable value) { _values.insert_or_assign(std::string(name), std::move(value)); }
    // None when there is no such variable, or it is of another kind.
    template <class T>
    const T* Find(std::string_view name) const {
        const auto found = _values.find(name);
        return found == _values.end() ? nullptr : std::get_if<T>(&found->second);
    }
    template <class T>
    T Get(std::string_view name, T otherwise = {}) const {
        // Only the step from int to float is made. An int 1 asked for as float gives 1, but a
        // float 1 asked for as int gives `otherwise`.
        if (const T* value = Find<T>(name)) return *value;
        if constexpr (std::is_same_v<T, float>) {
            if (const int* whole = Find<int>(name)) return static_cast<float>(*whole);  // data writes 1 for 1.0
        }
        return otherwise;
    }
    const Variable* Find(std::string_view name) const {
        const auto found = _values.find(name);
        return found == _values.end() ? nullptr : &found->second;
    }
    void Clear() { _values.clear(); }

private:
    std::map<std::string, Variable, std::less<>> _values;
};

// A task's parameter: a value, or, written "$Name", a variable of the graph.
template <class T>
struct Bound {
    T value{};
    std::string variable;

    // The fixed value also serves as the fallback when the variable is absent or of another kind.
    T Get(const Blackboard& variables) const { return variable.empty() ? value : variables.Get<T>(variable, value); }

    static constexpr RecordForm kForm = RecordForm::FirstMember;
    void Fields(FieldVisitor& v) {
        v("value", value);
        v("variable", variable);
    }
    // "$Speed" sets the variable to "Speed" and leaves the value alone. Plain text is taken only
    // where T is a string; otherwise the result is false and nothing has changed.
    static bool FromText(std::string_view text, Bound& bound) {
        if (text.starts_with('$')) {
            bound.variable = text.substr(1);
            return true;
        }
        if constexpr (std::is_same_v<T, std::string>) {
            bound = {std::string(text), {}};
            return true;
        }
        return false;
    }
    // Empty for a fixed value that isn't a string, as only a reference has a text form there.
    std::string ToText() const {
        if constexpr (std::is_same_v<T, std::string>) return variable.empty() ? value : "$" + variable;
        return variable.empty() ? std::string() : "$" + variable;
    }
};

}  // namespace Engine
