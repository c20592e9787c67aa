/*
 * Checks how a player's state follows the answers of the server. An answer is read from JSON and
 * handed to Accept, and then the test compares the player's values and the signals he sent. The
 * fixture starts from one login state and lets its listeners write the signals as text into a
 * shared list, so a test sees which of them fired, in what order and with what value. The last
 * test builds analytics records from an answer and a player who hasn't accepted it yet, because
 * their differences come from comparing the two.
 */
#include "data/player/Player.h"

#include <gtest/gtest.h>

#include "data/analytics/EventRecords.h"
#include "data/player/QuestInfo.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;
using namespace Backend;
using testing::ElementsAre;
using testing::IsEmpty;

// A player as the login answer describes him, and all that he tells about himself.
struct PlayerTest : testing::Test {
    // The second party is odd on purpose: it has five places, a hero he doesn't own, an empty id
    // and 17 twice. The test of saved teams depends on that.
    Player player{ReadJson<PlayerState>(R"({
        "oid": "p1", "name": "Wren", "level": 7, "exp": 90, "soul": 50, "gem": 30, "systemGem": 20, "purchasedGem": 10,
        "ring": 4, "coin": 300, "medal": 2,
        "items": {"108": {"id": "108", "count": 3}},
        "heroes": {"17": {"id": "17", "level": 2, "rank": 1}, "18": {"id": "18", "level": 5, "rank": 1}},
        "quests": {"1001": {"id": "1001", "enter": 1, "win": 0}},
        "parties": [[{"heroId": "17", "skillId": "a"}, {"heroId": "18", "skillId": "b"}],
                    [{"heroId": "99"}, {"heroId": "17"}, {"heroId": ""}, {"heroId": "18"}, {"heroId": "17"}]],
        "avatarIds": ["default"], "tutorialFlags": ["first"]})")};
    std::vector<std::string> events;

    PlayerTest() {
        // One listener serves signals of numbers, texts and optional texts. The inner lambda
        // copies the name, since the parameter is gone by the time a signal fires.
        const auto hear = [this](std::string name) {
            return [this, name](const auto& value) {
                if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>) {
                    events.push_back(name + " " + std::to_string(value));
                } else if constexpr (requires { value.has_value(); }) {
                    // An empty optional is written as none, which keeps it apart from an empty
                    // text.
                    events.push_back(name + " " + value.value_or("none"));
                } else {
                    events.push_back(name + " " + value);
                }
            };
        };
        player.OnPlayerNameChanged.Connect(hear("name"));
        player.OnPortraitChanged.Connect(hear("portrait"));
        player.OnExpChanged.Connect(hear("exp"));
        player.OnTimePieceChanged.Connect(hear("soul"));
        player.OnGemChanged.Connect(hear("gem"));
        player.OnRingChanged.Connect(hear("ring"));
        player.OnCoinChanged.Connect(hear("coin"));
        player.OnGuildChanged.Connect(hear("guild"));
        player.OnLevelUp.Connect([this](int before, int now) {
            // The player must have his new level by the time he tells of it.
            EXPECT_EQ(player.Level(), now);
            events.push_back("level " + std::to_string(before) + " to " + std::to_string(now));
        });
    }

    template <class T>
    void Accept(std::string_view json) {
        player.Accept(ReadJson<T>(json));
    }
};

TEST_F(PlayerTest, AWonQuestIsAppliedInOrder) {
    // The flags go with the heroes by position. 17 is his and is updated, 77 is flagged as his but
    // unknown and isn't added, 18 is a guest and leaves his own 18 at level 5, and the null is
    // passed over.
    const auto data = ReadJson<LeaveQuestData>(R"({
        "questId": "1001", "coin": 310, "exp": 120, "ring": 4, "level": 8, "soul": 50, "gem": 31, "systemGem": 21,
        "purchasedGem": 10, "items": {"109": {"id": "109", "count": 1}}, "myHeroFlags": [true, true, false, true],
        "heroes": [{"id": "17", "level": 3}, {"id": "77", "level": 9}, {"id": "18", "level": 60}, null],
        "updatedQuests": [{"id": "1001", "enter": 2, "win": 1}, {"id": "1002"}]})");
    player.Accept(data, {});
    // The order is fixed, with exp before the level. Ring is told although it stays at 4, while
    // the unchanged soul is not.
    EXPECT_THAT(events, ElementsAre("coin 310", "exp 120", "ring 4", "level 7 to 8", "gem 31"));
    EXPECT_EQ(player.MyQuests().At("1001").WinCount, 1);
    EXPECT_TRUE(player.MyQuests().Contains("1002"));
    EXPECT_EQ(player.GetItemCount("109"), 1);
    EXPECT_EQ(player.MyHeroes().At("17")->Level, 3);
    EXPECT_EQ(player.MyHeroes().At("18")->Level, 5) << "a guest of the same name";
    EXPECT_FALSE(player.MyHeroes().Contains("77"));
}

TEST_F(PlayerTest, ALostQuestOnlyCounts) {
    // The failed answer names just the quest, so the player raises its count of entries from 1 to
    // 2 himself. Coins missing from the answer must not be taken for 0.
    player.Accept(ReadJson<LeaveQuestData>(R"({"questId": "1001"})"), {.Result = LeaveQuestResult::QuestFail});
    EXPECT_EQ(player.MyQuests().At("1001").EnterCount, 2);
    EXPECT_THAT(events, IsEmpty());
    EXPECT_EQ(player.Coin(), 300);
    // A quest he has no record of throws.
    EXPECT_THROW(player.Accept(ReadJson<LeaveQuestData>(R"({"questId": "5"})"), {}), Exception);
}

TEST_F(PlayerTest, AnEnteredQuestHasARecord) {
    // Without a quest in the answer a known record stays as it is, and an unknown quest gets a new
    // one. A quest in the answer replaces the record, here with 4 entries.
    Accept<EnterQuestResult>(R"({"questId": "1001"})");
    EXPECT_EQ(player.MyQuests().At("1001").EnterCount, 1);
    Accept<EnterQuestResult>(R"({"questId": "1002"})");
    EXPECT_EQ(player.MyQuests().At("1002").RowId, "1002");
    Accept<EnterQuestResult>(R"({"questId": "1002", "quest": {"id": "1002", "enter": 4}})");
    EXPECT_EQ(player.MyQuests().At("1002").EnterCount, 4);
}

TEST_F(PlayerTest, HeroesThingsAndTeamsFollowTheAnswers) {
    Accept<LevelUpHeroResult>(R"({"soul": 40, "hero": {"id": "17", "level": 4}})");
    // An item sold down to 0 keeps its entry, so Contains and the count give different answers.
    Accept<SellItemResult>(R"({"coin": 360, "items": {"108": {"id": "108", "count": 0}}})");
    Accept<SummonHeroResult>(R"({"item": {"id": "105", "count": 1}, "hero": {"id": "32", "level": 1}})");
    // The one empty party replaces both parties from the login, hence the single team at the end.
    Accept<RollGashaponResult>(R"({"gem": 0, "updatedHeroes": [{"id": "10"}], "parties": [[]]})");
    // The name is told even though it is still Wren.
    Accept<UpdatePlayerInfoResult>(R"({"name": "Wren", "avatarId": "latch"})");
    EXPECT_THAT(events, ElementsAre("soul 40", "coin 360", "gem 0", "name Wren", "portrait latch"));
    EXPECT_EQ(player.MyHeroes().At("17")->Level, 4);
    EXPECT_TRUE(player.OwnedItems().Contains("108"));
    EXPECT_EQ(player.GetItemCount("108"), 0);
    EXPECT_EQ(player.GetItemCount("105"), 1);
    EXPECT_TRUE(player.MyHeroes().Contains("32"));
    EXPECT_TRUE(player.MyHeroes().Contains("10"));
    EXPECT_THAT(player.AvatarIds(), ElementsAre("default")) << "the answer didn't name them";
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    EXPECT_EQ(teams.size(), 1u);
}

TEST_F(PlayerTest, RewardsTellOnlyOfWhatTheyMust) {
    constexpr auto reward = R"({"gem": 30, "ring": 4, "coin": 300, "soul": 50, "level": 7, "exp": 90, "medal": 9,
                                "items": {"1": {"id": "1", "count": 2}}})";
    Accept<GetMissionRewardResult>(reward);
    // All these values are the same as before, yet four are told and soul and level aren't.
    EXPECT_THAT(events, ElementsAre("gem 30", "ring 4", "coin 300", "exp 90"));
    EXPECT_EQ(player.Medal(), 9);
    // This answer leaves the medals at 9 although it names 1, but its level is taken, even
    // downwards.
    Accept<ReadMailResult>(R"({"medal": 1, "level": 6, "items": {}})");
    EXPECT_EQ(player.Medal(), 9);
    EXPECT_EQ(player.Level(), 6);
}

TEST_F(PlayerTest, AnAnswerWithoutItsPartsFailsAfterWhatCameBefore) {
    // Coin is taken before the missing part is noticed, and the exception doesn't undo it. A
    // caller that catches it has a player who is partly updated.
    EXPECT_THROW(Accept<GetMissionRewardResult>(R"({"coin": 5})"), Exception);
    EXPECT_EQ(player.Coin(), 5);
    EXPECT_THROW(Accept<LevelUpHeroResult>(R"({"soul": 5})"), Exception);
    // A null hero throws before an entry is made for him.
    EXPECT_THROW(Accept<BuyItemData>(R"({"heroes": {"1": null}, "items": {}})"), Exception);
    EXPECT_FALSE(player.MyHeroes().Contains("1"));
}

TEST_F(PlayerTest, AGuildIsEnteredAndLeft) {
    // Success without the guild's details tells nothing.
    Accept<JoinGuildResult>(R"({"joinSuccess": true})");
    EXPECT_THAT(events, IsEmpty());
    Accept<JoinGuildResult>(R"({"guildDetail": {"guildId": "g"}})");
    // The same guild again isn't told a second time, so the list below has guild g once. Leaving
    // gives no id at all, while a status with an empty id is told as an empty text.
    Accept<GuildStatusResult>(R"({"guildId": "g"})");
    Accept<QuitGuildResult>(R"({"prestige": 3})");
    Accept<GuildStatusResult>(R"({"guildId": ""})");
    EXPECT_THAT(events, ElementsAre("guild g", "guild none", "guild "));
    EXPECT_EQ(player.Prestige(), 3);
}

TEST_F(PlayerTest, AnswersWhatScreensAskBeforehand) {
    EXPECT_TRUE(player.HasMoney(StoreCurrency::Gem, 30));
    EXPECT_FALSE(player.HasMoney(StoreCurrency::Ring, 5));
    // Soul isn't accepted as money here, so even a price of 0 is refused.
    EXPECT_FALSE(player.HasMoney(StoreCurrency::Soul, 0));
    EXPECT_TRUE(player.HasItems({}));
    // An exact count is enough, and needing 0 of an item he doesn't own is no hindrance.
    EXPECT_TRUE(player.HasItems({{"108", 3}, {"none", 0}}));
    EXPECT_FALSE(player.HasItems({{"108", 4}}));
    QuestInfo quest;
    quest.RequireLevel = 8;
    EXPECT_FALSE(player.IsQuestAccesible(quest));
    // Role 1 opens the quest whatever its required level. The player above has level 7 and is
    // refused at 8.
    EXPECT_TRUE(Player(ReadJson<PlayerState>(R"({"role": 1})")).IsQuestAccesible(quest));
}

TEST_F(PlayerTest, SavedTeamsHaveFourPlaces) {
    // Starts with too many teams to show that loading cuts the buffer to the two that are saved.
    std::vector<Team> teams(5);
    player.LoadTeamToBuffer(teams);
    std::vector<std::vector<std::string>> heroes;
    for (const Team& team : teams) {
        auto& ids = heroes.emplace_back();
        // Empty places hold a hero with an empty id too, so nothing here is null. The unowned 99
        // becomes such a place, the first party is filled up to four, and the fifth place of the
        // second is dropped.
        for (const auto& place : team) ids.push_back(place->Hero->HeroId);
    }
    EXPECT_THAT(heroes, ElementsAre(ElementsAre("17", "18", "", ""), ElementsAre("", "17", "", "18")));
    EXPECT_EQ(teams[0][1]->UsingSkillSetId, "b");
}

// ---- Analytics: what changed, told while the player is still as before ---------------------------------------------

TEST_F(PlayerTest, ReportsTellTheDifference) {
    using namespace Analytics;
    const auto bought = ReadJson<BuyItemData>(R"({
        "gem": 20, "ring": 4, "coin": 300, "soul": 50, "medal": 2,
        "items": {"108": {"id": "108", "count": 3}, "109": {"id": "109", "count": 1}}})");
    const BuyItemEventProperty buy(player, "item", bought, 3);
    // Gems go from 30 to 20, and the other currencies are equal and give 0. Item 108 still counts
    // 3 and so isn't new.
    EXPECT_EQ(buy.CurrencyDelta, CurrencyDelta{.GemDelta = -10});
    EXPECT_THAT(buy.NewItems, ElementsAre(ItemEntity("109", 1)));

    const auto rankUp = ReadJson<RankUpHeroResult>(R"({"coin": 200, "items": [{"id": "108", "count": 1}]})");
    const RankUpHeroEventProperty rank(player, rankUp, "17");
    EXPECT_EQ(rank.CurrencyDelta.CoinDelta, -100);
    // Changes are told as differences: 3 owned less 1 left gives -2, and coins go from 300 to 200.
    EXPECT_THAT(rank.UpdatedItems, ElementsAre(ItemEntity("108", -2)));

    EXPECT_EQ(LevelUpHeroEventProperty(player, {.Soul = 45}, "18").OldHeroLevel, 5);
    // A hero he doesn't own is reported with level 0 instead of failing.
    EXPECT_EQ(LevelUpHeroEventProperty(player, {.Soul = 45}, "none").OldHeroLevel, 0);

    const LeaveQuestEventProperty left(player, "r", {}, {}, {.Result = LeaveQuestResult::QuestError});
    EXPECT_EQ(left.Action, "other");
    EXPECT_EQ(left.OldHeroes.size(), 2u);

    // When one roll names a hero twice, the later entry counts, so rank 3 stands.
    const auto roll =
        ReadJson<RollGashaponResult>(R"({"updatedHeroes": [{"id": "1", "rank": 2}, {"id": "1", "rank": 3}]})");
    EXPECT_EQ(RollGashaponEventProperty(player, roll, "p", false).NewHeroes.At("1")->Rank, 3);
}

}  // namespace
}  // namespace Tavrin::Omber
