#include "app/session/DoorPages.h"

#include "app/session/RunWithoutNetworkError.h"
#include "app/session/Session.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;
using Common::Audio::PresetMusicPlayingArgs;

void DoorPage::Fields(FieldVisitor& v) {
    v("_text", _text);
    v("_choices", _choices);
}

MonadPtr<int> DoorPage::Choose(Session& session) {
    return Monad::Do<int>([this, &session](IReturn<int>& job) -> Routine {
        int chosen = -1;
        Connections connections;
        for (int i = 0; i < static_cast<int>(_choices.size()); ++i) {
            _choices[static_cast<std::size_t>(i)]->Clicked.Connect(connections, [&chosen, i] { chosen = i; });
        }
        const Common::BackGuard back(session.Device.Views.backButton,
                                     [&] { chosen = static_cast<int>(_choices.size()) - 1; });
        while (chosen < 0) co_yield NextFrame;
        job.Accept(chosen);
    });
}

Routine MetagameDoor::Resolve(Session& session, Dunmore::IAssetSession&) {
    session.Device.Audio().PlayMusic(PresetMusicPlayingArgs::MenuMusicPresetArgs());
    while (!session.Levels->Fight) {
        const int choice = co_yield Choose(session);
        if (choice != 0) co_return;
        const Job entry = Step([this, &session] { return EnterQuest(session); });
        {
            const GUI::OverlayGuard waiting(session.Device.Views.loadingOverlay);
            co_yield entry->Do();
        }
        if (entry->Error()) co_yield GUI::WarningViewExtension::Show(*session.Device.Views.warning, entry->Error());
    }
}

Routine MetagameDoor::EnterQuest(Session& session) {
    LevelSelectorLogic& chapters = session.Levels->LevelSelector();
    chapters.ChangeCategory(ChapterCategory::Main);
    chapters.SetToCachedChapter();
    if (!chapters.CurrentChapter()) throw Exception("no chapter is open");
    const auto list = co_yield session.User().GetChapterQuests(chapters.CurrentChapter()->Id);
    if (list.Data.QuestInfos.empty()) throw Exception("the chapter has no quests");
    const auto& quest = list.Data.QuestInfos.front();

    std::vector<Team> teams;
    session.User().Player().LoadTeamToBuffer(teams);
    Party party;
    for (const auto& member : teams.at(0)) party.push_back({member->Hero->HeroId, member->UsingSkillSetId});
    const auto entered = co_yield session.User().EnterQuest(quest->Id, party, 0, std::nullopt);
    session.Levels->GameplayArgs = {entered.Data.BattleRecordID, quest, entered.Data.Team, entered.Data.Info,
                                    entered.Data.DropItemChests};
    session.Levels->Fight = true;
}

Routine QuestDoor::Resolve(Session& session, IReturn<std::optional<QuestEndInfo>>& job) {
    static constexpr LeaveQuestResult kResults[] = {LeaveQuestResult::QuestSuccess, LeaveQuestResult::QuestFail,
                                                    LeaveQuestResult::QuestQuit};
    const int choice = co_yield Choose(session);
    job.Accept(QuestEndInfo(kResults[choice], {}));
}

Routine SummaryDoor::Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                             Dunmore::IAssetSession&) {
    using Left = Backend::APIResponse<Backend::LeaveQuestData, Backend::LeaveQuestMeta>;
    session.Device.Audio().PlayMusic({.AudioKey = "music_result_loop"});
    const Left left = co_yield _RunWithoutNetworkError<Left>(session.Device.Views.warning, [&] {
        return session.User().LeaveQuest(quest.Quest->Id, quest.RecordId, end.BattleResult, end.ChestPicked,
                                         end.Statistic);
    });
    const QuestReward& reward = left.Data.Reward;
    _text->SetText(
        Format(Part<Localization>().TranslateOrTerm("Door/reward"), reward.ExpPlayer, reward.Coin, reward.Soul));
    co_yield Choose(session);
}

}  // namespace Tavrin::Omber
