#include "app/samples/PageTest.h"
#include "data/design/GameData.h"
#include "engine/assets/Assets.h"
#include "engine/data/Json.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "guild/common/PureTextPopupInvoker.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/home/GuildHomePagePanel.h"
#include "guild/home/GuildInfoPopupPanel.h"
#include "guild/home/GuildJoinedHomePresenter.h"
#include "guild/home/GuildUpgradePopupPanel.h"
#include "net/http/ShownException.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/IWarningView.h"
#include "ui/shell/OpenPage.h"

using namespace Tavrin::Omber::GUI::Guild;
using Tavrin::Tessel::IReturn;
using Tavrin::Tessel::Routine;
namespace Monad = Tavrin::Tessel::Monad;

namespace {

struct GuildHomeTest : PageTest {
    struct Warnings : Tavrin::Omber::GUI::IWarningView {
        int told = 0;
        Routine ShowPlainText(std::string) override {
            ++told;
            return {};
        }
    } warnings;
    const GuildModelParams guild = GuildModelParams::CreateRemote(stage.Services().user);

    template <class View>
    static std::function<std::shared_ptr<View>()> Open(View& view) {
        return [&view] { return std::shared_ptr<View>(std::shared_ptr<void>(), &view); };
    }
    // How a job ends; "" while it runs.
    template <class M>
    std::string& Begin(std::string& end, std::shared_ptr<M> job) {
        stage.Work.Add([](std::string& end, std::shared_ptr<M> job) -> Routine {
            co_yield job->Do();
            if (job->Error()) {
                end = job->Error()->Code() + (Tavrin::Net::ShownException::Is(job->Error()) ? "" : " untold");
            } else if constexpr (std::is_same_v<typename M::Type, bool>) {
                end = job->Result() ? "yes" : "no";
            } else {
                end = "done";
            }
        }(end, job));
        Run(60);
        return end;
    }
};

// ---- Whoever has no guild ------------------------------------------------------------------------------------------

struct EnrollmentTest : GuildHomeTest {
    Engine::SceneObject& page = stage.Make("pages/guild/enrollment");
    Engine::SceneObject& popup = stage.Make("pages/guild/create");
    GuildCreatePanelPresenter create{{.openView = Open<IGuildCreatePopupView>(*popup.Get<GuildCreatePopupPanel>()),
                                      .guild = guild,
                                      .warningView = warnings,
                                      .backButton = stage.Services().backButton}};
    GuildEnrollmentPresenter presenter{{.openView = Open<IGuildInitView>(*page.Get<GuildEnrollmentPagePanel>()),
                                        .guild = guild,
                                        .guildCreatePresenter = create,
                                        .warningView = warnings}};
    std::string end;

    static constexpr const char* kGuilds =
        R"([{"guildId": "a", "name": "Owls", "level": 3, "memberCount": 2, "memberLimit": 20},
        {"guildId": "b", "name": "<b>Larks</b> of the morning", "joinRequested": true, "description": "Up early."},
        {"guildId": "c", "name": "Geese", "memberCount": 4, "memberLimit": 4}])";

    void Enter() {
        answers["/guild/query"] = kGuilds;
        Begin(end,
              Monad::Do<Tavrin::Gyre::Block>([this](IReturn<Tavrin::Gyre::Block>& ret) { return presenter.Run(ret); }));
    }
    Engine::SceneObject& Row(std::size_t index) {
        return *page.FindChild("Side/Panel/List/View")->Get<GuildAnimateChangePageView>()->Rows().at(index);
    }
    bool HasApplied(std::size_t index) { return Row(index).FindChild("Withdraw")->IsActive(); }
};

TEST_F(EnrollmentTest, ShowsWhatIsThere) {
    Enter();
    EXPECT_EQ(Text(Row(0), "Name"), "Owls");
    EXPECT_EQ(Text(Row(0), "Members/Count"), "2/20");
    EXPECT_TRUE(Row(0).FindChild("NothingAbout")->IsActive());
    EXPECT_FALSE(HasApplied(0));
    EXPECT_EQ(Text(Row(1), "Name"), "<b>Larks</b> of ") << "sixteen columns, and no bold ones";
    EXPECT_TRUE(HasApplied(1));
    presenter.Interrupt();
    Run(40);
    EXPECT_EQ(end, "done");
    EXPECT_FALSE(page.IsActive());
}

TEST_F(EnrollmentTest, ARefusalPutsTheRowBack) {
    Enter();
    answers["/guild/join"] = "REACH_MAX_GUILD_MEMBERS";
    Press(Row(2), "Apply");  // all chairs were taken when the list came
    EXPECT_TRUE(HasApplied(2)) << "at once";
    Run(60);
    EXPECT_EQ(warnings.told, 1);
    EXPECT_FALSE(HasApplied(2));
    answers["/guild/join"] = R"({"joinSuccess": false, "guilds": []})";
    Press(Row(1), "Withdraw");
    Run(20);
    EXPECT_FALSE(HasApplied(1));
    EXPECT_EQ(end, "") << "still here";

    answers["/guild/join"] = "SOMETHING_ELSE";
    Press(Row(0), "Apply");
    Run(40);
    EXPECT_EQ(end, "SOMETHING_ELSE");
    EXPECT_EQ(warnings.told, 2);
}

TEST_F(EnrollmentTest, AGuildThatAsksNobodyIsJoinedAtOnce) {
    Enter();
    answers["/guild/join"] = R"({"joinSuccess": true, "guildDetail": {"guildId": "a", "name": "Owls"}})";
    Press(Row(0), "Apply");
    Run(40);
    EXPECT_EQ(end, "done");
    ASSERT_TRUE(guild.Cache->FromOtherAPIsOwnGuild);
    EXPECT_EQ(guild.Cache->FromOtherAPIsOwnGuild->GuildInfo.Name, "Owls") << "the next page needn't ask";
}

TEST_F(EnrollmentTest, AWrongCodeIsAskedForAgain) {
    Enter();
    answers["/guild/join"] = "INVITE_CODE_NOT_FOUND";
    Press(page, "Side/Panel/Code");
    CheckPanel& question = *stage.Services().dialogs->checkPanelSmall;
    ASSERT_TRUE(question.IsShown());
    question.yesButton->Click();
    Run(20);
    EXPECT_EQ(warnings.told, 1);
    EXPECT_TRUE(question.IsShown());
    question.noButton->Click();
    Run(20);
    EXPECT_FALSE(question.IsShown());
    EXPECT_EQ(Sent("/guild/join").size(), 1u);
    EXPECT_EQ(end, "");

    Press(page, "Side/Panel/Code");
    question.yesButton->Click();
    presenter.Interrupt();
    Run(40);
    EXPECT_FALSE(question.IsShown()) << "he is elsewhere";
    EXPECT_EQ(end, "done");
}

TEST_F(EnrollmentTest, AGuildThatWasAskedByItsCodeKnowsIt) {
    Enter();
    answers["/guild/join"] = R"({"joinSuccess": false, "guilds": [
        {"guildId": "d", "name": "Moths"}, {"guildId": "c", "name": "Geese", "joinRequested": true}]})";
    Press(page, "Side/Panel/Code");
    stage.Services().dialogs->checkPanelSmall->yesButton->Click();
    Run(60);
    EXPECT_EQ(Text(Row(0), "Name"), "Owls") << "the list stays as it was";
    EXPECT_FALSE(HasApplied(0));
    EXPECT_TRUE(HasApplied(2));
    EXPECT_EQ(end, "") << "still here";
}

TEST_F(EnrollmentTest, AListThatDoesntComeEndsTheVisit) {
    answers["/guild/query"] = "ALREADY_HAVE_GUILD";
    Begin(end,
          Monad::Do<Tavrin::Gyre::Block>([this](IReturn<Tavrin::Gyre::Block>& ret) { return presenter.Run(ret); }));
    EXPECT_EQ(end, "ALREADY_HAVE_GUILD");
    EXPECT_EQ(warnings.told, 1);
}

TEST_F(EnrollmentTest, ANameThatIsTakenCanBeChanged) {
    Begin(end, create.Run());
    auto& field = Part<Engine::InputField>(popup, "Window/Field");
    field.SetText("Night\U0001F989 owls of the long evening");
    EXPECT_EQ(field.Text(), "Night owls of th");
    for (const char* code : {"GUILD_NAME_DUP", "INVALID_NAME"}) {
        answers["/guild/create"] = code;
        Press(popup, "Window/Yes");
        Run(20);
        EXPECT_TRUE(popup.IsActive()) << code;
        EXPECT_EQ(field.Text(), "Night owls of th");
    }
    answers["/guild/create"] = R"({"guildId": "owls", "coin": 46250, "ring": 1300})";
    Press(popup, "Window/Yes");
    Run(40);
    EXPECT_EQ(end, "yes");
    EXPECT_EQ(warnings.told, 2);
    EXPECT_EQ(guild.Model->LocalPlayerData()->GuildId(), "owls");

    answers["/guild/create"] = "INSUFFICIENT_CURRENCY";
    Begin(end, create.Run());
    Press(popup, "Window/Yes");
    Run(40);
    EXPECT_EQ(end, "no");
    end.clear();
    Begin(end, create.Run());
    PressBack();
    Run(40);
    EXPECT_EQ(end, "no");
}

// ---- Members -------------------------------------------------------------------------------------------------------

struct UpgradeTest : GuildHomeTest {
    Engine::SceneObject& page = stage.Make("pages/guild/upgrade");
    GuildUpgradePanelPresenter upgrade{{.openView = Open<IGuildUpgradePopupView>(*page.Get<GuildUpgradePopupPanel>()),
                                        .guild = guild,
                                        .levels = stage.Services().data.GuildLevels,
                                        .warningView = warnings,
                                        .backButton = stage.Services().backButton}};
    std::string end;

    void HasGuild(int level, int coin, int ring, int missions, bool canLevelUp = false) {
        const Engine::Json data(Engine::Json::Object{{"guildId", "owls"},
                                                     {"level", level},
                                                     {"coin", coin},
                                                     {"ring", ring},
                                                     {"completeMissions", missions},
                                                     {"canLevelUp", canLevelUp}});
        answers["/guild/info"] = data.ToText();
    }
    bool IsPossible() { return Part<Engine::Button>(page, "Window/Yes").IsInteractable(); }
};

TEST_F(UpgradeTest, MessagesOfSeveralLinesBeginAtTheLeft) {
    auto& messages = Part<PureTextPopupInvoker>(page, "Messages");
    const auto& text = Part<Engine::Label>(page, "Messages/Window/Text");
    page.SetActive(true);
    for (const auto& [term, alignment] : {std::pair{"Guild/noGuildYet", Engine::TextAnchor::MiddleCenter},
                                          std::pair{"Guild/leaveGuildDescriptionShort", Engine::TextAnchor::MiddleLeft},
                                          std::pair{"Guild/noGuildYet", Engine::TextAnchor::MiddleCenter}}) {
        stage.Work.Add(messages.ShowPureMessageInformPanel({term}));
        Run();
        EXPECT_EQ(text.Settings().alignment, alignment) << text.Text();
        PressBack();
        Run(30);
    }
}

TEST_F(UpgradeTest, SomethingHasToBeLeft) {
    const struct {
        int level, coin, ring, missions;
        bool isPossible;
        const char* next;
    } cases[] = {{1, 2001, 21, 11, true, "2"},   {1, 2000, 21, 11, false, "2"}, {1, 2001, 20, 11, false, "2"},
                 {1, 2001, 21, 10, false, "2"},  {9, 1, 1, 1, false, "10"},     {10, 1, 1, 1, true, "10"},
                 {77, 900, 900, 900, true, "10"}};
    for (const auto& one : cases) {
        HasGuild(one.level, one.coin, one.ring, one.missions);
        end.clear();
        Begin(end, upgrade.Run());
        EXPECT_EQ(IsPossible(), one.isPossible) << one.level << " " << one.coin;
        EXPECT_EQ(Text(page, "Window/Level/Number"), one.next);
        PressBack();
        Run(40);
        EXPECT_EQ(end, "done");
    }
    EXPECT_TRUE(Sent("/guild/reddot").empty()) << "nothing was announced";
}

TEST_F(UpgradeTest, TheServerDecides) {
    HasGuild(1, 3000, 30, 30, true);
    answers["/guild/reddot"] = "NO_PERMISSION";
    answers["/guild/levelup"] = "REACH_MAX_GUILD_LEVEL";
    Begin(end, upgrade.Run());
    EXPECT_EQ(warnings.told, 1);
    Press(page, "Window/Yes");
    Run(60);
    EXPECT_EQ(end, "done");
    EXPECT_EQ(warnings.told, 2);

    end.clear();
    answers["/guild/levelup"] = "LEVLE_UP_GUILD_FAILED";
    Begin(end, upgrade.Run());
    Press(page, "Window/Yes");
    Run(60);
    EXPECT_EQ(end, "") << "begins anew";
    EXPECT_TRUE(page.IsActive());
    answers["/guild/levelup"] = R"({"guildId": "owls", "level": 2})";
    Press(page, "Window/Yes");
    Run(400);
    EXPECT_EQ(end, "done");
    ASSERT_TRUE(guild.Cache->FromOtherAPIsOwnGuild);
    EXPECT_EQ(guild.Cache->GetOwnGuild()->GuildInfo.Level, 2);
}

struct InfoTest : UpgradeTest {
    Engine::SceneObject& board = stage.Make("pages/guild/info");
    GuildInfoPanelPresenter info{{.openView = Open<IGuildInfoPopupView>(*board.Get<GuildInfoPopupPanel>()),
                                  .guild = guild,
                                  .upgradePanel = upgrade,
                                  .levels = stage.Services().data.GuildLevels,
                                  .warningView = warnings,
                                  .backButton = stage.Services().backButton}};

    void Join(int position) {
        answers["/guild/create"] = R"({"guildId": "owls", "coin": 1, "ring": 1})";
        std::string founded;
        Begin(founded, guild.BackendOperation->CreateGuild("", ""));
        answers["/guild/member"] = R"({"oid": "me", "guild": {"position": )" + std::to_string(position) + "}}";
    }
};

TEST_F(InfoTest, OnlyTheLeaderWrites) {
    for (const int position : {1, 99, 100}) {
        Join(position);
        HasGuild(3, 1, 1, 1);
        end.clear();
        Begin(end, info.Run());
        EXPECT_EQ(board.FindChild("Window/Upgrade")->IsActive(), position == 100);
        EXPECT_EQ(board.FindChild("Window/Board/Pen")->IsActive(), position == 100);
        PressBack();
        Run(40);
        EXPECT_EQ(end, "done");
    }
    HasGuild(10, 1, 1, 1);
    Begin(end, info.Run());
    EXPECT_FALSE(board.FindChild("Window/Upgrade")->IsActive());
    EXPECT_TRUE(board.FindChild("Window/Level/Highest")->IsActive());
}

TEST_F(InfoTest, WhatIsWrittenIsReadAgain) {
    Join(100);
    HasGuild(3, 1, 1, 1);
    Begin(end, info.Run());
    auto& view = *board.Get<GuildInfoPopupPanel>();
    answers["/guild/update"] = "{}";
    using enum IGuildInfoPopupView::Board;
    for (const auto& [where, sent] :
         {std::pair{Announcement, R"("updateType":"announcement","description":null,"announcement":"Soup")"},
          {Introduction, R"("updateType":"description","description":"Soup","announcement":null)"}}) {
        view.OnEditFinished.Raise(where, "Soup");
        Run(40);
        EXPECT_THAT(Sent("/guild/update").back(), testing::HasSubstr(sent));
    }
    answers["/guild/update"] = "NO_PERMISSION";
    answers["/guild/info"] = R"({"guildId": "owls", "announcement": ")" + std::string(450, 'a') + "\"}";
    view.OnEditFinished.Raise(Announcement, "Supper\U0001F372 at six");
    Run(40);
    EXPECT_EQ(warnings.told, 1);
    EXPECT_EQ(end, "") << "whoever doesn't lead any more stays";
    EXPECT_EQ(Text(board, "Window/Board/View/Announcement/Text"), std::string(400, 'a'));
}

TEST_F(InfoTest, TheServerHearsWhatIsWanted) {
    Join(100);
    IGuildOperation& operation = *guild.BackendOperation;
    const auto sends = [&](const auto& job, const char* path, const std::string& body) {
        std::string over;
        Begin(over, job);
        ASSERT_FALSE(Sent(path).empty()) << path;
        EXPECT_THAT(Sent(path).back(), testing::StartsWith(body)) << path;
    };
    sends(operation.KickGuildMember("pim"), "/guild/kick", R"({"guildId":"owls","memberOid":"pim"})");
    sends(operation.AssignGuildMember("pim", GuildPosition::DeputyLeader), "/guild/assign",
          R"({"guildId":"owls","memberOid":"pim","position":99})");
    for (const bool isOpen : {true, false}) {
        sends(operation.UpdateGuildAutoAcceptApplicationsSetting(isOpen), "/guild/applications/update",
              std::string(R"({"guildId":"owls","joinNeedApproval":)") + (isOpen ? "false}" : "true}"));
    }
    sends(operation.ApproveGuildApplication("pim", true), "/guild/approve",
          R"({"guildId":"owls","applicantOid":"pim","isApprove":true})");
    sends(operation.DonateGuild(1, 2), "/guild/donate", R"({"guildId":"owls","coin":1,"ring":2)");
    sends(operation.UpdatePlayerSummary("Hungry."), "/guild/member/update",
          R"({"updateType":"summary","summary":"Hungry.","assistant":null})");
    sends(operation.UpdatePlayerAssistant(Tavrin::Omber::HeroForInspect::GuestEmptyHero()), "/guild/member/update",
          R"({"updateType":"assistant","summary":null,"assistant":{)");
    sends(operation.QuitGuild("en_US"), "/guild/quit", R"({"guildId":"owls","locale":"en_US"})");
}

TEST_F(InfoTest, WhoeverWasRemovedIsTold) {
    HasGuild(3, 1, 1, 1);
    Begin(end, info.Run());
    EXPECT_EQ(end.substr(0, 17), "DO_NOT_HAVE_GUILD") << "his own part of the guild is missing";
}

// ---- The hall ------------------------------------------------------------------------------------------------------

// Its pages are opened as the menu opens them.
struct HallTest : InfoTest {
    struct Chatroom : IGuildChatroomPresenter {
        std::string refusal;
        bool isInterrupted = false;
        Routine Run(std::string, IReturn<Tavrin::Gyre::Block>& ret) override {
            while (!isInterrupted && refusal.empty()) co_yield Tavrin::Tessel::NextFrame;
            if (!refusal.empty()) {
                ret.Fail(std::make_shared<const Tavrin::Net::RequestException>(
                    std::make_shared<const Tavrin::Net::RequestError>(refusal, "")));
            }
        }
        void Interrupt() override { isInterrupted = true; }
    } chatroom;
    struct Profile : IGuildPersonalInfoPanelPresenter {
        Tavrin::Tessel::MonadPtr<bool> Run(std::string, bool) override { return Monad::Of(false); }
    } profile;
    Engine::Ref<Engine::SceneObject> hall, window;
    GuildInfoPanelPresenter boardPresenter{{.openView = Page<GuildInfoPopupPanel>("pages/guild/info", window),
                                            .guild = guild,
                                            .upgradePanel = upgrade,
                                            .levels = stage.Services().data.GuildLevels,
                                            .warningView = warnings,
                                            .backButton = stage.Services().backButton}};
    GuildJoinedHomePresenter presenter{{.openView = Page<GuildHomePagePanel>("pages/guild/home", hall),
                                        .guild = guild,
                                        .infoPanel = boardPresenter,
                                        .chatroom = chatroom,
                                        .personalInfoPanel = profile,
                                        .warningView = warnings}};

    template <class View>
    std::function<std::shared_ptr<View>()> Page(const char* name, Engine::Ref<Engine::SceneObject>& object) {
        return [this, name, &object] {
            const std::shared_ptr<const Tavrin::Omber::GUI::OpenPage> page(new Tavrin::Omber::GUI::OpenPage(
                stage.Services(), app.Part<Engine::Assets>().Load<Engine::Template>(name)));
            object = &page->View<View>().Object();
            return std::shared_ptr<View>(page, &page->View<View>());
        };
    }
    // All that stands in the scene by itself.
    int Pages() {
        int count = 0;
        app.Part<Engine::Scenes>().EachObject([&](const Engine::SceneObject& object) {
            count += !object.Parent();
            return true;
        });
        return count;
    }
    void Enter() {
        Join(1);
        HasGuild(3, 1, 1, 1);
        answers["/guild/status"] = R"({"guildId": "owls", "guildDetail": )" + answers["/guild/info"] + "}";
        Begin(end, Monad::Do<Tavrin::Gyre::Block>(
                       [this](IReturn<Tavrin::Gyre::Block>& ret) { return presenter.Run(false, ret); }));
    }
    void LookAtTheBoard() {
        Press(*hall, "Top/Info");
        Run(60);
    }
};

TEST_F(HallTest, WhatIsClosedIsGone) {
    const int before = Pages();
    Enter();
    for (int i = 0; i < 2; ++i) {
        LookAtTheBoard();
        ASSERT_TRUE(window);
        PressBack();
        Run(60);
        EXPECT_FALSE(window);
        ASSERT_TRUE(hall);
    }
    Part<Engine::Button>(*hall, "Top/Info").Click();
    presenter.Interrupt();
    Run(60);
    EXPECT_EQ(end, "done") << "whoever has gone meanwhile doesn't see it";
    EXPECT_EQ(Pages(), before);
}

TEST_F(HallTest, NothingStaysWithWhoeverWasRemoved) {
    const int before = Pages();
    Enter();
    LookAtTheBoard();
    ASSERT_TRUE(window);
    chatroom.refusal = "DO_NOT_HAVE_GUILD";
    Run(60);
    EXPECT_EQ(end.substr(0, 17), "DO_NOT_HAVE_GUILD");
    EXPECT_EQ(Pages(), before);
}

TEST_F(HallTest, TheBoardIsNewAtTheFirstLook) {
    Enter();
    HasGuild(4, 1, 1, 1);  // the talk has told of it
    LookAtTheBoard();
    ASSERT_TRUE(window);
    EXPECT_EQ(Text(*window, "Window/Level/Number"), "4");
}

}  // namespace
