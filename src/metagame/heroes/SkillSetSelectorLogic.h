#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/design/GameData.h"
#include "data/player/HeroForInspect.h"

namespace Tavrin::Omber::GUI {

enum class SkillSetStatus { Normal = 0, NotOwned = 1, Locked = 2, EmptyList = 3 };

// Walks through the skill sets of one hero, and has him use the one where it stands.
class SkillSetSelectorLogic {
public:
    using SkillSetTable = GameData::Table<HeroSkillData>;

    SkillSetSelectorLogic(const HeroTable& heroTable, const SkillSetTable& skillSetTable)
        : _heroTable(heroTable), _skillSetTable(skillSetTable) {}

    // Those that he owns, or all that he could have, beginning with his own.
    void ResetInspectingHero(std::shared_ptr<HeroForInspect> target, bool showAllSkillSets);
    // Somebody else's hero stays as he is.
    void Next() { Step(1); }
    void Previous() { Step(-1); }
    // The skill set that comes with a rank.
    void SetToDefault(int rank);

    const std::string& Current() const { return _target->UsingSkillSetId; }
    // Of the figure that goes with the skill set.
    std::string AssetId() const;
    int RepresentingRank() const;
    SkillSetStatus Status() const;
    // It went with an earlier rank, and the hero has another one in its place.
    bool IsOutgrown() const;
    bool HasNext() const { return _target->IsPlayerHero() && _index + 1 < Count(); }
    bool HasPrevious() const { return _target->IsPlayerHero() && _index > 0; }

private:
    int Count() const { return static_cast<int>(_skillSets.size()); }
    int OrderOf(const std::string& skillSetId) const;
    bool Owns(const std::string& skillSetId) const;
    int IndexOf(const std::string& skillSetId) const;  // -1: isn't listed
    void Step(int direction);

    const HeroTable& _heroTable;
    const SkillSetTable& _skillSetTable;
    std::shared_ptr<HeroForInspect> _target = HeroForInspect::MyEmptyHero();
    std::vector<std::string> _skillSets;
    int _index = 0;
};

}  // namespace Tavrin::Omber::GUI
