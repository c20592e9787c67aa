#include "metagame/heroes/HeroSelectInfo.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "data/player/IPlayer.h"

namespace Tavrin::Omber::GUI {

Team BestFirst(const HeroTable& heroTable, const HeroPack& heroes) {
    Team all;
    for (const auto& [id, hero] : heroes) {
        const HeroData* const design = heroTable.Find(id);
        if (design && design->Enable) all.push_back(HeroForInspect::CreateMyHeroWithDefaultSkillSet(heroTable, hero));
    }
    std::ranges::stable_sort(all, {}, [&](const std::shared_ptr<HeroForInspect>& hero) {
        const HeroEntity& entity = *hero->Hero;
        return std::tuple(-entity.Level, -entity.Rank, heroTable.At(entity.HeroId).GetHeroAtk(entity));
    });
    return all;
}

void HeroSelectorLogic::Reset(Team heroes) {
    _heroes = std::move(heroes);
    _inspectingIndex = 0;
}

void HeroSelectorLogic::SetIndex(int index) {
    _inspectingIndex = std::clamp(index, 0, std::max(static_cast<int>(_heroes.size()) - 1, 0));
}

void HeroSelectorLogic::SetCurrentHero(const HeroEntity& hero) {
    const auto found = std::ranges::find(_heroes, &hero, [](const auto& inspected) { return inspected->Hero.get(); });
    _inspectingIndex = found == _heroes.end() ? 0 : static_cast<int>(found - _heroes.begin());
}

std::shared_ptr<HeroForInspect> HeroSelectorLogic::CurrentHero() const {
    return _heroes.empty() ? nullptr : _heroes[static_cast<std::size_t>(_inspectingIndex)];
}

void HeroSelectInfo::Reset() {
    InspectingSubPanel = HeroInformationSubPanel::character;
    HeroSelector.Reset();
    EditedTeams.clear();
}

void HeroSelectInfo::SetHeroListFromHeroIds(const std::vector<std::string>& heroIds, const IPlayer& player) {
    Team heroes;
    for (const std::string& id : heroIds) {
        if (!_heroTable.Contains(id)) continue;
        const auto* const owned = player.MyHeroes().Find(id);
        heroes.push_back(owned ? HeroForInspect::CreateMyHeroWithDefaultSkillSet(_heroTable, *owned)
                               : HeroForInspect::CreateForPreview(_heroTable, id));
    }
    HeroSelector.Reset(std::move(heroes));
}

void HeroSelectInfo::SetHeroListFromTeam(const Team& team, const HeroEntity& selectedHero) {
    Team heroes;
    for (const std::size_t place : {2u, 1u, 0u, 3u, 4u}) {
        if (place >= team.size()) continue;
        const HeroData* const design = _heroTable.Find(team[place]->Hero->HeroId);
        if (design && design->Enable) heroes.push_back(team[place]);
    }
    HeroSelector.Reset(std::move(heroes));
    HeroSelector.SetCurrentHero(selectedHero);
}

}  // namespace Tavrin::Omber::GUI
