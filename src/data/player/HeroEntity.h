#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// A hero that the player owns, or one that is shown in the same form: a preview, a guest, somebody else's.
struct HeroEntity {
    static constexpr const char* EmptyHeroId = "";

    std::string HeroId;  // empty in an empty slot of a team
    int Level = 0;
    int Exp = 0;  // in all, not within the level
    int Rank = 0;
    int Subrank = 0;
    std::vector<std::string> SkillIds;  // the skill sets that the hero owns
    bool Guest = false;

    HeroEntity() = default;
    HeroEntity(std::string heroId, int level, int exp, int rank, int subrank)
        : HeroId(std::move(heroId)), Level(level), Exp(exp), Rank(rank), Subrank(subrank) {}

    static std::shared_ptr<const HeroEntity> EmptyHero() {
        return std::make_shared<HeroEntity>(EmptyHeroId, 1, 0, 1, 0);
    }
    static bool IsEmptyHeroId(std::string_view heroId) { return heroId.empty(); }
    bool IsEmpty() const { return IsEmptyHeroId(HeroId); }

    void Fields(Engine::FieldVisitor& v) {
        v("id", HeroId);
        v("level", Level);
        v("exp", Exp);
        v("rank", Rank);
        v("subrank", Subrank);
        v("skillIds", SkillIds);
        v("guest", Guest);
    }
};

// By hero id. The player's state, answers and screens hold a hero together; a changed one takes its place.
using HeroPack = Engine::OrderedMap<std::string, std::shared_ptr<const HeroEntity>>;

}  // namespace Tavrin::Omber
