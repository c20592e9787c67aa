#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/player/DropItemChest.h"
#include "data/player/HeroForInspect.h"
#include "data/player/PlayerState.h"
#include "data/player/StoreEntity.h"
#include "server/game/StoredGuild.h"

namespace StandIn {

// All that the server keeps of a player: what he sees himself, and what it takes to judge him.
struct StoredPlayer {
    // How far a mission has come: from which count on, in which period. `paid` is the last period that had its reward.
    struct Mission {
        int from = 0;
        std::int64_t period = 0, paid = 0;
        bool done = false;
        void Fields(Engine::FieldVisitor& v) {
            v("from", from);
            v("period", period);
            v("paid", paid);
            v("done", done);
        }
    };
    // The quest that the player is in.
    struct Run {
        std::string quest, record;
        Tavrin::Omber::Team team;
        std::vector<Tavrin::Omber::DropItemChest> chests;
        std::string neighbour;  // whose hero goes with him
        void Fields(Engine::FieldVisitor& v) {
            v("quest", quest);
            v("record", record);
            v("team", team);
            v("chests", chests);
            v("neighbour", neighbour);
        }
    };

    Tavrin::Omber::PlayerState state;
    int days = 0;            // of a prepared player: how long ago he began
    Engine::Ticks made = 0;  // when he began
    std::uint32_t dice = 0;  // what the next throw follows from; 0 in a prepared player: chance
    std::map<std::string, int> counts;
    std::map<std::string, int> taken;  // how many of each thing the player has used or sold
    std::map<std::string, Mission> missions;
    std::vector<std::string> mails;      // read ones
    std::vector<std::int64_t> mornings;  // the days of all month cards
    int letters = 0;                     // so many more than others get, for a full letterbox
    std::map<std::string, Tavrin::Omber::StoreEntity> shelves;
    std::map<std::string, int> rolls;  // by pack
    std::optional<Run> run;
    StoredMembership guild;  // and what is left of the last one
    std::string locale;      // in which he plays, "ja_JP"
    Engine::Ticks seen = 0;  // when he was last here, give or take a minute
    std::string person;      // of somebody whom content/server/guilds.json has written

    void Fields(Engine::FieldVisitor& v) {
        v("state", state);
        v("days", days);
        v({"made", Tavrin::Omber::UnixTimeToDateTimeConverter()}, made);
        v("dice", dice);
        v("counts", counts);
        v("taken", taken);
        v("missions", missions);
        v("mails", mails);
        v("mornings", mornings);
        v("letters", letters);
        v("shelves", shelves);
        v("rolls", rolls);
        v("run", run);
        v("guild", guild);
        v("locale", locale);
        v({"seen", Tavrin::Omber::UnixTimeToDateTimeConverter()}, seen);
        v("person", person);
    }
};

}  // namespace StandIn
