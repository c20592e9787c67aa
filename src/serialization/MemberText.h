#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/data/Fields.h"

// A member of a stored asset as text: "null", or its message in Base64.
namespace MemberText {

// Throws a WireError for a type that isn't stored.
std::string Write(const void* value, const std::type_info& type, const Engine::TypeRecord& record);
// False for "null". Throws an Exception that begins with the place, such as "sequences/hour: timelines".
bool Read(std::string_view text, void* into, const Engine::TypeRecord& record, std::string_view place);

template <class T>
std::string Write(const T* value) {
    return Write(value, typeid(T), Engine::TypeOf<T>());
}
// All of it, or nothing.
template <class T>
std::unique_ptr<T> Read(std::string_view text, std::string_view place) {
    auto value = std::make_unique<T>();
    return Read(text, value.get(), Engine::TypeOf<T>(), place) ? std::move(value) : nullptr;
}

}  // namespace MemberText
