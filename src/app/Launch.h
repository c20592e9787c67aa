#pragma once

#include <string>
#include <string_view>

#include "engine/core/App.h"
#include "engine/core/Signal.h"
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
    // Leads to the title without the logo and the opening movie, and downloads without a word.
    bool skipsFilms = false;

    // Asks first how it is to begin.
    bool isForTesters = false;

    // How far it has come: "configuration", "data", "title", "player" once the server knows him, "home".
    Engine::Signal<std::string_view> Reached;
};

}  // namespace Tavrin::Omber
