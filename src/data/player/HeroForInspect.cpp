#include "data/player/HeroForInspect.h"

#include <algorithm>

#include "data/design/HeroData.h"
#include "engine/data/Json.h"

namespace Tavrin::Omber {
namespace {

using namespace Engine;

// Whether there is owner's data, said beside it for those who read only this.
struct WhetherOwn final : MemberConverter {
    void Read(const Json&, void*, const JsonOptions&) const override {}
    Json Write(const void* member, const JsonOptions&) const override {
        return !static_cast<const std::optional<HeroForInspect::OtherPlayerData>*>(member)->has_value();
    }
};
constexpr WhetherOwn kWhetherOwn;

std::string SkillSetOfRank(const HeroData& design, int rank) {
    const std::string* const skillSet = design.DefaultSkillForRank.Find(rank);
    return skillSet ? *skillSet : std::string();
}

}  // namespace

std::shared_ptr<HeroForInspect> HeroForInspect::CreateByPlayerHero(std::shared_ptr<const HeroEntity> hero,
                                                                   std::string usingSkillSetId) {
    return std::make_shared<HeroForInspect>(std::move(hero), std::move(usingSkillSetId), std::nullopt);
}

std::shared_ptr<HeroForInspect> HeroForInspect::CreateByGuestHero(std::shared_ptr<const HeroEntity> hero,
                                                                  std::string usingSkillSetId) {
    return std::make_shared<HeroForInspect>(std::move(hero), std::move(usingSkillSetId), OtherPlayerData());
}

std::shared_ptr<HeroForInspect> HeroForInspect::CreateMyHeroWithDefaultSkillSet(
    const HeroTable& heroTable, std::shared_ptr<const HeroEntity> hero) {
    std::string skillSet = SkillSetOfRank(heroTable.At(hero->HeroId), hero->Rank);
    return CreateByPlayerHero(std::move(hero), std::move(skillSet));
}

std::shared_ptr<HeroForInspect> HeroForInspect::CreateForPreview(const HeroTable& heroTable,
                                                                 const std::string& heroId) {
    const int rank = heroTable.At(heroId).InitRank;
    return CreateMyHeroWithDefaultSkillSet(heroTable, std::make_shared<HeroEntity>(heroId, 1, 0, rank, 0));
}

std::shared_ptr<HeroForInspect> HeroForInspect::MyEmptyHero() { return std::make_shared<HeroForInspect>(); }

std::shared_ptr<HeroForInspect> HeroForInspect::GuestEmptyHero() {
    return CreateByGuestHero(HeroEntity::EmptyHero(), "");
}

void HeroForInspect::ValidateIsUsingOwnedSkillSetId(const HeroData& heroData) {
    if (std::ranges::find(Hero->SkillIds, UsingSkillSetId) != Hero->SkillIds.end()) return;
    UsingSkillSetId = SkillSetOfRank(heroData, Hero->Rank);
}

void HeroForInspect::Fields(FieldVisitor& v) {
    v("hero", Hero);
    v("skillId", UsingSkillSetId);
    v("OwnerData", OwnerData);
    v({"IsPlayerHero", kWhetherOwn}, OwnerData);
}

void HeroForInspect::OnRestored() {
    if (!Hero) Hero = HeroEntity::EmptyHero();
}

void FillEmptyPlaces(Team& team) {
    for (auto& hero : team) {
        if (!hero) hero = HeroForInspect::MyEmptyHero();
    }
}

}  // namespace Tavrin::Omber
