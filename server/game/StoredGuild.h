#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "data/player/Party.h"
#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

namespace StandIn {

// All that the server keeps of a guild. What its members are in it is kept with them.
struct StoredGuild {
    std::string id;
    std::string name;  // of one that a player has founded; others are written in content/server/guilds.json
    std::string announcement, description;
    std::string inviteCode;
    int level = 1;
    int coin = 0, ring = 0, missions = 0;
    bool needsApproval = false;
    bool hintSeen = false;  // the leader knows that the next level can be reached
    Engine::Ticks founded = 0;
    std::vector<std::string> members, applicants;  // in the order of their coming

    bool HasMember(const std::string& oid) const { return std::ranges::find(members, oid) != members.end(); }
    bool HasApplicant(const std::string& oid) const { return std::ranges::find(applicants, oid) != applicants.end(); }

    void Fields(Engine::FieldVisitor& v) {
        v("id", id);
        v("name", name);
        v("announcement", announcement);
        v("description", description);
        v("inviteCode", inviteCode);
        v("level", level);
        v("coin", coin);
        v("ring", ring);
        v("missions", missions);
        v("needsApproval", needsApproval);
        v("hintSeen", hintSeen);
        v({"founded", Tavrin::Omber::UnixTimeToDateTimeConverter()}, founded);
        v("members", members);
        v("applicants", applicants);
    }
};

// What a player is in his guild.
struct StoredMembership {
    int position = 1;
    std::string summary;
    Tavrin::Omber::PartyMember assistant;  // whom he lends
    bool hasLent = false;                  // he has chosen once, if only nobody
    bool hasSeenHall = false;
    int donatedCoin = 0, donatedRing = 0, missions = 0;
    int prestigeToday = 0;
    std::int64_t today = 0;
    Engine::Ticks left = 0;  // when he got up from a table at which others stayed

    void Fields(Engine::FieldVisitor& v) {
        v("position", position);
        v("summary", summary);
        v("assistant", assistant);
        v("hasLent", hasLent);
        v("hasSeenHall", hasSeenHall);
        v("donatedCoin", donatedCoin);
        v("donatedRing", donatedRing);
        v("missions", missions);
        v("prestigeToday", prestigeToday);
        v("today", today);
        v({"left", Tavrin::Omber::UnixTimeToDateTimeConverter()}, left);
    }
};

}  // namespace StandIn
