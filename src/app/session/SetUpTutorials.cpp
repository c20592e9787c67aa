#include "app/session/SetUpTutorials.h"

#include <algorithm>

#include "app/session/Session.h"
#include "app/session/WonQuest.h"
#include "data/backend/QuestCalls.h"
#include "engine/core/Log.h"
#include "tutorial/BattleTutorialManager.h"
#include "tutorial/LevelTutorialManager.h"
#include "tutorial/MetagameTutorialManager.h"
#include "tutorial/TutorialFlagDataStore.h"

namespace Tavrin::Omber {

using namespace Tessel;
using Tutorial::Battle::BattleTutorialManager;

namespace {

using QuestPtr = std::shared_ptr<const QuestInfo>;

constexpr const char* kNoQuest = "Error/NO_TUTORIAL_QUEST";
constexpr const char* kHeroes[] = {"17", "18", "10"};

bool HasWonOpeningQuest(const Session& session) {
    const QuestEntity* const quest =
        session.User().Player().MyQuests().Find(BattleTutorialManager::BattleTutorialQuestId);
    return quest && quest->WinCount > 0;
}

// None when the server has no such quest.
MonadPtr<QuestPtr> FindOpeningQuest(Session& session) {
    const auto ask = [&session] {
        return session.User().GetChapterQuests(session.GameData->Texts.TutorialChapterId());
    };
    return GUI::SendWithRetry(ask, session.Device.Views.Sending())->Map([](const auto& answer) {
        const auto& quests = answer.Data.QuestInfos;
        const auto found = std::ranges::find(quests, BattleTutorialManager::BattleTutorialQuestId, &QuestInfo::Id);
        return found == quests.end() ? nullptr : *found;
    });
}

MonadPtr<GameplayArgs> EnterOpeningQuest(Session& session, QuestPtr quest) {
    Party party;
    for (const char* hero : kHeroes) party.push_back({hero, ""});
    party.emplace_back();
    const auto enter = [&session, quest, party] {
        return session.User().EnterQuest(quest->Id, party, 0, std::nullopt);
    };
    return GUI::SendWithRetry(enter, session.Device.Views.Sending())->Map([&session, quest](const auto& entered) {
        const Backend::EnterQuestResult& data = entered.Data;
        session.Device.RuntimePlayer.SetCurrentQuestId(quest->Id);
        GameplayArgs run{data.BattleRecordID, quest, data.Team, data.Info, data.DropItemChests};
        run.Team.push_back(HeroForInspect::GuestEmptyHero());
        return run;
    });
}

}  // namespace

Routine SetUpTutorials(Session& session, IReturn<SetupTutorialResult>& job) {
    Device& device = session.Device;
    Common::IBackButtonRegister& backButton = device.Views.backButton;
    backButton.Unlock();  // the last player may have left in the middle of a lesson

    const auto flags = std::make_shared<Tutorial::ServerTutorialFlagDataStoreTessel>(session.Login.BackendUser,
                                                                                     *session.Login.Analytics);
    const auto battles = std::make_shared<BattleTutorialManager>(Tutorial::Battle::BattleTutorialDataArchive(), flags,
                                                                 backButton, device.App.Random());
    const auto menus = std::make_shared<Tutorial::Metagame::MetagameTutorialManager>(
        Tutorial::Metagame::MetagameTutorialDataArchive(), flags, session.User().Player(), backButton, *session.Levels,
        *session.GameData);
    SetupTutorialResult lessons{
        .Flags = flags,
        .LevelTutorials = std::make_shared<Tutorial::Level::LevelTutorialManager>(flags, backButton),
        .BattleTutorials = battles,
        .MetagameTutorials = menus,
        .Running = std::make_shared<Executor>()};
    lessons.Running->Add(flags->Run());
    lessons.Running->Add(menus->DeferExecutor());
    // The server may not have heard of the flag.
    if (battles->IsShowingBattleTutorial() && HasWonOpeningQuest(session)) battles->SetIsShowingBattleTutorial(false);
    // What was won last comes first, be it these battles: whoever sets out anew would give it up.
    if (battles->IsShowingBattleTutorial() && !WonQuest::Kept(session)) {
        if (const QuestPtr quest = co_yield FindOpeningQuest(session)) {
            lessons.TutorialQuest = std::make_shared<const GameplayArgs>(co_yield EnterOpeningQuest(session, quest));
        } else {
            Engine::Log::Error("there is no quest for the opening battles");
            co_yield GUI::WarningViewExtension::Show(*device.Views.warning, kNoQuest);
        }
    }
    job.Accept(lessons);
}

}  // namespace Tavrin::Omber
