#pragma once

#include <string>
#include <vector>

#include "app/servers/Servers.h"

namespace Tavrin::Omber {

// The servers as one of several players has them: all meet at the same, and what he does to them happens to all.
class SharedServers : public IServers {
public:
    // The socket leads to whoever keeps them.
    SharedServers(int socket, std::string address, std::string keys);

    void Begin(const std::vector<std::string>& faults = {}) override;
    void End() override;
    const std::string& Address() const override { return _address; }
    std::string Keys() const override { return _keys; }

    // For those who ask afterwards who has got how far.
    void Tell(const std::string& line);

private:
    void Ask(const std::string& wish);

    int _socket;
    std::string _address, _keys;
};

// Plays each script of a folder in a program of its own, side by side, with the same servers. A file "faults" among
// them says what those do wrong from the start. Throws when a script fails, or when all take too long.
// The command begins such a program but for its script, its pictures and its servers.
void PlayTogether(const std::vector<std::string>& command, const std::string& folder, const std::string& pictures,
                  IServers& servers);

}  // namespace Tavrin::Omber
