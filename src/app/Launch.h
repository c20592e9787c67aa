#pragma once

#include <string>

#include "engine/core/App.h"
#include "net/http/Brenvale.h"

namespace Tavrin::Omber {

// What the program was started with: `Part<Launch>()`.
class Launch : public Engine::AppPart {
public:
    explicit Launch(Engine::App&) {}

    // Where the data tables are to be had, and with them the addresses of all other services.
    std::string storage{Brenvale::VEXIL_STORAGE_URI};
    // What the servers share with their clients.
    std::string keys = "build/server/keys.json";
    // A prepared player of the stand-in server. Empty: this device's own guest.
    std::string player;
    // Begins at the title, without the logo before it.
    bool skipsLogo = false;
};

}  // namespace Tavrin::Omber
