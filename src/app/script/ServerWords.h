#pragma once

#include <memory>

namespace Tavrin::Omber {

class Script;
class IServers;

// What may happen to them while a script is played.
void AddServerWords(Script& script, const std::unique_ptr<IServers>& servers);

}  // namespace Tavrin::Omber
