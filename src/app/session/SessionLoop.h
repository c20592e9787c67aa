#pragma once

#include <optional>

#include "app/session/Job.h"
#include "app/session/Session.h"
#include "app/session/SessionSteps.h"

namespace Tavrin::Omber {

// A quest that was won, but whose end the server hasn't taken yet.
struct WonQuest {
    std::string RecordId;
    QuestInfo Quest;
    std::vector<int> ChestPicked;
    QuestStatistic Statistic;
    int WinsBefore = 0;  // of the same quest
    int Logins = 0;      // that have tried to end it

    void Fields(Engine::FieldVisitor& v) {
        v("recordId", RecordId);
        v("quest", Quest);
        v("chestPicked", ChestPicked);
        v("statistic", Statistic);
        v("winsBefore", WinsBefore);
        v("logins", Logins);
    }
};

// Leads a player who is logged in from the menus to his quests and back, until he leaves the menus without one.
class SessionLoop {
public:
    SessionLoop(Session& session, const SessionSteps& steps) : _session(session), _steps(steps) {}

    // The loop outlives it.
    Tessel::Routine Run();

    // The won quest that this device keeps of the player.
    static std::optional<WonQuest> Kept(const Session& session);

private:
    using QuestEnd = std::optional<QuestEndInfo>;

    // The job is done while the menus load.
    Tessel::Routine Metagame(Job before);
    // What a new player sees after his first quest.
    Tessel::Routine ShowFilm();
    Tessel::MonadPtr<QuestEnd> Gameplay(const GameplayArgs& quest);
    // A quest that this login can't end is left to the next one.
    Job EndWonQuest(WonQuest won);
    // What is kept goes with the end of the quest, unless a later login may end it.
    Job Settled(const Job& end);
    WonQuest Won(const GameplayArgs& quest, const QuestEndInfo& end) const;
    Tessel::Routine Summary(const WonQuest& won);
    Job IssueLeaveQuestRequest(const GameplayArgs& quest, const QuestEndInfo& end);

    // The device keeps it for the next login, since the player may close the game before the server has taken its end.
    void Keep(const WonQuest& won);
    std::optional<WonQuest> TakeWon();
    void Forget();
    int WinsOf(const std::string& questId) const;

    Session& _session;
    const SessionSteps& _steps;
};

}  // namespace Tavrin::Omber
