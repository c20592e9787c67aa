/*
 * Loads four dictionaries, one for each type of value, from a JSON text and looks names up in
 * them. Get also writes: a name that no dictionary knows is stored with the default, so later
 * calls see that value whatever default they bring.
 */
#include "net/AppVariable.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Tavrin::Ostrel {
namespace {

// Only the four types below have a name. A further type needs one here, a dictionary in the tuple,
// a field, a place in IsKnown and an instantiation of Get.
template <class T>
constexpr const char* kTypeName = nullptr;
template <>
constexpr const char* kTypeName<float> = "float";
template <>
constexpr const char* kTypeName<bool> = "bool";
template <>
constexpr const char* kTypeName<std::int32_t> = "int";
template <>
constexpr const char* kTypeName<std::string> = "string";

}  // namespace

AppVariable::AppVariable(std::string_view text) { Engine::ReadJson(text, *this); }

void AppVariable::Fields(Engine::FieldVisitor& v) {
    v("floatDict", std::get<Dictionary<float>>(_values));
    v("boolDict", std::get<Dictionary<bool>>(_values));
    v("intDict", std::get<Dictionary<std::int32_t>>(_values));
    v("stringDict", std::get<Dictionary<std::string>>(_values));
}

bool AppVariable::IsKnown(std::string_view name) const {
    return Has<float>(name) || Has<bool>(name) || Has<std::int32_t>(name) || Has<std::string>(name);
}

template <class T>
const T& AppVariable::Get(std::string_view name, T defaultValue) {
    auto& values = std::get<Dictionary<T>>(_values);
    if (const auto known = values.find(name); known != values.end()) return known->second;
    // Reached only when T's own dictionary lacks the name. If "x" is an int, Get<float>("x", 1)
    // throws and doesn't start a second "x".
    if (IsKnown(name)) {
        throw Engine::Exception(std::string(name) + " has been used as a key, but not a one for a " + kTypeName<T> +
                                " value");
    }
    // Insertions into a std::map don't move its elements, so references returned earlier stay
    // valid.
    return values.emplace(name, std::move(defaultValue)).first->second;
}

// The template's body is in this file, so other files can link only against the types instantiated
// here.
template const float& AppVariable::Get(std::string_view, float);
template const bool& AppVariable::Get(std::string_view, bool);
template const std::int32_t& AppVariable::Get(std::string_view, std::int32_t);
template const std::string& AppVariable::Get(std::string_view, std::string);

}  // namespace Tavrin::Ostrel
