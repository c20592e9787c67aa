#include "data/design/HeroLimit.h"

#include <algorithm>

#include "data/player/IPlayer.h"

namespace Tavrin::Omber {
namespace {

std::shared_ptr<HeroForInspect> CreateGuestHero(const HeroData& data, int level, int rank) {
    auto hero = std::make_shared<HeroEntity>(data.Id, level, data.Levels.At(level).Exp, rank, 0);
    std::string skillSet;
    if (data.Enable && !data.Empty) {
        skillSet = data.DefaultSkillForRank.At(rank);
        hero->SkillIds.push_back(skillSet);
    }
    return HeroForInspect::CreateByGuestHero(std::move(hero), std::move(skillSet));
}

}  // namespace

DesinatedHeroEntityTeam HeroLimit::GetDesinatedHeroEntityTeamByTeamLimitData(const TeamLimitData& teamLimitData,
                                                                             const IPlayer& player,
                                                                             const HeroTable& heroTable) {
    DesinatedHeroEntityTeam team;
    for (std::size_t i = 0; i < team.heros.size(); ++i) {
        team.heros[i] = GetHeroEntityByHeroLimit(teamLimitData.Rules[i], player, heroTable);
        team.limitTypes[i] = teamLimitData.Rules[i].RuleType;
    }
    return team;
}

std::shared_ptr<HeroForInspect> HeroLimit::GetHeroEntityByHeroLimit(const TeamLimitData::HeroLimitRule& rule,
                                                                    const IPlayer& player, const HeroTable& heroTable) {
    const bool namesHero = rule.RuleType != TeamLimitRuleType::None && rule.RuleType != TeamLimitRuleType::Any;
    if (!namesHero || rule.HeroId == LimitHeroEntity::LimitToEmptyHeroId) return HeroForInspect::GuestEmptyHero();

    const auto* owned = player.MyHeroes().Find(rule.HeroId);
    int level = rule.Lv, rank = rule.Rank;
    if (LimitRuleExtentions::ShouldAdjustLevel(rule.RuleType)) {
        if (owned) level = std::max(level, (*owned)->Level);
        level = std::min(level, player.Level());
    }
    if (owned && LimitRuleExtentions::ShouldAdjustRank(rule.RuleType)) rank = std::max(rank, (*owned)->Rank);
    const HeroData& data = heroTable.At(rule.HeroId);
    return CreateGuestHero(data, std::max(level, 1), std::max(rank, data.InitRank));
}

}  // namespace Tavrin::Omber
