/*
 * Runs the statistics Manager against an HTTP handler that decrypts what it is sent, and checks
 * that events survive outages, damaged files, odd configurations and a full disk. The handler
 * answers a Get with config and unpacks the body of other requests into batches, which the tests
 * then read. Begin puts a new Manager on the same folder, so whatever the last one left in its
 * file is taken up again. The last two tests send a sample scene through the same handler and look
 * up country codes.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "app/Content.h"
#include "engine/core/Log.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "engine/io/Files.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Dates.h"
#include "publisher/ZentoGameData.h"

using namespace Engine;
using Tavrin::Omber::ZentoGameData;
using testing::ElementsAre;
using ZentoStatistic::Manager;

namespace {

struct StatisticsTest : testing::Test {
    // The handler reads this when a request arrives, so a test may replace it, as long as the
    // sender encrypts with the same key.
    std::string key = std::string(32, 'k');
    TestApp app;
    std::string config = R"({"sessionId": "s", "heartbeatInterval": 30})";
    bool isUp = true;
    std::vector<Json> batches;
    std::unique_ptr<Manager> manager;

    StatisticsTest() {
        Files::CreateFolder(app.DataPath());
        app.Http().answer = [this](const HttpRequest& request) -> std::optional<HttpResponse> {
            // No response at all, as when the service can't be reached, and not a response with an
            // error status.
            if (!isUp) return std::nullopt;
            if (request.method == HttpMethod::Get) return HttpResponse{200, config};
            std::string data = request.body->substr(5);
            // In a form body a bare plus stands for a space, so the plus signs of the Base64 text
            // must arrive as %2B. They are turned back here before decoding.
            EXPECT_EQ(data.find('+'), std::string::npos);
            for (std::size_t at = 0; (at = data.find("%2B", at)) != std::string::npos;) data.replace(at, 3, "+");
            batches.push_back(Json::Parse(DecryptAes(key, std::string(16, '\0'), FromBase64(data))));
            return HttpResponse{200, "ok"};
        };
    }
    // Whatever ran before is gone, without a farewell.
    void Begin() {
        // The new Manager is constructed first, then the assignment destroys the old one, and Init
        // comes after both, so two of them never work on the file at once through here.
        manager = std::make_unique<Manager>(
            app.Http(), app.Clock(),
            ZentoStatistic::Service{.TEST_HOST_SERVER = "http://statistics.example/", .AES_KEY = key});
        ASSERT_TRUE(manager->Init("app", "channel", "1", {.deviceId = "device"}, app.DataPath(), 1));
    }
    // The Manager is updated by hand after each frame, so it sees the clock already moved on.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            app.Frames(1);
            manager->Update();
        }
    }
    // Events without a msg, such as those the Manager adds by itself, are left out, so the tests
    // see their own errors in the order of arrival.
    std::vector<std::string> Messages() const {
        std::vector<std::string> messages;
        for (const Json& batch : batches) {
            for (const Json& event : batch["data"].Items()) {
                if (event.Has("msg")) messages.push_back(event["msg"].Text());
            }
        }
        return messages;
    }
    std::string File() const {
        return Files::JoinSafe(const_cast<TestApp&>(app).DataPath(), "zento_statistic_log.dat");
    }
};

TEST_F(StatisticsTest, WhatIsOnItsWayStaysUntilItHasArrived) {
    isUp = false;
    Begin();
    manager->on_error("one");
    // The brackets and the comma would end the list if the text were cut without regard for
    // strings.
    manager->on_error("two }],{");
    Run(30);
    EXPECT_GT(manager->EventCount(), 2u);
    // The first two errors now come from the file and the third from memory, and they must still
    // arrive in that order.
    Begin();
    manager->on_error("three");
    isUp = true;
    Run(60);
    EXPECT_THAT(Messages(), ElementsAre("one", "two }],{", "three"));
    EXPECT_EQ(manager->EventCount(), 0u);
    Begin();
    Run(60);
    EXPECT_EQ(Messages().size(), 3u) << "not again";
}

TEST_F(StatisticsTest, OfADamagedFileTheBeginningIsSent) {
    isUp = false;
    Begin();
    manager->on_error("one");
    manager->on_error("two }}}}}}}}}}}}} and more");
    manager.reset();
    std::string text = Files::Read(File());
    // The file breaks off inside the second message, right after its braces. These belong to a
    // string and must not be taken for the end of an event, so just "one" is sent.
    Files::Write(File(), text.substr(0, text.find(" and more")));
    isUp = true;
    Begin();
    Run(60);
    EXPECT_THAT(Messages(), ElementsAre("one"));
    manager.reset();
    // Begin expects Init to succeed with each of these, and none may add a message to the one
    // already received.
    for (const char* junk : {"", "{", "[1, 2]", R"({"data": 5})", "\xEF\xBB\xBF"}) {
        Files::Write(File(), junk);
        Begin();
        Run(10);
    }
    EXPECT_EQ(Messages().size(), 1u);
}

TEST_F(StatisticsTest, AConfigurationIsTakenAsFarAsItMakesSense) {
    // One day after 1970 and both ends of the 64-bit range, where a careless sum would overflow.
    // The events must still be stamped in plausible milliseconds, between 2001 and 2128. An
    // interval of 0 must not mean a heartbeat per frame, and a sessionId that is no text gives way
    // to one of 32 characters.
    for (const char* time : {"86400000", "9223372036854775807", "-9223372036854775808"}) {
        config = std::string(R"({"heartbeatInterval": 0, "sessionId": 5, "serverTime": )") + time + "}";
        batches.clear();
        Begin();
        Run(120);
        ASSERT_FALSE(batches.empty());
        const Json& event = batches[0]["data"].Items()[0];
        EXPECT_GT(*event["ts"].If<std::int64_t>(), 1'000'000'000'000) << time;
        EXPECT_LT(*event["ts"].If<std::int64_t>(), 5'000'000'000'000) << time;
        EXPECT_LE(manager->EventCount() + batches[0]["data"].Items().size(), 3u) << "a heartbeat in each frame";
        EXPECT_EQ(batches[0]["sessionId"].Text().size(), 32u);
    }
}

// The service knows the time; the device is an hour ahead.
TEST_F(StatisticsTest, WhatHappensIsTimedByTheService) {
    // This is 2027-01-15 08:00 UTC in milliseconds. The device's 17:00 less eight hours is 09:00,
    // which makes the hour between them.
    const std::int64_t now = 1'800'000'000'000;
    config = R"({"serverTime": )" + std::to_string(now) + "}";
    app.SetUtc(*ParseDate("2027-01-15 17:00:00"));  // it counts from eight o'clock
    Begin();
    manager->on_error("before anybody knew");
    Run(2);
    manager->on_Pause();
    manager->OnApplicationPause();
    Run(2);
    std::string kinds;
    for (const Json& batch : batches) {
        for (const Json& event : batch["data"].Items()) {
            kinds += event["event"].Text() + " ";
            // The first error came before the service had told the time, so it is exempt. Stamped
            // by the device, the later events would lie 3'600'000 ms after now, far beyond the
            // minute allowed.
            if (kinds != "error ") EXPECT_LT(*event["ts"].If<std::int64_t>(), now + 60'000) << kinds;
        }
    }
    EXPECT_EQ(kinds, "error startup heartbeat online ");
}

TEST_F(StatisticsTest, AFullDiskCostsNothingButTheFile) {
    Begin();
    Files::Delete(File());
    // A plain file takes the folder's name, so nothing can be written beneath it. The events have
    // to travel from memory.
    Files::Delete(app.DataPath());
    Files::Write(app.DataPath(), "no folder");
    manager->on_login("me");
    manager->on_error("one");
    manager->OnApplicationPause();
    Run(60);
    EXPECT_THAT(Messages(), ElementsAre("one"));
}

TEST_F(StatisticsTest, WhileTheServiceIsDownItIsSeldomAsked) {
    isUp = false;
    Begin();
    Run(10);
    const std::string other = File() + ".other";
    // A second name for the same file. If a new file took the place of the old one while the
    // events pile up, the two names would no longer be equivalent.
    std::filesystem::create_hard_link(File(), other);
    for (int i = 0; i < 1000; ++i) {
        manager->on_error("something went wrong, and this is what is known of it");
        manager->Update();
        app.Frames(1);
    }
    EXPECT_GE(manager->EventCount(), 1000u);
    // A request in each frame would make about a thousand, so the Manager has to wait long between
    // attempts.
    EXPECT_LE(app.Http().requests.size(), 4u);
    EXPECT_TRUE(std::filesystem::equivalent(File(), other)) << "a long file was written anew";
}

TEST_F(StatisticsTest, WhileTheDiskIsFullTheFileIsSeldomTried) {
    isUp = false;
    Begin();
    Files::Delete(File());
    Files::Delete(app.DataPath());
    Files::Write(app.DataPath(), "no folder");
    manager->GameAera("1");
    int tries = 0;
    const Log::Listener listener([&](LogLevel, std::string_view text) { tries += text.starts_with("can't write"); });
    for (int i = 0; i < 200; ++i) manager->on_error("again");
    // It must neither give up after the first failure nor try again for each of the two hundred
    // errors.
    EXPECT_GE(tries, 2);
    EXPECT_LE(tries, 10);

    // There is room again.
    Files::Delete(app.DataPath());
    Files::CreateFolder(app.DataPath());
    // Sixty more errors are enough to bring on the next try, which must also write the earlier
    // ones that found no room.
    for (int i = 0; i < 60; ++i) manager->on_error("late");
    EXPECT_NE(Files::Read(File()).find("again"), std::string::npos);
}

// As the publisher shows how it is begun: from a scene that others follow.
TEST_F(StatisticsTest, TheSampleReportsALogin) {
    // Must be set before the scene loads, since the handler can't read the sample's batches
    // without the key it encrypts with.
    key = "it is evening, it is evening yet";
    Tavrin::Omber::OpenContent(app, "content", "build/content");
    app.Scenes().LoadScene("scenes/Statistics");
    app.Frames(60);
    ASSERT_TRUE(app.Scenes().Find<ZentoGameData>()) << "it stays";
    std::string reported;
    for (const HttpRequest& request : app.Http().requests) {
        EXPECT_TRUE(request.uri.Text().starts_with("http://127.0.0.1:8750/dataserver/server/")) << request.uri.Text();
    }
    for (const Json& batch : batches) {
        for (const Json& event : batch["data"].Items()) reported += event["event"].Text() + " ";
    }
    EXPECT_NE(reported.find("login"), std::string::npos) << reported;
    EXPECT_NE(reported.find("startup"), std::string::npos) << reported;
}

TEST(ZentoGameDataTest, CountriesAreFoundByTheirWholeNames) {
    struct Case {
        const char *location, *expected;
    };
    // A name missing from the table becomes 00, while an empty state, a location without a state
    // and text that isn't JSON come back unchanged.
    for (const Case& c :
         {Case{R"({"state":"俄罗斯"})", R"({"state":"RU"})"}, Case{R"({"state":"圭亚那"})", R"({"state":"GY"})"},
          Case{R"({"state":"开曼群岛"})", R"({"state":"00"})"}, Case{R"({"state":""})", R"({"state":""})"},
          Case{"nowhere", "nowhere"}, Case{R"({"city":"x"})", R"({"city":"x"})"}}) {
        EXPECT_EQ(ZentoGameData::WithCountryCode(c.location), c.expected);
    }
    EXPECT_EQ(ZentoGameData::COUNTRY_NAME().size(), 192u);
}

}  // namespace
