/*
 * Describes a saved team as a list of hero ids, each with its skill set.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// A place in a saved team.
struct PartyMember {
    std::string HeroId;
    std::string SkillSetId;

    void Fields(Engine::FieldVisitor& v) {
        v("heroId", HeroId);
        // The stored name is "skillId", unlike the member's; existing data depends on it.
        v("skillId", SkillSetId);
    }
    friend bool operator==(const PartyMember&, const PartyMember&) = default;
};

using Party = std::vector<PartyMember>;

}  // namespace Tavrin::Omber
