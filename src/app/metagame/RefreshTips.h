#pragma once

#include "app/session/Job.h"

namespace Tavrin::Omber {

struct Session;

// Asks the server what is new behind the menu's buttons. The menu comes without an answer as well.
Job RefreshTips(Session& session);

}  // namespace Tavrin::Omber
