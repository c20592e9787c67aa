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

private:
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
