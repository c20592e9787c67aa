#pragma once

#include <string>

#include "engine/core/Clock.h"
#include "server/Routes.h"

namespace StandIn {

// The news service: hands out what authors have written, in the reader's language.
void AddNews(Routes& routes, const std::string& file, Engine::Ticks began);

}  // namespace StandIn
