#include "app/samples/PageTest.h"
#include "data/design/GameData.h"
#include "guild/common/Easing.h"
#include "guild/common/GuildUtility.h"
#include "guild/common/MemberDisplay.h"
#include "guild/model/FakeGuildSystem.h"
#include "guild/model/GuildModelParams.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/IWarningView.h"

using namespace Tavrin::Omber::GUI::Guild;

namespace {

struct GuildRulesTest : PageTest {
    struct Warnings : Tavrin::Omber::GUI::IWarningView {
        Tavrin::Tessel::Routine ShowPlainText(std::string text) override {
            ADD_FAILURE() << text;
            return {};
        }
    } warnings;

    // The result; a failure's code stands in `error`.
    template <class M>
    auto Result(const std::shared_ptr<M>& monad) {
        Tavrin::Tessel::Coroutine running(monad->Do());
        for (int i = 0; !running.Finished() && i < 50; ++i) {
            running.Resume(0.1f);
            app.Frames(1);
        }
        error = monad->Error() ? monad->Error()->Code() : "";
        return monad->Error() ? typename M::Type() : monad->Result();
    }
    std::string error;
};

TEST_F(GuildRulesTest, LevelsFollowTheTables) {
    GuildUtility::PrestigeLevels table;
    for (const int level : {1, 2, 4}) table.Add(level, {level, level * 100});
    EXPECT_EQ(GuildUtility::GetPrestigeLevel(table, 0), 1);
    EXPECT_EQ(GuildUtility::GetPrestigeLevel(table, 200), 2);
    EXPECT_EQ(GuildUtility::GetPrestigeLevel(table, 9999), 2) << "a gap ends the climb";
    EXPECT_EQ(GuildUtility::GetNextLevelNeededPrestige(table, 1), 200);
    EXPECT_EQ(GuildUtility::GetNextLevelNeededPrestige(table, 4), 400);
    const int levels[] = {1, 1, 1, 3, 6, 9, 1};
    for (int shelf = 0; shelf < 7; ++shelf) EXPECT_EQ(GuildUtility::GetItemAvailableLevel(shelf), levels[shelf]);
}

TEST_F(GuildRulesTest, PeopleAreShownAlike) {
    constexpr int kHour = 60, kDay = 24 * kHour;
    const struct {
        int minutes;
        bool isHere;
        std::uint32_t time;
        TimeScale scale;
    } cases[] = {{-3, true, 0, TimeScale::Minutes},          {5, true, 5, TimeScale::Minutes},
                 {6, false, 6, TimeScale::Minutes},          {119, false, 1, TimeScale::Hours},
                 {24 * kHour, false, 1, TimeScale::Days},    {30 * kDay - 1, false, 29, TimeScale::Days},
                 {364 * kDay, false, 12, TimeScale::Months}, {729 * kDay, false, 1, TimeScale::Years}};
    for (const auto& [minutes, isHere, time, scale] : cases) {
        const auto status = GuildMemberOnlineStatus::Create(std::int64_t{minutes} * 60 * Engine::kTicksPerSecond);
        EXPECT_EQ(status.Online, isHere) << minutes;
        EXPECT_EQ(status.OfflineTime, time) << minutes;
        EXPECT_EQ(status.OfflineTimeScale, scale) << minutes;
    }
    const auto& avatars = stage.Services().data.Avatars;
    EXPECT_EQ(PortraitIdOf(avatars, "102"), avatars.At("102").Asset);
    EXPECT_EQ(PortraitIdOf(avatars, ""), avatars.At("default").Asset);
    EXPECT_EQ(PortraitIdOf(avatars, "of tomorrow"), avatars.At("default").Asset);
}

// What has come with one answer spares the next question, once.
TEST_F(GuildRulesTest, AnAnswerServesTwice) {
    const auto params = GuildModelParams::CreateRemote(stage.Services().user);
    answers["/guild/status"] = R"({"guilds": [{"guildId": "a"}, {"guildId": "b"}, {"guildId": "c"}]})";
    EXPECT_FALSE(Result(GuildUtility::CheckAttendance(params.Model)));
    answers["/guild/status"] = "null";
    EXPECT_EQ(Result(GuildUtility::GetGuildCount(params.Cache, params.Model, warnings)), 3);
    const auto page = Result(GuildUtility::GetGuilds(1, 10, params.Cache, params.Model, warnings));
    ASSERT_EQ(page.size(), 2u);
    EXPECT_EQ(page[0].GuildId, "b");
    answers["/guild/query"] = R"([{"guildId": "d"}])";
    EXPECT_EQ(Result(GuildUtility::GetGuildCount(params.Cache, params.Model, warnings)), 1) << "asked anew";

    // A page that comes later doesn't show who was there before.
    answers["/guild/status"] = R"({"guilds": []})";
    params.Cache->SetGuildMembers({{}});
    Result(GuildUtility::CheckAttendance(params.Model));
    EXPECT_FALSE(params.Cache->FromOtherAPIsGuildMembers);

    EXPECT_FALSE(Result(params.Model->GetPlayerData())->MemberData) << "nothing is asked without a guild";
    EXPECT_EQ(error, "");
}

TEST_F(GuildRulesTest, PagesCanBeTriedWithoutAServer) {
    const auto services = stage.Services();
    FakeGuildSystem guilds(services.user.Player(), services.data, app.Random(), app.Clock());
    EXPECT_EQ(Result(guilds.GetPartialNumberOfGuilds("")), 100);
    EXPECT_EQ(Result(guilds.GetGuilds(95, 10, "")).size(), 5u);
    Result(guilds.GetInvolvingGuild());
    EXPECT_EQ(error, "DO_NOT_HAVE_GUILD");
    Result(guilds.CreateGuild("Owls", ""));
    EXPECT_EQ(guilds.LocalPlayerData()->GuildId(), "guild100");
    Result(guilds.CreateGuild("Owls", ""));
    EXPECT_EQ(error, "GUILD_NAME_DUP");

    guilds.Player().CoinCount = 3;
    guilds.Player().RingCount = 1;
    Result(guilds.DonateGuild(4, 0));
    EXPECT_EQ(error, "INSUFFICIENT_CURRENCY");
    Result(guilds.DonateGuild(3, 1));
    EXPECT_EQ(guilds.LocalPlayerData()->Prestige(), 1);
    const auto applicants = Result(guilds.GetInvolvingGuildApplicants(0, 100));
    ASSERT_GE(applicants.size(), 10u);
    EXPECT_EQ(Result(guilds.ApproveGuildApplication(applicants[0].ApplicantId, true)).size(), applicants.size() - 1);
    const auto members = Result(guilds.GetInvolvingGuildMembers(0, 10));
    ASSERT_EQ(members.size(), 2u);
    EXPECT_EQ(members[0].MemberId, guilds.LocalPlayerData()->OID());

    for (const GuildItemData& item : Result(guilds.GetGuildStore()).Items) {
        EXPECT_TRUE(services.data.Items.Contains(item.ItemId)) << item.ItemId;
        EXPECT_LT(std::stoi(item.ItemId), 1000) << "a thing that guilds don't sell";
    }
    Result(guilds.BuyGuildStoreItem(6));
    EXPECT_EQ(error, "BUY_ITEM_OUT_OF_RANGE");
    Result(guilds.BuyGuildStoreItem(0));
    Result(guilds.BuyGuildStoreItem(0));
    EXPECT_EQ(error, "BUY_ITEM_OUT_OF_STOCK");
    guilds.Player().DetailData->Member.Prestige = 1001;
    Result(guilds.QuitGuild(""));
    EXPECT_EQ(guilds.LocalPlayerData()->Prestige(), 500);
}

TEST_F(GuildRulesTest, CurvesBeginAndEndWhereTheyShould) {
    using namespace Easing;
    EXPECT_EQ(GetEasingFunction("EASEINQUAD"), EaseInQuad);
    EXPECT_EQ(GetEasingFunction("easeinelastic"), EaseLinear) << "templates spell it otherwise";
    EXPECT_EQ(GetEasingFunction("easeintelastic"), EaseInElastic);
    for (const auto curve : {EaseLinear, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseOutInQuad, EaseInCirc, EaseOutCirc,
                             EaseInOutCirc, EaseOutInCirc, EaseInExpo, EaseOutExpo, EaseInOutExpo, EaseOutInExpo,
                             EaseInBack, EaseOutBack, EaseInOutBack, EaseOutInBack}) {
        EXPECT_NEAR(curve(0, 3, 4, 2), 3, 1e-5);
        EXPECT_NEAR(curve(2, 3, 4, 2), 7, 1e-5);
    }
    EXPECT_NEAR(EaseInElastic(0, 0, 1, 1), -0.000488, 1e-5);
    EXPECT_NEAR(EaseInOutElastic(0, 0, 1, 1), 0.0000848, 1e-6);
    EXPECT_FLOAT_EQ(EaseOutElasticStrong(0, 5, 2, 1), 3);
    EXPECT_NEAR(EaseInBack(0.42f, 0, 1, 1), -0.1, 0.001);
    EXPECT_NEAR(EaseOutBack(0.58f, 0, 1, 1), 1.1, 0.001);
    EXPECT_FLOAT_EQ(EaseInOutBack(1, 1, 4, 2), 3);
}

}  // namespace
