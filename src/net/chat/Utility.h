#pragma once

#include <map>
#include <string>
#include <string_view>

#include "net/nimbra/INimbraClient.h"

// What a chat service needs to know of a player who is logged in.
namespace Tavrin::Chat::Utility {

// The player's id at the service, from the token that names him. Throws when it isn't one.
std::string ExtractUIDFromJWT(std::string_view jwt);

// Which program the player uses.
std::map<std::string, std::string> GetNimbraInfo(const Nimbra::INimbraUser& user);

}  // namespace Tavrin::Chat::Utility
