#pragma once

#include <string>

#include "battle/model/core/StoneType.h"
#include "data/design/HeroData.h"

namespace Tavrin::Omber {
class IPlayer;
struct HeroForInspect;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

class SkillSetSelectorLogic;

// What the page of a hero shows of her. While souls are lent, it runs ahead of what the server knows.
struct HeroInformationViewData {
    std::string HeroId, NameTermKey;
    BattleModel::StoneType HeroType = BattleModel::StoneType::None;
    bool ReadOnlyMode = false;  // she neither takes souls nor rises
    int Level = 0, Rank = 0, Subrank = 0;
    int Exp = 0;  // in all
    int Hp = 0, Atk = 0, Revive = 0;
    int PlayerSoul = 0;
    int ExpForCurrentLv = 0, ExpForNextLv = 0;  // at which they begin
    std::string AssetId;                        // of the figure that goes with the skill set
    bool FigureGreyScale = false;

    static HeroInformationViewData Create(const IPlayer& player, const HeroForInspect& hero,
                                          const SkillSetSelectorLogic& skillSets, const HeroTable& heroTable);

    int TotalExpForLevelUp() const { return ExpForNextLv - ExpForCurrentLv; }
    int GapToLevelUp() const { return ExpForNextLv - Exp; }

    // Takes as many of the player's souls as there are, and as fit into this level. Answers how many.
    int PseudoAddExp(int expToAdd);
    void PseudoLevelUp(const HeroData& heroData);

private:
    void CountFor(const HeroData& heroData);
};

}  // namespace Tavrin::Omber::GUI
