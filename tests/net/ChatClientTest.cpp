/*
 * Tests a chat client against a scripted server, with time moved by hand. Requests are answered
 * from a table keyed by path, and a path without an entry gets no answer at all, as on a broken
 * line. The client's own loop is handed to an executor and moves on in Pass alone, while Finished
 * drives single queries without it. So a test fills the table, lets time pass or asks for history,
 * and then looks at the messages or the recorded requests.
 */
#include "async/executors/Executor.h"
#include "engine/data/Json.h"
#include "net/Finish.h"
#include "net/chat/ChatClient.h"
#include "net/chat/GroupChatClient.h"
#include "net/nimbra/NimbraContext.h"

using namespace Tavrin;
using Engine::HttpRequest;
using Engine::HttpResponse;

namespace {

struct ChatClientTest : testing::Test {
    Engine::TestApp app;
    const std::shared_ptr<Nimbra::INimbraClient> account = Nimbra::NimbraTools::CreateClient(
        app.Http(), app.Clock(),
        {"https://a.example", "", "", "", std::make_shared<Crypto::KeyHolder>(std::string(16, ' '))});
    Chat::GroupChatClient client{
        {app.Http(), app.Clock(), Engine::Uri("https://a.example/")}, account->WithUser({}), "wren"};
    Tessel::Executor work;
    std::map<std::string, std::string, std::less<>> answers;  // by the end of the address

    void SetUp() override {
        app.Http().answer = [this](const HttpRequest& request) -> std::optional<HttpResponse> {
            const std::string path = request.uri.Text().substr(std::string("https://a.example").size());
            const auto answer = answers.find(path);
            if (answer == answers.end()) return std::nullopt;
            return HttpResponse{200, R"({"data": )" + answer->second + "}"};
        };
        work.Add(client.Run());
    }
    // The executor and the app advance by the same 0.1 s steps, so the client's loop and the HTTP
    // answers it waits for progress together.
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.1f) {
            work.Resume(0.1f);
            app.Frame(0.1f);
        }
    }
    // Empties the client's queue: a second call gives only what has come since.
    std::string Heard() {
        std::string heard;
        while (const auto message = client.PopMessage()) heard += message->Content;
        return heard;
    }
};

TEST(Presence, KeepsOnlyTexts) {
    const auto infoOf = [](const char* values) {
        return Chat::Presence("wren", true, Engine::Json::Parse(values)).AppInfo;
    };
    EXPECT_FALSE(infoOf("null"));
    using Info = std::map<std::string, std::optional<std::string>>;
    // A value that is not text keeps its key but loses its content, so "level" stays, with
    // nullopt.
    EXPECT_EQ(infoOf(R"({"version": "1.0", "level": 2})"), (Info{{"version", "1.0"}, {"level", std::nullopt}}));
}

TEST_F(ChatClientTest, MessagesComeInTheirOrder) {
    client.ListenGroup("guild");
    answers["/chat/history"] =
        R"({"isMember": true, "last": 2, "messages": [{"number": 2, "text": "b"}, {"number": 1, "text": "a"}]})";
    const auto history = Finished(app, client.QueryGroupMessages("guild", 300)).Result();
    ASSERT_EQ(history.size(), 2u);
    EXPECT_EQ(history[0].Content + history[1].Content, "ab");
    // Number 2 was in the history already and is dropped; 5, 3 and 4 are sorted by number,
    // whatever their "sentAt" says.
    answers["/chat/exchange"] = R"({"isMember": true, "last": 5, "messages": [{"number": 5, "text": "e"},
        {"number": 3, "text": "c"}, {"number": 2, "text": "b"}, {"number": 4, "text": "d", "sentAt": 9999999999}]})";
    Pass(2);
    EXPECT_EQ(Heard(), "cde");
}

// The server has a sentence, but its answer was lost: whoever has said it sees it once.
TEST_F(ChatClientTest, WhatTheServerHasNoLongerWaits) {
    client.ListenGroup("guild");
    client.SendToGroup("guild", "Hello");
    Pass(1);
    const std::string& sent = *app.Http().requests.front().body;
    // The pattern is six characters long, so the 24 characters after it are the id the client gave
    // its sentence. The history below must repeat it for the two to be known as one.
    const std::string id = sent.substr(sent.find(R"("id":")") + 6, 24);
    answers["/chat/history"] = R"({"isMember": true, "last": 1, "messages":
        [{"number": 1, "id": ")" +
                               id + R"(", "sender": "wren", "text": "Hello"}]})";
    EXPECT_EQ(Finished(app, client.QueryGroupMessages("guild", 300)).Result().size(), 1u);
    // The server now returns nothing, so the one message is the new sentence, still waiting. Had
    // "Hello" still been waiting too, there would be two.
    answers["/chat/history"] = R"({"isMember": true, "last": 0, "messages": []})";
    client.SendToGroup("guild", "Is anybody there?");
    EXPECT_EQ(Finished(app, client.QueryGroupMessages("guild", 300)).Result().size(), 1u) << "that one does";
}

}  // namespace
