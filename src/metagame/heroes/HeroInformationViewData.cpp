#include "metagame/heroes/HeroInformationViewData.h"

#include <algorithm>

#include "data/player/IPlayer.h"
#include "metagame/heroes/SkillSetSelectorLogic.h"

namespace Tavrin::Omber::GUI {

HeroInformationViewData HeroInformationViewData::Create(const IPlayer& player, const HeroForInspect& hero,
                                                        const SkillSetSelectorLogic& skillSets,
                                                        const HeroTable& heroTable) {
    const HeroEntity& entity = *hero.Hero;
    const HeroData& design = heroTable.At(entity.HeroId);
    const bool isNormal = skillSets.Status() == SkillSetStatus::Normal;
    HeroInformationViewData data;
    data.HeroId = entity.HeroId;
    data.NameTermKey = design.Model;
    data.HeroType = design.Type;
    data.ReadOnlyMode = !hero.IsPlayerHero() || !isNormal;
    data.Level = entity.Level;
    data.Rank = entity.Rank;
    data.Subrank = entity.Subrank;
    data.Exp = entity.Exp;
    data.PlayerSoul = player.Soul();
    data.AssetId = skillSets.AssetId();
    data.FigureGreyScale = hero.IsPlayerHero() && !(isNormal && player.MyHeroes().Contains(entity.HeroId));
    data.CountFor(design);
    return data;
}

void HeroInformationViewData::CountFor(const HeroData& heroData) {
    const auto expAt = [&](int level) {
        const auto* const row = heroData.Levels.Find(std::min(level, HeroData::MAX_LEVEL));
        return row ? row->Exp : 0;
    };
    ExpForCurrentLv = expAt(Level);
    ExpForNextLv = expAt(std::min(Level, HeroData::MAX_LEVEL) + 1);
    Hp = heroData.GetHeroHp(Level, Rank, Subrank);
    Atk = heroData.GetHeroAtk(Level, Rank, Subrank);
    Revive = heroData.GetHeroRevive(Rank, Subrank);
}

int HeroInformationViewData::PseudoAddExp(int expToAdd) {
    const int gain = std::max(0, std::min({expToAdd, PlayerSoul, GapToLevelUp()}));
    PlayerSoul -= gain;
    Exp += gain;
    return gain;
}

void HeroInformationViewData::PseudoLevelUp(const HeroData& heroData) {
    ++Level;
    CountFor(heroData);
}

}  // namespace Tavrin::Omber::GUI
