#pragma once

#include "app/session/Job.h"

namespace Tavrin::Omber {

struct Session;

// Finds out what is new behind the menu's buttons, of the summon packs that the session knows and of what the server
// answers. The menu comes without an answer as well.
Job RefreshTips(Session& session);

}  // namespace Tavrin::Omber
