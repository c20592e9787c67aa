#include "metagame/heroes/SkillSetSelectorLogic.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"

namespace Tavrin::Omber::GUI {

void SkillSetSelectorLogic::ResetInspectingHero(std::shared_ptr<HeroForInspect> target, bool showAllSkillSets) {
    _target = std::move(target);
    _skillSets = _target->Hero->SkillIds;
    const HeroData* const design = _heroTable.Find(_target->Hero->HeroId);
    if (showAllSkillSets) {
        _skillSets.clear();
        if (design && design->Enable) {
            for (const auto& [id, character] : design->Skills) _skillSets.push_back(id);
        }
    }
    std::ranges::stable_sort(_skillSets, {},
                             [this](const std::string& id) { return std::pair(!Owns(id), OrderOf(id)); });
    _index = 0;
    if (_skillSets.empty()) return;
    if (_target->UsingSkillSetId.empty()) {
        _target->UsingSkillSetId = _skillSets.front();
    } else {
        _index = IndexOf(_target->UsingSkillSetId);
    }
}

void SkillSetSelectorLogic::Step(int direction) {
    if (!_target->IsPlayerHero() || _skillSets.empty()) return;
    _index = std::clamp(_index + direction, 0, Count() - 1);
    _target->UsingSkillSetId = _skillSets[static_cast<std::size_t>(_index)];
}

void SkillSetSelectorLogic::SetToDefault(int rank) {
    const HeroData* const design = _heroTable.Find(_target->Hero->HeroId);
    const std::string* const skillSet = design ? design->DefaultSkillForRank.Find(rank) : nullptr;
    if (!skillSet) return;
    _target->UsingSkillSetId = *skillSet;
    if (const int index = IndexOf(*skillSet); index >= 0) _index = index;
}

std::string SkillSetSelectorLogic::AssetId() const {
    const HeroData* const design = _heroTable.Find(_target->Hero->HeroId);
    if (!design) return {};
    if (const std::string* const character = design->Skills.Find(Current())) return *character;
    Engine::Log::Warning("the hero " + design->Id + " has no skill set \"" + Current() + "\"");
    return design->AssetId(_target->Hero->Rank);
}

int SkillSetSelectorLogic::RepresentingRank() const {
    const HeroSkillData* const skillSet = _skillSetTable.Find(Current());
    return skillSet ? skillSet->Rank : _target->Hero->Rank;
}

SkillSetStatus SkillSetSelectorLogic::Status() const {
    if (_skillSets.empty()) return SkillSetStatus::EmptyList;
    if (!_target->IsPlayerHero()) return SkillSetStatus::Locked;
    return Owns(Current()) ? SkillSetStatus::Normal : SkillSetStatus::NotOwned;
}

bool SkillSetSelectorLogic::IsOutgrown() const {
    const int rank = RepresentingRank();
    return Status() == SkillSetStatus::NotOwned && rank > 0 && rank < _target->Hero->Rank;
}

int SkillSetSelectorLogic::OrderOf(const std::string& skillSetId) const {
    const HeroSkillData* const skillSet = _skillSetTable.Find(skillSetId);
    return skillSet ? skillSet->Order : 0;
}

bool SkillSetSelectorLogic::Owns(const std::string& skillSetId) const {
    return std::ranges::count(_target->Hero->SkillIds, skillSetId) > 0;
}

int SkillSetSelectorLogic::IndexOf(const std::string& skillSetId) const {
    const auto found = std::ranges::find(_skillSets, skillSetId);
    return found == _skillSets.end() ? -1 : static_cast<int>(found - _skillSets.begin());
}

}  // namespace Tavrin::Omber::GUI
