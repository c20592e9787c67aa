// Whatever the game server answers: the call ends, and the player's state can still be used.

#include <cstdint>
#include <memory>

#include "async/executors/Coroutine.h"
#include "data/analytics/AnalyticsMock.h"
#include "data/backend/EventData.h"
#include "data/backend/Mail.h"
#include "data/backend/MissionCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "engine/core/Log.h"
#include "engine/testing/ScriptedHttp.h"
#include "net/backend/BackendClient.h"
#include "net/nimbra/NimbraContext.h"

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

using AnyCall = std::shared_ptr<Tessel::AnyMonad>;

// The first byte of an input picks one.
AnyCall (*const kCalls[])(IBackendUser&) = {
    [](IBackendUser& user) -> AnyCall { return user.EnterQuest("9", {{"h0001", "s"}}, 0, std::nullopt); },
    [](IBackendUser& user) -> AnyCall { return user.LeaveQuest("9", "r", LeaveQuestResult::QuestSuccess, {1}, {}); },
    [](IBackendUser& user) -> AnyCall { return user.GetChapterQuests("1"); },
    [](IBackendUser& user) -> AnyCall { return user.GetChapters(ChapterCategory::All); },
    [](IBackendUser& user) -> AnyCall { return user.LevelUpHero("h0001", 5); },
    [](IBackendUser& user) -> AnyCall { return user.RankUpHero("h0001"); },
    [](IBackendUser& user) -> AnyCall { return user.SummonHero("i"); },
    [](IBackendUser& user) -> AnyCall { return user.SaveParties({}); },
    [](IBackendUser& user) -> AnyCall { return user.BuyItem("item", 1); },
    [](IBackendUser& user) -> AnyCall { return user.RollGashapon("p", false); },
    [](IBackendUser& user) -> AnyCall { return user.TutorialSummon(); },
    [](IBackendUser& user) -> AnyCall { return user.SellItem({}); },
    [](IBackendUser& user) -> AnyCall { return user.ReadMail({}); },
    [](IBackendUser& user) -> AnyCall { return user.GetMissionReward("c", "m"); },
    [](IBackendUser& user) -> AnyCall { return user.GetPointEventReward("e"); },
    [](IBackendUser& user) -> AnyCall { return user.GetBannerList(); },
    [](IBackendUser& user) -> AnyCall { return user.JoinGuild("g", false, std::nullopt, "en_US"); },
    [](IBackendUser& user) -> AnyCall { return user.GetPlayerProfile("o"); },
    [](IBackendUser& user) -> AnyCall { return user.GetGuildAssistants(); },
};

// A player with something to lose.
constexpr std::string_view kLogin = R"({"data": {"oid": "p", "coin": 5, "heroes": {"h0001": {"id": "h0001"}},
    "parties": [[{"heroId": "h0001"}]], "quests": {"9": {"id": "9"}}}, "meta": {"t1": 1, "t2": 1}})";

// Steps the job and the app in turn until the job has finished. Resume comes first, so a job that
// is done at once costs no frame. There is no limit on the rounds: a call that never ends shows as
// a run that hangs.
void Run(Engine::App& app, Tessel::AnyMonad& job) {
    Tessel::Coroutine running(job.Do());
    for (running.Resume(0); !running.Finished(); running.Resume(0)) app.Frame(0);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    // Without a first byte there is nothing to pick a call with, and size - 1 below would wrap
    // round to a huge length.
    if (size == 0) return 0;
    Engine::Log::SetConsoleLevel(static_cast<Engine::LogLevel>(100));
    // The statics are built on the first input and kept for all later ones, in this order, since
    // http lives in app and account uses both. The client and its user are made anew in each run.
    static Engine::App app;
    // The cast holds because the object installed here is a ScriptedHttp. The app takes ownership;
    // the reference is kept to reach requests and answer.
    static auto& http =
        static_cast<Engine::ScriptedHttp&>(app.Install<Engine::Http>(std::make_unique<Engine::ScriptedHttp>(app)));
    static Analytics::AnalyticsMock analytics;
    static const auto key = std::make_shared<Crypto::KeyHolder>("12345678");
    static const auto account =
        Nimbra::NimbraTools::CreateClient(http, app.Clock(), {"https://a.example", "", "", "", key})->WithUser({});
    // Forgets the requests recorded so far and gives every later request the same body. The lambda
    // owns a copy of the body because http outlives this run, while the input's bytes don't.
    const auto answerWith = [](std::string_view body) {
        http.requests.clear();
        http.answer = [body = std::string(body)](const Engine::HttpRequest&) {
            return Engine::HttpResponse{.body = body};
        };
    };

    // Logging in gets the fixed answer, so that every input meets the same player, whatever the
    // run before did to its own.
    answerWith(kLogin);
    BackendClient client({http, app.Clock(), Engine::Uri("https://a.example"), key, {}});
    const auto login = client.Login(account, 1, analytics);
    Run(app, *login);
    const std::shared_ptr<IBackendUser> user = login->Result();
    // The fixed answer has to yield a user. If it no longer does, kLogin and the login have
    // drifted apart, and the run stops here instead of testing nothing.
    if (!user) __builtin_trap();

    // From here on the input is the answer, less its first byte. An input of one byte answers with
    // an empty body.
    answerWith({reinterpret_cast<const char*>(bytes + 1), size - 1});
    // With 19 calls in the table a first byte of 20 picks index 1, LeaveQuest. Adding or moving
    // entries changes what stored inputs do.
    const AnyCall call = kCalls[bytes[0] % std::size(kCalls)](*user);
    Run(app, *call);

    // Whatever the answer did to the player, each team must come out with exactly MAX_TEAM_MEMBER
    // places, even though the party in kLogin names a single hero.
    std::vector<Team> teams;
    user->Player().LoadTeamToBuffer(teams);
    for (const Team& team : teams) {
        if (team.size() != IPlayer::MAX_TEAM_MEMBER) __builtin_trap();
    }
    return 0;
}
