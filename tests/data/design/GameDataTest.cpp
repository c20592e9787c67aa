#include "data/design/GameData.h"

#include <gtest/gtest.h>

#include "data/design/ChapterListFactory.h"
#include "data/design/HeroLimit.h"
#include "data/player/Player.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/text/Dates.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Two heroes: 17 begins with rank 1, 18 with rank 3. Tests add rows of their own.
GameDataRaw Raw() {
    GameDataRaw raw;
    raw.Heroes = {{.Id = "17", .Model = "h0012", .Enable = true, .InitRank = 1, .White = true, .Gold = true},
                  {.Id = "18", .Model = "h0013", .Enable = true, .InitRank = 3}};
    for (const char* hero : {"17", "18"}) {
        raw.HeroLevels.push_back({hero, 1, 0, 1000, 100});
        for (int level = 2; level <= 60; ++level) raw.HeroLevels.push_back({hero, level, level * 10, 1, 1});
        for (int rank = 1; rank <= 5; ++rank) {
            raw.HeroRanks.push_back({.HeroId = hero, .Rank = rank, .Revive = 4, .AttrModifier = 1});
            raw.HeroSkills.push_back({hero + std::string("_") + std::to_string(rank), hero, rank, 0, "h0012s5_a1"});
        }
    }
    return raw;
}

struct Logged {
    std::vector<std::string> lines;
    Log::Listener listener{[this](LogLevel level, std::string_view text) {
        if (level >= LogLevel::Warning) lines.emplace_back(text);
    }};
};

TEST(GameData, OfNoRowsIsEmpty) {
    const GameData data({}, 9);
    EXPECT_EQ(data.RevisionID, 9u);
    EXPECT_THAT(data.GetUnlockedQuestId("1"), IsEmpty());
    EXPECT_EQ(data.FindExpForLevel(61), -1);
    EXPECT_THROW(data.FindExpForLevel(60), Exception);
    EXPECT_THROW(data.Constants.GemForGashapon(), Exception);
}

TEST(GameData, DerivesWhatFollowsFromTheRows) {
    GameDataRaw raw = Raw();
    raw.HeroRanks[0].Items = {{{"a", 1}, {"-1", 0}, {"", 0}, {"b", 1}, {}}};
    raw.HeroRanks[1].Items = {{{"b", 1}, {"a", 1}}};
    raw.Items = {{.Id = "m1", .Category = ItemCategory::Mineral, .EffectValue = 1012},
                 {.Id = "m2", .Category = ItemCategory::Mineral, .EffectValue = 1012},
                 {.Id = "coin", .Category = ItemCategory::Coin, .EffectValue = 17}};
    raw.Quests = {{.Id = "q3", .RequireQuestId = "q1"},
                  {.Id = "q2", .RequireQuestId = "q1"},
                  {.Id = "q1"},
                  {.Id = "q4", .RequireQuestId = "-1"}};
    raw.HeroSkills.push_back({"again", "17", 3, 0, "h0012s4"});
    raw.HeroSkills.push_back({"nobody's", "99", 3, 0, "h0099s4"});
    raw.HeroRanks.push_back({.HeroId = "98"});
    raw.DisableWords = {{"1", "slug"}, {"2", "slug"}};

    Logged log;
    const GameData data(std::move(raw), 1);
    EXPECT_THAT(data.ItemsForRankUp, ElementsAre("a", "b"));
    EXPECT_EQ(data.HeroIdToItemId.At("1012"), "m1");
    EXPECT_EQ(data.HeroIdToItemId.size(), 1u);
    EXPECT_THAT(data.GetUnlockedQuestId("q1"), ElementsAre("q3", "q2"));
    EXPECT_EQ(data.UnlockQuestTable.size(), 1u);
    EXPECT_EQ(data.Heroes.At("17").DefaultSkillForRank.At(3), "again");
    EXPECT_EQ(data.Heroes.At("17").RawType, 5);
    EXPECT_EQ(data.Heroes.At("17").Type, BattleModel::StoneType::Gold);
    EXPECT_EQ(data.Heroes.At("18").Type, BattleModel::StoneType::White);
    EXPECT_EQ(data.DisableWordTrie.Find("slug")->Id, "1");
    EXPECT_THAT(log.lines,
                ElementsAre("[HeroRank] NO HeroData with heroId = 98", "[HeroSkill] NO HeroData with heroId = 99",
                            "Hero can be summoned by item[m1] and item [m2]!!"));
}

TEST(GameData, IsNotBuiltOfDoubtfulKeys) {
    const auto fails = [](auto&& spoil) {
        GameDataRaw raw = Raw();
        spoil(raw);
        try {
            const GameData data(std::move(raw), 1);
            return false;
        } catch (const Exception&) {
            return true;
        }
    };
    EXPECT_FALSE(fails([](GameDataRaw& raw) { raw.Items.resize(1); })) << "one key may be empty";
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.Heroes.push_back(raw.Heroes[0]); }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.HeroLevels.push_back(raw.HeroLevels[0]); }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.HeroRanks.push_back(raw.HeroRanks[0]); }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.HeroRanks[0].Items = {{{"a", 1}, {"a", 1}}}; }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.LevelUps = {{1, 0}, {1, 5}}; }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.Items.resize(2); }));
    EXPECT_TRUE(fails([](GameDataRaw& raw) { raw.HeroLevels[0].HeroId = ""; }));
}

// ---- Heroes --------------------------------------------------------------------------------------------------------

TEST(HeroData, GrowsByLevelRankAndSubrank) {
    HeroData hero;
    hero.Levels.Add(1, {0, 1000, 100});
    hero.AddRankData(1, 0, {.AttrModifier = 1});
    hero.AddRankData(2, 0, {.AttrModifier = 1.2f});
    hero.AddRankData(3, 0, {.AttrModifier = 1.15f});
    hero.AddRankData(2, 7, {.Revive = 9, .AttrModifier = 50});
    EXPECT_EQ(hero.GetHeroAtk(10, 1, 0), 168);
    EXPECT_EQ(hero.GetHeroAtk(10, 2, 2), 301);
    EXPECT_EQ(hero.GetHeroAtk(1, 3, 0), 115);
    EXPECT_EQ(hero.GetHeroAtk(std::numeric_limits<int>::min(), 1, 0), 0) << "whatever a server says";
    EXPECT_EQ(hero.GetHeroHp(1, 1, 3), 1900);
    EXPECT_EQ(hero.GetHeroArmor(1, 1, 3), 1900);
    EXPECT_EQ(hero.GetHeroRevive(2, 7), 9);
    hero.Levels.At(1).Atk = 7;
    EXPECT_EQ(hero.GetHeroAtk(41, 1, 0), 71) << "the base is a 32-bit number";
    EXPECT_EQ(hero.GetHeroAtk(1'000'000, 1, 0), std::numeric_limits<int>::max());

    Logged log;
    EXPECT_EQ(hero.GetHeroAtk(1, 5, 0), 0);
    EXPECT_EQ(hero.GetHeroRevive(1, 1), 0);
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST(HeroData, NamesItsPictures) {
    const GameData data(Raw(), 1);
    const HeroData& hero = data.Heroes.At("17");
    EXPECT_EQ(hero.AssetId(2), "h0012s2");
    EXPECT_EQ(hero.AssetId(2, "17_3"), "h0012s5_a1");
    EXPECT_EQ(hero.GetFigureSpriteNameWithRank(1), "h0012s3_figure");
    EXPECT_EQ(hero.GetUIOffsetNameWithRankAndSkillSet(4, ""), "h0012s4_UIOffset");
    EXPECT_EQ(hero.GetUIOffsetNameWithRankAndSkillSet(4, "17_3"), "h0012s5_UIOffset");
    EXPECT_THROW(hero.AssetId(2, "none"), Exception);
    HeroData empty;
    empty.Model = "h0000";
    empty.Empty = true;
    EXPECT_EQ(empty.GetFigureSpriteNameWithRank(1), "");
    EXPECT_EQ(empty.GetDefaultFigureSpriteName(), "h0000s3_figure");
}

TEST(HeroData, KnowsWhatTheNextRankTakes) {
    HeroData hero;
    hero.AddRankData(5, 0, {.Coin = 500});
    hero.AddRankData(5, 20, {.Coin = 520});
    hero.Ranks.At(5).At(0).RankUpItems.Add("bell", 2);
    EXPECT_EQ(hero.GetCoinsForNextRank({"", 1, 0, 4, 0}), 500);
    EXPECT_EQ(hero.GetItemsForNextRank({"", 1, 0, 4, 0}).At("bell"), 2);
    EXPECT_EQ(hero.GetCoinsForNextRank({"", 1, 0, 5, 19}), 520);
    EXPECT_EQ(hero.GetCoinsForNextRank({"", 1, 0, 5, 20}), 0);
    EXPECT_TRUE(hero.GetItemsForNextRank({"", 1, 0, 5, 20}).empty());
    EXPECT_THROW(hero.GetCoinsForNextRank({"", 1, 0, 5, 1}), Exception);
}

TEST(GameData, GivesTheBattleValuesOfAnAsset) {
    const GameData data(Raw(), 1);
    const auto hero = data.GenerateBattleHeroData("h0012s3", 10, 0);
    EXPECT_EQ(hero.Atk, 168);
    EXPECT_EQ(hero.Hp, hero.Armor);
    EXPECT_EQ(hero.Type, BattleModel::StoneType::Gold);
    EXPECT_TRUE(hero.IsOverrideData);
    EXPECT_THROW(data.GenerateBattleHeroData("h0012s", 10, 0), Exception);
    EXPECT_THROW(data.GenerateBattleHeroData("h0012s3_a1", 10, 0), Exception);
    EXPECT_THROW(data.GenerateBattleHeroData("h9999s3", 10, 0), Exception);
}

// ---- Limited teams -------------------------------------------------------------------------------------------------

struct HeroLimitTest : testing::Test {
    const GameData data{Raw(), 1};
    std::shared_ptr<HeroForInspect> Designated(int playerLevel, TeamLimitData::HeroLimitRule rule) const {
        const Player player(ReadJson<PlayerState>(R"({"level": )" + std::to_string(playerLevel) +
                                                  R"(, "heroes": {"17": {"id": "17", "level": 40, "rank": 5}}})"));
        return HeroLimit::GetHeroEntityByHeroLimit(rule, player, data.Heroes);
    }
};

TEST_F(HeroLimitTest, FollowsThePlayersOwnHeroes) {
    using enum TeamLimitRuleType;
    struct Case {
        int playerLevel;
        TeamLimitData::HeroLimitRule rule;
        int level, rank;
    };
    const Case cases[] = {
        {25, {HeroLevel, "17", 30, 1, ""}, 25, 1}, {50, {HeroLevel, "17", 30, 1, ""}, 40, 1},
        {50, {HeroLevel, "18", 30, 4, ""}, 30, 4}, {50, {Hero, "17", 30, 2, ""}, 40, 2},
        {50, {HeroRank, "17", 30, 3, ""}, 30, 5},  {50, {HeroRank, "18", 30, 1, ""}, 30, 3},
        {50, {Guest, "17", 20, 4, ""}, 20, 4},     {50, {Guest, "17", 0, 1, ""}, 1, 1},
    };
    for (const Case& c : cases) {
        const auto hero = Designated(c.playerLevel, c.rule);
        EXPECT_EQ(hero->Hero->Level, c.level);
        EXPECT_EQ(hero->Hero->Rank, c.rank);
        EXPECT_EQ(hero->Hero->Exp, c.level > 1 ? c.level * 10 : 0);
        EXPECT_EQ(hero->UsingSkillSetId, c.rule.HeroId + "_" + std::to_string(c.rank));
        EXPECT_THAT(hero->Hero->SkillIds, ElementsAre(hero->UsingSkillSetId));
        EXPECT_FALSE(hero->IsPlayerHero());
    }
    EXPECT_TRUE(Designated(9, {Hero, "empty", 1, 1, ""})->Hero->IsEmpty());
    EXPECT_THROW(Designated(99, {Guest, "17", 61, 1, ""}), Exception);
    EXPECT_THROW(Designated(99, {Guest, "none", 1, 1, ""}), Exception);
}

TEST_F(HeroLimitTest, AnUnlimitedTeamIsEmpty) {
    TeamLimitData limit;
    for (auto& rule : limit.Rules) rule.RuleType = TeamLimitRuleType::Any;
    limit.Rules[4].RuleType = TeamLimitRuleType::Hero;
    limit.Rules[4].HeroId = "empty";
    const auto team = HeroLimit::GetDesinatedHeroEntityTeamByTeamLimitData(limit, Player({}), data.Heroes);
    for (const auto& hero : team.heros) EXPECT_TRUE(hero->Hero->IsEmpty());
    EXPECT_FALSE(LimitRuleExtentions::IsLimitHeroOrNone(team.limitTypes[0]));
    EXPECT_EQ(team.limitTypes[4], TeamLimitRuleType::Hero);
}

TEST_F(HeroLimitTest, HeroesAreShownWithTheSkillSetOfTheirRank) {
    EXPECT_EQ(HeroForInspect::CreateForPreview(data.Heroes, "18")->UsingSkillSetId, "18_3");
    HeroEntity hero("17", 1, 0, 2, 0);
    hero.SkillIds = {"owned"};
    const auto inspected = HeroForInspect::CreateByPlayerHero(std::make_shared<HeroEntity>(hero), "owned");
    inspected->ValidateIsUsingOwnedSkillSetId(data.Heroes.At("17"));
    EXPECT_EQ(inspected->UsingSkillSetId, "owned");
    inspected->UsingSkillSetId = "other";
    inspected->ValidateIsUsingOwnedSkillSetId(data.Heroes.At("17"));
    EXPECT_EQ(inspected->UsingSkillSetId, "17_2");
}

// ---- Chapters ------------------------------------------------------------------------------------------------------

TEST(ChapterListFactory, ListsWhatIsOpenToThePlayer) {
    using enum ChapterCategory;
    ChapterListFactory::ChapterTable table;
    const auto add = [&](std::string id, ChapterCategory category, int order, bool enable, std::string quest,
                         int daily) {
        table.Add(id, {.Id = id,
                       .Category = category,
                       .RequireQuestId = std::move(quest),
                       .Enable = enable,
                       .Order = order,
                       .DailyCount = daily});
    };
    add("3", Main, 3, true, "", 3);
    add("1", Main, 1, true, "won", -1);
    add("2", Main, 2, true, "lost", -1);
    add("4", Main, 2, true, "unknown", -1);
    add("region", Region, 1, false, "", 5);
    add("event", Event, 1, true, "", 5);
    add("closed", Event, 1, true, "", 5);
    add("tutorial", Tutorial, 1, true, "", 5);

    QuestLog quests;
    quests.Add("won", QuestEntity("won"));
    quests.Add("lost", QuestEntity("lost"));
    quests.At("won").WinCount = 1;
    const std::vector<Backend::EventData> events = {{.EffectValue = "event", .EndTime = 7, .DailyCount = 2},
                                                    {.EffectValue = "event", .EndTime = 8, .DailyCount = 1},
                                                    {.EffectValue = "region", .EndTime = 9, .DailyCount = 5}};
    std::string listed;
    for (const auto& [category, chapters] : ChapterListFactory(table).GenerateChapterList(quests, events)) {
        listed += NameOf(category) + ":";
        for (const ChapterInfo& chapter : chapters) {
            const bool stays = chapter.EndTime == kLastDate;
            listed += " " + chapter.Data->Id + (stays ? "" : "@" + std::to_string(chapter.EndTime)) + "/" +
                      std::to_string(chapter.RemainCount());
        }
        listed += "\n";
    }
    EXPECT_EQ(listed, "Main: 1/-1 3/4\nRegion: region@9/0\nChallenge:\nEvent: event@7/3\n");
}

}  // namespace
}  // namespace Tavrin::Omber
