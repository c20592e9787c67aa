#pragma once

#include <string>

#include "server/Database.h"
#include "server/Routes.h"

namespace Engine {
class WallClock;
}

namespace StandIn {

// By which reports are sealed.
inline constexpr const char* kStatisticsKey = "it is evening, it is evening yet";

// The publisher's service that hears how programs are used.
void AddStatistics(Routes& routes, Database& database, const Engine::WallClock& clock);

}  // namespace StandIn
