#pragma once

// The enumerations of the design tables. Authors write them by name or number.

#include <cstdint>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

enum class ItemCategory : std::int32_t {
    None = 0,
    Mineral = 1,  // enough of them call a hero
    Soul = 2,
    Coin = 3,
    PlayerExp = 4,
    HeroSkill = 5,
    WildcardMineral = 6,
    Avatar = 7,
    Gem = 8,
    Treasure = 9,
};
const Engine::EnumTable& NamesOf(ItemCategory);

enum class QuestDropRule : std::int32_t { FirstThenRepeat = 0, DailyOnce = 1 };
const Engine::EnumTable& NamesOf(QuestDropRule);

enum class ChapterCategory : std::int32_t {
    Main = 0,
    Region = 1,
    Tutorial = 2,
    Challenge = 3,
    Event = 4,
    Test = 5,
    All = -1,
};
const Engine::EnumTable& NamesOf(ChapterCategory);

// How a quest decides who stands in a place of the team.
enum class TeamLimitRuleType : std::int32_t {
    None = 0,
    Any = 1,
    Hero = 2,
    Guest = 3,
    HeroLevel = 4,
    HeroRank = 5,
    HeroRankLevel = 6,
};
const Engine::EnumTable& NamesOf(TeamLimitRuleType);

}  // namespace Tavrin::Omber
