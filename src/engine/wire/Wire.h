#pragma once

// Described records in the protocol-buffers encoding, by their wire numbers.
//
// A record is a message of its members, in ascending order of their numbers; a list is one field for each item, a map
// one for each entry (key 1, value 2). A node of an interface is the message of its kind, inside another that holds
// only that. Where a class calls Own(), the members after it lie in a message of their own that comes first in its
// base's. A value that is no record stands as field 1 of a message.

#include <string>
#include <string_view>

#include "engine/core/Error.h"
#include "engine/data/Fields.h"

namespace Engine {

enum class WireFault {
    Malformed,
    UnexpectedSubtype,  // the object written is of a class that its place doesn't list
    CannotCreate,       // the message doesn't say which class to make
    InvalidCast,        // the value isn't of the type that it is to be written or read as
    DuplicateKey,
    NullElement,
};

class WireError : public Exception {
public:
    WireError(WireFault fault, std::string text) : Exception(std::move(text)), _fault(fault) {}
    WireFault Fault() const { return _fault; }

private:
    WireFault _fault;
};

std::string WriteWire(const void* value, const TypeRecord& type);
// A fresh value's lists are emptied first: what its constructor put there isn't data.
void ReadWire(std::string_view message, void* into, const TypeRecord& type, bool isFresh);

template <class T>
std::string WriteWire(const T& value) {
    return WriteWire(&value, TypeOf<T>());
}
template <class T>
T ReadWire(std::string_view message) {
    T result{};
    ReadWire(message, &result, TypeOf<T>(), true);
    return result;
}
// Members that the message doesn't name stay, and lists grow.
template <class T>
void ReadWire(std::string_view message, T& into) {
    ReadWire(message, &into, TypeOf<T>(), false);
}

}  // namespace Engine
