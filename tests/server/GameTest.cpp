#include "data/backend/Mail.h"
#include "data/backend/MissionAnswers.h"
#include "data/backend/PlayerAnswers.h"
#include "data/backend/QuestAnswers.h"
#include "data/backend/StoreAnswers.h"
#include "data/player/Player.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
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

// What the client remembers of all answers is what the server tells it at the next login.
TEST_F(GameTest, ADayOfAPlayer) {
    const std::string code = Result(AccountClient()->GuestRegister()).AuthCode;
    LogIn(code);
    Player player(State());
    const auto apply = [&](const auto& answer) { player.Accept(answer.Data); };

    const auto entered = Enter("1001");
    player.Accept(entered);
    EXPECT_EQ(entered.Team.size(), 4u);
    const auto lost = Leave(End(entered, LeaveQuestResult::QuestFail));
    player.Accept(lost.Data, lost.Meta);
    EXPECT_EQ(player.Exp(), 0);

    const auto again = Enter("1001");
    player.Accept(again);
    const auto won = Leave(End(again, LeaveQuestResult::QuestSuccess, {0}));
    player.Accept(won.Data, won.Meta);
    EXPECT_TRUE(won.Data.Reward.IsFirst);
    EXPECT_EQ(won.Meta.NewUnlockQuests, std::vector<std::string>{"1002"});
    EXPECT_GT(player.Exp(), 0);
    EXPECT_GT(won.Data.Heroes->at(0)->Exp, won.Meta.OldHeroes.At("17")->Exp);

    apply(Call<LevelUpHeroResult>("/p/hero/levelup", R"({"heroId":"17","exp":5})"));
    apply(Call<SellItemResult>("/p/item/sell", R"({"items":{"108":1}})"));
    const StoreEntity shelf = Call<GetStoreData>("/p/store", R"({"storeType":"item"})").Data.Store;
    const auto cheapest = std::ranges::min_element(shelf.Items, {}, [](const StoreItem& item) {
        return item.Currency == StoreCurrency::Coin ? item.Price : 1'000'000;
    });
    apply(Call<BuyItemData>("/p/store/buy",
                            R"({"storeType":"item","shelfNo":)" + std::to_string(cheapest->ShelfNo) + "}"));
    apply(Call<RollGashaponResult>("/p/store/roll", R"({"packId":"1","isBigPack":false})"));
    const auto mail = Call<ReadMailResult, ReadMailMeta>("/p/mails/read", R"({"readMsgIds":["ladle_hungry"]})");
    apply(mail);
    EXPECT_EQ(mail.Meta.Coin, 500);
    for (int i = 0; i < 2; ++i) {
        const auto more = Win("1001");
        player.Accept(more.Data, more.Meta);
    }
    apply(Call<GetMissionRewardResult>("/p/mission/reward", R"({"category":"limit","missionId":"limit_supper"})"));
    apply(Call<UpdatePlayerInfoResult>("/p/info", R"({"name":"Ottilie","avatarId":"default"})"));

    Pass(1);
    Start();  // the servers are started again as well
    LogIn(code);
    const PlayerState state = State();
    EXPECT_EQ(player.Name(), state.Username);
    EXPECT_EQ(player.Level(), state.Level);
    EXPECT_EQ(player.Exp(), state.Exp);
    EXPECT_EQ(player.Coin(), state.Coin);
    EXPECT_EQ(player.Ring(), state.Ring);
    EXPECT_EQ(player.Soul(), state.Soul);
    EXPECT_EQ(player.Gem(), state.Gem);
    EXPECT_EQ(WriteJson(player.OwnedItems()), WriteJson(state.OwnedItems));
    EXPECT_EQ(WriteJson(player.MyHeroes()), WriteJson(state.MyHeroes));
    EXPECT_EQ(WriteJson(player.MyQuests()), WriteJson(state.MyQuests));
}

// Clients repeat a call whose answer was lost.
TEST_F(GameTest, WhatIsAskedForTwiceIsBookedOnce) {
    LogIn("rich");
    const auto shelf = Call<GetStoreData>("/p/store", R"({"storeType":"item"})").Data.Store;
    const auto cheap = std::ranges::find(shelf.Items, StoreCurrency::Coin, &StoreItem::Currency);
    const std::string end = End(Enter("1001"), LeaveQuestResult::QuestSuccess, {0, 1});
    const std::pair<const char*, std::string> calls[] = {
        {"/p/quest/leave", end},
        {"/p/mails/read", R"({"readMsgIds":["lull_luggage","hum_margaret"]})"},
        {"/p/mission/reward", R"({"category":"hero","missionId":"hero_stars"})"},
        {"/p/store/buy", R"({"storeType":"item","shelfNo":)" + std::to_string(cheap->ShelfNo) + "}"},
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
        {"/p/quest/leave", R"({"questId":"1002","battleRecordId":"x","h":"x","result":0})", "INVALID_ARGUMENT"},
        {"/p/mails/read", R"({"readMsgIds":["morrow_morning"]})", "INVALID_ARGUMENT"},
        {"/p/parties", R"({"parties":{"0":[{"heroId":"21","skillId":"h0004_3"}]}})", "INVALID_ARGUMENT"},
        {"/p/parties", R"({"parties":{"9":[]}})", "INVALID_ARGUMENT"},
        {"/p/info", R"({"name":"lazybones"})", "INVALID_NAME"},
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
    token = "stolen";
    EXPECT_EQ(Refused("/p/login"), "SESSION_EXPIRED");
}

// Money that was paid is credited once, whoever shows the receipt how often.
TEST_F(GameTest, APurchaseIsCreditedOnce) {
    const auto client = AccountClient();
    const auto user = client->WithUser(Result(client->GuestLogin("busy")));
    token = user->AccessToken();
    const int gems = State().Gem;
    for (int i = 0; i < 2; ++i) {
        const auto bought = Result(user->Purchaser().Purchase("dew_360", "", "receipt 1", "signature"));
        const Json body(Json::Object{{"transaction", WriteJson(bought.Transaction)},
                                     {"transaction_signature", bought.TransactionSignature}});
        EXPECT_EQ(Call<IAPBuyData>("/iap/buy", body.ToText()).Data.Gem, gems + 360);
    }
    EXPECT_EQ(State().PurchaseStats.PackageCount.At("dew_360"), 1);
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

}  // namespace
