/*
 * Tests two small readers of JSON. The news client is run against a scripted server, to check the
 * address it asks, the local time it makes of a timestamp and the shapes it refuses. The store of
 * variables needs no server: it is filled from a document and then takes in the defaults it is
 * asked with, so the order of its calls matters.
 */
#include <gtest/gtest.h>

#include "engine/text/Dates.h"
#include "net/AppVariable.h"
#include "net/Finish.h"
#include "net/WendleClient.h"

using namespace Tavrin;
using Engine::HttpRequest;
using Engine::HttpResponse;
using testing::ThrowsMessage;

namespace {

TEST(WendleClient, ListsNews) {
    Engine::TestApp app;
    app.SetUtc(Engine::kUnixEpoch, 3600 * Engine::kTicksPerSecond);
    // The second entry is empty and still counts as news.
    std::string body = R"([{"id": "1", "timestamp": 86400000, "tldr": "short"}, {}])";
    app.Http().answer = [&](const HttpRequest&) { return HttpResponse{200, body}; };
    const Wendle::WendleClient client(app.Http(), app.Clock(), "https://a.example/x", "brenvale-game");

    const auto news = client.ListNews("ja_JP");
    ASSERT_EQ(Finished(app, news).Result().size(), 2u);
    EXPECT_EQ(news->Result()[0].TLDR, "short");
    // 86400000 ms are one day, which leads to midnight of January 2; the clock's offset of 3600 s
    // adds the hour.
    EXPECT_EQ(Engine::DateText(news->Result()[0].Timestamp), "1970-01-02 01:00:00");
    // The "/x" of the given address is replaced by the path of the call.
    EXPECT_EQ(app.Http().requests[0].uri.Text(), "https://a.example/v1/brenvale-game/news?locale=ja_JP");
    EXPECT_EQ(app.Http().requests[0].timeout, 10);

    body = "[]";
    EXPECT_TRUE(Finished(app, client.ListNews("")).Result().empty());
    EXPECT_EQ(app.Http().requests[1].uri.Text(), "https://a.example/v1/brenvale-game/news?locale=");
    // Numbers in quotes, fractions and an object in place of the list fail the whole answer.
    for (const char* wrong : {R"([{"timestamp": "1"}])", R"([{"timestamp": 1.5}])", "{}"}) {
        body = wrong;
        EXPECT_EQ(Finished(app, client.ListNews("en_US")).Error()->Code(), "PARSE_ERROR") << wrong;
    }
}

TEST(AppVariable, RemembersTheFirstDefault) {
    Ostrel::AppVariable variables(
        R"({"StringDict": {"RevisionHash": "abc"}, "intDict": {"both": 1}, "floatDict": {"both": 2.5}, "keys": ["x"]})");
    EXPECT_TRUE(variables.Has<std::string>("RevisionHash"));
    EXPECT_EQ(variables.Get<std::string>("RevisionHash", ""), "abc");
    // A document may use one key for two types, and each type finds its own value.
    EXPECT_EQ(variables.Get<int>("both", 0), 1);
    EXPECT_EQ(variables.Get<float>("both", 0), 2.5f);

    EXPECT_FALSE(variables.Has<int>("x"));
    EXPECT_EQ(variables.Get<int>("x", 1), 1);
    // The default of the first call was stored, so this call gets 1 and not its own 2.
    EXPECT_EQ(variables.Get<int>("x", 2), 1);
    EXPECT_TRUE(variables.Has<int>("x"));
    EXPECT_THAT([&] { variables.Get<float>("x", 0.5f); },
                ThrowsMessage<Engine::Exception>("x has been used as a key, but not a one for a float value"));
    // The refused call above must not have stored its 0.5.
    EXPECT_FALSE(variables.Has<float>("x"));
    EXPECT_FALSE(Ostrel::AppVariable("{}").Get<bool>("x", false));
    EXPECT_THROW(Ostrel::AppVariable(R"({"intDict": {"x": "text"}})"), Engine::Exception);
}

}  // namespace
