// The client's own calls against real servers.

#include "data/analytics/AnalyticsMock.h"
#include "data/analytics/EventRecords.h"
#include "data/backend/EventData.h"
#include "engine/crypto/Crypto.h"
#include "net/WendleClient.h"
#include "net/backend/BackendClient.h"
#include "server/Servers.h"

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;
using testing::HasSubstr;

namespace {

// Plays through the client's own classes instead of raw requests. Here account and the user that
// Enter returns carry the tokens, and the inherited token stays unused.
struct SessionTest : Servers {
    // Handed to Login by reference, so it belongs to the fixture and outlives the users that the
    // tests hold.
    Analytics::AnalyticsMock analytics;

    BackendClient GameClient() {
        // Read from the server's own state folder, so that both sides use the same secret for
        // battle records.
        const auto secret = std::make_shared<Crypto::KeyHolder>(StandIn::Keys(folder + "/state").BattleRecord());
        return BackendClient({http, app.Clock(), At("/"), secret, {}});
    }
    // With a guest's code, or as a prepared player.
    std::shared_ptr<IBackendUser> Enter(const std::string& code) {
        const auto client = AccountClient();
        // Logs in twice: first to the account service, then with that account to the game. The
        // account is kept in the fixture because tests also call it directly. A second Enter
        // replaces it.
        account = client->WithUser(Result(client->GuestLogin(code)));
        return Result(GameClient().Login(account, 1, analytics));
    }

    std::shared_ptr<Nimbra::INimbraUser> account;
};

TEST_F(SessionTest, ADayOfAPlayer) {
    // The code is kept because the end of the test logs in with it again and must meet the same
    // player.
    const std::string code = Result(AccountClient()->GuestRegister()).AuthCode;
    auto user = Enter(code);
    // A view of the state that user holds. Answers change what it shows, so a value from before a
    // call has to be copied first, as coins is here.
    const IPlayer& player = user->Player();
    const int coins = player.Coin();

    const auto quests = Result(user->GetChapterQuests("1")).Data.QuestInfos;
    ASSERT_FALSE(quests.empty());
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    Party party;
    // The party is the player's first team as the server prepared it, so the heroes are sure to be
    // his.
    for (const auto& member : teams.at(0)) party.push_back({member->Hero->HeroId, member->UsingSkillSetId});

    const int souls = player.Soul();
    Result(user->LevelUpHero(party[0].HeroId, 5));
    EXPECT_EQ(player.MyHeroes().At(party[0].HeroId)->Exp, 5);
    // Souls turn into experience one for one: 5 spent, 5 gained.
    EXPECT_EQ(player.Soul(), souls - 5);

    for (int i = 0; i < 3; ++i) {
        const EnterQuestResult quest = Result(user->EnterQuest(quests[0]->Id, party, 0, std::nullopt)).Data;
        EXPECT_NE(quest.LevelJson, "");
        // A quest can be left only with the record id that entering it gave. The first of the
        // three wins alone is marked as first, and all three add to WinCount.
        const auto end = Result(user->LeaveQuest(quest.QuestId, quest.BattleRecordID, LeaveQuestResult::QuestSuccess,
                                                 {0}, QuestStatistic()));
        EXPECT_EQ(end.Data.Reward.IsFirst, i == 0);
    }
    EXPECT_EQ(player.MyQuests().At(quests[0]->Id).WinCount, 3);
    EXPECT_GT(player.Coin(), coins);

    // Any item will do. Its id is copied, since the sale changes the very collection it comes
    // from.
    const std::string item = player.OwnedItems().begin()->first;
    const int count = player.GetItemCount(item);
    Result(user->SellItem({{item, 1}}));
    EXPECT_EQ(player.GetItemCount(item), count - 1);

    const auto store = Result(user->GetStore("item")).Data.Store;
    // Looks for an offer that is sold for coins and that the player can pay for now. The result
    // points into store, which is why that answer is kept in a variable.
    const auto bought = std::ranges::find_if(store.Items, [&](const StoreItem& offer) {
        return offer.Currency == StoreCurrency::Coin && offer.Price <= player.Coin();
    });
    ASSERT_NE(bought, store.Items.end());
    const int owned = player.GetItemCount(bought->ItemId);
    Result(user->BuyItem("item", bought->ShelfNo));
    // One offer can hold several pieces, so the count rises by ItemCount and not by one.
    EXPECT_EQ(player.GetItemCount(bought->ItemId), owned + bought->ItemCount);

    const int gems = player.Gem();
    const auto packs = Result(user->GetGashaponPacks()).Data.GashaponPacks;
    EXPECT_FALSE(Result(user->RollGashapon(packs.at(0).Id, false)).Data.Outcomes.empty());
    EXPECT_LT(player.Gem(), gems);

    // Result returns by value, and binding to a part of the answer keeps all of it alive through
    // the loop, which sends further calls.
    const auto& missions = Result(user->GetMissions()).Data.Missions;
    bool hasReward = false;
    for (const auto& [category, list] : missions) {
        for (const Mission& mission : list) {
            // Passes over missions already rewarded and those not yet fulfilled. What was done
            // above must have fulfilled at least one, or hasReward stays false.
            if (mission.Complete || mission.Current < mission.Target) continue;
            Result(user->GetMissionReward(category, mission.MissionId));
            hasReward = true;
        }
    }
    EXPECT_TRUE(hasReward);
    const std::string mail = Result(user->GetMails()).Data.NewMails.begin()->first;
    EXPECT_TRUE(Result(user->ReadMail({mail})).Data.ReadMails.Contains(mail));

    // Logging out forgets the session. The next one knows all that the last one did.
    const auto again = Enter(code);
    EXPECT_EQ(again->Player().ObjectId(), player.ObjectId());
    const auto purse = [](const IPlayer& of) {
        return std::vector<int>{of.Level(), of.Exp(), of.Coin(), of.Ring(), of.Gem(), of.Soul(), of.Medal()};
    };
    EXPECT_EQ(purse(again->Player()), purse(player));
    // Compared as JSON text, so that a difference in any written field of any entry shows, not
    // just in the counts.
    EXPECT_EQ(Engine::WriteJson(again->Player().OwnedItems()), Engine::WriteJson(player.OwnedItems()));
    EXPECT_EQ(Engine::WriteJson(again->Player().MyHeroes()), Engine::WriteJson(player.MyHeroes()));
    EXPECT_EQ(Engine::WriteJson(again->Player().MyQuests()), Engine::WriteJson(player.MyQuests()));
}

TEST_F(SessionTest, EveryCallIsAnswered) {
    const auto user = Enter("rich");
    EXPECT_EQ(ErrorOf(GameClient().CheckStatus()), "");
    // The code expected of the guild calls that need a membership. The player is in no guild until
    // the last call of the table.
    const std::string noGuild = "DO_NOT_HAVE_GUILD";
    const Party party = {{"17", ""}, {"18", ""}, {"10", ""}, {"32", ""}};
    // Entered before the table is built, because LeaveQuest in it needs this battle record's id.
    const auto entered = Result(user->EnterQuest("1001", party, 0, std::nullopt)).Data;

    // The calls run while the table is being built, from top to bottom, as a braced list
    // guarantees. Later rows rely on this: CreateGuild stands last, since a guild would change the
    // answers expected of the rows above it. The results are compared only afterwards, so one
    // wrong answer doesn't keep the other calls from being made.
    const struct {
        const char* name;
        std::string error, expected;
    } calls[] = {
        {"RegisterDeviceId", ErrorOf(user->RegisterDeviceId("d")), ""},
        {"CreatePlayer", ErrorOf(user->CreatePlayer("Wren", "u")), ""},
        {"UpdatePlayerInfo", ErrorOf(user->UpdatePlayerInfo("", "default")), ""},
        {"GetPlayerProfile", ErrorOf(user->GetPlayerProfile(user->Player().ObjectId())), ""},
        {"RevivePlayer", ErrorOf(user->RevivePlayer(0)), ""},
        {"LeaveQuest",
         ErrorOf(user->LeaveQuest("1001", entered.BattleRecordID, LeaveQuestResult::QuestQuit, {}, QuestStatistic())),
         ""},
        {"GetLevelData", ErrorOf(user->GetLevelData("main_001_001")), ""},
        {"GetChapterQuests", ErrorOf(user->GetChapterQuests("1")), ""},
        {"GetChapters", ErrorOf(user->GetChapters(ChapterCategory::All)), ""},
        {"SetTutorialCompleted", ErrorOf(user->SetTutorialCompleted("f", true)), ""},
        {"TutorialSummon", ErrorOf(user->TutorialSummon()), ""},
        {"LevelUpHero", ErrorOf(user->LevelUpHero("17", 10)), ""},
        {"RankUpHero", ErrorOf(user->RankUpHero("18")), ""},
        {"SummonHero", ErrorOf(user->SummonHero("103")), ""},
        {"SaveParties", ErrorOf(user->SaveParties({{1, {}}})), ""},
        {"GetStore", ErrorOf(user->GetStore("item")), ""},
        {"RefreshStore", ErrorOf(user->RefreshStore("item", 0)), ""},
        {"BuyItem", ErrorOf(user->BuyItem("item", 0)), ""},
        {"GetGashaponPacks", ErrorOf(user->GetGashaponPacks()), ""},
        {"RollGashapon", ErrorOf(user->RollGashapon("1", false)), ""},
        {"GetInventory", ErrorOf(user->GetInventory()), ""},
        {"ExchangeItem", ErrorOf(user->ExchangeItem({{"100", 1}})), ""},
        {"SellItem", ErrorOf(user->SellItem({{"108", 1}})), ""},
        {"GetMails", ErrorOf(user->GetMails()), ""},
        {"ReadMail", ErrorOf(user->ReadMail({})), ""},
        {"GetMissions", ErrorOf(user->GetMissions()), ""},
        {"GetMissionReward", ErrorOf(user->GetMissionReward("hero", "hero_stars")), ""},
        {"GetPointEventStatus", ErrorOf(user->GetPointEventStatus("hours")), ""},
        {"GetPointEventReward", ErrorOf(user->GetPointEventReward("none")), "INVALID_ARGUMENT"},
        {"GetEventList", ErrorOf(user->GetEventList("Chapter")), ""},
        {"GetBannerList", ErrorOf(user->GetBannerList()), ""},
        {"GetIAPList", ErrorOf(user->GetIAPList()), ""},
        {"IAPBuy", ErrorOf(user->IAPBuy("{}", "")), "INVALID_RECEIPT"},

        {"GetGuildStatus", ErrorOf(user->GetGuildStatus("en_US")), ""},
        {"QueryGuild", ErrorOf(user->QueryGuild("en_US")), ""},
        {"GetGuildCount", ErrorOf(user->GetGuildCount()), ""},
        {"GetGuildExchangeRate", ErrorOf(user->GetGuildExchangeRate()), ""},
        {"GetGuildAssistants", ErrorOf(user->GetGuildAssistants()), ""},
        {"CheckStillInGuild", ErrorOf(user->CheckStillInGuild()), noGuild},
        {"JoinGuild", ErrorOf(user->JoinGuild("g", false, std::nullopt, "en_US")), "GUILD_NOT_FOUND"},
        {"ApproveGuildApplication", ErrorOf(user->ApproveGuildApplication("g", "o", true)), noGuild},
        {"UpdateGuild", ErrorOf(user->UpdateGuild("g", "description", "d", std::nullopt)), noGuild},
        {"UpdateGuildMember", ErrorOf(user->UpdateGuildMember("summary", "s", nullptr)), noGuild},
        {"GetGuildInfo", ErrorOf(user->GetGuildInfo("g")), noGuild},
        {"CheckRedDot", ErrorOf(user->CheckRedDot("g")), noGuild},
        {"GetGuildMembers", ErrorOf(user->GetGuildMembers("g")), noGuild},
        {"GetGuildMember", ErrorOf(user->GetGuildMember("g", "o")), noGuild},
        {"DonateGuild", ErrorOf(user->DonateGuild("g", 1, 1)), noGuild},
        {"LevelUpGuild", ErrorOf(user->LevelUpGuild("g")), noGuild},
        {"KickGuildMember", ErrorOf(user->KickGuildMember("g", "o")), noGuild},
        {"QuitGuild", ErrorOf(user->QuitGuild("g", "en_US")), ""},
        {"AssignGuildMember", ErrorOf(user->AssignGuildMember("g", "o", 1)), noGuild},
        {"ListGuildApplicants", ErrorOf(user->ListGuildApplicants("g")), noGuild},
        {"AutoAcceptGuildApplications", ErrorOf(user->AutoAcceptGuildApplications("g", true)), noGuild},
        {"BorrowGuildAssistant", ErrorOf(user->BorrowGuildAssistant("g", "o")), noGuild},
        {"CreateGuild", ErrorOf(user->CreateGuild("n", "en_US")), ""},
    };
    for (const auto& [name, error, expected] : calls) EXPECT_EQ(error, expected) << name;

    // The news and the list of packages aren't part of the game's user, so they are asked for
    // through their own clients.
    const Wendle::WendleClient news(http, app.Clock(), server->Address(), Brenvale::WENDLE_SERVICE_NAME);
    EXPECT_FALSE(Result(news.ListNews("en_US")).empty());
    EXPECT_FALSE(Result(AccountClient()->Packages()).Packages.empty());
}

TEST_F(SessionTest, EveryCallOfAnAccountIsAnswered) {
    const auto client = AccountClient();
    // From the inside out: register a guest, log in with the code he was given, and make a user of
    // that login. The same client does all three.
    const auto user = client->WithUser(Result(client->GuestLogin(Result(client->GuestRegister()).AuthCode)));
    Register("wren@omber.example", "secret");
    // The address has to be registered first. This one code then serves three calls in the table:
    // the transfer, the login and the change of password.
    const std::string code = Result(client->EmailAuth("wren@omber.example", "secret")).AuthCode;
    Nimbra::INimbraPurchaser& purchaser = user->Purchaser();

    // The order matters here too. The guest is moved to the address before anybody logs in with
    // it, and his password is changed last, as "secret" must still be the right one. Acquire comes
    // before the calls that spend thread: it brings 9, from which Consume then takes 1.
    const struct {
        const char* name;
        std::string error;
    } calls[] = {
        {"GuestEmailTransfer", ErrorOf(user->GuestEmailTransfer(code))},
        {"EmailLogin", ErrorOf(client->EmailLogin(code))},
        {"ChangePassword", ErrorOf(user->ChangePassword(code, "secret", "another"))},
        {"GuestFacebookTransfer", ErrorOf(user->GuestFacebookTransfer("f"))},
        {"FacebookLogin", ErrorOf(client->FacebookLogin("f"))},
        {"BindFacebookAccount", ErrorOf(user->BindFacebookAccount("f"))},
        {"GuestTwitterTransfer", ErrorOf(user->GuestTwitterTransfer("t"))},
        {"TwitterLogin", ErrorOf(client->TwitterLogin("t"))},
        {"BindTwitterAccount", ErrorOf(user->BindTwitterAccount("t"))},
        {"Session", ErrorOf(user->Session())},
        {"GetPlayerInfo", ErrorOf(user->GetPlayerInfo())},
        {"ModifySocialId", ErrorOf(user->ModifySocialId("wren", false))},
        {"SearchPlayers", ErrorOf(user->SearchPlayers("#wren"))},
        {"QuerySocialId", ErrorOf(user->QuerySocialId("nobody"))},
        {"Follow", ErrorOf(user->Follow(Result(user->Session()).SocialID))},
        {"Unfollow", ErrorOf(user->Unfollow(Result(user->Session()).SocialID))},
        {"GetFollowers", ErrorOf(user->GetFollowers())},
        {"GetFollowing", ErrorOf(user->GetFollowing())},
        {"Acquire", ErrorOf(purchaser.Acquire("thread", 9))},
        {"Consume", ErrorOf(purchaser.Consume("thread", 1))},
        {"Subscribe", ErrorOf(purchaser.Subscribe("thread", 1))},
        {"Exchange", ErrorOf(purchaser.Exchange("thread", "bell", 1))},
        {"Unlock", ErrorOf(purchaser.Unlock("thread", "gate"))},
        {"BatchUnlock", ErrorOf(purchaser.BatchUnlock("thread", {"door", "lid"}))},
        {"Subscription", ErrorOf(purchaser.Subscription())},
        {"Inventory", ErrorOf(purchaser.Inventory())},
    };
    for (const auto& [name, error] : calls) EXPECT_EQ(error, "") << name;
    // Stands apart from the table because it has to be refused: the receipt and the signature are
    // just words.
    EXPECT_EQ(ErrorOf(purchaser.Purchase("dew_360", "", "receipt", "signature")), "INVALID_RECEIPT");
}

// Whatever goes wrong on the way ends as an error, and the player's state is the server's or the old one.
TEST_F(SessionTest, FaultsEndAsErrors) {
    // Each fault happens once, on a path of its own. "/p/inventory" belongs to the game and
    // "/inventory" to the account service, so the two don't get in each other's way.
    Start({"/p/store/refresh=broken:1", "/p/item/sell=lost:1", "/p/inventory=silent:1", "/p/mails=NOBODY_KNOWS:1",
           "/p/missions=UNDER_MAINTENANCE:1", "/game=CLIENT_UPGRADE_REQUIRED:1", "/inventory=broken:1"});
    const auto user = Enter("rich");
    const int coins = user->Player().Coin();
    EXPECT_EQ(ErrorOf(user->RefreshStore("item", 0)), "PARSE_ERROR");
    EXPECT_EQ(ErrorOf(user->SellItem({{"108", 1}})), "NETWORK_ERROR");
    EXPECT_EQ(ErrorOf(user->GetInventory()), "NETWORK_ERROR");
    EXPECT_EQ(ErrorOf(user->GetMails()), "NOBODY_KNOWS");
    // The sale that was lost had reached the server, but the client changes its state only by an
    // answer. It therefore still shows the old coins after all four failures.
    EXPECT_EQ(user->Player().Coin(), coins);
    // The same kind of fault gave PARSE_ERROR for the game's store. An answer of the account
    // service is checked against its signature first, so it fails there.
    EXPECT_EQ(ErrorOf(account->Purchaser().Inventory()), "VERIFICATION_ERROR");  // it isn't what was signed
    EXPECT_EQ(ErrorOf(account->Purchaser().Inventory()), "");

    const auto missions = user->GetMissions();
    // Called only to finish the request. The code alone isn't enough here, since IsMaintainance
    // wants the error itself.
    ErrorOf(missions);
    EXPECT_TRUE(Net::IsMaintainance(missions->Error()));
    const auto status = GameClient().CheckStatus();
    ErrorOf(status);
    EXPECT_TRUE(Net::IsClientUpgrade(status->Error()));
    EXPECT_EQ(ErrorOf(GameClient().CheckStatus()), "");
}

// The player sees his old counts until an answer comes. Whatever he does then, nothing is given away twice.
TEST_F(SessionTest, ALostSaleIsTheSameWhenItIsAskedForAgain) {
    // Both faults strike after the server has done its work: one loses the answer, the other
    // spoils it. In either case the client can't know that the call succeeded.
    Start({"/p/item/sell=lost:1", "/p/item/exchange=broken:1"});
    const auto user = Enter("rich");
    const IPlayer& player = user->Player();
    const int coins = player.Coin(), rings = player.Ring();
    const int threads = player.GetItemCount("108"), keepsakes = player.GetItemCount("100");
    // Four threads are sold in the end, and one should be left over.
    ASSERT_GE(threads, 5);
    EXPECT_EQ(ErrorOf(user->SellItem({{"108", 2}})), "NETWORK_ERROR");
    EXPECT_EQ(player.GetItemCount("108"), threads);
    // The same sale again. The server has already carried it out once, so the count ends at
    // threads - 2 and not at threads - 4.
    Result(user->SellItem({{"108", 2}}));
    // The price of a single thread, from what two brought. Had the sale been paid for twice, this
    // would come out doubled and the sum of 4 * price below wouldn't fit.
    const int price = (player.Coin() - coins) / 2;
    EXPECT_GT(price, 0);
    EXPECT_EQ(player.GetItemCount("108"), threads - 2);
    // Word for word the same request as before, but the last one was answered. It therefore counts
    // as a new sale and takes two more.
    Result(user->SellItem({{"108", 2}}));
    EXPECT_EQ(player.GetItemCount("108"), threads - 4) << "this one is new";
    EXPECT_EQ(player.Coin(), coins + 4 * price);

    EXPECT_EQ(ErrorOf(user->ExchangeItem({{"100", 1}})), "PARSE_ERROR");
    // The repeated exchange takes one keepsake and gives 10 rings in total. Counted twice, it
    // would be 2 and 20.
    Result(user->ExchangeItem({{"100", 1}}));
    EXPECT_EQ(player.GetItemCount("100"), keepsakes - 1);
    EXPECT_EQ(player.Ring(), rings + 10);
}

TEST_F(SessionTest, ALostRiseIsTheSameWhenItIsAskedForAgain) {
    Start({"/p/hero/levelup=lost:1", "/p/hero/rankup=lost:1"});
    const auto user = Enter("rich");
    const IPlayer& player = user->Player();
    // Taken before anything is asked for, so the sums at the end cover the whole test and would
    // show a cost that was charged twice.
    const int coins = player.Coin(), souls = player.Soul(), feathers = player.GetItemCount("115");
    EXPECT_EQ(ErrorOf(user->LevelUpHero("18", 500)), "NETWORK_ERROR");
    EXPECT_EQ(player.Soul(), souls);
    // Asked for again with the same 500, it costs 500 once. The 50 after it is a new request,
    // which makes 550.
    Result(user->LevelUpHero("18", 500));
    EXPECT_EQ(player.Soul(), souls - 500);
    Result(user->LevelUpHero("18", 50));
    EXPECT_EQ(player.Soul(), souls - 550) << "this one is new";

    EXPECT_EQ(ErrorOf(user->RankUpHero("18")), "NETWORK_ERROR");
    // One rank for two requests: 2700 coins and 3 feathers are gone once, and the hero stands at
    // rank 4 rather than one higher.
    Result(user->RankUpHero("18"));
    const HeroEntity& latch = *player.MyHeroes().At("18");
    EXPECT_EQ(latch.Rank, 4);
    EXPECT_THAT(latch.SkillIds, testing::UnorderedElementsAre("h0002_4", "h0002_6"));
    EXPECT_EQ(player.Coin(), coins - 2700);
    EXPECT_EQ(player.GetItemCount("115"), feathers - 3);
    // Loaded only now, because the buffer holds the teams as they were when it was filled. The
    // hero is the second member of the first team.
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    EXPECT_EQ(teams.at(0).at(1)->UsingSkillSetId, "h0002_4") << "the set of his old rank is gone";
}

TEST_F(SessionTest, TheClockIsTheServers) {
    // Sets the client's own clock 90 seconds behind the server's, so a client that trusted it
    // would be wrong by far more than rounding.
    app.SetUtc(date.now - 90 * Engine::kTicksPerSecond);
    // The expected time is cut down to a full second, so that is how exactly the client knows the
    // server's time. The date stands still during the test, which allows an exact comparison.
    EXPECT_EQ(Enter("rich")->ServerUtcNow(), date.now - date.now % Engine::kTicksPerSecond);
}

TEST_F(SessionTest, LogsNeverHoldAToken) {
    const auto user = Enter("rich");
    // Copied while the account is at hand, to be searched for in each line at the end.
    const std::string token = account->AccessToken();
    ErrorOf(account->Session());
    // From here on nobody answers. The calls below fail, so what is logged about failures is
    // searched as well as what is logged about a call that went well.
    server.reset();
    ErrorOf(account->Session());
    ErrorOf(account->Purchaser().Inventory());
    // The argument contains the word "secret", which the loop below looks for besides the token.
    ErrorOf(account->BindTwitterAccount("other secret"));
    ErrorOf(user->GetInventory());
    int lines = 0;
    for (const auto level :
         {Engine::LogLevel::Debug, Engine::LogLevel::Information, Engine::LogLevel::Warning, Engine::LogLevel::Error}) {
        for (const std::string& line : app.Logged(level)) {
            EXPECT_THAT(line, Not(HasSubstr(token)));
            EXPECT_THAT(line, Not(HasSubstr("secret")));
            ++lines;
        }
    }
    // Without this the test would also pass if nothing had been logged and the loop had found no
    // line to check.
    EXPECT_GE(lines, 8);
}

}  // namespace
