#pragma once

#include <memory>
#include <string>
#include <vector>

#include "metagame/heroes/SkillSetSelectorLogic.h"

namespace Tavrin::Omber {
class IPlayer;
}

namespace Tavrin::Omber::GUI {

// The player's heroes as he chooses among them: the best first, and of two alike the one who strikes less hard.
Team BestFirst(const HeroTable& heroTable, const HeroPack& heroes);

// What the page of a hero shows beside her: the first three take turns, and the last two within the first.
enum class HeroInformationSubPanel { character = 0, introduction = 1, skill = 2, exp = 3, rank = 4 };

// The inspected heroes, and who of them is looked at.
class HeroSelectorLogic {
public:
    // Others to look at, from the first one on.
    void Reset(Team heroes = {});
    void Next() { SetIndex(_inspectingIndex + 1); }
    void Previous() { SetIndex(_inspectingIndex - 1); }
    // A number that isn't there means the nearest.
    void SetIndex(int index);
    // By her record, since two players may lend the same hero; the first one when she isn't listed.
    void SetCurrentHero(const HeroEntity& hero);

    // Shared with whoever listed her: what is chosen for her here is chosen there. None in an empty list.
    std::shared_ptr<HeroForInspect> CurrentHero() const;
    bool HasPreviousHero() const { return _inspectingIndex > 0; }
    bool HasNextHero() const { return _inspectingIndex + 1 < static_cast<int>(_heroes.size()); }

private:
    Team _heroes;
    int _inspectingIndex = 0;
};

// What one page chooses for the page of a hero: whom the player looks through there, and where it opens.
class HeroSelectInfo {
public:
    // Both outlive it.
    HeroSelectInfo(const HeroTable& heroTable, const SkillSetSelectorLogic::SkillSetTable& skillSetTable)
        : SkillSetSelector(heroTable, skillSetTable), _heroTable(heroTable) {}

    // Nobody, for nobody's team, and the page opens on her character.
    void Reset();
    // The player's heroes, and others as they would begin. An id that the tables don't know is left out.
    void SetHeroListFromHeroIds(const std::vector<std::string>& heroIds, const IPlayer& player);
    // As they stand there from left to right, without empty places.
    void SetHeroListFromTeam(const Team& team, const HeroEntity& selectedHero);

    HeroInformationSubPanel InspectingSubPanel = HeroInformationSubPanel::character;
    SkillSetSelectorLogic SkillSetSelector;
    HeroSelectorLogic HeroSelector;
    // Of the team editor that has opened the page, until it goes on with them: not saved yet, and shared with the list.
    std::vector<Team> EditedTeams;

private:
    const HeroTable& _heroTable;
};

}  // namespace Tavrin::Omber::GUI
