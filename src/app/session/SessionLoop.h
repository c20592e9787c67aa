#pragma once

#include <optional>

#include "app/session/Job.h"
#include "app/session/Session.h"
#include "app/session/SessionSteps.h"

namespace Tavrin::Omber {

// Leads a player who is logged in from the menus to his quests and back, until he leaves the menus without one.
class SessionLoop {
public:
    SessionLoop(Session& session, const SessionSteps& steps) : _session(session), _steps(steps) {}

    // The loop outlives it.
    Tessel::Routine Run();

private:
    using QuestEnd = std::optional<QuestEndInfo>;

    // The job is done while the menus load.
    Tessel::Routine Metagame(Job before);
    // What a new player sees after his first quest. The job is done beside it, and dropped with its end.
    Tessel::Routine ShowFilm(Job beside);
    Tessel::MonadPtr<QuestEnd> Gameplay(const GameplayArgs& quest);
    // A quest that this login can't end is left to the next one.
    Job EndWonQuest(const GameplayArgs& quest, const QuestEndInfo& end);
    Tessel::Routine Summary(GameplayArgs quest, QuestEndInfo end);
    Job LeaveQuest(const GameplayArgs& quest, const QuestEndInfo& end);
    Job IssueLeaveQuestRequest(const GameplayArgs& quest, const QuestEndInfo& end);

    Session& _session;
    const SessionSteps& _steps;
};

}  // namespace Tavrin::Omber
