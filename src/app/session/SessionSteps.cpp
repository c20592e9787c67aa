#include "app/session/SessionSteps.h"

#include "app/metagame/RefreshTips.h"
#include "app/session/SceneSwitch.h"
#include "app/session/Session.h"
#include "app/session/SetUpTutorials.h"
#include "app/session/WonQuest.h"
#include "data/backend/QuestCalls.h"
#include "engine/net/Http.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "metagame/store/IPublisherPayment.h"
#include "quest/run/SceneSwitchManager.h"

namespace Tavrin::Omber {

using namespace Tessel;

namespace {

Routine FightQuest(Session& session, const GameplayArgs& quest, IReturn<std::optional<QuestEndInfo>>& job) {
    const IPlayer& player = session.User().Player();
    const QuestEntity* const known = player.MyQuests().Find(quest.Quest->Id);
    Quest::SceneSwitchManager manager(
        {.App = session.Device.App,
         .BackButtonRegister = session.Device.Views.backButton,
         .ShowScene = [&session](const std::string& name) { return ShowQuestScene(session, name); },
         .GetLevelData =
             [&session](const std::string& name) {
                 return session.User().GetLevelData(name)->Map([](const auto& answer) { return answer.Data.Info; });
             },
         .GetPlayerGem = [&player] { return player.Gem(); },
         .Won = [&](const QuestEndInfo& end) { WonQuest::Keep(session, quest, end); },
         .LoadingOverlay = session.Device.Views.loadingOverlay,
         .Analytics = session.Login.Analytics.get(),
         .LevelTutorials = session.Login.TutorialResult.LevelTutorials,
         .BattleTutorials = session.Login.TutorialResult.BattleTutorials});
    const auto run = Monad::Do<std::optional<QuestEndInfo>>([&](auto& end) {
        return manager.FightQuest({quest, player.Level(), known ? known->WinCount : 0, *session.GameData}, end);
    });
    const std::optional<QuestEndInfo> end = co_yield run;
    // He may have given it up after its last battle.
    if (!end || end->BattleResult != LeaveQuestResult::QuestSuccess) WonQuest::Forget(session);
    if (end && end->BattleResult == LeaveQuestResult::QuestError) {
        co_yield GUI::WarningViewExtension::Show(*session.Device.Views.warning, "Error/LEVEL_BROKEN");
    }
    job.Accept(end);
}

}  // namespace

SessionSteps MakeSessionSteps(IPublisherPayment& publisher) {
    const auto preparePurchases = [&publisher](Session& session) {
        session.Purchaser = std::make_shared<GUI::BrenvalePurchaser>(
            session.Device.App.Part<Engine::Http>(), publisher, session.NimbraClient, session.Login.NimbraUser,
            session.Login.BackendUser, session.Login.Analytics,
            GUI::UpdateGemStoreRequest::Products(session.GameData, &session.GameData->Products));
        return Step([purchaser = session.Purchaser] { return purchaser->Initialize(); });
    };
    return {.setUpTutorials = SetUpTutorials,
            .preparePurchases = preparePurchases,
            .refreshTips = RefreshTips,
            .checkFailedOrders = [&publisher](Session& session) { publisher.CheckFailedOrders(session.Purchaser); },
            .fightQuest = FightQuest};
}

}  // namespace Tavrin::Omber
