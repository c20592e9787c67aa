/*
 * Tests the guild chat with several clients against a running server, including one that goes away
 * and comes back. The clients run as coroutines in one executor and move only while Until or Pass
 * resumes them, together with the game's frames. Until waits by the real clock for something to
 * happen; Pass lets a set time go by on the game's clock. A test lets people enter, has them
 * listen, and then compares what each has heard.
 */
#include <chrono>

#include "async/executors/Executor.h"
#include "data/backend/ChatCalls.h"
#include "data/backend/GuildCalls.h"
#include "net/chat/GroupChatClient.h"
#include "server/Servers.h"

using namespace Tavrin;
using namespace Tavrin::Omber::Backend;
using Chat::GroupMessage;

namespace {

// Prepared players in the guild of Marlow, who talk through real servers.
struct ChatTest : Servers {
    struct Person {
        std::string token, oid;
        std::shared_ptr<Chat::GroupChatClient> client;
        std::vector<std::string> heard;
    };

    // The name serves as the guest code of a prepared account. Afterwards the shared token is that
    // of whoever entered last, which matters for direct calls.
    std::unique_ptr<Person> Enter(const std::string& name) {
        auto person = std::make_unique<Person>();
        const auto account = AccountClient();
        const auto user = account->WithUser(Result(account->GuestLogin(name)));
        token = person->token = user->AccessToken();
        person->oid = State().ObjectId;
        Call<JoinGuildResult>("/guild/join", R"({"guildId":"second","locale":"en_US"})");
        person->client = std::make_shared<Chat::GroupChatClient>(
            Chat::GroupChatClient::Server{http, app.Clock(), At("/")}, user, person->oid);
        people.Add(person->client->Run());
        return person;
    }
    // Replaces the shared history, so it shows what the last listener was given.
    void Listen(Person& person) {
        person.client->ListenGroup("second");
        history = Result(person.client->QueryGroupMessages("second", 300));
    }

    // Lets everybody's client run until it is so, or a while has passed.
    bool Until(const std::function<bool()>& isSo, double seconds = 60) {
        // The limit is in real seconds, since the game's clock hardly moves here: 1000 frames are
        // 0.2 seconds.
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (!isSo()) {
            if (std::chrono::steady_clock::now() > end) return false;
            people.Resume(0.05f);
            app.Frame(kMoment);
            std::this_thread::yield();
        }
        return true;
    }
    // Hides the fixture's inherited Pass. The client's patience is measured with it: 30 frames of
    // 0.1 are 3 seconds.
    void Pass(int frames, float seconds) {
        for (int i = 0; i < frames; ++i) {
            people.Resume(0.05f);
            app.Frame(seconds);
        }
    }
    // All that has come for somebody: texts, the keys of events, "?" for a notice without group.
    std::vector<std::string>& Heard(Person& person) {
        // Takes what is waiting and adds it to the earlier ones, so heard holds everything since
        // entering.
        while (const auto message = person.client->PopMessage()) {
            const auto key = message->Extra.find("key");
            person.heard.push_back(message->Group.empty()        ? "?"
                                   : key != message->Extra.end() ? key->second
                                                                 : message->Content);
        }
        return person.heard;
    }
    bool Hears(Person& person, const std::string& text) {
        return Until([&] { return std::ranges::find(Heard(person), text) != person.heard.end(); });
    }

    // Frames that wait for a real server are many: each is short for the game's clock.
    static constexpr float kMoment = 0.0002f;
    std::vector<GroupMessage> history;
    Tessel::Executor people;
};

TEST_F(ChatTest, EachMessageComesOnce) {
    // The order matters: ottilie joins second, and so her joining is the last event in the
    // history.
    const auto wren = Enter("rich"), ottilie = Enter("ottilie");
    Listen(*wren);
    ASSERT_GT(history.size(), 20u) << "the last evenings";
    EXPECT_EQ(history[1].Content, "Up we go! Any more? Any more?");
    EXPECT_EQ(history.back().Extra.at("key"), "join_guild");
    EXPECT_EQ(history.back().Extra.at("oid"), ottilie->oid);

    wren->client->SendToGroup("second", "Good evening");
    EXPECT_EQ(wren->client->InGameId(), wren->oid);
    ASSERT_TRUE(Hears(*wren, "Good evening")) << "the room leaves out his own";
    Listen(*ottilie);
    EXPECT_EQ(history.back().Content, "Good evening");
    EXPECT_EQ(history.back().Sender, wren->oid);
    const std::string last = history.back().UniqueId;
    EXPECT_EQ(Result(ottilie->client->QueryGroupMessages("second", last, 1)).size(), 1u);

    wren->client->SendToGroup("second", "你吃飽了嗎？");
    wren->client->SendToGroup("second", "<b>{[memberName]}</b>");
    ASSERT_TRUE(Hears(*ottilie, "<b>{[memberName]}</b>"));
    // "Good evening" was in her history and must not be delivered again.
    EXPECT_THAT(ottilie->heard, testing::ElementsAre("你吃飽了嗎？", "<b>{[memberName]}</b>"));
}

TEST_F(ChatTest, ASentenceOutlivesTheServer) {
    const auto wren = Enter("rich"), ottilie = Enter("ottilie");
    Listen(*wren);
    Listen(*ottilie);
    wren->client->SendToGroup("second", "Hello");
    ASSERT_TRUE(Hears(*wren, "Hello"));
    // Has to be taken while the server still exists. The clients keep the address they entered
    // with, so the next server must open on the same port.
    const KeptPort port(*server);
    server.reset();
    // There is no server now, so the sentence has to wait in the client until one is back.
    wren->client->SendToGroup("second", "Is anybody there?");
    Pass(30, 0.1f);
    EXPECT_TRUE(wren->client->Online()) << "a moment isn't for ever";
    Start({"/chat/exchange=lost:2"}, port.number);
    ASSERT_TRUE(Hears(*ottilie, "Is anybody there?"));
    wren->client->SendToGroup("second", "Ah");
    ASSERT_TRUE(Hears(*ottilie, "Ah"));
    // Having waited for "Ah" first gives a repeated sentence the time to arrive and be counted.
    EXPECT_EQ(std::ranges::count(Heard(*ottilie), "Is anybody there?"), 1) << "the first answers were lost";

    server.reset();
    // 15 seconds on the game's clock are too long to count as online, where 3 were not.
    Pass(30, 0.5f);
    EXPECT_FALSE(wren->client->Online());
}

TEST_F(ChatTest, WhoIsRemovedNeitherReadsNorWrites) {
    const auto wren = Enter("rich"), ottilie = Enter("ottilie");
    Listen(*wren);
    Listen(*ottilie);
    // Without this ottilie would quit, because her token was set last.
    token = wren->token;
    Call<QuitGuildResult>("/guild/quit");
    wren->client->SendToGroup("second", "One more thing");
    ASSERT_TRUE(Hears(*wren, "?")) << "upon which the room asks";
    ottilie->client->SendToGroup("second", "He has gone");
    ASSERT_TRUE(Hears(*ottilie, "He has gone"));
    // "One more thing" is missing here: it was sent after quitting and didn't reach the guild.
    EXPECT_THAT(ottilie->heard, testing::ElementsAre("quit_guild", "He has gone"));
    EXPECT_THAT(Heard(*wren), testing::ElementsAre("?"));
    // Somebody outside the guild gets an empty history, not an error.
    EXPECT_TRUE(Result(wren->client->QueryGroupMessages("second", 300)).empty());
    EXPECT_TRUE(wren->client->Online());

    // Nor does anybody speak for somebody else.
    token = ottilie->token;
    // The sentence names "marlow" as its sender, but the answer must show the player whose token
    // made the call.
    const std::string forged = R"({"group":"second","after":0,"sentences":[{"id":"1","text":"Me","sender":"marlow"}]})";
    EXPECT_EQ(Call<ChatAnswer>("/chat/exchange", forged).Data.Messages.back().Sender, ottilie->oid);
}

}  // namespace
