#include "ui/shell/HeroViewData.h"

#include "data/player/HeroEntity.h"

namespace Tavrin::Omber::GUI {

std::optional<HeroViewData> HeroViewData::FromHeroEntity(const HeroTable& heroTable, const HeroEntity& hero,
                                                         std::string skillSetId) {
    const HeroData* const data = hero.IsEmpty() ? nullptr : heroTable.Find(hero.HeroId);
    if (!data || data->Empty) return std::nullopt;
    if (!data->Skills.Contains(skillSetId)) {
        const std::string* const ofRank = data->DefaultSkillForRank.Find(hero.Rank);
        skillSetId = ofRank ? *ofRank : "";
    }
    return HeroViewData{.HeroId = data->Id,
                        .Summoned = true,
                        .Type = data->Type,
                        .Level = hero.Level,
                        .Rank = hero.Rank,
                        .Subrank = hero.Subrank,
                        .HeroNameKey = data->HeroNameTermKey(),
                        .CardKey = data->GetFigureMidNameWithRankAndSkillSet(hero.Rank, skillSetId),
                        .RigKey = data->AssetId(hero.Rank, skillSetId),
                        .OffsetKey = data->GetUIOffsetNameWithRankAndSkillSet(hero.Rank, skillSetId),
                        .ImageKey = data->GetSDImageNameWithRankAndSkillSet(hero.Rank, skillSetId),
                        .TotemMidKey = data->TotemMidName(),
                        .TotemKey = data->TotemName()};
}

HeroViewData HeroViewData::FromHeroRow(const HeroData& hero, int soulCount, int soulsRequiredToSummon) {
    return {.HeroId = hero.Id,
            .Type = hero.Type,
            .Rank = hero.InitRank,
            .HeroNameKey = hero.HeroNameTermKey(),
            .CardKey = hero.GetDefaultFigureMidName(),
            .RigKey = hero.Model,
            .OffsetKey = hero.GetDefaultUIOffsetName(),
            .TotemMidKey = hero.TotemMidName(),
            .TotemKey = hero.TotemName(),
            .SoulStoneCount = soulCount,
            .SoulStoneRequiredToSummon = soulsRequiredToSummon};
}

}  // namespace Tavrin::Omber::GUI
