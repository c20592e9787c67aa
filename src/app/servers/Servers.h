#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/servers/ServerProcess.h"

namespace Tavrin::Omber {

// The stand-in servers of a run of the game, as its script may treat them.
class IServers {
public:
    virtual ~IServers() = default;

    // Each fault is written as omber-server has it. Those that run already are ended first; the new ones are found at
    // the same address.
    virtual void Begin(const std::vector<std::string>& faults = {}) = 0;
    virtual void End() = 0;

    // Where a game finds them, and the file with what they share with it.
    virtual const std::string& Address() const = 0;
    virtual std::string Keys() const = 0;
};

// Those that a run has started for itself.
class Servers : public IServers {
public:
    // The program, the folder that omber-pack has made, and the one where players and keys are kept.
    Servers(std::string program, std::string packed, std::string state);

    void Begin(const std::vector<std::string>& faults = {}) override;
    void End() override { _process.reset(); }
    const std::string& Address() const override { return _address; }
    std::string Keys() const override { return _state + "/keys.json"; }

private:
    std::string _program, _packed, _state, _port = "0", _address;
    std::optional<ServerProcess> _process;
};

// Faults as a script names them, with blanks between.
std::vector<std::string> FaultsOf(const std::string& text);

}  // namespace Tavrin::Omber
