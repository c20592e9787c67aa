#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/player/HeroEntity.h"

namespace Tavrin::Omber {

struct HeroData;

// Whose a hero is that isn't the player's own.
struct OtherPlayerData {
    std::string GuildId;
    std::string OID;
    std::string Name;
    int PlayerLevel = 1;

    void Fields(Engine::FieldVisitor& v) {
        v("GuildId", GuildId);
        v("OID", OID);
        v("Name", Name);
        v("PlayerLevel", PlayerLevel);
    }
};

// A hero with the skill set that it uses, and whose it is.
struct HeroForInspect {
    using OtherPlayerData = Omber::OtherPlayerData;

    std::shared_ptr<const HeroEntity> Hero = HeroEntity::EmptyHero();  // never null
    std::string UsingSkillSetId;
    std::optional<OtherPlayerData> OwnerData;  // none for the player's own heroes

    bool IsPlayerHero() const { return !OwnerData; }
    bool IsSameCharacter(const HeroForInspect& other) const { return Hero->HeroId == other.Hero->HeroId; }
    void CopyFrom(const HeroForInspect& other) { *this = other; }

    static std::shared_ptr<HeroForInspect> CreateByPlayerHero(std::shared_ptr<const HeroEntity> hero,
                                                              std::string usingSkillSetId);
    static std::shared_ptr<HeroForInspect> CreateByGuestHero(std::shared_ptr<const HeroEntity> hero,
                                                             std::string usingSkillSetId);
    // With the skill set that comes with his rank; with none where the tables have none.
    static std::shared_ptr<HeroForInspect> CreateMyHeroWithDefaultSkillSet(
        const Engine::OrderedMap<std::string, HeroData>& heroTable, std::shared_ptr<const HeroEntity> hero);
    // A hero as he would begin.
    static std::shared_ptr<HeroForInspect> CreateForPreview(const Engine::OrderedMap<std::string, HeroData>& heroTable,
                                                            const std::string& heroId);
    // New ones each time: an empty place for the player's own hero, and for somebody else's.
    static std::shared_ptr<HeroForInspect> MyEmptyHero();
    static std::shared_ptr<HeroForInspect> GuestEmptyHero();

    // Takes the skill set of the hero's rank instead of one that he doesn't own.
    void ValidateIsUsingOwnedSkillSetId(const HeroData& heroData);

    void Fields(Engine::FieldVisitor& v);
    void OnRestored();
};

// In order of places: gold, black, white, then assistants.
using Team = std::vector<std::shared_ptr<HeroForInspect>>;

// An answer may leave places out: they are empty.
void FillEmptyPlaces(Team& team);

}  // namespace Tavrin::Omber
