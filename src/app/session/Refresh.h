#pragma once

#include "app/session/Job.h"

namespace Tavrin::Omber {

struct Session;
struct SessionSteps;

// Asks the server for all that a player finds new when he comes back to the menus.
Job RefreshAll(Session& session, const SessionSteps& steps);

// Only which chapters are open now. The player sees that he waits, and hears of failures.
Job RefreshChapterList(Session& session);

}  // namespace Tavrin::Omber
