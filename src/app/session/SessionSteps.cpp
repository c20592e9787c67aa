#include "app/session/SessionSteps.h"

#include "app/metagame/RefreshTips.h"
#include "app/session/DoorPages.h"
#include "app/session/SceneSwitch.h"
#include "app/session/Session.h"
#include "engine/scene/Scenes.h"

namespace Tavrin::Omber {

using namespace Tessel;

namespace {

Routine FightAtTheDoor(Session& session, const GameplayArgs&, IReturn<std::optional<QuestEndInfo>>& job) {
    co_yield ShowScene(session, "QuestDoor");
    auto* const door = session.Device.App.Part<Engine::Scenes>().Find<QuestDoor>();
    if (!door) throw Engine::Exception("the quest's scene has no door");
    co_yield door->Resolve(session, job);
}

}  // namespace

SessionSteps MakeSessionSteps() {
    const auto nothing = [](Session&) { return Monad::NoneMonad(); };
    return {.setUpTutorials = [](auto, auto&, auto&) { return Routine(); },
            .preparePurchases = nothing,
            .refreshTips = RefreshTips,
            .checkFailedOrders = [](Session&) {},
            .fightQuest = FightAtTheDoor};
}

}  // namespace Tavrin::Omber
