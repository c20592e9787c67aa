#pragma once

#include "app/session/Job.h"

namespace Tavrin::Omber {

struct Session;
struct SessionSteps;

// Asks the server which chapters are open now.
Job RefreshChapterList(Session& session);
// That, and all else that a player finds new when he comes back to the menus.
Job RefreshAll(Session& session, const SessionSteps& steps);

}  // namespace Tavrin::Omber
