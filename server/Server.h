#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Clock.h"

namespace StandIn {

// Stands in for every server that the game talks to, on this machine alone: data tables, content, accounts, the game
// and its news. It serves from its construction on, on threads of its own.
class Server {
public:
    struct Settings {
        std::string content = "content";           // what authors write
        std::string packed = "build/content";      // what the packer makes of it
        std::string state = "build/server";        // players and keys; made if it isn't there
        int port = 8750;                           // where clients look by themselves; 0: any free one
        std::vector<std::string> faults = {};      // see Faults.h
        const Engine::WallClock* clock = nullptr;  // by default the machine's
    };

    explicit Server(const Settings& settings);
    ~Server();

    // Where it is found, without a slash at the end: "http://127.0.0.1:8750".
    const std::string& Address() const;

private:
    class Running;
    std::unique_ptr<Running> _running;
};

}  // namespace StandIn
