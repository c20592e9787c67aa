#include "publisher/SDKMain.h"

#include "metagame/store/Shop.h"
#include "publisher/ZentoGameData.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

struct SDKMainTest : Shop {
    void Keep(std::initializer_list<const char*> orders) {
        for (const char* order : orders) sdk.saveOrders("dew_60", order);
        Asked();
    }
    void Recover() {
        sdk.CheckFailedOrders(purchaser);
        Wait(1);
    }
};

TEST_F(SDKMainTest, ACodeBecomesATokenOfWhichNoLogTells) {
    int logins = 0;
    std::string refused;
    Engine::Connections connections;
    sdk.LoginFailed.Connect(connections, [&](const Engine::ErrorPtr& error) { refused += error->Code() + " "; });
    const auto logIn = [&](const char* answer) {
        activity.calls.clear();
        bodies["/client/login"] = answer;
        sdk.doLogin([&] { ++logins; });
        sdk.onSDKMainLoginSuccess("a code");
        Wait(1);
    };
    for (const char* bad : {"AUTHENTICATION_FAILED", R"({"errno": 400, "data": {"token": "x"}})", R"({"errno": 200})",
                            R"({"errno": 200, "data": {"token": 5}})", "{"}) {
        logIn(bad);
        EXPECT_EQ(sdk.mToken(), "") << bad;
    }
    EXPECT_EQ(logins, 0);
    EXPECT_THAT(refused, testing::StartsWith("AUTHENTICATION_FAILED "));

    logIn(R"({"errno": "200", "data": {"token": "a&b"}})");
    EXPECT_EQ(logins, 1);
    EXPECT_EQ(sdk.mUid(), "me");
    EXPECT_THAT(activity.calls, ElementsAre("doLogin msg", "setToken a&b"));
    EXPECT_THAT(app.Http().requests.back().uri.Text(), testing::EndsWith("?access_token=a%26b"));
    sdk.onSDKMainLoginSuccess("a code");  // nobody has asked for it
    Wait(1);
    EXPECT_EQ(logins, 1);
    for (const auto level : {Engine::LogLevel::Debug, Engine::LogLevel::Warning, Engine::LogLevel::Error}) {
        for (const std::string& line : app.Logged(level)) {
            EXPECT_THAT(line, Not(testing::AnyOf(HasSubstr("a code"), HasSubstr("a&b"), HasSubstr("a%26b"))));
        }
    }

    sdk.backToLogin("");
    EXPECT_EQ(sdk.mToken(), "a&b") << "no menu is open";
    int logouts = 0;
    sdk.userLogout.Connect(connections, [&] { ++logouts; });
    Keep({"1"});
    sdk.backToLogin("");
    EXPECT_EQ(logouts, 1);
    EXPECT_EQ(sdk.mToken(), "");
    EXPECT_EQ(Pending(), "1 ");
}

TEST_F(SDKMainTest, OnlyASettledOrderIsForgotten) {
    Keep({"1", "2"});
    for (const char* refusal :
         {"ORDER_UNPAID", "INVALID_RECEIPT", "UNKOWN_SERVER_ERROR", "{}", R"({"Transaction": )"}) {
        bodies["/purchase"] = refusal;
        Recover();
        EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 1", "/purchase dew_60 2")) << refusal;
        EXPECT_EQ(Pending(), "1 2 ") << refusal;
    }
    const std::string good = R"({"Transaction": {"id": "t"}, "TransactionSignature": "s"})";
    bodies["/purchase"] = good;
    const std::string credited = std::exchange(bodies["/iap/buy"], "SESSION_EXPIRED");
    Recover();
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 1", "/iap/buy", "/purchase dew_60 2", "/iap/buy"));
    EXPECT_EQ(Pending(), "1 2 ");

    bodies["/iap/buy"] = "TRANSACTION_DUPLICATED";
    Recover();
    EXPECT_EQ(Pending(), "");
    Keep({"3", "4"});
    bodies["/purchase"] = "ORDER_CANCELLED";
    Recover();
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 3", "/purchase dew_60 4"));
    EXPECT_EQ(Pending(), "");

    // Two passes at a time, and the player has left long ago.
    Keep({"5"});
    bodies["/purchase"] = good;
    bodies["/iap/buy"] = credited;
    sdk.CheckFailedOrders(purchaser);
    Recover();
    EXPECT_THAT(Asked(), ElementsAre("/purchase dew_60 5", "/iap/buy"));
    EXPECT_EQ(Pending(), "");
}

TEST_F(SDKMainTest, TheLibrarysOwnOrders) {
    std::string id;
    auto& library = *Engine::SceneObject::Create("Library")->AddComponent<Tavrin::Omber::ZentoGameData>();
    library.UsePurchase(sdk.zentoPurchase());
    library.onLoginSuccess("own#7");
    stage.Work.Add(sdk.zentoPurchase().getOrder("dew_60", "600", "oid", [&](const std::string& order) { id = order; }));
    Wait(1);
    EXPECT_EQ(id, "order-1");
    std::string form;
    for (const auto& [name, value] : app.Http().requests.back().fields) form += name + "=" + value + " ";
    EXPECT_EQ(form,
              "channel=zento channelUid= token=own productId=dew_60 productName=gem amount=600 appOrderId= "
              "appid=c4d17b0e2f6a5d93 gameUid=oid nickname=nickname notifyUri=http://pay/notify/channel/zento "
              "extraData=0 ");
    bodies["/order"] = R"({"errno": 500})";
    id.clear();
    stage.Work.Add(sdk.zentoPurchase().getOrder("dew_60", "600", "oid", [&](const std::string& order) { id = order; }));
    Wait(1);
    EXPECT_EQ(id, "");
}

}  // namespace
