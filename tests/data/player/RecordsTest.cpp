/*
 * Feeds JSON text in the shape of backend answers through ReadJson and checks the records that
 * come out, and for some of them the text or tree that WriteJson and ToJson make of them again.
 * The tests share no state; each one builds its own text. Together they pin down which fields may
 * be absent or null and what then stands in for them, which faults end in an Exception, and which
 * names or numbers lead to which enum value.
 */
#include <gtest/gtest.h>

#include "data/backend/EventData.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/SummonCalls.h"
#include "data/player/PlayerState.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;
using namespace Backend;

TEST(Records, ALoginAnswerIsReadAndWrittenAlike) {
    // The keys stand in the order in which the records write them, without spaces, since the
    // result is compared as one string. Reordering the fields of a record breaks this test.
    const std::string answer = R"({"data":{"oid":"p1","name":"Wren","level":7,"exp":90,"prestige":0,"soul":5,)"
                               R"("gem":12,"systemGem":10,"purchasedGem":2,"ring":1,"coin":300,"medal":0,)"
                               R"("items":{"i1":{"id":"i1","count":3}},)"
                               R"("heroes":{"17":{"id":"17","level":2,"exp":40,"rank":3,"subrank":0,)"
                               R"("skillIds":["s1"],"guest":false}},)"
                               R"("quests":{"617":{"id":"617","enter":5,"win":3,"newUnlock":0,"lastReward":86400}},)"
                               R"("questRecord":{"dailyLimit":{"617":2},"refreshedAt":0},"role":0,"hasCheat":false,)"
                               R"("tutorialFlags":["a"],"parties":[[{"heroId":"17","skillId":"s1"}]],"guildId":null,)"
                               R"("avatarId":"default","avatarIds":["default"],)"
                               R"("purchaseStats":{"premiumExpiry":-1,"packageCount":{"gems":1}}},)"
                               R"("meta":{"t1":10,"t2":11,"firstLogin":true}})";
    using LoginAnswer = APIResponse<PlayerState, LoginMeta>;
    const auto login = ReadJson<LoginAnswer>(answer);
    EXPECT_EQ(WriteJson(login), answer);
    // Derived from the two counters: 5 entered less 3 won.
    EXPECT_EQ(login.Data.MyQuests.At("617").LoseCount(), 2);
    // The text counts whole seconds and the record counts ticks, so 86400 becomes the epoch plus
    // one day.
    EXPECT_EQ(login.Data.MyQuests.At("617").LastReward, kUnixEpoch + 86400 * kTicksPerSecond);
    EXPECT_FALSE(login.Data.GuildId);
    EXPECT_EQ(ReadJson<PlayerState>("{}").Level, 1);
}

TEST(Records, WhatAnAnswerNeedsIsAnErrorWhenMissing) {
    struct Case {
        std::string_view answer;
        std::string_view fault;
    };
    // The second text is a part of the message that must name the fault. A fraction and a quoted
    // number are both refused as times, not rounded or converted.
    const Case cases[] = {
        {R"({"data":{}})", "meta"},
        {R"({"meta":{}})", "data"},
        {R"({"data":{},"meta":{"t1":1.5}})", "whole seconds"},
        {R"({"data":{},"meta":{"t1":"12"}})", "whole seconds"},
    };
    for (const Case& c : cases) {
        try {
            ReadJson<APIResponse<PlayerState, LoginMeta>>(c.answer);
            // Reached when nothing was thrown. It records the failure and lets the loop go on to
            // the next case.
            ADD_FAILURE() << c.answer;
        } catch (const Exception& fault) {
            EXPECT_NE(std::string_view(fault.what()).find(c.fault), std::string_view::npos) << fault.what();
        }
    }
}

TEST(Records, AQuestIsOfTheKindThatItsTextsName) {
    // Both texts are pasted in unescaped, so they must hold no quotes or backslashes. The element
    // is returned by value, not as a reference into the temporary answer.
    const auto quest = [](std::string_view subTitle, std::string_view drops) {
        return ReadJson<GetQuestData>(R"({"questInfos":[{"id":"617","subTitle":")" + std::string(subTitle) +
                                      R"(","displayDropType":")" + std::string(drops) + "\"}]}")
            .QuestInfos.front();
    };
    EXPECT_EQ(quest("Story", "firstItem")->SubTitleEnum, QuestSubTitle::Story);
    // Case matters: "story" isn't "Story" and falls to Battle without an error, whereas an unknown
    // drop type such as "none" throws.
    EXPECT_EQ(quest("story", "fourItem")->SubTitleEnum, QuestSubTitle::Battle);
    EXPECT_EQ(quest("", "fourItem")->DisplayItemType, DisplayItemType::FullItem);
    EXPECT_EQ(quest("", "noItem")->DisplayItemType, DisplayItemType::NoneItem);
    EXPECT_THROW(quest("Story", "none"), Exception);
    EXPECT_THROW(ReadJson<GetQuestData>(R"({"questInfos":[{"id":"617"}]})"), Exception);
}

TEST(Records, AnEnteredQuestKeepsItsLevelAndHasNoMissingHeroes) {
    const auto entered = ReadJson<EnterQuestResult>(
        R"({"questId":"617","levelInfo":{"name":"w01","waves":[1,2]},"team":[{"hero":{"id":"17"},"skillId":"s"},null]})");
    EXPECT_EQ(entered.LevelJson, R"({"name":"w01","waves":[1,2]})");
    EXPECT_EQ(entered.Team[0]->Hero->HeroId, "17");
    // A null in the team becomes an entry with an empty hero, so readers can follow the pointers
    // without a check. The same holds for the assistant, which this answer doesn't mention.
    EXPECT_TRUE(entered.Team[1]->Hero->IsEmpty());
    EXPECT_TRUE(entered.GuildAssistant.Assistant->Hero->IsEmpty());
    EXPECT_FALSE(entered.Quest);
    // Though held as text, the level is written back as a nested object, not as a quoted string.
    EXPECT_EQ(ToJson(entered)["levelInfo"]["name"], Json("w01"));
}

TEST(Records, AnInspectedHeroTellsWhoseItIs) {
    EXPECT_EQ(WriteJson(HeroForInspect::GuestEmptyHero()),
              R"({"hero":{"id":"","level":1,"exp":0,"rank":1,"subrank":0,"skillIds":[],"guest":false},"skillId":"",)"
              R"("OwnerData":{"GuildId":"","OID":"","Name":"","PlayerLevel":1},"IsPlayerHero":false})");
    EXPECT_EQ(ToJson(HeroForInspect::MyEmptyHero())["IsPlayerHero"], Json(true));
    const auto read = ReadJson<HeroForInspect>(R"({"hero":null,"OwnerData":null,"IsPlayerHero":false})");
    // With OwnerData null the hero counts as the player's own, although the flag in the text says
    // false.
    EXPECT_TRUE(read.IsPlayerHero());
    EXPECT_TRUE(read.Hero->IsEmpty());
}

TEST(Records, AnOutcomeIsNamedOrNumbered) {
    EXPECT_EQ(ReadJson<GashaponOutcome>(R"({"effect":1})").Effect, GashaponEffect::NewHero);
    EXPECT_EQ(ReadJson<GashaponOutcome>(R"({"effect":"NewHero"})").Effect, GashaponEffect::NewHero);
}

}  // namespace
}  // namespace Tavrin::Omber
