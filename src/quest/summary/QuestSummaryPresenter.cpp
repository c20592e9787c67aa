#include "quest/summary/QuestSummaryPresenter.h"

#include "async/executors/Executor.h"
#include "data/player/IPlayer.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::QuestSummary {

using Common::Audio::MusicType;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

constexpr const char* GEM_ITEM_ID = "1003";
constexpr const char* MUSIC_START = "music_result_start";
constexpr const char* MUSIC_LOOP = "music_result_loop";

}  // namespace

Routine QuestSummaryPresenter::Run(Tessel::IReturn<QuestSummaryResult>& result) {
    const PlayerBefore before{_services.player.Level(), _services.player.Exp()};
    const LeaveQuestAnswer answer = co_yield GUI::SendWithRetry(_leaveQuest, _services.sending);
    result.Accept({.NewUnlockRegion = answer.Meta.NewUnlockRegion});

    auto& audio = _services.audioPresenter;
    audio.SwitchSnapshot(Common::Audio::MusicSnapshot::Main);
    const Tessel::Defer silence([&audio] { audio.StopMusic(MusicType::Main, 1); });
    Tessel::Executor executor;
    if (_subTitle != QuestSubTitle::Story) executor.Add(PlayResultMusic());
    const auto shown = executor.Add(Show(answer, before));
    co_yield executor.JoinWhile([shown] { return !shown->Finished(); });
}

Routine QuestSummaryPresenter::Show(LeaveQuestAnswer answer, PlayerBefore before) {
    QuestReward reward = answer.Data.Reward;
    if (answer.Meta.DeltaGem > 0) reward.DropItems.emplace_back(GEM_ITEM_ID, answer.Meta.DeltaGem);
    QuestSummaryView& view = _services.view;
    view.DisplayData(PlayerRow(before), _services.playerExpTable, HeroesOf(answer), reward);
    co_yield view.Enter();

    bool leaves = false;
    Engine::Connections buttons;
    view.OnLeaveButtonClicked.Connect(buttons, [&leaves] { leaves = true; });
    const Common::BackGuard back(_services.backButtonRegister, [&leaves] { leaves = true; });
    while (!leaves) {
        view.ScrollngUpdate();
        co_yield NextFrame;
    }
    co_yield view.Leave();
}

Routine QuestSummaryPresenter::PlayResultMusic() {
    auto& audio = _services.audioPresenter;
    audio.PlayMusic(MUSIC_START, MusicType::Main);
    while (audio.IsPlaying(MusicType::Main)) co_yield NextFrame;
    audio.PlayMusic(MUSIC_LOOP, MusicType::Main, true);
}

// The player's state has taken the answer in already.
PlayerSummaryViewData QuestSummaryPresenter::PlayerRow(PlayerBefore before) const {
    const IPlayer& player = _services.player;
    const AvatarData* const avatar = _services.avatarTable.Find(player.AvatarId());
    return PlayerSummaryViewData::FromPlayer(avatar ? avatar->Asset : "", _services.playerExpTable, before.level,
                                             before.exp, player.Level(), player.Exp());
}

HeroRow QuestSummaryPresenter::HeroesOf(const LeaveQuestAnswer& answer) const {
    HeroRow row;
    if (!answer.Data.Heroes) return row;
    const auto& after = *answer.Data.Heroes;
    for (std::size_t i = 0; i < std::min(row.size(), after.size()); ++i) {
        const auto* const before = after[i] ? answer.Meta.OldHeroes.Find(after[i]->HeroId) : nullptr;
        if (!before || !*before) continue;
        const std::string skillSet = i < answer.Data.CurrentTeam.size() && answer.Data.CurrentTeam[i]
                                         ? answer.Data.CurrentTeam[i]->UsingSkillSetId
                                         : "";
        // The player may have the same hero at home.
        const bool isGuest = i >= answer.Data.MyHeroFlags.size() || !answer.Data.MyHeroFlags[i];
        row[i] =
            HeroSummaryViewData::FromHeroEntity(_services.heroTable, **before, *after[i], skillSet,
                                                !isGuest && _services.player.MyHeroes().Contains(after[i]->HeroId));
    }
    return row;
}

}  // namespace Tavrin::Omber::QuestSummary
