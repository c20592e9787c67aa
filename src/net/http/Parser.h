#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/data/Fields.h"

namespace Tavrin::Net {

// Makes a value of an answer's body. May throw.
template <class T>
using ParseFunc = std::function<T(std::string_view data)>;

// How bodies become records, and records bodies: JSON in UTF-8, on one line.
namespace Parser {

// False when there is nothing to parse, or nothing but null.
bool ParseJSON(std::string_view data, void* into, const Engine::TypeRecord& type);
std::string WriteJSON(const void* value, const Engine::TypeRecord& type);

// Names fit in any letter case, unknown ones are ignored and missing ones keep their default, which is also what an
// empty body gives.
template <class T>
T ParseJSON(std::string_view data) {
    T result{};
    ParseJSON(data, &result, Engine::TypeOf<T>());
    return result;
}

template <class T>
std::string WriteJSON(const T& value) {
    return WriteJSON(&value, Engine::TypeOf<T>());
}

// Changes the bytes before they are parsed: decrypts or unpacks them, for example.
template <class T>
ParseFunc<T> Combine(std::function<std::string(std::string_view)> transform, ParseFunc<T> parser) {
    return [=](std::string_view data) { return parser(transform(data)); };
}

}  // namespace Parser
}  // namespace Tavrin::Net
