#pragma once

#include <array>
#include <memory>
#include <string>

#include "data/design/DesignRecords.h"
#include "data/design/HeroData.h"
#include "data/player/HeroForInspect.h"

namespace Tavrin::Omber {

class IPlayer;

namespace LimitRuleExtentions {

constexpr bool IsLimitHeroOrNone(TeamLimitRuleType rule) { return rule != TeamLimitRuleType::Any; }
constexpr bool ShouldAdjustLevel(TeamLimitRuleType rule) {
    return rule == TeamLimitRuleType::Hero || rule == TeamLimitRuleType::HeroLevel ||
           rule == TeamLimitRuleType::HeroRankLevel;
}
constexpr bool ShouldAdjustRank(TeamLimitRuleType rule) {
    return rule == TeamLimitRuleType::HeroRank || rule == TeamLimitRuleType::HeroRankLevel;
}

}  // namespace LimitRuleExtentions

// A designated hero in a few words.
struct LimitHeroEntity {
    enum class HeroLimitType { NoLimit = 0, LevelAdjustByPlayerHero = 1, GuestHero = 2 };
    static constexpr std::string_view NoLimitHeroId = "-1";
    static constexpr std::string_view LimitToEmptyHeroId = "empty";

    HeroLimitType Type = HeroLimitType::NoLimit;
    std::string HeroId;
    int Level = 0;
    int Rank = 0;
};

// Who may stand in the first places of a team: heroes of these colours.
inline constexpr bool HeroData::* kFighterColours[] = {&HeroData::Gold, &HeroData::Black, &HeroData::White};

// The heroes that a quest wants in the places of the team: gold, black, white, first and second assistant.
struct DesinatedHeroEntityTeam {
    std::array<std::shared_ptr<HeroForInspect>, 5> heros;
    std::array<TeamLimitRuleType, 5> limitTypes{};
};

// Says who stands where when a quest limits the team. Designated heroes are guests, also when the player has them.
namespace HeroLimit {

DesinatedHeroEntityTeam GetDesinatedHeroEntityTeamByTeamLimitData(const TeamLimitData& teamLimitData,
                                                                  const IPlayer& player, const HeroTable& heroTable);
// Throws when the tables have no such hero, level or rank.
std::shared_ptr<HeroForInspect> GetHeroEntityByHeroLimit(const TeamLimitData::HeroLimitRule& heroLimit,
                                                         const IPlayer& player, const HeroTable& heroTable);

}  // namespace HeroLimit
}  // namespace Tavrin::Omber
