#include "app/session/SessionLoop.h"

#include "app/intro/VideoScreen.h"
#include "app/session/Refresh.h"
#include "app/session/RunWithoutNetworkError.h"
#include "app/session/SceneSwitch.h"
#include "app/session/WonQuest.h"
#include "assets/AssetFactory.h"
#include "assets/SingletonIsBad.h"
#include "async/executors/Defer.h"
#include "async/monads/ConcurrentMonad.h"
#include "data/backend/QuestCalls.h"
#include "engine/core/Log.h"
#include "quest/summary/QuestSummaryPresenter.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber {

using namespace Engine;
using namespace Tessel;

namespace {

// The menus and each quest load their own: none of it stays for the next.
void ReleaseFactory(App& app) {
    app.Part<AssetFactory>().ReleaseAll();
    if (const auto& assets = app.Part<SingletonIsBad>().AssetSessionForAssetFactory) assets->Release();
}

// A scene's own session, which ends with the scene.
struct SceneAssets {
    explicit SceneAssets(Session& session) : assets(session.Assets->CreateChild()) {}
    SceneAssets(const SceneAssets&) = delete;
    SceneAssets& operator=(const SceneAssets&) = delete;
    ~SceneAssets() { assets->Release(); }

    const std::shared_ptr<Dunmore::IAssetSession> assets;
};

}  // namespace

Routine SessionLoop::Run() {
    _session.Device.RuntimePlayer.CreateRuntimePlayer(&_session.User().Player());
    if (const auto won = WonQuest::Kept(_session)) co_yield EndWonQuest(won->Quest, won->End);
    Job before = RefreshAll(_session, _steps);
    if (const auto lesson = _session.Login.TutorialResult.TutorialQuest) {
        const QuestEnd end = co_yield Gameplay(*lesson);
        // He may close the game in the film, and go on elsewhere: the server hears of it meanwhile, or else afterwards.
        bool isTold = false;
        const Job telling = LeaveQuest(*lesson, *end)->Then([&isTold](None) { isTold = true; });
        co_yield Step([&] { return ShowFilm(telling); });
        const Job rest = isTold ? Monad::NoneMonad() : IssueLeaveQuestRequest(*lesson, *end);
        const auto both = Monad::WhenAll(WonQuest::Settle(_session, rest), before);
        before = both->Then([](const auto&) {});
    }

    for (;;) {
        _session.Levels->Fight = false;
        co_yield Step([&] { return Metagame(before); });
        ReleaseFactory(_session.Device.App);
        if (!_session.Levels->Fight) co_return;

        const GameplayArgs quest = _session.Levels->GameplayArgs;
        const QuestEnd end = co_yield Gameplay(quest);
        if (end->BattleResult == LeaveQuestResult::QuestSuccess) {
            co_yield EndWonQuest(quest, *end);
            before = RefreshAll(_session, _steps);
        } else {
            before = IssueLeaveQuestRequest(quest, *end);
        }
    }
}

Routine SessionLoop::Metagame(Job before) {
    co_yield ShowSceneAfter(_session, "Metagame", before);
    if (before->Error()) {  // the player has read it
        Log::Warning("the menus don't open: " + before->Error()->Text());
        co_return;
    }
    const SceneAssets scene(_session);
    _steps.checkFailedOrders(_session);
    co_yield FindInScene<IMetagameInstaller>(_session.Device.App).Resolve(_session, *scene.assets);
    _steps.checkFailedOrders(_session);
}

Routine SessionLoop::ShowFilm(Job beside) {
    co_yield ShowScene(_session, "Black");
    Common::Audio::IAudioManagerPresenter& audio = _session.Device.Audio();
    audio.StopAll();
    audio.SwitchSnapshot(Common::Audio::MusicSnapshot::UI);
    audio.PlayMusic({.AudioKey = "music_ahead", .Loop = false, .CrossFade = 0});
    auto& screen = FindInScene<GUI::IVideoScreen>(_session.Device.App);
    const Common::BackGuard back(_session.Device.Views.backButton, [&screen] { screen.Skip(); });
    // Who has seen it is at the menus at once.
    Executor all;
    const auto film = all.Add(screen.Play());
    all.Add(LoadScenesAhead(_session));
    all.Add(beside->Do());
    co_yield all.JoinWhile([film] { return !film->Finished(); });
}

MonadPtr<SessionLoop::QuestEnd> SessionLoop::Gameplay(const GameplayArgs& quest) {
    _session.Device.Audio().StopMusic(Common::Audio::MusicType::UI, 0.5f);
    _session.Device.App.Part<AssetFactory>().ReleaseAll();
    const auto fight = [this, quest](IReturn<QuestEnd>& job) { return _steps.fightQuest(_session, quest, job); };
    return Monad::Do<QuestEnd>(fight)->Map([this](const QuestEnd& end) {
        ReleaseFactory(_session.Device.App);
        if (!end) throw Exception("the quest has ended without a result");
        return end;
    });
}

Job SessionLoop::EndWonQuest(const GameplayArgs& quest, const QuestEndInfo& end) {
    return WonQuest::Settle(_session, Step([this, quest, end] { return Summary(quest, end); }));
}

Routine SessionLoop::Summary(GameplayArgs quest, QuestEndInfo end) {
    co_yield ShowScene(_session, "summary");
    const SceneAssets scene(_session);
    auto& installer = FindInScene<IQuestSummaryInstaller>(_session.Device.App);
    co_yield Monad::Do<QuestSummary::QuestSummaryResult>(
        [&](auto& result) { return installer.Resolve(_session, quest, end, *scene.assets, result); });
}

Job SessionLoop::LeaveQuest(const GameplayArgs& quest, const QuestEndInfo& end) {
    return _session.User()
        .LeaveQuest(quest.Quest->Id, quest.RecordId, end.BattleResult, {}, end.Statistic)
        ->Then([](const auto&) {});
}

Job SessionLoop::IssueLeaveQuestRequest(const GameplayArgs& quest, const QuestEndInfo& end) {
    return RunWithoutNetworkError<None>(_session.Device.Views.warning,
                                        [this, quest, end] { return LeaveQuest(quest, end); });
}

}  // namespace Tavrin::Omber
