#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/ServerProcess.h"

namespace Tavrin::Omber {

class Script;

// The stand-in servers that a run of the game has started for itself.
class Servers {
public:
    // The program, the folder that omber-pack has made, and the one where players and keys are kept.
    Servers(std::string program, std::string packed, std::string state);

    // Each fault is written as omber-server has it. Those that run already are ended first; the new ones are found at
    // the same address.
    void Begin(const std::vector<std::string>& faults = {});
    void End() { _process.reset(); }

    // Where a game finds them, and the file with what they share with it.
    const std::string& Address() const { return _address; }
    std::string Keys() const { return _state + "/keys.json"; }
    // The folder for what they write to their players.
    std::string Letters() const { return _state + "/letters"; }

private:
    std::string _program, _packed, _state, _port = "0", _address;
    std::optional<ServerProcess> _process;
};

// What may happen to them while a script is played.
void AddServerWords(Script& script, const std::unique_ptr<Servers>& servers);

}  // namespace Tavrin::Omber
