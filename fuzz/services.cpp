// Whatever the account service, the news, the tables' service and the chat answer: the call ends.

#include <cstdint>
#include <memory>

#include "async/executors/Coroutine.h"
#include "async/executors/Executor.h"
#include "data/vexil/VexilClient.h"
#include "engine/core/Log.h"
#include "engine/testing/ScriptedHttp.h"
#include "net/WendleClient.h"
#include "net/chat/GroupChatClient.h"
#include "net/nimbra/NimbraContext.h"

using namespace Tavrin;

namespace {

constexpr const char* kHost = "https://a.example/";

// Members are built in the order they are declared, and each needs earlier ones: http lives in
// app, client uses http, and user comes from client. Moving one up would hand out something not
// yet built.
struct Services {
    Engine::App app;
    Engine::ScriptedHttp& http =
        static_cast<Engine::ScriptedHttp&>(app.Install<Engine::Http>(std::make_unique<Engine::ScriptedHttp>(app)));
    std::shared_ptr<Nimbra::INimbraClient> client = Nimbra::NimbraTools::CreateClient(
        http, app.Clock(), {kHost, "", "", "", std::make_shared<Crypto::KeyHolder>("12345678")});
    std::shared_ptr<Nimbra::INimbraUser> user = client->WithUser({});
    Vexil::DataSet tables = Vexil::VexilClient(http, kHost).WithDataSet("gamedata");
    Wendle::WendleClient news{http, app.Clock(), kHost, "game"};
};

using AnyCall = std::shared_ptr<Tessel::AnyMonad>;

// The first byte of an input picks one, or the chat.
AnyCall (*const kCalls[])(Services&) = {
    [](Services& s) -> AnyCall { return s.client->EmailAuth("a", "b"); },
    [](Services& s) -> AnyCall { return s.user->GetFollowing(); },
    [](Services& s) -> AnyCall { return s.client->Packages(); },
    [](Services& s) -> AnyCall { return s.user->Session(); },
    [](Services& s) -> AnyCall { return s.user->GetPlayerInfo(); },
    [](Services& s) -> AnyCall { return s.user->GetFollowers(); },
    [](Services& s) -> AnyCall { return s.user->ModifySocialId("a", false); },
    [](Services& s) -> AnyCall { return s.user->SearchPlayers("a"); },
    [](Services& s) -> AnyCall { return s.user->QuerySocialId("a"); },
    [](Services& s) -> AnyCall { return s.user->GuestEmailTransfer("a"); },
    [](Services& s) -> AnyCall { return s.user->Purchaser().Inventory(); },
    [](Services& s) -> AnyCall { return s.user->Purchaser().Purchase("a", "b", "c", "d"); },
    [](Services& s) -> AnyCall { return s.news.ListNews("en_US"); },
    [](Services& s) -> AnyCall { return s.tables.GetLatest("tag"); },
};

// Job and app take turns until the job is finished, without a limit, so a call that never ends
// shows as a hang.
void Run(Engine::App& app, Tessel::AnyMonad& job) {
    Tessel::Coroutine running(job.Do());
    for (running.Resume(0); !running.Finished(); running.Resume(0)) app.Frame(0);
}

// Messages are heard in their order, and each once.
void Talk(Services& services) {
    Chat::GroupChatClient chat({services.http, services.app.Clock(), Engine::Uri(kHost)}, services.user, "wren");
    Tessel::Executor work;
    // This work moves on only when the loop below resumes it; the Run for the history drives that
    // one query alone.
    work.Add(chat.Run());
    chat.ListenGroup("guild");
    chat.SendToGroup("guild", "Good evening.");
    const auto history = chat.QueryGroupMessages("guild", 30);
    Run(services.app, *history);
    // Thirty rounds of 0.2 make 6 seconds of the chat's time. The span is fixed because nothing
    // here waits for chat.Run() to finish.
    for (int i = 0; i < 30; ++i) {
        work.Resume(0.2f);
        services.app.Frame(0.2f);
    }
    // The count is taken before the first pop, and each message popped lowers it. Three counted
    // and three popped leave 0; a message lost or given twice leaves something else and traps.
    int left = chat.MessageCount();
    while (chat.PopMessage()) --left;
    if (left != 0) __builtin_trap();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* bytes, std::size_t size) {
    if (size == 0) return 0;
    Engine::Log::SetConsoleLevel(static_cast<Engine::LogLevel>(100));
    // Built on the first input and shared by all later ones, while the chat in Talk is new each
    // time.
    static Services services;
    services.http.requests.clear();
    // The body is copied into the lambda, since http keeps it after the input's bytes are gone.
    services.http.answer = [body = std::string(reinterpret_cast<const char*>(bytes + 1), size - 1)](
                               const Engine::HttpRequest&) { return Engine::HttpResponse{.body = body}; };
    // One more choice than there are calls: with 14 in the table, a first byte of 14 or 29 means
    // the chat, and 16 picks GetFollowing.
    const std::size_t which = bytes[0] % (std::size(kCalls) + 1);
    if (which == std::size(kCalls)) {
        Talk(services);
    } else {
        // The pointer returned by the table lives until the end of this statement, which keeps the
        // job alive while Run drives it.
        Run(services.app, *kCalls[which](services));
    }
    return 0;
}
