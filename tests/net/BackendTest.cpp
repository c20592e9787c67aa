/*
 * Drives the backend client and the player session it opens over a faked HTTP layer and a settable
 * clock, checking the exact requests sent and what each answer leaves behind. The fixture holds
 * one answer that serves whatever request comes next, the account's included. A test sets it,
 * starts a call and lets Finished bring the call to its end, then reads the result, the recorded
 * request, the player or the analytics lines. Later calls build on what earlier answers brought,
 * such as gems, shelves, a guild's level or a token, so the steps inside a test cannot be
 * reordered freely.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>

#include "data/analytics/AnalyticsMock.h"
#include "data/analytics/EventRecords.h"
#include "data/backend/EventData.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"
#include "net/Finish.h"
#include "net/backend/BackendClient.h"
#include "net/nimbra/NimbraContext.h"

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using Engine::HttpRequest;
using Engine::HttpResponse;
using testing::ElementsAre;

namespace {

// Shared by the account, the backend client and the test's own HMAC, which is how the proof
// expected from LeaveQuest can be computed here and compared in full.
const std::string kKey = "the key of battles";
// 43200 seconds after the Unix epoch, the same moment as the t1 and t2 of the default login
// answer, so a plain Login() finds no difference between the two clocks.
constexpr Engine::Ticks kNoon = Engine::kUnixEpoch + 12 * 3600 * Engine::kTicksPerSecond;

// What was reported, and how many gems the player had then.
struct Reports : Analytics::AnalyticsMock {
    // Kept in the order of the reports, since the tests check the sequence, the last line and the
    // total. A login adds two: the user's id, then the login itself.
    std::vector<std::string> lines;

    void SetUserId(const std::string& id) override { lines.push_back("user " + id); }
    void LogLogin(const Analytics::LoginEventProperty& event) override {
        lines.push_back(event.FirstLogin ? "first login" : "login");
    }
    void LogRevivePlayer(const Analytics::RevivePlayerEventProperty& event) override {
        // This is the change and not the total: going from 7 gems to 4 reads "revived for -3".
        lines.push_back("revived for " + std::to_string(event.CurrencyDelta.GemDelta));
    }
};

// GoogleTest builds a new fixture for each test, so recorded requests, analytics lines and the
// clock start afresh every time. The order of the members matters: account is initialised from
// app, so app has to be declared before it.
struct BackendTest : testing::Test {
    Engine::TestApp app;
    // Empty stands for no response at all, which a call reports as NETWORK_ERROR; that is
    // different from a response with a failing status.
    std::optional<HttpResponse> answer;
    // A session goes on reporting here after its login, as a revival does, so this has to outlive
    // the sessions; as a member of the fixture it does.
    Reports analytics;
    // The expected request lines start at paths such as /p/login and /api/guild/check, with
    // nothing of this /api/base in them.
    std::string host = "https://a.example/api/base";
    // The "token" given here is what the backend calls send as Access-Token. The session takes it
    // from this account, so a transfer made on the account changes what later calls carry.
    std::shared_ptr<Nimbra::INimbraUser> account =
        Nimbra::NimbraTools::CreateClient(app.Http(), app.Clock(),
                                          {"https://b.example", "", "", "", std::make_shared<Crypto::KeyHolder>(kKey)})
            ->WithUser({"token", "", ""});

    void SetUp() override {
        app.SetUtc(kNoon);
        // Captures the fixture rather than a copy of the answer, so a test can replace the answer
        // between calls, and even after a call has been started.
        app.Http().answer = [this](const HttpRequest&) { return answer; };
    }
    BackendClient Client() {
        // A new client each time, and the callers use it as a temporary: it is destroyed at the
        // end of the statement that starts the call, before Finished runs. A call must therefore
        // not lean on the client that started it.
        return BackendClient(
            {app.Http(), app.Clock(), Engine::Uri(host), std::make_shared<Crypto::KeyHolder>(kKey), {}});
    }
    // Gives null when the login fails, so a test can check for failure without looking at the
    // error. The default body leaves the player with 7 gems, from which the later gem differences
    // are counted.
    std::shared_ptr<IBackendUser> Login(
        std::string body = R"({"data": {"gem": 7}, "meta": {"t1": 43200, "t2": 43200}})") {
        answer = HttpResponse{200, std::move(body)};
        const auto login = Client().Login(account, 12, analytics);
        return Finished(app, login).Error() ? nullptr : login->Result();
    }
};

TEST_F(BackendTest, LogsInAndComparesTheClocks) {
    const auto user =
        Login(R"({"data": {"oid": "p1", "coin": 5}, "meta": {"t1": 43205, "t2": 43205, "firstLogin": true}})");
    // Stops the test here if there is no session, since the lines below dereference it.
    ASSERT_TRUE(user);
    EXPECT_EQ(Wire(app.Http().requests.back()), "POST /p/login Access-Token=token Game-Data-Revision=12");
    EXPECT_EQ(app.Http().requests.back().timeout, 10);
    EXPECT_THAT(analytics.lines, ElementsAre("user p1", "first login"));
    EXPECT_EQ(user->Player().Coin(), 5);
    // Both clocks stand still during this call, so the difference is simply 43205 - 43200 = 5
    // seconds.
    EXPECT_EQ(user->ServerUtcNow(), kNoon + 5 * Engine::kTicksPerSecond);

    // The answer took a second: half of it is the way back.
    answer = HttpResponse{200, R"({"data": {}, "meta": {"t1": 43205, "t2": 43205}})"};
    const auto slow = Client().Login(account, 12, analytics);
    // The clock moves between the start of the call and its end. The server is 5 seconds ahead of
    // the sending and 4 ahead of the arrival, on average 4.5; added to noon plus 1 second that
    // makes noon plus 5.5, the 11 halves expected below.
    app.SetUtc(kNoon + Engine::kTicksPerSecond);
    EXPECT_EQ(Finished(app, slow).Result()->ServerUtcNow(), kNoon + 11 * Engine::kTicksPerSecond / 2);
    // Odd differences are cut toward zero.
    const auto odd = Client().Login(account, 12, analytics);
    // The clock still stood at noon plus 1 second when this call was started. The differences are
    // 4 seconds and minus 8 seconds less 3 ticks; their sum is minus 4 seconds less 3 ticks, and
    // half of that, cut toward zero, is minus 2 seconds less 1 tick. Rounding down would give one
    // tick less.
    app.SetUtc(kNoon + 13 * Engine::kTicksPerSecond + 3);
    EXPECT_EQ(Finished(app, odd).Result()->ServerUtcNow() - app.Clock().UtcNow(), -2 * Engine::kTicksPerSecond - 1);

    // Without t1 and t2 the login still succeeds and the session falls back on the local clock.
    // The count below covers the whole test, so the three logins with times must not have added a
    // warning.
    EXPECT_EQ(Login(R"({"data": {}, "meta": {}})")->ServerUtcNow(), app.Clock().UtcNow());
    EXPECT_EQ(app.Logged(Engine::LogLevel::Warning).size(), 1u);
}

TEST_F(BackendTest, ABrokenLoginOpensNoSession) {
    // All of these come with status 200, so the body alone has to make the login fail: empty, cut
    // short, not an object, lacking data or meta, or holding a value of the wrong kind. 5000000000
    // is a proper number but beyond 2147483647, the largest a 32-bit int holds. An empty meta
    // object is enough, as the test above shows, but a missing one is not.
    for (const char* body : {"", "null", "{}", R"({"data": {}})", R"({"data": null, "meta": {}})", "[]", "{",
                             R"({"data": {"coin": "5"}, "meta": {}})", R"({"data": {"coin": 5000000000}, "meta": {}})",
                             R"({"data": {}, "meta": {"t1": "soon"}})", R"({"data": {}, "meta": {"t1": 1.5}})"}) {
        EXPECT_FALSE(Login(body)) << body;
    }
    // Neither the user's id nor a login may be reported before the whole answer has been accepted.
    EXPECT_TRUE(analytics.lines.empty());
}

TEST_F(BackendTest, TheStatusFailsOnlyWhereNobodyCanPlay) {
    // The second value is the expected error code, with "" for success. A 200 passes even though
    // its body is no JSON, and 404 and 500 pass as well; 410, 503 and a missing response fail, the
    // first two with the code named in their body.
    const std::pair<std::optional<HttpResponse>, const char*> cases[] = {
        {HttpResponse{200, "?"}, ""},
        {HttpResponse{404, ""}, ""},
        {HttpResponse{500, ""}, ""},
        {HttpResponse{410, R"({"error": "OLD"})"}, "OLD"},
        {HttpResponse{503, R"({"error": "SOON"})"}, "SOON"},
        {std::nullopt, "NETWORK_ERROR"},
    };
    for (const auto& [response, code] : cases) {
        answer = response;
        // Needs no account and no login, and the request carries neither a token nor a revision.
        const auto status = Client().CheckStatus();
        EXPECT_EQ(Finished(app, status).Error() ? status->Error()->Code() : "", code);
        EXPECT_EQ(Wire(app.Http().requests.back()), "GET /game");
    }
}

TEST_F(BackendTest, SendsEachCallAsTheServerWantsIt) {
    const auto user = Login();
    const auto hero = HeroForInspect::CreateByPlayerHero(std::make_shared<HeroEntity>("h1", 2, 3, 4, 5), "s1");
    const std::string heroText =
        R"({"hero":{"id":"h1","level":2,"exp":3,"rank":4,"subrank":5,"skillIds":[],"guest":false},)"
        R"("skillId":"s1","OwnerData":null,"IsPlayerHero":true})";
    // The second slot is empty and must still be sent, as a pair of empty strings, so that the
    // positions in the party are kept.
    const Party party = {{"h1", "s1"}, {"", ""}};
    const std::string partyText = R"([{"heroId":"h1","skillId":"s1"},{"heroId":"","skillId":""}])";
    QuestStatistic statistic;
    statistic.AddRecord("turns", 3);
    // Only two fields are filled in. The others have to go out with their defaults, as "" and 0,
    // and not be left out of the JSON.
    GuildAssistantsData assistant;
    assistant.OID = "o1";
    assistant.Assistant = hero;
    // The proof is the HMAC-SHA256 of the battle record's id under the shared key. Its 32 bytes
    // make 44 characters of Base64, padding included, which the next line checks.
    const std::string proof = Engine::ToBase64(Engine::HmacSha256(kKey, "r1"));
    EXPECT_EQ(proof.size(), 44u);

    // The answer is the same for all, and good for few: only what is sent counts here.
    std::string text;
    // The argument is evaluated first, so the call has been started before the answer is set here;
    // that works because the answer is read only while Finished runs. Each call is finished before
    // the next begins, so the last recorded request belongs to it.
    const auto sent = [&](const auto& call) {
        answer = HttpResponse{200, R"({"data": {}, "meta": {}})"};
        Finished(app, call);
        const HttpRequest& request = app.Http().requests.back();
        static const std::regex id("\"requestId\":\"[0-9a-f]{24}\"");
        // Request ids differ from run to run, so 24 hex digits become ID; an id of another length
        // or alphabet stays as it is and fails the comparison. The word for a timeout other than
        // 10 comes after the body, which is why some expected texts end with it behind the closing
        // brace.
        return std::regex_replace(Wire(request), id, "\"requestId\":ID") + (request.timeout == 10 ? "" : " unhurried");
    };
    // Some calls, such as GetMails, send the token without the revision. The second variable is
    // built from the first, so their order in this declaration counts.
    const std::string token = " Access-Token=token", revision = token + " Game-Data-Revision=12";
    // Content-Type goes only with a body. TutorialSummon has no fields but still sends "{}" and
    // the header, while GetInventory is a POST with neither.
    const std::string json = " Content-Type=application/json" + revision + " ";
    // The elements of a braced list are evaluated from left to right, so the calls go out in the
    // order written. BuyItem sends only shelf and store here, because no answer has shown what
    // lies on shelf 3. SaveParties is given party 2 before party 0, and the JSON has them by
    // ascending number.
    const std::pair<std::string, std::string> calls[] = {
        {sent(user->CreatePlayer("n", "u")), "POST /p/create" + json + R"({"name":"n","uuid":"u"})"},
        {sent(user->UpdatePlayerInfo("n", "a")), "POST /p/info" + json + R"({"name":"n","avatarId":"a"})"},
        {sent(user->RegisterDeviceId("d")), "POST /p/devices" + json + R"({"deviceId":"d"})"},
        {sent(user->GetPlayerProfile("o")), "POST /p/profile" + json + R"({"targetOid":"o"})"},
        {sent(user->LevelUpHero("h", 5)), "POST /p/hero/levelup" + json + R"({"heroId":"h","exp":5,"requestId":ID})"},
        {sent(user->RankUpHero("h")), "POST /p/hero/rankup" + json + R"({"heroId":"h","requestId":ID})"},
        {sent(user->SummonHero("i")), "POST /p/hero/summon" + json + R"({"itemId":"i"})"},
        {sent(user->SaveParties({{2, party}, {0, {}}})),
         "POST /p/parties" + json + R"({"parties":{"0":[],"2":)" + partyText + "}}"},
        {sent(user->EnterQuest("9", party, 1, std::nullopt)), "POST /p/quest/enter" + json +
                                                                  R"({"questId":"9","party":)" + partyText +
                                                                  R"(,"partyIndex":1,"guildAssistant":null})"},
        {sent(user->EnterQuest("9", {}, 0, assistant)),
         "POST /p/quest/enter" + json +
             R"({"questId":"9","party":[],"partyIndex":0,"guildAssistant":{"guildId":"","oid":"o1","name":"","level":0,)"
             R"("assistant":)" +
             heroText + "}}"},
        {sent(user->LeaveQuest("9", "r1", LeaveQuestResult::QuestQuit, {1, 2}, statistic)),
         "POST /p/quest/leave" + json + R"({"questId":"9","battleRecordId":"r1","h":")" + proof +
             R"(","result":2,"chestPicks":[1,2],"statistic":{"records":{"turns":3}}})"},
        {sent(user->RevivePlayer(2)), "POST /p/revive" + json + R"({"reviveCount":2})"},
        {sent(user->GetLevelData("l")), "POST /p/level_data" + json + R"({"levelId":"l"})"},
        {sent(user->GetChapterQuests("c")), "POST /p/chapter" + json + R"({"chapterId":"c"})"},
        {sent(user->GetChapters(ChapterCategory::All)), "POST /p/chapters" + json + R"({"category":-1})"},
        {sent(user->SetTutorialCompleted("f", true)), "POST /p/tutorial" + json + R"({"flag":"f","isOn":true})"},
        {sent(user->TutorialSummon()), "POST /p/tutorial/summon" + json + "{}"},

        {sent(user->GetStore("s")), "POST /p/store" + json + R"({"storeType":"s"})"},
        {sent(user->RefreshStore("s", 5)),
         "POST /p/store/refresh" + json + R"({"storeType":"s","coin":5,"requestId":ID})"},
        {sent(user->BuyItem("s", 3)), "POST /p/store/buy" + json + R"({"shelfNo":3,"storeType":"s"})"},
        {sent(user->GetGashaponPacks()), "POST /p/store/gashapons" + token + " unhurried"},
        {sent(user->RollGashapon("p", true)),
         "POST /p/store/roll" + json + R"({"packId":"p","isBigPack":true,"requestId":ID})"},
        {sent(user->GetInventory()), "POST /p/inventory" + revision},
        {sent(user->ExchangeItem({{"i", 2}})), "POST /p/item/exchange" + json + R"({"items":{"i":2},"requestId":ID})"},
        {sent(user->SellItem({{"i", 2}, {"j", 1}})),
         "POST /p/item/sell" + json + R"({"items":{"i":2,"j":1},"requestId":ID})"},
        {sent(user->GetMails()), "POST /p/mails" + token},
        {sent(user->ReadMail({"1", "2"})), "POST /p/mails/read" + json + R"({"readMsgIds":["1","2"]})"},
        {sent(user->GetMissions()), "POST /p/missions" + token},
        {sent(user->GetMissionReward("c", "m")),
         "POST /p/mission/reward" + json + R"({"category":"c","missionId":"m"})"},
        {sent(user->GetPointEventStatus("g")), "POST /p/point_events" + json + R"({"rewardGroupId":"g"})"},
        {sent(user->GetPointEventReward("e")), "POST /p/point_event/reward" + json + R"({"pointEventId":"e"})"},
        {sent(user->GetEventList("c")), "POST /p/events" + json + R"({"category":"c"})"},
        {sent(user->GetBannerList()), "GET /p/banners" + revision},
        {sent(user->GetIAPList()), "POST /iap/list" + revision},
        {sent(user->IAPBuy("t", "s")), "POST /iap/buy" + json + R"({"transaction":"t","transaction_signature":"s"})"},

        {sent(user->CreateGuild("n", "l")), "POST /guild/create" + json + R"({"name":"n","locale":"l"} unhurried)"},
        {sent(user->JoinGuild(std::nullopt, false, "code", "l")),
         "POST /guild/join" + json + R"({"guildId":null,"isCancel":false,"inviteCode":"code","locale":"l"} unhurried)"},
        {sent(user->ApproveGuildApplication("g", "o", true)),
         "POST /guild/approve" + json + R"({"guildId":"g","applicantOid":"o","isApprove":true} unhurried)"},
        {sent(user->QueryGuild("l")), "POST /guild/query" + json + R"({"locale":"l"})"},
        {sent(user->UpdateGuild("g", "description", "text", std::nullopt)),
         "POST /guild/update" + json +
             R"({"guildId":"g","updateType":"description","description":"text","announcement":null} unhurried)"},
        {sent(user->UpdateGuildMember("assistant", std::nullopt, hero)),
         "POST /guild/member/update" + json + R"({"updateType":"assistant","summary":null,"assistant":)" + heroText +
             "} unhurried"},
        {sent(user->UpdateGuildMember("summary", "text", nullptr)),
         "POST /guild/member/update" + json +
             R"({"updateType":"summary","summary":"text","assistant":null} unhurried)"},
        {sent(user->CheckStillInGuild()), "GET /api/guild/check" + revision},
        {sent(user->GetGuildCount()), "GET /api/guild/count" + revision},
        {sent(user->GetGuildExchangeRate()), "GET /guild/donate" + token},
        {sent(user->GetGuildInfo("g")), "POST /guild/info" + json + R"({"guildId":"g"} unhurried)"},
        {sent(user->CheckRedDot("g")), "POST /guild/reddot" + json + R"({"guildId":"g"} unhurried)"},
        {sent(user->GetGuildStatus("l")), "POST /guild/status" + json + R"({"locale":"l"})"},
        {sent(user->GetGuildMembers("g")), "POST /guild/members" + json + R"({"guildId":"g"} unhurried)"},
        {sent(user->GetGuildMember("g", "o")),
         "POST /guild/member" + json + R"({"guildId":"g","memberOid":"o"} unhurried)"},
        {sent(user->DonateGuild("g", 1, 2)),
         "POST /guild/donate" + json + R"({"guildId":"g","coin":1,"ring":2,"requestId":ID} unhurried)"},
        {sent(user->LevelUpGuild("g")), "POST /guild/levelup" + json + R"({"guildId":"g","requestId":ID})"},
        {sent(user->KickGuildMember("g", "o")), "POST /guild/kick" + json + R"({"guildId":"g","memberOid":"o"})"},
        {sent(user->QuitGuild("g", "l")), "POST /guild/quit" + json + R"({"guildId":"g","locale":"l"})"},
        {sent(user->AssignGuildMember("g", "o", 2)),
         "POST /guild/assign" + json + R"({"guildId":"g","memberOid":"o","position":2})"},
        {sent(user->ListGuildApplicants("g")), "POST /guild/applicants/list" + json + R"({"guildId":"g"})"},
        {sent(user->AutoAcceptGuildApplications("g", false)),
         "POST /guild/applications/update" + json + R"({"guildId":"g","joinNeedApproval":false})"},
        {sent(user->GetGuildAssistants()), "GET /guild/assistants" + revision},
        {sent(user->BorrowGuildAssistant("g", "o")),
         "POST /guild/assistant/borrow" + json + R"({"guildId":"g","memberOid":"o"})"},
    };
    // Compared only after all have been sent, and with EXPECT, so one run shows every call that
    // differs.
    for (const auto& [actual, expected] : calls) EXPECT_EQ(actual, expected);
}

// Something new, of which the session knows nothing.
struct Gift {
    // The route and Fields are all a new call has to provide: the route names the path and the
    // type of the answer's data, and Ask does the rest without a method of its own in the session.
    static constexpr Route<GemTotals> route = {"/p/gift", kUnhurried};
    std::string from;
    // The name given here becomes the JSON key, and the fields go out in the order they are
    // visited.
    void Fields(Engine::FieldVisitor& v) { v("from", from); }
};

TEST_F(BackendTest, SendsAnyCallAndKeepsWhatItBrings) {
    const auto user = Login();
    answer = HttpResponse{200, R"({"data": {"gem": 9, "systemGem": 9}})"};
    const auto call = user->Ask(Gift{"Wren"});
    EXPECT_EQ(Finished(app, call).Result().Data.Gem, 9);
    // The player is updated from the answer's type alone; nothing specific to Gift was needed for
    // it. The answer also shows that meta, which a login requires, may be absent here.
    EXPECT_EQ(user->Player().SystemGem(), 9);
    EXPECT_EQ(Wire(app.Http().requests.back()),
              "POST /p/gift Content-Type=application/json Access-Token=token Game-Data-Revision=12 "
              R"({"from":"Wren"})");
}

TEST_F(BackendTest, ReportsWhatChangesBeforeItChanges) {
    const auto user = Login();
    answer = HttpResponse{200, R"({"data": {"gem": 4, "systemGem": 4}})"};
    const auto revived = user->RevivePlayer(1);
    EXPECT_EQ(Finished(app, revived).Result().Data.Gem, 4);
    EXPECT_EQ(user->Player().Gem(), 4);
    // The login left 7 gems and the answer says 4, hence -3. The difference has to be taken before
    // the player is updated; afterwards it would be 0.
    EXPECT_EQ(analytics.lines.back(), "revived for -3");

    answer = HttpResponse{200, R"({"data": {"gem": 1204, "DeltaGem": 1}})"};
    // The difference is worked out from the player's own total, 1204 - 4 = 1200, and replaces the
    // DeltaGem of 1 that came with the answer.
    EXPECT_EQ(Finished(app, user->IAPBuy("t", "s")).Result().Data.DeltaGem, 1200);
    EXPECT_EQ(user->Player().Gem(), 1204);

    // Neither an answer that says nothing nor a failure changes anything.
    for (const HttpResponse& nothing : {HttpResponse{204, ""}, HttpResponse{200, "{}"}, HttpResponse{400, "{}"}}) {
        answer = nothing;
        // An empty 204, a 200 without data and a 400 all have to end as errors, so the caller
        // cannot take any of them for a revival.
        EXPECT_TRUE(Finished(app, user->RevivePlayer(1)).Error());
    }
    EXPECT_EQ(user->Player().Gem(), 1204);
    // Two lines from the login and one from the first revival. The purchase and the three failed
    // revivals have added none.
    EXPECT_EQ(analytics.lines.size(), 3u);
}

// As those who pay mean it.
TEST_F(BackendTest, ARequestKeepsItsNameUntilItIsAnswered) {
    const auto user = Login();
    const auto nameOf = [&](const auto& call, bool isAnswered) {
        // Only the status differs. The call passed in has been started already, but it is still
        // answered with what is set here.
        answer = HttpResponse{isAnswered ? 200 : 500, R"({"data": {}})"};
        Finished(app, call);
        return Engine::Json::Parse(*app.Http().requests.back().body)["requestId"].Text();
    };
    const std::string gift = nameOf(user->DonateGuild("g", 50, 0), false);
    // The amount is part of what makes a request the same: 100 coins must not go out under the
    // name of the unanswered 50.
    EXPECT_NE(nameOf(user->DonateGuild("g", 100, 0), false), gift) << "another one";
    // Taken anew and not compared with the first name, so this test leaves open whether that one
    // survives the donation of 100 in between.
    const std::string again = nameOf(user->DonateGuild("g", 50, 0), false);
    // A repeat after a failure bears the same name, so that both can be recognised as one
    // donation. This time it succeeds, which uses the name up, and the next equal donation gets a
    // new one.
    EXPECT_EQ(nameOf(user->DonateGuild("g", 50, 0), true), again);
    EXPECT_NE(nameOf(user->DonateGuild("g", 50, 0), true), again) << "he gives as much once more";

    const std::string upgrade = nameOf(user->LevelUpGuild("g"), false);
    EXPECT_EQ(nameOf(user->LevelUpGuild("g"), false), upgrade);
    // No levelling up has been answered with success so far. The level seen in the guild's info is
    // enough to end the old name, because the next request then means a different step.
    answer = HttpResponse{200, R"({"data": {"level": 2}})"};
    Finished(app, user->GetGuildInfo("g"));
    EXPECT_NE(nameOf(user->LevelUpGuild("g"), false), upgrade) << "he has seen that it was done, and wants the next";
}

TEST_F(BackendTest, WhatIsBoughtIsWhatWasSeen) {
    const auto user = Login();
    const auto wish = [&] {
        // The order names the item and price last shown for that shelf, which tells what the
        // player believed he was buying.
        Finished(app, user->BuyItem("s", 1));
        return *app.Http().requests.back().body;
    };
    // Shelf 0 always holds another item at another price, so taking the first entry instead of
    // looking for shelf 1 would show up in the order.
    const auto shelf = [](const std::string& item, int price) {
        return HttpResponse{
            200, R"({"data": {"heroes": {}, "items": {}, "store": {"items": [{"shelfNo": 0, "itemId": "9", "price": 5},
            {"shelfNo": 1, "itemId": ")" +
                     item + R"(", "price": )" + std::to_string(price) + "}]}}}"};
    };
    answer = shelf("7", 120);
    Finished(app, user->GetStore("s"));
    // A second store is looked at in between; it must not displace what is remembered of the
    // first.
    Finished(app, user->GetStore("t"));
    // Set after the looking, so the first order still names item 7 at 120. Its answer brings the
    // store with item 8 at 2400, and the second order names those.
    answer = shelf("8", 2400);
    EXPECT_EQ(wish(), R"({"shelfNo":1,"storeType":"s","itemId":"7","price":120})");
    EXPECT_EQ(wish(), R"({"shelfNo":1,"storeType":"s","itemId":"8","price":2400})") << "the purchase has shown it";
}

TEST_F(BackendTest, ListsAreInTheOrderOfTheirNumbers) {
    const auto user = Login();
    const auto quest = [](const char* id) {
        return std::string(R"({"displayDropType": "noItem", "id": ")") + id + "\"}";
    };
    answer = HttpResponse{200, R"({"data": {"questInfos": [)" + quest("10") + "," + quest("9") + "," + quest("100") +
                                   R"(]}, "meta": {}})"};
    // Held by name so that the result lives as long as the loop that walks its list.
    const auto quests = user->GetChapterQuests("1");
    std::vector<std::string> ids;
    for (const auto& info : Finished(app, quests).Result().Data.QuestInfos) ids.push_back(info->Id);
    // Sorted as text they would come as 10, 100, 9.
    EXPECT_THAT(ids, ElementsAre("9", "10", "100"));
    answer = HttpResponse{200, R"({"data": {"chapters": [{"id": "main"}]}})"};
    // An id that cannot be read as a number has no place in this order, so the whole call fails
    // and names the id in its error.
    EXPECT_EQ(Finished(app, user->GetChapters(ChapterCategory::Main)).Error()->Text(), "\"main\" is no number");
}

// A transfer gives the account new tokens; the next call carries them. And a call outlives its session.
TEST_F(BackendTest, CallsCarryTheTokenOfTheirMoment) {
    auto user = Login();
    answer = HttpResponse{200, R"({"AccessToken": "new"})"};
    // The account's own call gets its answer from the same fixture. It has to be finished before
    // the next call is started, or the new token would not be there yet.
    Finished(app, account->GuestEmailTransfer("s"));
    const auto call = user->GetInventory();
    // Drops the test's hold on the session while the call is still under way; the call has to keep
    // what it needs to read its answer.
    user.reset();
    answer = HttpResponse{200, R"({"data": {"gem": 1}})"};
    EXPECT_EQ(Finished(app, call).Result().Data.Gem, 1);
    EXPECT_EQ(Wire(app.Http().requests.back()), "POST /p/inventory Access-Token=new Game-Data-Revision=12");
}

}  // namespace
