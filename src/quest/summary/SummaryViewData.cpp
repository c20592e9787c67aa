#include "quest/summary/SummaryViewData.h"

#include "data/player/HeroEntity.h"
#include "engine/core/Log.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::QuestSummary {

PlayerSummaryViewData PlayerSummaryViewData::FromPlayer(std::string portraitKey, const ExpTable& expTable,
                                                        int oldPlayerLevel, int oldPlayerExp, int newPlayerLevel,
                                                        int newPlayerExp) {
    const GUI::ExpOfLevel expOf = [&expTable](int level) {
        const int* const exp = expTable.Find(level);
        return exp ? std::optional(*exp) : std::nullopt;
    };
    return {.PortraitKey = std::move(portraitKey),
            .OldLevelProgress = GUI::LevelProgress(oldPlayerLevel, oldPlayerExp, expOf),
            .NewLevelProgress = GUI::LevelProgress(newPlayerLevel, newPlayerExp, expOf),
            .TotalExp = newPlayerExp - oldPlayerExp};
}

std::optional<HeroSummaryViewData> HeroSummaryViewData::FromHeroEntity(const HeroTable& heroTable,
                                                                       const HeroEntity& old, const HeroEntity& neo,
                                                                       const std::string& skillSetId, bool isMyHero) {
    if (old.IsEmpty() || neo.IsEmpty()) return std::nullopt;
    const HeroData* const hero = heroTable.Find(old.HeroId);
    if (!hero) {
        Engine::Log::Error("there is no hero \"" + old.HeroId + "\"");
        return std::nullopt;
    }
    const GUI::ExpOfLevel expOf = [hero](int level) {
        const auto* const data = hero->Levels.Find(level);
        return data ? std::optional(data->Exp) : std::nullopt;
    };
    const std::string skillSet = hero->Skills.Contains(skillSetId) ? skillSetId : "";
    return HeroSummaryViewData{.OldLevelProgress = GUI::LevelProgress(old.Level, old.Exp, expOf),
                               .NewLevelProgress = GUI::LevelProgress(neo.Level, neo.Exp, expOf),
                               .SpriteKey = hero->GetFigureSpriteNameWithRankAndSkillSet(old.Rank, skillSet),
                               .OffsetKey = hero->GetUIOffsetNameWithRankAndSkillSet(old.Rank, skillSet),
                               .ExpChange = neo.Exp - old.Exp,
                               .IsMyHero = isMyHero};
}

}  // namespace Tavrin::Omber::QuestSummary
