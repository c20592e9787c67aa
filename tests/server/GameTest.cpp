#include "data/backend/EventData.h"
#include "data/backend/Mail.h"
#include "data/backend/MissionCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "server/Database.h"
#include "server/Servers.h"

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using Engine::Json;
using Engine::WriteJson;

namespace {

struct GameTest : Servers {
    using LeaveAnswer = APIResponse<LeaveQuestData, LeaveQuestMeta>;

    EnterQuestResult Enter(const std::string& quest) {
        const PlayerState state = State();
        const Json wish(
            Json::Object{{"questId", quest}, {"party", Engine::ToJson(state.Parties.at(0))}, {"partyIndex", 0}});
        return Call<EnterQuestResult>("/p/quest/enter", wish.ToText()).Data;
    }
    std::string End(const EnterQuestResult& entered, LeaveQuestResult result, const std::vector<int>& chests = {}) {
        const std::string key = StandIn::Keys(folder + "/state").BattleRecord();
        const std::string& record = entered.BattleRecordID;
        return Json(Json::Object{{"questId", entered.QuestId},
                                 {"battleRecordId", record},
                                 {"h", Engine::ToBase64(Engine::HmacSha256(key, record))},
                                 {"result", static_cast<int>(result)},
                                 {"chestPicks", Engine::ToJson(chests)}})
            .ToText();
    }
    std::string Text(const std::string& path, const std::string& body) {
        const auto transfer = http.Send({At(path), Engine::HttpMethod::Post, {{"Access-Token", token}}, {}, body});
        while (!transfer->IsDone()) app.Frames(1);
        return transfer->Response()->body;
    }
    LeaveAnswer Leave(const std::string& end) { return Call<LeaveQuestData, LeaveQuestMeta>("/p/quest/leave", end); }
    LeaveAnswer Win(const std::string& quest) {
        return Leave(End(Enter(quest), LeaveQuestResult::QuestSuccess, {0, 0, 7}));
    }
};

TEST_F(GameTest, AQuestGivesOnlyToWhoeverWins) {
    LogIn("new");
    const PlayerState before = State();
    const auto lost = Leave(End(Enter("1001"), LeaveQuestResult::QuestFail, {0}));
    EXPECT_EQ(lost.Meta.Result, LeaveQuestResult::QuestFail);
    const PlayerState after = State();
    EXPECT_EQ(after.MyQuests.At("1001").LoseCount(), 1);
    EXPECT_EQ(after.Exp, before.Exp);
    EXPECT_EQ(after.Coin, before.Coin);
    EXPECT_TRUE(after.OwnedItems.empty());

    const auto won = Win("1001");
    EXPECT_TRUE(won.Data.Reward.IsFirst);
    EXPECT_EQ(won.Meta.NewUnlockQuests, std::vector<std::string>{"1002"});
    EXPECT_EQ(won.Data.Exp, before.Exp + won.Data.Reward.ExpPlayer);
    EXPECT_GT(won.Data.Heroes->at(0)->Exp, won.Meta.OldHeroes.At("17")->Exp);
    EXPECT_EQ(won.Data.Heroes->size(), 4u);
    EXPECT_EQ(won.Data.MyHeroFlags, (std::vector<std::uint8_t>{1, 1, 1, 0}));
    EXPECT_EQ(won.Meta.DeltaGem, won.Data.Gem - before.Gem);
    EXPECT_FALSE(Win("1001").Data.Reward.IsFirst);
}

// On another device, say.
TEST_F(GameTest, WhoEntersAQuestHasLeftTheOneBefore) {
    LogIn("rich");
    const std::string first = End(Enter("1001"), LeaveQuestResult::QuestSuccess);
    const std::string second = End(Enter("1002"), LeaveQuestResult::QuestSuccess);
    EXPECT_EQ(Refused("/p/quest/leave", first), "ANOTHER_QUEST_ENTERED");
    Leave(second);
    EXPECT_EQ(Refused("/p/quest/leave", first), "ANOTHER_QUEST_ENTERED");
}

// Clients repeat a call whose answer was lost.
TEST_F(GameTest, WhatIsAskedForTwiceIsBookedOnce) {
    LogIn("rich");
    const auto shelf = Call<GetStoreData>("/p/store", R"({"storeType":"item"})").Data.Store;
    const auto cheap = std::ranges::find(shelf.Items, StoreCurrency::Coin, &StoreItem::Currency);
    const std::string end = End(Enter("1001"), LeaveQuestResult::QuestSuccess, {0, 1});
    const std::pair<const char*, std::string> calls[] = {
        {"/p/revive", R"({"reviveCount":0})"},
        {"/p/revive", R"({"reviveCount":1})"},
        {"/p/quest/leave", end},
        {"/p/mails/read", R"({"readMsgIds":["lull_luggage","hum_margaret"]})"},
        {"/p/mission/reward", R"({"category":"hero","missionId":"hero_stars"})"},
        {"/p/store/buy", R"({"storeType":"item","shelfNo":)" + std::to_string(cheap->ShelfNo) + "}"},
        {"/p/store/refresh", R"({"storeType":"soul","coin":0,"requestId":"a"})"},
        {"/p/hero/summon", R"({"itemId":"103"})"},
        {"/p/tutorial/summon", "{}"},
    };
    for (const auto& [path, body] : calls) {
        const std::string before = WriteJson(State());
        const std::string first = Text(path, body), after = WriteJson(State());
        EXPECT_EQ(Text(path, body), first) << path;
        EXPECT_EQ(WriteJson(State()), after) << path;
        EXPECT_NE(after, before) << path;
    }
}

TEST_F(GameTest, JudgesEveryAction) {
    LogIn("busy");
    const struct {
        const char *path, *body, *code;
    } cases[] = {
        {"/p/mission/reward", R"({"missionId":"hero_stars"})", "INVALID_ARGUMENT"},
        {"/p/hero/levelup", R"({"heroId":"17","exp":641})", "INSUFFICIENT_CURRENCY"},
        {"/p/hero/levelup", R"({"heroId":"17","exp":-5})", "INSUFFICIENT_CURRENCY"},
        {"/p/hero/levelup", R"({"heroId":"21","exp":1})", "INVALID_ARGUMENT"},
        {"/p/hero/rankup", R"({"heroId":"21"})", "INVALID_ARGUMENT"},
        {"/p/hero/summon", R"({"itemId":"103"})", "INSUFFICIENT_CURRENCY"},
        {"/p/hero/summon", R"({"itemId":"108"})", "INVALID_ARGUMENT"},
        {"/p/item/sell", R"({"items":{"108":10}})", "INSUFFICIENT_CURRENCY"},
        {"/p/item/sell", R"({"items":{"108":-1}})", "INVALID_ARGUMENT"},
        {"/p/item/sell", R"({"items":{"108":2147483647}})", "INSUFFICIENT_CURRENCY"},
        {"/p/item/exchange", R"({"items":{"108":1}})", "INVALID_ARGUMENT"},
        {"/p/store", R"({"storeType":"bank"})", "INVALID_ARGUMENT"},
        {"/p/store/buy", R"({"storeType":"item","shelfNo":99})", "BUY_ITEM_OUT_OF_RANGE"},
        {"/p/store/buy", R"({"storeType":"item","shelfNo":-1})", "BUY_ITEM_OUT_OF_RANGE"},
        {"/p/store/roll", R"({"packId":"1","isBigPack":true})", ""},
        {"/p/store/roll", R"({"packId":"1","isBigPack":true})", "INSUFFICIENT_GEM"},
        {"/p/store/roll", R"({"packId":"3","isBigPack":false})", "GASHAPON_PACK_LOCKED"},
        {"/p/quest/enter", R"({"questId":"1002","party":[]})", "TEAM_HEROES_NOT_ENOUGH"},
        {"/p/quest/enter", R"({"questId":"1012","party":[]})", "CLOSED_QUEST_ID"},
        {"/p/quest/enter", R"({"questId":"nowhere","party":[]})", "CLOSED_QUEST_ID"},
        {"/p/quest/enter", R"({"questId":"1002","party":[{"heroId":"18"},{"heroId":"17"},{"heroId":"10"}]})",
         "INVALID_ARGUMENT"},
        {"/p/quest/enter",
         R"({"questId":"1002","party":[{"heroId":"17"},{"heroId":"18"},{"heroId":"10"},{"heroId":"17"}]})",
         "INVALID_ARGUMENT"},
        {"/p/quest/leave", R"({"questId":"1002","battleRecordId":"x","h":"x","result":0})", "INVALID_ARGUMENT"},
        {"/p/mails/read", R"({"readMsgIds":["morrow_morning"]})", "INVALID_ARGUMENT"},
        {"/p/parties", R"({"parties":{"0":[{"heroId":"21","skillId":"h0004_3"}]}})", "INVALID_ARGUMENT"},
        {"/p/parties", R"({"parties":{"0":[{"heroId":"18","skillId":"h0002_1"}]}})", "INVALID_ARGUMENT"},
        {"/p/parties",
         R"({"parties":{"0":[{"heroId":"17","skillId":"h0001_1"},{},{},{"heroId":"17","skillId":"h0001_1"}]}})",
         "INVALID_ARGUMENT"},
        {"/p/parties", R"({"parties":{"9":[]}})", "INVALID_ARGUMENT"},
        {"/p/info", R"({"name":"lazybones"})", "INVALID_NAME"},
        {"/p/info", R"({"name":" \u200b"})", "INVALID_NAME"},
        {"/p/info", R"({"name":"\u3164\u2800"})", "INVALID_NAME"},
        {"/p/info", R"({"name":"Wren\nLeader"})", "INVALID_NAME"},
        {"/p/info", R"({"name":5})", "INVALID_ARGUMENT"},
        {"/p/info", R"({"name":)", "INVALID_ARGUMENT"},
        {"/iap/buy", R"({"transaction":"{\"id\":\"1\",\"product\":\"dew_360\"}","transaction_signature":""})",
         "INVALID_RECEIPT"},
        {"/guild/info", R"({"guildId":"1"})", "DO_NOT_HAVE_GUILD"},
        {"/p/nothing", "{}", "NOT_FOUND"},
    };
    for (const auto& [path, body, code] : cases) {
        const std::string before = WriteJson(State());
        EXPECT_EQ(Refused(path, body), code) << path << " " << body;
        if (*code) EXPECT_EQ(WriteJson(State()), before) << path << " " << body;
    }
    // Neighbours read the name in their own lines.
    Call<Backend::UpdatePlayerInfoResult>("/p/info", R"({"name":"\u202eWren, who has a very long name"})");
    EXPECT_EQ(State().Username, "Wren, who has a");
    EXPECT_EQ(Refused("/p/info", std::string(5 << 20, ' ')), "UNKOWN_CLIENT_ERROR") << "far too much";
    token = "stolen";
    EXPECT_EQ(Refused("/p/login"), "SESSION_EXPIRED");
}

TEST_F(GameTest, WhoIsCalledIsPaidForOnce) {
    LogIn("rich");
    const auto call = [&](const char* id) {
        const std::string wish = std::string(R"({"packId":"1","isBigPack":true,"requestId":")") + id + "\"}";
        return Call<RollGashaponResult>("/p/store/roll", wish).Data;
    };
    const int gems = State().Gem;
    const RollGashaponResult lost = call("a");
    EXPECT_EQ(State().Gem, gems - 300);
    const RollGashaponResult again = call("a");
    EXPECT_EQ(WriteJson(again.Outcomes), WriteJson(lost.Outcomes));
    EXPECT_EQ(again.Gem, gems - 300);
    EXPECT_EQ(call("b").Gem, gems - 600);

    // At another price than the player was shown, or with tables of which nobody knows.
    const auto withTables = [&](const char* revision, const char* id) {
        const std::string wish = std::string(R"({"packId":"1","requestId":")") + id + "\"}";
        return ErrorOf(Calling<Tavrin::Tessel::None>("/p/store/roll", wish)->AddHeader("Game-Data-Revision", revision));
    };
    EXPECT_EQ(withTables("7", "c"), "PRICE_CHANGED");
    EXPECT_EQ(State().Gem, gems - 600);
    EXPECT_EQ(withTables("7", "b"), "") << "it was paid before the price changed";
    EXPECT_EQ(withTables("1", "c"), "");
    EXPECT_EQ(State().Gem, gems - 630);

    // A pack that has only its time.
    std::string refusal;
    for (int day = 0; day < 14 && refusal.empty(); ++day) {
        refusal = Refused("/p/store/roll", R"({"packId":"2"})");
        Pass(1);
    }
    EXPECT_EQ(refusal, "GASHAPON_PACK_LOCKED");
}

TEST_F(GameTest, BannersLeadToWhatIsOpen) {
    const auto banners = [&] {
        const auto request =
            Tavrin::Net::Request<APIResponse<BannerDataList>>::Make(http, At("/p/banners"), Engine::HttpMethod::Get);
        return Result(request->AddHeader("Access-Token", token)).Data.BannerList;
    };
    LogIn("new");
    EXPECT_EQ(std::ranges::count(banners(), BannerAction::Chapter, &BannerData::action), 0) << "he can't go there yet";
    LogIn("rich");
    int shown = 0;
    for (int day = 0; day < 14; ++day, Pass(1)) {
        const auto list = banners();
        const auto packs = Call<GetGashaponPacksResult>("/p/store/gashapons").Data.GashaponPacks;
        const bool isShown = std::ranges::count(list, BannerAction::Gashapon, &BannerData::action) > 0;
        EXPECT_EQ(isShown, std::ranges::find(packs, "2", &GashaponPackInfo::Id) != packs.end()) << day;
        EXPECT_GE(list.size(), 5u) << "the others always are there";
        shown += isShown;
    }
    EXPECT_EQ(shown, 9);
}

// Three feathers are all that this player has.
TEST_F(GameTest, ARewardCountsWhatWasCollectedAndUsedSince) {
    LogIn("rich");
    Call<SellItemResult>("/p/item/sell", R"({"items":{"115":2}})");
    const auto first = [&] {
        const auto list = Call<GetPointEventStatusResult>("/p/point_events", R"({"rewardGroupId":"1"})").Data;
        return *std::ranges::find(list.RewardStatusList, "1_1", &RewardStatus::Id);
    };
    EXPECT_EQ(first().Current, 3);
    const int coins = State().Coin;
    Call<GetPointEventRewardResult>("/p/point_event/reward", R"({"pointEventId":"1_1"})");
    EXPECT_EQ(State().Coin, coins + 300);
    EXPECT_TRUE(first().Rewarded);
    EXPECT_EQ(Refused("/p/point_event/reward", R"({"pointEventId":"1_2"})"), "INVALID_ARGUMENT");
}

TEST_F(GameTest, APackOutOfWhichNobodyCanComeIsNotOffered) {
    const std::string content = folder + "/content";
    std::filesystem::create_directories(content);
    std::filesystem::copy("content/server", content + "/server", std::filesystem::copy_options::recursive);
    Engine::Files::Write(content + "/server/summons.json", R"([
        {"id": "1", "odds": [{"rank": 2, "weight": 0}, {"rank": 3, "weight": -5},
                             {"rank": 3, "weight": 5, "heroes": ["x"]}]},
        {"id": "2", "odds": [{"rank": 2, "weight": 1}]}])");
    server.reset();
    server = std::make_unique<StandIn::Server>(StandIn::Server::Settings{
        .content = content, .packed = folder + "/packed", .state = folder + "/state", .port = 0, .clock = &date});
    LogIn("rich");
    const int gems = State().Gem;
    const auto packs = Call<GetGashaponPacksResult>("/p/store/gashapons").Data.GashaponPacks;
    ASSERT_EQ(packs.size(), 1u);
    EXPECT_EQ(packs[0].Id, "2");
    EXPECT_EQ(Refused("/p/store/roll", R"({"packId":"1"})"), "INVALID_ARGUMENT");
    EXPECT_EQ(State().Gem, gems);
}

// The answer to a claim may be lost at the end of a day, and asked for again on the next.
TEST_F(GameTest, ADailyRewardIsPaidOnceOverMidnight) {
    LogIn("busy");
    const char* const claim = R"({"category":"limit","missionId":"limit_supper"})";
    const auto paid = [&] { return Call<GetMissionRewardResult>("/p/mission/reward", claim).Data.DeltaItems; };
    const auto mission = [&] { return Call<GetMissionResult>("/p/missions").Data.Missions.At("limit").at(0); };
    EXPECT_TRUE(paid().empty()) << "nothing was done";
    for (int i = 0; i < 3; ++i) Win("1001");
    const int gems = State().Gem;
    const int reward = paid().At("1003").ItemCount;
    EXPECT_EQ(State().Gem, gems + reward);
    EXPECT_TRUE(mission().Complete);
    Pass(1);
    EXPECT_EQ(paid().At("1003").ItemCount, reward);
    EXPECT_EQ(State().Gem, gems + reward);
    EXPECT_FALSE(mission().Complete) << "today's is still to be done";

    for (int i = 0; i < 3; ++i) Win("1001");
    Pass(3);
    EXPECT_EQ(mission().Current, 3) << "what was reached waits until it is taken";
    EXPECT_GT(mission().ExpiredTime, date.now);
    const auto next = Call<GetMissionRewardResult>("/p/mission/reward", claim).Data.Missions.At("limit").at(0);
    EXPECT_FALSE(next.Complete) << "today's is there at once";
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(paid().At("1003").ItemCount, reward);
        EXPECT_EQ(State().Gem, gems + 2 * reward);
    }
    EXPECT_EQ(mission().Current, 0);
}

TEST_F(GameTest, DaysBringNewThings) {
    LogIn("busy");
    const auto mission = [&] { return Call<GetMissionResult>("/p/missions").Data.Missions.At("limit").at(0); };
    const auto expiry = [&] { return Call<GetStoreData>("/p/store", R"({"storeType":"item"})").Data.Store.ExpiredAt; };
    Win("1001");
    EXPECT_EQ(mission().Current, 1);
    const Engine::Ticks end = expiry();
    EXPECT_GT(end, date.now);
    const std::size_t mails = Call<GetMailResult>("/p/mails").Data.NewMails.size();
    Pass(1);
    EXPECT_EQ(mission().Current, 0);
    EXPECT_EQ(Refused("/p/store/buy", R"({"storeType":"item","shelfNo":0})"), "BUY_ITEM_EXPIRED");
    EXPECT_GT(expiry(), end);
    Pass(2);
    EXPECT_GT(Call<GetMailResult>("/p/mails").Data.NewMails.size(), mails);
}

// Both devices have the same shelf in mind, until one asks for new goods.
TEST_F(GameTest, WhoHasSeenOtherGoodsBuysNothing) {
    LogIn("rich");
    const StoreItem seen = Call<GetStoreData>("/p/store", R"({"storeType":"item"})").Data.Store.Items.at(0);
    const auto buy = [](const std::string& item, int price) {
        return R"({"storeType":"item","shelfNo":0,"itemId":")" + item + R"(","price":)" + std::to_string(price) + "}";
    };
    const int coins = State().Coin;
    EXPECT_EQ(Refused("/p/store/buy", buy(seen.ItemId, seen.Price - 1)), "BUY_ITEM_EXPIRED");
    EXPECT_EQ(Refused("/p/store/buy", buy("another", seen.Price)), "BUY_ITEM_EXPIRED");
    EXPECT_EQ(State().Coin, coins);
    EXPECT_EQ(Refused("/p/store/buy", buy(seen.ItemId, seen.Price)), "");
}

TEST_F(GameTest, WhoHasSoldMostCountsNoFurther) {
    LogIn("rich");
    const std::string oid = State().ObjectId;
    StandIn::Database database(folder + "/state/players.db");
    database.Transaction([&] {
        database.Run(
            "UPDATE players SET state = json_set(state, '$.state.items.108.count', 2000000000,"
            " '$.counts.itemsSold', 2000000000) WHERE oid = ?",
            {oid});
    });
    Call<SellItemResult>("/p/item/sell", R"({"items":{"108":2000000000}})");
    const auto missions = Call<GetMissionResult>("/p/missions").Data.Missions.At("collect");
    const auto selling = std::ranges::find(missions, "collect_sell", &Mission::MissionId);
    ASSERT_NE(selling, missions.end());
    EXPECT_EQ(selling->Current, selling->Target);
}

// The event's stall comes for nine of fourteen days.
TEST_F(GameTest, AStoreIsOpenWhileItsEventLasts) {
    LogIn("rich");
    const auto shelf = [&] { return Call<GetStoreData>("/p/store", R"({"storeType":"event"})").Data.Store; };
    const auto isOpen = [&] {
        return !Call<EventDataList>("/p/events", R"({"category":"Store"})").Data.EventList.empty();
    };
    int openDays = 0;
    for (int day = 0; day < 14; ++day, Pass(1)) {
        const StoreEntity now = shelf();
        EXPECT_EQ(now.Items.empty(), !isOpen()) << day;
        EXPECT_GT(now.ExpiredAt, date.now) << day;
        openDays += !now.Items.empty();
        if (now.Items.empty()) {
            EXPECT_EQ(Refused("/p/store/buy", R"({"storeType":"event","shelfNo":0})"), "BUY_ITEM_OUT_OF_RANGE");
            date.now = now.ExpiredAt;
            EXPECT_FALSE(shelf().Items.empty()) << "it should be back";
            break;
        }
        const Engine::Ticks today = date.now;
        date.now = now.ExpiredAt - Engine::kTicksPerSecond;
        EXPECT_TRUE(isOpen()) << "the shelf outlasts the event";
        date.now = today;
    }
    EXPECT_GT(openDays, 0);
}

}  // namespace
