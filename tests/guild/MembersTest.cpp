#include "app/samples/PageTest.h"
#include "engine/math/Random.h"
#include "engine/ui/InputField.h"
#include "guild/members/GuildJoinedTeamPanel.h"
#include "guild/members/GuildPersonalInfoPopupPanel.h"
#include "guild/model/FakeGuildSystem.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI::Guild;
namespace Monad = Tavrin::Tessel::Monad;

namespace {

TEST(GuildProfileTest, NobodyMayMoreThanHisPosition) {
    const auto may = [](GuildPosition own, GuildPosition member) {
        std::string all;
        for (const MemberChange change : GuildPersonalInfoPanelPresenter::ChangesFor(own, member)) {
            all += "+-=x"[static_cast<std::size_t>(change)];  // raise, lower, lead, show out
        }
        return all;
    };
    using enum GuildPosition;
    EXPECT_EQ(may(Leader, Member), "x=+");
    EXPECT_EQ(may(Leader, DeputyLeader), "x=-");
    EXPECT_EQ(may(Leader, Leader), "") << "himself";
    EXPECT_EQ(may(DeputyLeader, Member), "x");
    EXPECT_EQ(may(DeputyLeader, DeputyLeader), "");
    EXPECT_EQ(may(DeputyLeader, Leader), "");
    EXPECT_EQ(may(Member, Member), "");
}

// The real pages of a guild that the player has founded, with some at the door. The guild's answers come at once.
struct GuildMembersTest : PageTest {
    Engine::Random random{3};
    const std::shared_ptr<FakeGuildSystem> guilds =
        std::make_shared<FakeGuildSystem>(stage.Services().user.Player(), stage.Services().data, random, app.Clock());
    const GuildModelParams guild{std::make_shared<GuildCache>(), guilds, guilds};
    Engine::SceneObject& page = Closed("pages/guild/members");
    Engine::SceneObject& profilePage = Closed("pages/guild/profile");
    Engine::SceneObject& dialogs = stage.Services().dialogs->Object();
    std::string shownSid;
    GuildPersonalInfoPanelPresenter profile{
        {.openView =
             [this] {
                 return std::shared_ptr<IGuildPersonalInfoPopupView>(std::shared_ptr<void>(),
                                                                     profilePage.Get<GuildPersonalInfoPopupPanel>());
             },
         .querySocialId = [](const std::string& id) { return Monad::Of(std::optional(id + "#0742")); },
         .showSid = [this](std::string sid) -> Tavrin::Tessel::Routine {
             shownSid = sid;
             co_return;
         },
         .guild = guild,
         .services = stage.Services()}};
    GuildJoinedTeamPresenter team{{.openView =
                                       [this] {
                                           return std::shared_ptr<IGuildJoinedTeamView>(
                                               std::shared_ptr<void>(), page.Get<GuildJoinedTeamPanel>());
                                       },
                                   .guild = guild,
                                   .services = stage.Services(),
                                   .personalInfoPresenter = profile}};
    Tavrin::Tessel::MonadPtr<Tavrin::Gyre::Block> visit = Monad::Do<Tavrin::Gyre::Block>(
        [this](Tavrin::Tessel::IReturn<Tavrin::Gyre::Block>& leave) { return team.Run(leave); });

    GuildMembersTest() {
        Finish(guilds->CreateGuild("Second Helpings", "en_US"));
        guilds->OwnGuild()->Data.GuildInfo.MemberLimit = 30;
    }
    Engine::SceneObject& Closed(const std::string& name) {
        Engine::SceneObject& made = stage.Make(name);
        made.SetActive(false);
        return made;
    }
    template <class T>
    T Finish(const Tavrin::Tessel::MonadPtr<T>& job) {
        stage.Work.Add(job->Do());
        Run();
        return job->Result();
    }
    std::vector<GuildApplicantData> Waiting() { return Finish(guilds->GetInvolvingGuildApplicants(0, 99)); }
    void Open() {
        stage.Work.Add(visit->Do());
        Run(90);
    }
    const Engine::SceneObject& Rows(const char* list) {
        return *page.FindChild(std::string("Front/Way/Team/") + list + "/List/View/Content");
    }
    // The names of those who are seen.
    std::vector<std::string> Names(const char* list, const char* label) {
        std::vector<std::string> names;
        for (const auto* row : Rows(list).GetAllInChildren<GuildPersonElementView>()) {
            names.push_back(Text(row->Object(), label));
        }
        return names;
    }
    std::size_t Members() { return Names("Members", "Name/Text").size(); }
    std::string Tab() { return Text(page, "Front/Way/Team/MembersTab/On/Label"); }
    void Touch(const Engine::SceneObject& on, const char* button) {
        Press(on, button);
        Run(60);
    }
    void Touch(const Engine::SceneObject& row) {
        row.Get<Engine::Button>()->Click();
        Run(60);
    }
    Engine::SceneObject& Row(const char* list, std::size_t index) {
        return Rows(list).GetAllInChildren<GuildPersonElementView>().at(index)->Object();
    }
};

// Rows are used again: a short name leaves no mark on the next one.
TEST_F(GuildMembersTest, EachNameIsWrittenAsLarge) {
    Open();
    Engine::SceneObject& row = Row("Members", 0);
    for (const char* name : {"Al", "Alexandrina"}) {
        GuildMemberViewData member;
        member.Name = name;
        row.Get<GuildMemberElementView>()->SetData(stage.Services().assets, member);
        Run();
        EXPECT_EQ(Part<Engine::Label>(row, "Name/Text").Layout().UsedSize(), 34) << name;
    }
}

TEST_F(GuildMembersTest, WhoIsLetInBelongsToTheGuild) {
    const auto waiting = Waiting();
    ASSERT_GE(waiting.size(), 4u);
    Open();
    EXPECT_EQ(Members(), 1u);
    EXPECT_EQ(Tab(), "Members <color=#A3501E>1/30</color>");
    EXPECT_EQ(Text(page, "Front/Way/Team/ApplicantsTab/Waiting/Number"), std::to_string(waiting.size()));

    Touch(page, "Front/Way/Team/ApplicantsTab");
    Run(120);  // they come in one after another
    const std::size_t shown = std::min<std::size_t>(waiting.size(), 20);
    EXPECT_EQ(Names("Applicants", "Name").size(), shown);
    // Whoever touches it twice lets in one.
    Press(Row("Applicants", 1), "Accept");
    Touch(Row("Applicants", 1), "Accept");
    Touch(Row("Applicants", 0), "Reject");
    EXPECT_EQ(Names("Applicants", "Name").at(0), waiting[2].Name);
    EXPECT_EQ(Waiting().size(), waiting.size() - 2);
    Touch(page, "Front/Way/Team/MembersTab");
    EXPECT_EQ(Names("Members", "Name/Text").at(1), waiting[1].Name);
    EXPECT_EQ(Tab(), "Members <color=#A3501E>2/30</color>");
}

TEST_F(GuildMembersTest, TheLeaderLetsEverybodyIn) {
    Open();
    Touch(page, "Front/Way/Team/ApplicantsTab");
    const auto& info = guilds->OwnGuild()->Data.GuildInfo;
    for (const bool isOpen : {true, false}) {
        Touch(page, "Front/Way/Team/Applicants/Everybody");
        EXPECT_EQ(info.JoinNeedApproval, !isOpen);
        EXPECT_EQ(page.FindChild("Front/Way/Team/Applicants/Everybody/On")->IsActive(), isOpen);
        if (isOpen) Touch(dialogs, "Questions/MediumNotice/Window/Buttons/Yes");
    }
}

TEST_F(GuildMembersTest, TheLeaderChangesPositionsAndShowsOut) {
    const std::string id = Waiting().at(0).ApplicantId;
    Finish(guilds->ApproveGuildApplication(id, true));
    Open();
    Touch(Row("Members", 0));
    ASSERT_TRUE(profilePage.IsActive());
    EXPECT_FALSE(profilePage.FindChild("Window/ShowOut")->IsActive()) << "his own";
    PressBack();
    Run(30);
    EXPECT_FALSE(profilePage.IsActive());

    const auto yes = [&] {
        Run(30);
        Touch(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
        Run(240);  // the hint goes by itself
    };
    Touch(Row("Members", 1));
    EXPECT_TRUE(profilePage.FindChild("Window/ShowOut")->IsActive());
    EXPECT_EQ(Text(profilePage, "Window/Position/Label"), "Make deputy");
    Touch(profilePage, "Window/Sid");
    EXPECT_EQ(shownSid, id + "#0742");
    Touch(profilePage, "Window/Position");
    yes();
    EXPECT_FALSE(profilePage.IsActive());
    EXPECT_TRUE(Row("Members", 1).FindChild("Name/Deputy")->IsActive());

    Touch(Row("Members", 1));
    ASSERT_TRUE(profilePage.IsActive());
    EXPECT_EQ(Text(profilePage, "Window/Position/Label"), "Back to member");
    Touch(profilePage, "Window/Position");
    yes();
    EXPECT_FALSE(Row("Members", 1).FindChild("Name/Deputy")->IsActive());

    Touch(Row("Members", 1));
    Touch(profilePage, "Window/ShowOut");
    yes();
    EXPECT_EQ(Members(), 1u);
    EXPECT_EQ(Tab(), "Members <color=#A3501E>1/30</color>");
}

TEST_F(GuildMembersTest, WhoWritesAboutHimselfIsRead) {
    Open();
    Touch(Row("Members", 0), "Write");
    auto& field = *dialogs.GetInChildren<Engine::InputField>();
    field.SetText("I brought a spoon. \U0001F944" + std::string(80, 'o'));
    EXPECT_EQ(field.Text().size(), 72u);
    Touch(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    Run(60);
    EXPECT_EQ(Text(Row("Members", 0), "About"), field.Text());
}

TEST_F(GuildMembersTest, WhoIsNoLongerInTheGuildLeavesThePage) {
    Open();
    Finish(guilds->QuitGuild("en_US"));
    Touch(Row("Members", 0));
    EXPECT_TRUE(dialogs.FindChild("Warnings/Warning/Question")->IsActive());
    EXPECT_TRUE(page.IsActive());
    Touch(dialogs, "Warnings/Warning/Question/Window/Buttons/Yes");
    Run(60);
    ASSERT_TRUE(visit->Error());
    EXPECT_EQ(Tavrin::Net::NetErrorCode(*visit->Error()), "DO_NOT_HAVE_GUILD");
    EXPECT_FALSE(page.IsActive());
}

}  // namespace
