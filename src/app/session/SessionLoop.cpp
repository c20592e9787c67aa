#include "app/session/SessionLoop.h"

#include "app/intro/VideoScreen.h"
#include "app/session/Refresh.h"
#include "app/session/RunWithoutNetworkError.h"
#include "app/session/SceneSwitch.h"
#include "assets/AssetFactory.h"
#include "assets/SingletonIsBad.h"
#include "async/executors/Defer.h"
#include "async/monads/ConcurrentMonad.h"
#include "data/backend/QuestCalls.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Preferences.h"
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

constexpr int kMostLogins = 3;  // that try to end a quest

std::string KeyOfWon(const Session& session) { return "quest.won." + session.User().Player().ObjectId(); }

// The server knows the quest, but not this login any more, or has nobody to see to it just now.
bool MayEndLater(const ErrorPtr& error) {
    return Net::IsSessionOver(*error) || Net::IsMaintainance(error) || Net::IsClientUpgrade(error) ||
           GUI::IsUnreadableAnswer(error);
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
    if (const auto won = TakeWon()) co_yield EndWonQuest(*won);
    Job before = RefreshAll(_session, _steps);
    if (const auto lesson = _session.Login.TutorialResult.TutorialQuest) {
        const QuestEnd end = co_yield Gameplay(*lesson);
        // He may close the game before the film ends.
        if (end->BattleResult == LeaveQuestResult::QuestSuccess) Keep(Won(*lesson, *end));
        co_yield Step([this] { return ShowFilm(); });
        const auto both = Monad::WhenAll(Settled(IssueLeaveQuestRequest(*lesson, *end)), before);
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
            co_yield EndWonQuest(Won(quest, *end));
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

Routine SessionLoop::ShowFilm() {
    co_yield ShowScene(_session, "Black");
    Common::Audio::IAudioManagerPresenter& audio = _session.Device.Audio();
    audio.StopAll();
    audio.SwitchSnapshot(Common::Audio::MusicSnapshot::UI);
    audio.PlayMusic({.AudioKey = "music_ahead", .Loop = false, .CrossFade = 0});
    auto& screen = FindInScene<GUI::IVideoScreen>(_session.Device.App);
    const Common::BackGuard back(_session.Device.Views.backButton, [&screen] { screen.Skip(); });
    // Who has seen it is at the menus at once.
    Executor both;
    const auto film = both.Add(screen.Play());
    both.Add(LoadScenesAhead(_session));
    co_yield both.JoinWhile([film] { return !film->Finished(); });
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

Routine SessionLoop::Summary(const WonQuest& won) {
    const GameplayArgs quest{.RecordId = won.RecordId, .Quest = std::make_shared<QuestInfo>(won.Quest)};
    QuestEndInfo end(LeaveQuestResult::QuestSuccess, won.ChestPicked);
    end.Statistic = won.Statistic;
    co_yield ShowScene(_session, "summary");
    const SceneAssets scene(_session);
    auto& installer = FindInScene<IQuestSummaryInstaller>(_session.Device.App);
    co_yield Monad::Do<QuestSummary::QuestSummaryResult>(
        [&](auto& result) { return installer.Resolve(_session, quest, end, *scene.assets, result); });
}

Job SessionLoop::EndWonQuest(WonQuest won) {
    if (++won.Logins < kMostLogins) Keep(won);
    return Settled(Step([this, won] { return Summary(won); }));
}

Job SessionLoop::Settled(const Job& end) {
    return end->Then([this](None) { Forget(); })->Catch([this](const ErrorPtr& error) {
        if (!MayEndLater(error)) Forget();
        return Monad::Failed<None>(error);
    });
}

WonQuest SessionLoop::Won(const GameplayArgs& quest, const QuestEndInfo& end) const {
    return {quest.RecordId, *quest.Quest, end.ChestPicked, end.Statistic, WinsOf(quest.Quest->Id)};
}

int SessionLoop::WinsOf(const std::string& questId) const {
    const QuestEntity* const quest = _session.User().Player().MyQuests().Find(questId);
    return quest ? quest->WinCount : 0;
}

void SessionLoop::Keep(const WonQuest& won) {
    Preferences& preferences = _session.Device.App.Part<Preferences>();
    preferences.SetText(KeyOfWon(_session), WriteJson(won));
    preferences.SaveSoon();
}

std::optional<WonQuest> SessionLoop::Kept(const Session& session) {
    const std::string text = session.Device.App.Part<Preferences>().GetText(KeyOfWon(session));
    if (text.empty()) return std::nullopt;
    try {
        return ReadJson<WonQuest>(text);
    } catch (const Exception&) {
        Log::CurrentException("what is kept of a won quest can't be read");
        return std::nullopt;
    }
}

std::optional<WonQuest> SessionLoop::TakeWon() {
    auto won = Kept(_session);
    Forget();
    if (won && WinsOf(won->Quest.Id) != won->WinsBefore) won.reset();
    return won;
}

void SessionLoop::Forget() {
    Preferences& preferences = _session.Device.App.Part<Preferences>();
    preferences.Delete(KeyOfWon(_session));
    preferences.SaveSoon();
}

Job SessionLoop::IssueLeaveQuestRequest(const GameplayArgs& quest, const QuestEndInfo& end) {
    return RunWithoutNetworkError<None>(_session.Device.Views.warning, [this, quest, end] {
        return _session.User()
            .LeaveQuest(quest.Quest->Id, quest.RecordId, end.BattleResult, {}, end.Statistic)
            ->Then([](const auto&) {});
    });
}

}  // namespace Tavrin::Omber
