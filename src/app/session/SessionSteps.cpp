#include "app/session/SessionSteps.h"

#include "app/metagame/RefreshTips.h"
#include "app/session/SceneSwitch.h"
#include "app/session/Session.h"
#include "quest/run/SceneSwitchManager.h"

namespace Tavrin::Omber {

using namespace Tessel;

namespace {

Routine FightQuest(Session& session, const GameplayArgs& quest, IReturn<std::optional<QuestEndInfo>>& job) {
    const IPlayer& player = session.User().Player();
    const QuestEntity* const known = player.MyQuests().Find(quest.Quest->Id);
    Quest::SceneSwitchManager manager(
        {.App = session.Device.App,
         .BackendUser = session.User(),
         .BackButtonRegister = session.Device.Views.backButton,
         .ShowScene = [&session](const std::string& name) { return ShowScene(session, name); }});
    co_yield Step([&] {
        return manager.FightQuest({quest, player.Level(), known ? known->WinCount : 0, *session.GameData}, job);
    });
}

}  // namespace

SessionSteps MakeSessionSteps() {
    const auto nothing = [](Session&) { return Monad::NoneMonad(); };
    return {.setUpTutorials = [](auto, auto&, auto&) { return Routine(); },
            .preparePurchases = nothing,
            .refreshTips = RefreshTips,
            .checkFailedOrders = [](Session&) {},
            .fightQuest = FightQuest};
}

}  // namespace Tavrin::Omber
