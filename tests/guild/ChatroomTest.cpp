#include "app/samples/PageTest.h"
#include "engine/text/Localization.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "guild/chat/FakeGroupChat.h"
#include "guild/chat/GuildChatroomPresenter.h"
#include "guild/chat/GuildChatroomView.h"
#include "guild/chat/SwipeFunction.h"
#include "guild/model/FakeGuildSystem.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

using namespace Tavrin;
using namespace Tavrin::Omber::GUI::Guild;
using testing::ElementsAre;

namespace {

Tessel::Job Refusal(const char* code) {
    return Tessel::Monad::Failed<Tessel::None>(
        std::make_shared<const Net::RequestException>(std::make_shared<const Net::RequestError>(code, "")));
}

struct ChatroomTest : PageTest {
    using Chat = FakeGroupChat;

    const std::shared_ptr<FakeGuildSystem> guilds = std::make_shared<FakeGuildSystem>(
        stage.Services().user.Player(), stage.Services().data, app.Random(), app.Clock());
    const std::shared_ptr<Chat> chat = std::make_shared<Chat>();
    Engine::SceneObject& page = stage.Make("pages/guild/chat");
    GuildChatroomView& view = *page.Get<GuildChatroomView>();
    SwipeFunction& list = Part<SwipeFunction>(page, "Talk");
    Tessel::Job membership = Tessel::Monad::NoneMonad();
    int sessionChecks = 0;
    GuildChatroomPresenter presenter{{.openView = [this] { return std::shared_ptr<GuildChatroomView>(chat, &view); },
                                      .data = stage.Services().data,
                                      .inGuildCheck = [this] { return membership; },
                                      .sessionCheck =
                                          [this] {
                                              ++sessionChecks;
                                              return Tessel::Monad::NoneMonad();
                                          },
                                      .model = guilds,
                                      .groupChatClient = chat}};
    Tessel::MonadPtr<Gyre::Block> visit = Tessel::Monad::Do<Gyre::Block>(
        [this](Tessel::IReturn<Gyre::Block>& ret) { return presenter.Run(Chat::kGroup, ret); });
    bool hasEnded = false;

    ChatroomTest() {
        guilds->Player().DetailData->Member.MemberId = "wren";
        Tessel::Coroutine founding(guilds->CreateGuild("Second Helpings", "en_US")->Do());
        while (!founding.Finished()) founding.Resume(0.1f);
        Join("pim", "Pim", GuildPosition::Member);
        Join("marlow", "Marlow", GuildPosition::Leader);
    }
    void Join(const char* id, const std::string& name, GuildPosition position) {
        const auto person = std::make_shared<FakeGuildSystem::FakePlayerDetailData>();
        person->Member.MemberId = id;
        person->Member.Name = name;
        person->Member.Position = position;
        guilds->OwnGuild()->Members.push_back(person);
        ++guilds->OwnGuild()->Data.GuildInfo.MemberCount;
    }
    const std::string& Me() const { return guilds->LocalPlayerData()->OID(); }

    void Open() {
        stage.Work.Add([](ChatroomTest* self) -> Tessel::Routine {
            co_yield self->visit->Do();
            self->hasEnded = true;
        }(this));
        Run(20);
    }
    // The rows in sight, from above: "Pim: Hello", the player's own without a name.
    std::vector<std::string> Seen() const {
        std::vector<std::pair<float, std::string>> rows;
        for (const Engine::SceneObject* const row : list.Object().Children()) {
            if (!row->IsActive() || row->Get<Engine::CanvasGroup>()->Alpha() == 0) continue;
            const Engine::SceneObject* const name = row->FindChild("Rank/Name");
            rows.emplace_back(-row->Rect()->AnchoredPosition().y,
                              (name ? name->Get<Engine::Label>()->Text() + ": " : "") + Text(*row, "Text"));
        }
        std::ranges::sort(rows);
        std::vector<std::string> texts;
        for (auto& [y, text] : rows) texts.push_back(std::move(text));
        return texts;
    }
    void Say(const std::string& text) {
        Part<Engine::InputField>(page, "Write").SetText(text);
        Press(page, "Send");
    }
    bool CanWrite() const { return Part<Engine::InputField>(page, "Write").IsInteractable(); }
};

TEST_F(ChatroomTest, PeopleTalk) {
    chat->history = {Chat::Said("marlow", "Supper is nearly ready."), Chat::Happened("join_guild", Me()),
                     Chat::Said(Me(), "Has anybody seen my spoon?")};
    chat->arriving = {chat->history.back(), Chat::Said("pim", "No.")};
    Open();
    const std::string name = stage.Services().user.Player().Name();
    EXPECT_THAT(Seen(), ElementsAre("Marlow: Supper is nearly ready.", name + " has pulled up a chair.",
                                    "Has anybody seen my spoon?", "Pim: No."));

    Say("Oh");
    Say("   ");
    chat->arriving = {Chat::Said(Me(), "Oh"), Chat::Said("pim", "It was a good one."), Chat::Said("pim", "Was it?")};
    chat->arriving.back().Group = "another";
    Run();
    EXPECT_THAT(chat->sent, ElementsAre("Oh"));
    EXPECT_EQ(Seen().size(), 6u) << "what he said himself is there already, and others talk elsewhere";
    EXPECT_EQ(Seen().back(), "Pim: It was a good one.");
    EXPECT_EQ(Part<Engine::InputField>(page, "Write").Text(), "   ");

    // On a keyboard one writes on.
    Part<Engine::InputField>(page, "Write").Begin();
    for (const char* const text : {"slugabed", "So"}) {
        Part<Engine::InputField>(page, "Write").SetText(text);
        app.Press(Engine::InputKey::Return);
        Run();
    }
    EXPECT_THAT(chat->sent, ElementsAre("Oh", "********", "So"));

    std::string opened;
    presenter.OnAvatarClick.Connect(
        [&](const std::string& id, bool isMember) { opened = id + (isMember ? " of us" : " of others"); });
    for (const Engine::SceneObject* const row : list.Object().Children()) {
        if (row->FindChild("Portrait") && row->IsActive() && Text(*row, "Rank/Name") == "Marlow")
            Press(*row, "Portrait");
    }
    EXPECT_EQ(opened, "marlow of us");

    presenter.Interrupt();
    Run(20);
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(visit->Error());
    EXPECT_EQ(chat->listened, "");
    EXPECT_FALSE(page.IsActive());
}

TEST_F(ChatroomTest, WhoIsInDoubtIsAsked) {
    Open();
    chat->presences = 3;
    Run();
    EXPECT_EQ(sessionChecks, 1);
    chat->arriving = {Chat::GroupMessage()};
    Run();
    EXPECT_FALSE(hasEnded) << "he still belongs to it";
    EXPECT_EQ(chat->listened, Chat::kGroup);
    membership = Refusal("DO_NOT_HAVE_GUILD");
    chat->arriving = {Chat::GroupMessage()};
    Run();
    EXPECT_THAT(Seen(), ElementsAre(testing::StartsWith("Nobody hears you"))) << "while the room goes";
    EXPECT_FALSE(CanWrite());
    Run(20);
    ASSERT_TRUE(hasEnded);
    ASSERT_TRUE(visit->Error());
    EXPECT_EQ(visit->Error()->Code(), "DO_NOT_HAVE_GUILD");
    EXPECT_EQ(chat->listened, "");
}

TEST_F(ChatroomTest, AFailureStandsBelowTheTalk) {
    chat->history = {Chat::Said("pim", "Hello?")};
    Open();
    EXPECT_TRUE(CanWrite());
    chat->online = false;
    Run();
    ASSERT_EQ(Seen().size(), 2u);
    EXPECT_EQ(Seen()[0], "Pim: Hello?");
    EXPECT_THAT(Seen()[1], testing::StartsWith("Nobody hears you"));
    EXPECT_FALSE(CanWrite());
    Run(50);
    EXPECT_FALSE(hasEnded);
    presenter.Interrupt();
    Run(20);
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(visit->Error());
}

// Rows are used again: nobody's words stand under another's name.
TEST_F(ChatroomTest, StrangeThingsAreSaid) {
    Join("long", "Somebody with a very long name", GuildPosition{7});
    Join("nameless", "", GuildPosition::Member);
    const std::string tags = "<b>{[memberName]}</b>";
    chat->history = {Chat::Said("long", std::string(10'000, 'a')),
                     Chat::Said("pim", "一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十一二三四"),
                     Chat::Said("pim", "one\n\n\n"),
                     Chat::Said("pim", "one\ntwo\nthree"),
                     Chat::Said("nameless", ""),
                     Chat::Said("pim", tags + " official"),
                     Chat::Happened("", "pim"),
                     Chat::Happened("quit_guild", "")};
    Open();
    const auto seen = Seen();
    ASSERT_EQ(seen.size(), 8u);
    EXPECT_EQ(seen[0].substr(0, 20), "Somebody with a : aa");
    EXPECT_LE(seen[0].size(), 18u + 60);
    EXPECT_EQ(seen[1], "Pim: 一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十");
    EXPECT_EQ(seen[2], "Pim: one");
    EXPECT_EQ(seen[3], "Pim: one\ntwo");
    EXPECT_EQ(seen[4], ": ");
    EXPECT_EQ(seen[5], "Pim: " + tags + " ********");
    EXPECT_EQ(seen[6], "");
    EXPECT_EQ(seen[7], "Somebody has gone to stretch their legs.");

    app.Part<Engine::Localization>().SetLanguage("Japanese");
    Run();
    EXPECT_EQ(Seen()[7], "だれかさんが席を立ちました。");
    app.Part<Engine::Localization>().SetLanguage("English");

    Part<Engine::InputField>(page, "Write").SetText("🙂" + std::string(100, 'x'));
    EXPECT_EQ(Part<Engine::InputField>(page, "Write").Text(), std::string(60, 'x'));
}

TEST_F(ChatroomTest, TheListStaysWhereTheReaderIs) {
    for (int i = 0; i < 300; ++i) chat->history.push_back(Chat::Said(i % 3 ? "pim" : Me(), std::to_string(i)));
    Open();
    EXPECT_EQ(Seen().back(), "Pim: 299");
    EXPECT_LT(list.Object().Children().size(), 60u) << "there aren't more rows than can be seen";
    const auto arrive = [&](const char* text) {
        chat->arriving = {Chat::Said("pim", text)};
        Run();
    };
    const Engine::Vector2 middle{572, 540};
    app.Tap(middle);
    arrive("follows");
    EXPECT_EQ(Seen().back(), "Pim: follows");

    // Up, by a finger that takes its time.
    app.PointerDown(middle.x, middle.y);
    Run(1);
    for (int i = 1; i <= 40; ++i) {
        app.PointerMove(middle.x, middle.y - 10.0f * static_cast<float>(i));
        Run(1);
    }
    Run(10);
    app.PointerUp(middle.x, middle.y - 400);
    Run();
    const auto read = Seen();
    EXPECT_LT(std::ranges::find(read, "Pim: 295"), read.end());
    EXPECT_EQ(std::ranges::find(read, "Pim: follows"), read.end());
    arrive("waits");
    EXPECT_EQ(Seen(), read);
    Run(120);  // until it lies still
    list.Wheel(-10);
    Run();
    EXPECT_EQ(Seen().back(), "Pim: waits");

    const float bottom = list.AnchorPosY();
    list.SetBottomPadding(50);
    EXPECT_EQ(list.AnchorBottomPosY(), bottom + 50);
    list.SetBottomPadding(0);
    list.SetInteractable(false);
    list.Wheel(1);
    EXPECT_EQ(list.AnchorPosY(), bottom);
    list.SetInteractable(true);

    // To the first one, and nothing is left out on the way.
    std::set<std::string> all;
    for (int i = 0; i < 600; ++i) {
        list.Wheel(0.5f);
        Run(1);
        for (const std::string& text : Seen()) all.insert(text);
    }
    EXPECT_EQ(Seen().front(), "0");
    EXPECT_EQ(all.size(), 302u);
}

// However long the talk was, and whoever has gone since.
TEST_F(ChatroomTest, ALongEveningIsThereSoon) {
    for (int i = 0; i < 35; ++i) Join(("p" + std::to_string(i)).c_str(), "P", GuildPosition::Member);
    for (int i = 0; i < 300; ++i) {
        const int who = i % 40;
        chat->history.push_back(
            Chat::Said(who < 5 ? "member" + std::to_string(who) : "p" + std::to_string(who - 5), std::to_string(i)));
    }
    Open();
    Run(20);
    ASSERT_FALSE(Seen().empty());
    EXPECT_EQ(Seen().back(), "P: 299");
}

TEST(RollingTest, GetsSlower) {
    Rolling rolling(960, 3);
    float at = 0, step = 0;
    for (int i = 0; i < 60; ++i) {
        const float next = rolling.Update(at, 1 / 60.0f);
        if (i == 0) EXPECT_NEAR(next, 16, 0.3f);
        if (i > 0) EXPECT_LT(next - at, step);
        step = next - at;
        at = next;
    }
    EXPECT_EQ(rolling.Update(at, 0), at) << "a frame without length";
    EXPECT_GT(rolling.Velocity(), 0);
}

}  // namespace
