/*
 * Drives a service client and its user against a scripted HTTP server, checking both what goes out
 * and what is made of the answers. The fixture hands its current answer to each request at the
 * moment it is made, so a test sets the answer, runs a job through Finished, and reads the result
 * or the recorded request. The client does the logins and holds the nonce that signatures depend
 * on; the user made from it carries the tokens that later calls send and that a transfer replaces.
 * The last test turns to the chat helpers, which read the user's data and convert timestamps.
 */
#include <gtest/gtest.h>

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "net/Finish.h"
#include "net/PublicKey.h"
#include "net/chat/Utility.h"
#include "net/nimbra/NimbraContext.h"
#include "net/nimbra/NimbraUser.h"

using namespace Tavrin;
using namespace Tavrin::Nimbra;
using Engine::HttpRequest;
using Engine::HttpResponse;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

namespace {

struct NimbraTest : testing::Test {
    Engine::TestApp app;
    // Copied out for each request, so changing it between two runs of a job changes what the
    // second one gets.
    HttpResponse answer{200, "{}"};
    std::shared_ptr<INimbraClient> client = NimbraTools::CreateClient(
        app.Http(), app.Clock(),
        {"https://a.example/api", "key 1", "1.0", "android", std::make_shared<Crypto::KeyHolder>(kPublicKey)});
    std::shared_ptr<INimbraUser> user = client->WithUser({"t/1", "pass", "game"});

    void SetUp() override {
        app.Http().answer = [this](const HttpRequest&) { return answer; };
    }
    // The signature covers the body as it is now, keyed with the client's nonce. Call it after
    // setting answer.body; a later change of the body makes the header stale.
    void Sign() {
        answer.headers["TV-Content-HMAC"] = {"sha1=" + Engine::ToHex(Engine::HmacSha1(client->Nonce(), answer.body))};
    }
    // Gives the last request in the form of Wire. Whether the job failed is not looked at, so
    // calls that cannot use the answer "{}" can still be checked for what they sent.
    template <class M>
    std::string Sent(const std::shared_ptr<M>& monad) {
        Finished(app, monad);
        return Wire(app.Http().requests.back());
    }
};

TEST_F(NimbraTest, LogsIn) {
    const struct {
        Tessel::MonadPtr<LoginResult> login;
        const char* path;
    } logins[] = {
        {client->EmailLogin("code"), "/service/email/login"},
        {client->GuestLogin("code"), "/service/oid/login"},
        {client->FacebookLogin("code"), "/service/facebook/login"},
        {client->TwitterLogin("code"), "/service/twitter/login"},
    };
    // The jobs above were made before this body was set, which works because they send their
    // requests only when Finished runs them. The unknown "more" must not disturb the reading.
    answer.body = R"({"accesstoken": "new", "tavrinPassJwt": "p", "more": 1})";
    for (const auto& [login, path] : logins) {
        const LoginResult result = Finished(app, login).Result();
        EXPECT_EQ(result.AccessToken, "new");
        EXPECT_EQ(result.TavrinPassJWT, "p");
        const HttpRequest& request = app.Http().requests.back();
        EXPECT_EQ(request.uri.Text(), std::string("https://a.example") + path);
        // The params are encrypted for a key of 2048 bits, which gives 256 bytes, and Base64 turns
        // these into 86 groups of 4 characters, so 344. The content differs from run to run, hence
        // only the size is compared.
        EXPECT_THAT(request.fields, ElementsAre(Pair("service_token", "code"), Pair("app_key", "key 1"),
                                                Pair("params", testing::SizeIs(344))));
    }
    EXPECT_EQ(Sent(client->EmailAuth("a@b", "p&w")), "POST /service/email/authenticate account=a@b secret=p&w");
    EXPECT_THAT(Sent(client->GuestRegister()), testing::StartsWith("POST /service/oid/register app_key=key 1 params="));
    // A query is escaped, so the space in "key 1" becomes %20, while the form fields above are
    // recorded as they are, even with an "&" inside.
    EXPECT_EQ(Sent(client->Packages()), "GET /product/packages?app_key=key%201");

    EXPECT_EQ(client->GetParams().HostURL, "https://a.example/api");
    EXPECT_EQ(client->Nonce().size(), 8u);
    // Equal parameters still give another nonce, so an answer signed for one client does not fit
    // the next.
    EXPECT_NE(client->Nonce(), NimbraTools::CreateClient(app.Http(), app.Clock(), client->GetParams())->Nonce());
    EXPECT_THROW(NimbraTools::CreateClient(app.Http(), app.Clock(), {"nowhere", "", "", "", nullptr}),
                 Engine::Exception);
}

TEST_F(NimbraTest, SendsEachCallAsTheServiceWantsIt) {
    // One of these ends with a space and the other begins with one, because Wire puts a space
    // before each header and field.
    const std::string form = "access_token=t/1 ", header = " Access-Token=t/1";
    const std::string json = " Content-Type=application/json" + header;
    INimbraPurchaser& purchaser = user->Purchaser();
    // The braces are evaluated from left to right and each Sent finishes its job before the next
    // begins, so the last recorded request belongs to its own row. The slash in the token "t/1"
    // shows how it travels: escaped as t%2F1 in a query, unchanged in a header or a field. A
    // Google purchase leaves out the transaction id it is given, whereas the Apple one, reached
    // through the concrete class, sends it.
    const std::pair<std::string, std::string> calls[] = {
        {Sent(user->Session()), "GET /service/session?access_token=t%2F1"},
        {Sent(user->GetPlayerInfo()), "GET /player/info?access_token=t%2F1"},
        {Sent(user->GetFollowers()), "GET /player/followers" + header},
        {Sent(user->GetFollowing()), "GET /player/following" + header},
        {Sent(user->Follow("s")), "POST /player/following" + json + R"( {"Action":"follow","SocialId":"s"})"},
        {Sent(user->Unfollow("s")), "POST /player/following" + json + R"( {"Action":"unfollow","SocialId":"s"})"},
        {Sent(user->ModifySocialId("s", true)), "POST /player/sid" + json + R"( {"SocialId":"s","Result":true})"},
        {Sent(user->ChangePassword("a", "b", "c")),
         "POST /service/email/secret auth_code=a old_password=b new_password=c"},
        {Sent(user->BindFacebookAccount("s")), "POST /service/facebook/bind" + header + " service_token=s"},
        {Sent(user->BindTwitterAccount("s")), "POST /service/twitter/bind" + header + " service_token=s"},
        {Sent(user->SearchPlayers("a b")), "GET /search/players?sid=a%20b" + header},
        {Sent(user->QuerySocialId("a&b")), "GET /search/players?in_game_id=a%26b" + header},
        {Sent(purchaser.Inventory()), "GET /inventory?assess_token=t%2F1"},
        {Sent(purchaser.Purchase("p", "id", "r", "s")),
         "POST /purchase " + form + "store=google product=p receipt=r signature=s"},
        {Sent(dynamic_cast<NimbraUser&>(*user).ApplePurchase("p", "id", "r")),
         "POST /purchase " + form + "store=apple transaction_id=id product=p receipt=r"},
        {Sent(purchaser.Subscribe("gem", -2)), "POST /subscribe " + form + "currency=gem quantity=-2"},
        {Sent(purchaser.Subscription()), "GET /subscription access_token=t/1"},
        {Sent(purchaser.Acquire("p", 1)), "POST /acquire " + form + "product=p quantity=1"},
        {Sent(purchaser.Consume("gem", 1)), "POST /consume " + form + "currency=gem quantity=1"},
        {Sent(purchaser.Exchange("gem", "p", 1)), "POST /exchange " + form + "currency=gem product=p quantity=1"},
        {Sent(purchaser.Unlock("gem", "p")), "POST /unlock " + form + "currency=gem product=p"},
        {Sent(purchaser.BatchUnlock("gem", {"p", "q"})),
         "POST /batch_unlock " + form + R"(currency=gem product_list=["p","q"])"},
    };
    for (const auto& [sent, expected] : calls) EXPECT_EQ(sent, expected);
}

TEST_F(NimbraTest, ATransferReplacesTheTokens) {
    // A refused transfer must leave the old token in place, or the player would lose his account
    // with it.
    answer = {400, "no"};
    EXPECT_EQ(Sent(user->GuestEmailTransfer("s")), "POST /service/email/transfer access_token=t/1 service_token=s");
    EXPECT_EQ(user->AccessToken(), "t/1");
    answer = {200, R"({"AccessToken": "second", "InGameJWT": "g"})"};
    Finished(app, user->GuestFacebookTransfer("s"));
    EXPECT_EQ(user->AccessToken(), "second");
    EXPECT_EQ(user->InGameJWT(), "g");
    // The next request is built with the token from the last transfer, so it is read when the call
    // is made and not kept from the user's creation.
    EXPECT_EQ(Sent(user->GuestTwitterTransfer("s")),
              "POST /service/twitter/transfer access_token=second service_token=s");
}

TEST_F(NimbraTest, PurchasesNeedTheServicesSignature) {
    answer.body = R"({"inventory": {"gem": 5}, "transaction": {"id": "1"}, "transactionSignature": "s"})";
    // One job is run three times below. Each run sends a new request and judges the new answer, so
    // an earlier failure does not stick to it, nor does an earlier success.
    const auto purchase = user->Purchaser().Purchase("p", "", "r", "s");
    // No signature header has been set yet: an answer without one is refused just like one with a
    // wrong one.
    EXPECT_EQ(Finished(app, purchase).Error()->Code(), "VERIFICATION_ERROR");
    Sign();
    EXPECT_FALSE(Finished(app, purchase).Error());
    EXPECT_EQ(purchase->Result().Inventory.at("gem"), 5);
    EXPECT_EQ(purchase->Result().TransactionSignature, "s");
    // Index 16 is the "g" of "gem". The body stays valid JSON of the same length, now with "6em",
    // so nothing but the signature made for the old bytes can show the change.
    answer.body[16] = '6';
    EXPECT_EQ(Finished(app, purchase).Error()->Code(), "VERIFICATION_ERROR");
}

TEST_F(NimbraTest, AnswersThatMayBeNone) {
    // Folds the three outcomes into one text: the error code, "none" for an answer without a
    // subscription, or the four values of a subscription.
    const auto subscription = [&](const char* body) {
        answer.body = body;
        const auto asked = user->Purchaser().Subscription();
        if (Finished(app, asked).Error()) return asked->Error()->Code();
        if (!asked->Result()) return std::string("none");
        const SubscribeResult& result = *asked->Result();
        return std::to_string(result.expired) + " " +
               std::to_string((result.dateTime - Engine::kUnixEpoch) / Engine::kTicksPerSecond) + " " +
               std::to_string(result.remainingDays) + " " + std::to_string(result.remainingSeconds);
    };
    EXPECT_EQ(subscription(""), "none");
    EXPECT_EQ(subscription("{}"), "none");
    // One day is 86400 s, and 1.5 s more gives 86401, as the division by ticks per second drops
    // the half. The leading 1 is the true of the first entry.
    EXPECT_EQ(subscription(R"({"vip_pass": [true, "1970-01-02T00:00:01.5Z", 1.5, 3]})"), "1 86401 1.500000 3.000000");
    // Something is there but in the wrong shape: no object, no array, three entries instead of
    // four, a number for the bool, a text that is no date. These must be errors, since "none"
    // would tell a paying player that he has no subscription.
    for (const char* body :
         {"[]", R"({"vip_pass": 1})", R"({"vip_pass": [true, "1970-01-02T00:00:01Z", 1]})",
          R"({"vip_pass": [1, "1970-01-02T00:00:01Z", 1, 1]})", R"({"vip_pass": [true, "soon", 1, 1]})"}) {
        EXPECT_EQ(subscription(body), "PARSE_ERROR") << body;
    }

    answer.body = R"({"Results": []})";
    EXPECT_EQ(Finished(app, user->QuerySocialId("x")).Result(), std::nullopt);
    // With several results the first one counts.
    answer.body = R"({"Results": [{"SocialId": "s"}, {"SocialId": "t"}]})";
    EXPECT_EQ(Finished(app, user->QuerySocialId("x")).Result(), "s");
}

TEST_F(NimbraTest, ChatKnowsThePlayerByHisToken) {
    const std::string payload = Engine::ToBase64Url(R"({"uid": "Zoë ~~?", "exp": 1})");
    // Makes sure the sample holds a character that ordinary Base64 lacks, so a decoder that knows
    // only the ordinary alphabet would fail the next check.
    EXPECT_THAT(payload, HasSubstr("-"));
    EXPECT_EQ(Chat::Utility::ExtractUIDFromJWT("head." + payload + ".signature"), "Zoë ~~?");
    // Too few parts, or a middle part that yields no uid, must throw and not return an empty name.
    for (const char* broken : {"", "a", "a.b", "a.b.c", "a.e30.c"}) {
        EXPECT_THROW(Chat::Utility::ExtractUIDFromJWT(broken), Engine::Exception) << broken;
    }
    EXPECT_THAT(Chat::Utility::GetNimbraInfo(*user),
                ElementsAre(Pair("app_key", "key 1"), Pair("platform", "android"), Pair("version", "1.0")));

    // The clock is set one hour ahead of UTC. 1500 ms after the Unix epoch is then 01:00:01 in
    // local time, with the half second not shown but still in the ticks: the way back gives 1500,
    // free of the offset.
    app.SetUtc(0, 3600 * Engine::kTicksPerSecond);
    const Engine::Ticks sent = Chat::Utility::ReadTimestamp(Engine::Json::Parse(R"({"timestamp": 1500})"), app.Clock());
    EXPECT_EQ(Engine::DateText(sent), "1970-01-01 01:00:01");
    EXPECT_EQ(Chat::Utility::DateTimeToFirebaseTicks(sent, app.Clock()), 1500);
    // Without a "timestamp" there is no time to fall back on, so it throws.
    EXPECT_THROW(Chat::Utility::ReadTimestamp(Engine::Json(), app.Clock()), Engine::Exception);
}

}  // namespace
