#pragma once

#include <string>

#include "async/executors/Executor.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// Opens the sample game's files: the folder that people write, and the one that omber-pack bakes from it.
void OpenContent(Engine::App& app, const std::string& content, const std::string& baked);

// Runs the game in an App, from the title screen on, until the player leaves it.
class Game {
public:
    explicit Game(Engine::App& app);
    // Only one page, with sample data if it has code. Throws when there is none of this name.
    Game(Engine::App& app, const std::string& page);

private:
    Game(Engine::App& app, Tessel::Routine play);

    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
