#include "data/backend/GuildCalls.h"
#include "data/backend/MissionCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/StoreCalls.h"
#include "server/Database.h"
#include "server/Servers.h"

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using Engine::Json;

namespace {

struct GuildTest : Servers {
    struct Someone {
        std::string token, oid;
    };
    // Somebody new, with money.
    Someone Enter() {
        LogIn(Result(AccountClient()->GuestRegister()).AuthCode);
        const std::string oid = State().ObjectId;
        StandIn::Database database(folder + "/state/players.db");
        database.Transaction([&] {
            database.Run(
                "UPDATE players SET state = json_set(state, '$.state.coin', 48000, '$.state.ring', 1000)"
                " WHERE oid = ?",
                {oid});
        });
        return {token, oid};
    }
    void As(const Someone& who) { token = who.token; }

    static std::string Wish(Json::Object members) { return Json(std::move(members)).ToText(); }
    static std::string About(const std::string& oid) { return Wish({{"memberOid", oid}}); }

    std::string Found(const std::string& name) {
        return *Call<CreateGuildResult>("/guild/create", Wish({{"name", name}, {"locale", "en_US"}})).Data.GuildId;
    }
    void Join(const Someone& who, const std::string& guild, const Someone& leader) {
        As(who);
        Call<JoinGuildResult>("/guild/join", Wish({{"guildId", guild}}));
        As(leader);
        Call<std::vector<GuildApplicantData>>("/guild/approve", Wish({{"applicantOid", who.oid}, {"isApprove", true}}));
    }
    std::vector<GuildMemberData> Members() { return Call<std::vector<GuildMemberData>>("/guild/members").Data; }
    // "leader deputy member", by their order of coming.
    std::string Positions() {
        std::string all;
        for (const GuildMemberData& member : Members()) all += std::to_string(member.Guild.Position) + " ";
        return all;
    }
    void Assign(const Someone& who, int position) {
        Call<std::vector<GuildMemberData>>("/guild/assign", Wish({{"memberOid", who.oid}, {"position", position}}));
    }
    GetGuildAssistantsData Lent() {
        using Answer = APIResponse<GetGuildAssistantsData>;
        return Result(Tavrin::Net::Request<Answer>::Make(http, At("/guild/assistants"), Engine::HttpMethod::Get)
                          ->AddHeader("Access-Token", token))
            .Data;
    }
    void Kick(const Someone& who) { Call<std::vector<GuildMemberData>>("/guild/kick", About(who.oid)); }
};

// Each call, by everybody. "-" is an answer; the pages can bear every code that stands here.
TEST_F(GuildTest, NobodyMayMoreThanHisPosition) {
    const char* const roles[] = {"without a guild", "member", "deputy", "leader", "just removed", "of another guild"};
    constexpr const char *NO = "DO_NOT_HAVE_GUILD", *NP = "NO_PERMISSION", *HAS = "ALREADY_HAVE_GUILD",
                         *NM = "MEMBER_NOT_FOUND", *NA = "APPLICANT_NOT_FOUND", *LOW = "LEVLE_UP_GUILD_FAILED";
    // NEIGHBOUR is a plain member, APPLICANT waits; the stranger leads a guild of his own.
    const struct {
        const char *path, *body;
        std::array<const char*, 6> codes;
    } calls[] = {
        {"/guild/status", "{}", {"-", "-", "-", "-", "-", "-"}},
        {"/guild/query", "{}", {"-", "-", "-", "-", "-", "-"}},
        {"/guild/info", "{}", {NO, "-", "-", "-", NO, "-"}},
        {"/guild/members", "{}", {NO, "-", "-", "-", NO, "-"}},
        {"/guild/member", R"({"memberOid":"NEIGHBOUR"})", {NO, "-", "-", "-", NO, NM}},
        {"/p/profile", R"({"targetOid":"NEIGHBOUR"})", {"-", "-", "-", "-", "-", "-"}},
        {"/p/profile", R"({"targetOid":"nobody"})", {NM, NM, NM, NM, NM, NM}},
        {"/guild/applicants/list", "{}", {NO, "-", "-", "-", NO, "-"}},
        {"/guild/assistant/borrow", R"({"memberOid":"NEIGHBOUR"})", {NO, "-", "-", "-", NO, NM}},
        {"/guild/member/update", R"({"updateType":"summary","summary":"Hello"})", {NO, "-", "-", "-", NO, "-"}},
        {"/guild/donate", R"({"coin":50,"ring":0})", {NO, "-", "-", "-", NO, "-"}},
        {"/p/store", R"({"storeType":"guild"})", {NO, "-", "-", "-", NO, "-"}},
        {"/p/store/buy", R"({"storeType":"guild","shelfNo":0})", {NO, "-", "-", "-", NO, "-"}},
        {"/guild/update", R"({"updateType":"description","description":"x"})", {NO, NP, NP, "-", NO, "-"}},
        {"/guild/update", R"({"updateType":"announcement","announcement":"x"})", {NO, NP, NP, "-", NO, "-"}},
        {"/guild/reddot", "{}", {NO, NP, NP, "-", NO, "-"}},
        {"/guild/levelup", "{}", {NO, NP, NP, LOW, NO, LOW}},
        {"/guild/approve", R"({"applicantOid":"APPLICANT","isApprove":true})", {NO, NP, "-", "-", NO, NA}},
        {"/guild/approve", R"({"applicantOid":"nobody","isApprove":true})", {NO, NP, NA, NA, NO, NA}},
        {"/guild/applications/update", R"({"joinNeedApproval":true})", {NO, NP, "-", "-", NO, "-"}},
        {"/guild/assign", R"({"memberOid":"NEIGHBOUR","position":99})", {NO, NP, NP, "-", NO, NM}},
        {"/guild/assign", R"({"memberOid":"OWN","position":7})", {NO, NP, NP, NP, NO, NP}},
        {"/guild/assign", R"({"memberOid":"nobody","position":1})", {NO, NM, NM, NM, NO, NM}},
        {"/guild/kick", R"({"memberOid":"NEIGHBOUR"})", {NO, NP, "-", "-", NO, "-"}},
        {"/guild/kick", R"({"memberOid":"OWN"})", {NO, NP, NP, NP, NO, NP}},
        {"/guild/kick", R"({"memberOid":"LEADER"})", {NO, NP, NP, NP, NO, "-"}},
        {"/guild/join", R"({"guildId":"second"})", {"-", HAS, HAS, HAS, "-", HAS}},
        {"/guild/quit", "{}", {"-", "-", "-", "-", "-", "-"}},
        {"/guild/join", R"({"guildId":"nowhere"})",
         std::array<const char*, 6>{"GUILD_NOT_FOUND", "GUILD_NOT_FOUND", "GUILD_NOT_FOUND", "GUILD_NOT_FOUND",
                                    "GUILD_NOT_FOUND", "GUILD_NOT_FOUND"}},
    };
    for (std::size_t role = 0; role < std::size(roles); ++role) {
        const Someone outsider = Enter(), member = Enter(), deputy = Enter(), leader = Enter(), removed = Enter(),
                      stranger = Enter(), neighbour = Enter();
        As(leader);
        const std::string guild = Found("The " + std::to_string(role));
        for (const Someone& one : {member, deputy, removed, neighbour}) Join(one, guild, leader);
        Assign(deputy, 99);
        Kick(removed);
        As(stranger);
        Found("Strangers " + std::to_string(role));

        const Someone& who = *std::array{&outsider, &member, &deputy, &leader, &removed, &stranger}[role];
        for (const auto& [path, body, codes] : calls) {
            std::string text = body;
            const auto fill = [&](const std::string& what, const std::string& with) {
                if (const auto at = text.find(what); at != std::string::npos) text.replace(at, what.size(), with);
            };
            fill("NEIGHBOUR", neighbour.oid);
            fill("APPLICANT", "ned@" + guild);
            fill("LEADER", leader.oid);
            fill("OWN", who.oid);
            As(who);
            const std::string code = Refused(path, text);
            EXPECT_EQ(code.empty() ? "-" : code, codes[role]) << roles[role] << " " << path << " " << text;
        }
        if (role == 5 || role == 0) {
            As(leader);
            EXPECT_EQ(Positions(), "100 1 99 1 ") << roles[role] << " has changed a guild that isn't his";
        }
    }
    As(Enter());
    EXPECT_TRUE(Lent().GuildAssistants.empty()) << "the page of the team bears no refusal";
}

// As a client asks again that had no answer.
TEST_F(GuildTest, WhatIsAskedForTwiceIsDoneOnce) {
    const Someone leader = Enter(), member = Enter();
    As(leader);
    const int coins = State().Coin;
    const std::string guild = Found("Twice");
    EXPECT_EQ(Found("Twice"), guild);
    EXPECT_EQ(State().Coin, coins - 2000);
    EXPECT_EQ(Refused("/guild/create", R"({"name":"Thrice"})"), "ALREADY_HAVE_GUILD");
    Join(member, guild, leader);
    Join(member, guild, leader);
    EXPECT_EQ(Members().size(), 2u);
    Assign(member, 100);
    Assign(member, 100);
    EXPECT_EQ(Positions(), "1 100 ");
    As(member);
    Kick(leader);
    Kick(leader);
    EXPECT_EQ(Positions(), "100 ");

    const int prestige = State().Prestige;
    for (int i = 0; i < 2; ++i) {
        const auto quit = Call<QuitGuildResult>("/guild/quit").Data;
        EXPECT_FALSE(quit.GuildId);
        EXPECT_EQ(quit.Prestige, prestige / 2);
        EXPECT_EQ(std::ranges::count(quit.Guilds, guild, &GuildInfo::GuildId), 0) << "the last one closes it";
    }
}

TEST_F(GuildTest, ThereIsAlwaysOneLeader) {
    const Someone first = Enter(), second = Enter(), third = Enter();
    As(first);
    const std::string guild = Found("Heirs");
    Join(second, guild, first);
    Join(third, guild, first);
    Assign(third, 99);
    EXPECT_EQ(Positions(), "100 1 99 ");
    Assign(second, 100);
    EXPECT_EQ(Positions(), "1 100 99 ") << "they have traded places";
    As(second);
    Call<QuitGuildResult>("/guild/quit");
    As(first);
    EXPECT_EQ(Positions(), "1 100 ") << "the deputy follows";
}

TEST_F(GuildTest, WhoHasLeftRestsBeforeTheNextGuild) {
    const Someone leader = Enter(), member = Enter();
    As(leader);
    const std::string guild = Found("Chairs");
    Join(member, guild, leader);
    As(member);
    Call<QuitGuildResult>("/guild/quit");
    for (const char* path : {"/guild/join", "/guild/create"}) {
        EXPECT_EQ(Refused(path, R"({"guildId":"second","name":"Stools"})"), "JOIN_GUILD_COOL_DOWN") << path;
    }
    date.now += 600 * Engine::kTicksPerSecond;
    EXPECT_EQ(Refused("/guild/join", R"({"guildId":"second"})"), "");

    As(leader);
    Call<QuitGuildResult>("/guild/quit");
    EXPECT_EQ(Refused("/guild/join", R"({"guildId":"second"})"), "") << "the last one has left nobody";
}

TEST_F(GuildTest, GiftsArePositiveAndCovered) {
    As(Enter());
    Found("Givers");
    const PlayerState before = State();
    for (const char* gift : {R"({"coin":-5})", R"({"coin":0,"ring":0})", R"({"coin":2000000000})",
                             R"({"coin":100,"ring":-1})", R"({"ring":100000})"}) {
        EXPECT_EQ(Refused("/guild/donate", gift), "INSUFFICIENT_CURRENCY") << gift;
    }
    EXPECT_EQ(State().Coin, before.Coin);
    const auto given = Call<DonateGuildResult>("/guild/donate", R"({"guildId":"second","coin":1200,"ring":3})").Data;
    EXPECT_EQ(given.Coin, before.Coin - 1200);
    EXPECT_EQ(given.Ring, before.Ring - 3);
    EXPECT_EQ(given.Prestige, before.Prestige + 27);
    const GuildData guild = Call<GuildData>("/guild/info").Data;
    EXPECT_EQ(guild.Coin, 1200);
    EXPECT_EQ(guild.Name, "Givers") << "the player's own, not the one that was named";
    for (const auto& [name, left] : {std::pair("a", 100), std::pair("a", 100), std::pair("b", 200)}) {
        const auto more = Call<DonateGuildResult>("/guild/donate", Wish({{"coin", 100}, {"requestId", name}})).Data;
        EXPECT_EQ(more.Coin, given.Coin - left) << name;
    }
}

TEST_F(GuildTest, AnUpgradeThatIsAnnouncedCanBeHad) {
    As(Enter());
    const std::string guild = Found("Climbers");
    const auto has = [&](int more) {
        StandIn::Database database(folder + "/state/players.db");
        database.Transaction([&] {
            database.Run(
                "UPDATE guilds SET state = json_set(state, '$.coin', 2000 + ?1, '$.ring', 20 + ?1,"
                " '$.missions', 10 + ?1) WHERE id = ?2",
                {more, guild});
        });
    };
    const auto isAnnounced = [&] { return Call<GuildStatusResult>("/guild/status").Data.CanLevelUp; };
    has(0);
    EXPECT_FALSE(isAnnounced());
    EXPECT_EQ(Refused("/guild/levelup"), "LEVLE_UP_GUILD_FAILED");
    has(1);
    EXPECT_TRUE(isAnnounced());
    Call<CheckRedDotResult>("/guild/reddot");
    EXPECT_FALSE(isAnnounced()) << "the leader knows";
    const GuildData risen = Call<GuildData>("/guild/levelup").Data;
    EXPECT_EQ(risen.Level, 2);
    EXPECT_EQ(risen.Coin, 1);
    has(10000);
    for (const auto& [name, level] : {std::pair("a", 3), std::pair("a", 3), std::pair("b", 4)}) {
        EXPECT_EQ(Call<GuildData>("/guild/levelup", Wish({{"requestId", name}})).Data.Level, level) << name;
    }
}

TEST_F(GuildTest, ItsMarketTakesMedals) {
    As(Enter());
    Found("Buyers");
    const auto isFree = [&] { return Call<GuildStatusResult>("/guild/status").Data.HaveFreeItem; };
    const auto buy = [](int shelf) { return Wish({{"storeType", "guild"}, {"shelfNo", shelf}}); };
    EXPECT_TRUE(isFree());
    Call<BuyItemData>("/p/store/buy", buy(0));
    EXPECT_FALSE(isFree());
    EXPECT_EQ(Refused("/p/store/buy", buy(1)), "INSUFFICIENT_MEDAL");
    EXPECT_EQ(Refused("/p/store/buy", buy(3)), "INSUFFICIENT_GUILD_LEVEL");
    EXPECT_EQ(Refused("/p/store/buy", buy(6)), "BUY_ITEM_OUT_OF_RANGE");

    // What members do for each other brings medals and prestige, and counts for the next level.
    const int prestige = Call<DonateGuildResult>("/guild/donate", R"({"coin":1000})").Data.Prestige;
    Call<GetMissionRewardResult>("/p/mission/reward", R"({"missionId":"guild_give"})");
    EXPECT_GT(State().Medal, 0);
    EXPECT_EQ(State().Prestige, prestige + 10);
    EXPECT_EQ(Call<GuildData>("/guild/info").Data.CompleteMissions, 1);
    const int medals = State().Medal;
    Call<BuyItemData>("/p/store/buy", buy(1));
    EXPECT_LT(State().Medal, medals);
}

// As the page of prestige tells: up to the lower one of the guild's level and the member's.
TEST_F(GuildTest, ItsMissionsComeWithTheLevels) {
    const Someone member = Enter();
    As(member);
    const std::string guild = Found("Learners");
    const struct {
        int level, prestige;
        std::size_t missions;
    } cases[] = {{1, 0, 2}, {3, 0, 2}, {1, 300, 2}, {2, 300, 3}, {3, 100, 3}, {3, 300, 4}};
    for (const auto& [level, prestige, missions] : cases) {
        {
            StandIn::Database database(folder + "/state/players.db");
            database.Transaction([&] {
                database.Run("UPDATE guilds SET state = json_set(state, '$.level', ?1) WHERE id = ?2", {level, guild});
                database.Run("UPDATE players SET state = json_set(state, '$.state.prestige', ?1) WHERE oid = ?2",
                             {prestige, member.oid});
            });
        }
        const MissionList open = Call<GetMissionResult>("/p/missions").Data.Missions.At("guild");
        EXPECT_EQ(open.size(), missions) << level << " " << prestige;
        const bool hasMarket = std::ranges::find(open, "guild_market", &Mission::MissionId) != open.end();
        EXPECT_EQ(Refused("/p/mission/reward", R"({"missionId":"guild_market"})"), hasMarket ? "" : "INVALID_ARGUMENT");
    }
}

TEST_F(GuildTest, NamesAreLegible) {
    As(Enter());
    for (const char* name : {"", "  ", "\\u202e\\u200b", "\\u2800\\u3000\\u00a0", "\\u3164\\u115f", "lazybones",
                             "Second Helpings", "Second Helpings  x", "再來一碗"}) {
        const std::string code = Refused("/guild/create", R"({"name":")" + std::string(name) + "\"}");
        EXPECT_TRUE(code == "INVALID_NAME" || code == "GUILD_NAME_DUP") << name << " " << code;
    }
    Found("\u202e<b>Owls</b>\u202c of the long evening");
    EXPECT_EQ(Call<GuildData>("/guild/info").Data.Name, "<b>Owls</b> of t");
}

// Of what is borrowed, only the owner and the hero count.
TEST_F(GuildTest, NobodyLendsHimselfAnything) {
    LogIn("member");
    const Someone player{token, State().ObjectId};
    Call<GuildStatusResult>("/guild/status", R"({"locale":"ja_JP"})");
    EXPECT_EQ(Lent().GuildAssistants.size(), 10u);
    const auto members = Members();
    const auto marlow = std::ranges::find(members, "marlow", &GuildMemberData::OID);
    ASSERT_NE(marlow, members.end());
    EXPECT_EQ(marlow->Name, "マーロウ");

    const auto enter = [&](const std::string& owner, HeroEntity hero) {
        hero.Level = 99;
        hero.Rank = 5;
        GuildAssistantsData wish;
        wish.OID = owner;
        wish.Assistant = HeroForInspect::CreateByGuestHero(std::make_shared<const HeroEntity>(hero), "h0001_5");
        const std::string body = Wish({{"questId", "1001"},
                                       {"party", Engine::ToJson(State().Parties.at(0))},
                                       {"guildAssistant", Engine::ToJson(wish)}});
        return Call<EnterQuestResult>("/p/quest/enter", body).Data.GuildAssistant;
    };
    const HeroEntity own = *marlow->Guild.Assistant->Hero;
    const GuildAssistantsData got = enter("marlow", own);
    EXPECT_EQ(got.Assistant->Hero->Level, own.Level);
    EXPECT_EQ(got.Assistant->Hero->Rank, own.Rank);
    EXPECT_EQ(got.Assistant->UsingSkillSetId, marlow->Guild.Assistant->UsingSkillSetId);
    EXPECT_TRUE(enter(player.oid, own).Assistant->Hero->IsEmpty()) << "his own";
    EXPECT_TRUE(enter("hobb", own).Assistant->Hero->IsEmpty()) << "of another guild";
    EXPECT_TRUE(enter("nobody", own).Assistant->Hero->IsEmpty());
    EXPECT_TRUE(enter("marlow", HeroEntity("17", 1, 0, 1, 0)).Assistant->Hero->IsEmpty()) << "not lent";
}

}  // namespace
