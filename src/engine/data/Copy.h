#pragma once

#include <functional>

#include "engine/data/Fields.h"

namespace Engine {

using FieldsFunction = std::function<void(FieldVisitor&)>;

// Copies every described member from one object to another of the same class. What the members own is made anew, with
// its concrete class and its own described members; assets stay shared.
void CopyMembers(const FieldsFunction& from, const FieldsFunction& to);

// Whether every described member is equal, by value and deeply; references are compared as such.
bool EqualMembers(const FieldsFunction& a, const FieldsFunction& b);
template <Described T>
bool EqualByFields(const T& a, const T& b) {
    return EqualMembers([&](FieldVisitor& v) { const_cast<T&>(a).Fields(v); },
                        [&](FieldVisitor& v) { const_cast<T&>(b).Fields(v); });
}

// Shows every reference to a scene object or component among an object's members, however deep it lies.
void EachReference(const FieldsFunction& fields,
                   const std::function<void(void* reference, const ReferenceAccess& access)>& visit);

}  // namespace Engine
