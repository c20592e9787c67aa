#pragma once

#include <optional>

#include "app/session/Job.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/QuestResults.h"

namespace Tavrin::Omber {

struct Session;

// A won quest is kept on the device from the moment that it is certain until the server has taken its end, or has
// refused it at three logins; at one, if he has set out on another since. Whoever gives up in its last talk hasn't won.
struct WonQuest {
    GameplayArgs Quest;  // without the team
    QuestEndInfo End;

    static void Keep(const Session& session, const GameplayArgs& quest, const QuestEndInfo& end);
    static void Forget(const Session& session);
    static std::optional<WonQuest> Kept(const Session& session);
    // The job tells the server of the end, for the only time in this login.
    static Job Settle(const Session& session, const Job& telling);
};

}  // namespace Tavrin::Omber
