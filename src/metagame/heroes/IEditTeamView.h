#pragma once

#include <optional>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/math/Vector.h"
#include "ui/shell/HeroViewData.h"

namespace Tavrin::Omber::GUI {

// A team of five places, 0 to 4, above the heroes who could stand there.
class IEditTeamView {
public:
    virtual ~IEditTeamView() = default;

    // In the world: where the skills of the hero in this place are told.
    virtual Engine::Vector3 GetBattlerAnchor(int position) const = 0;

    virtual void DisplayCandidates(std::vector<std::optional<HeroViewData>> heroes) = 0;
    virtual void DisplayCandidatesLock() = 0;
    // These are taken, and no others.
    virtual void MarkCandidatesUsing(const std::vector<int>& indices) = 0;
    virtual void MakeCardVisible(int index) = 0;
    virtual void ChangeCandidatesAt(int index, const HeroViewData& hero, bool isUsing) = 0;

    // None: the place is empty.
    virtual void DisplayTeamMemberAsset(int position, const std::optional<HeroViewData>& hero) = 0;
    // Anything but Any locks the place.
    virtual void DisplayLimit(int position, TeamLimitRuleType type) = 0;
    virtual void ChangeSelectedTeamIndex(int index) = 0;
    virtual void ChangeSelectedTeamMember(int position) = 0;
    virtual void HideAllPositionSelectionIndicator() = 0;

    // Gives back what it has loaded, and shows nobody.
    virtual void Release() = 0;

    Engine::Signal<int> OnSelectCandidate, OnSelectPosition, OnSelectTeam;
};

}  // namespace Tavrin::Omber::GUI
