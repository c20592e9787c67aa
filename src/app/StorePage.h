#pragma once

#include "engine/core/Error.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// Sends a player whose program is too old to where he gets the new one: the server may say where.
void OpenStorePage(Engine::App& app, const Engine::Error& upgrade);

}  // namespace Tavrin::Omber
