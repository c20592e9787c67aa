#include <arpa/inet.h>
#include <unistd.h>

#include "data/analytics/AnalyticsMock.h"
#include "engine/io/Preferences.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "net/backend/BackendUser.h"
#include "net/http/KeyHolder.h"
#include "net/nimbra/NimbraContext.h"
#include "publisher/SDKMain.h"

using namespace Tavrin;
using namespace Tavrin::Omber;

namespace {

// A server that says everything once more when nobody asks.
struct Stammerer {
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    std::vector<int> clients;
    std::string answer;

    Stammerer() {
        socklen_t size = sizeof(address);
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    }
    ~Stammerer() {
        for (const int client : clients) close(client);
        close(listener);
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)); }

    void Prepare(int status, const std::string& body) {
        answer = "HTTP/1.1 " + std::to_string(status) + " .\r\nContent-Length: " + std::to_string(body.size()) +
                 "\r\n\r\n" + body;
    }
    void Serve() {
        if (const int client = accept(listener, nullptr, nullptr); client >= 0) clients.push_back(client);
        char request[4096];
        if (!clients.empty() && recv(clients.back(), request, sizeof(request), MSG_DONTWAIT) > 0) Say();
    }
    void Say() const {
        if (!clients.empty()) send(clients.back(), answer.data(), answer.size(), MSG_NOSIGNAL);
    }
};

struct NoWindows : INativeActivity {
    void Call(std::string_view, const std::vector<std::string>&) override {}
};

struct PurchaserTest : testing::Test {
    Stammerer publisher, game;
    Engine::TestApp app;
    Engine::Http http{app};
    Analytics::AnalyticsMock analytics;
    NoWindows activity;
    SDKMain sdk{{http, app.Part<Engine::Preferences>(), activity, ""}};
    const Crypto::KeyHolderPtr key = std::make_shared<Crypto::KeyHolder>(std::string(16, ' '));
    const std::shared_ptr<Nimbra::INimbraClient> accounts =
        Nimbra::NimbraTools::CreateClient(http, app.Clock(), {publisher.Address(), "omber", "1", "android", key});
    const std::shared_ptr<Nimbra::INimbraUser> account = accounts->WithUser({.AccessToken = "token"});
    const std::shared_ptr<Backend::IBackendUser> user = std::make_shared<Backend::BackendUser>(
        Backend::BackendServer{http, app.Clock(), Engine::Uri(game.Address()), key, {}}, account, 0, PlayerState(),
        analytics, 0);
    const std::shared_ptr<GUI::BrenvalePurchaser> purchaser =
        std::make_shared<GUI::BrenvalePurchaser>(http, sdk, accounts, account, user, nullptr, nullptr);

    void SetUp() override { sdk.SetAccounts(accounts, ""); }

    template <class T>
    std::optional<T> Finish(const Tessel::MonadPtr<T>& job) {
        Tessel::Coroutine run(job->Do());
        for (; !run.Finished(); run.Resume(0.02f)) {
            publisher.Serve();
            game.Serve();
            app.Frames(1);
        }
        publisher.Say();
        game.Say();
        return job->Error() ? std::nullopt : std::optional(job->Result());
    }
    std::optional<std::string> Order(const std::string& id) {
        publisher.Prepare(200, R"({"errno": 200, "data": {"zento_order_idde": ")" + id + "\"}}");
        return Finish(purchaser->MakeOrder("dew_60", "me"));
    }
};

TEST_F(PurchaserTest, WhatIsSaidTwiceOfOneOrderIsSaidOfNoOther) {
    EXPECT_EQ(Order("credited before"), "credited before");
    EXPECT_EQ(Order("given up"), "given up");
    EXPECT_EQ(Order("paid"), "paid");

    const char* const redeemed = R"({"Transaction": {"id": "t"}, "TransactionSignature": "s"})";
    publisher.Prepare(200, redeemed);
    game.Prepare(400, R"({"error": "TRANSACTION_DUPLICATED"})");
    EXPECT_EQ(Finish(purchaser->Buy("dew_60", "credited before", {})), true);
    publisher.Prepare(400, R"({"error": "ORDER_CANCELLED"})");
    EXPECT_EQ(Finish(purchaser->Buy("dew_60", "given up", {})), false);
    publisher.Prepare(200, redeemed);
    game.Prepare(200, R"({"data": {"gem": 60, "purchaseStats": {}}})");
    EXPECT_EQ(Finish(purchaser->Buy("dew_60", "paid", {})), true);
    EXPECT_EQ(user->Player().Gem(), 60);
}

}  // namespace
