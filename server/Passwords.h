#pragma once

#include <string>
#include <string_view>

// Passwords are only kept as hashes that are slow to try, each with a salt of its own.
namespace StandIn::Passwords {

bool IsAllowed(std::string_view password);
std::string Hash(std::string_view password);
// Takes as long for a hash that is empty, so that nobody learns who has one.
bool Fits(std::string_view password, std::string_view hash);

}  // namespace StandIn::Passwords
