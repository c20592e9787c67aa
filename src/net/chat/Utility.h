#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"
#include "net/nimbra/INimbraClient.h"

namespace Engine {
class Json;
}

// What a chat service needs to know of a player who is logged in.
namespace Tavrin::Chat::Utility {

// The player's id at the service, from the token that names him. Throws when it isn't one.
std::string ExtractUIDFromJWT(std::string_view jwt);

// Which program the player uses.
std::map<std::string, std::string> GetNimbraInfo(const Nimbra::INimbraUser& user);

// A message's "timestamp", which counts the milliseconds since 1970, in local time. Throws when there is none.
Engine::Ticks ReadTimestamp(const Engine::Json& message, const Engine::Clock& clock);
// The way back.
std::int64_t DateTimeToFirebaseTicks(Engine::Ticks localTime, const Engine::Clock& clock);

}  // namespace Tavrin::Chat::Utility
