#pragma once

#include <functional>
#include <optional>

#include "app/intro/IntroPresenter.h"
#include "app/session/Job.h"
#include "data/player/QuestResults.h"

namespace Tavrin::Dunmore {
class IAssetSession;
}
namespace Tavrin::Omber::QuestSummary {
struct QuestSummaryResult;
}

namespace Tavrin::Omber {

class IPublisherPayment;
struct Session;

// What belongs to other parts of the program, and has its place in a session.
struct SessionSteps {
    Tessel::RoutineFunction<Session&, Tessel::IReturn<SetupTutorialResult>&> setUpTutorials;
    std::function<Job(Session&)> preparePurchases;
    // What is new behind the menus' buttons.
    std::function<Job(Session&)> refreshTips;
    // Purchases that were paid and have brought nothing yet.
    std::function<void(Session&)> checkFailedOrders;
    // Plays a quest to its end, in scenes of its own.
    Tessel::RoutineFunction<Session&, const GameplayArgs&, Tessel::IReturn<std::optional<QuestEndInfo>>&> fightQuest;
};

// Those of this program. The publisher outlives them.
SessionSteps MakeSessionSteps(IPublisherPayment& publisher);

// Stands in the scene "Metagame": the menus, until the player has chosen a quest (`Levels->Fight`) or leaves.
class IMetagameInstaller {
public:
    virtual ~IMetagameInstaller() = default;
    virtual Tessel::Routine Resolve(Session& session, Dunmore::IAssetSession& assets) = 0;
};

// Stands in the scene "summary": tells the server that a quest was won, and the player what that brings.
class IQuestSummaryInstaller {
public:
    virtual ~IQuestSummaryInstaller() = default;
    virtual Tessel::Routine Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                                    Dunmore::IAssetSession& assets,
                                    Tessel::IReturn<QuestSummary::QuestSummaryResult>& result) = 0;
};

}  // namespace Tavrin::Omber
