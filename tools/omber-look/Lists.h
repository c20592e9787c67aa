#pragma once

#include <span>
#include <string>

namespace Look {

// Prints what the objects of a template may hold: each component class with its members, their types and defaults, and
// what can be called on it. With names, only those classes.
void PrintClasses(std::span<const std::string> only);

}  // namespace Look
