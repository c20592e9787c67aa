// Login, name, teams, lessons, other players.

#include "data/backend/PlayerAnswers.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

constexpr int kNameColumns = 16;

// Others read it too.
bool IsName(const World& world, const std::string& name) {
    return !name.empty() && name.find('\n') == std::string::npos &&
           world.data.DisableWordTrie.Filter(name, '*') == name;
}

// The team as it may be: in it are heroes that the player owns, each once, in a place that is his, and with a skill set
// of his own.
void Check(const Visit& visit, const Party& party) {
    if (party.size() > IPlayer::MAX_TEAM_MEMBER) throw Refusal("INVALID_ARGUMENT", "a team has four places");
    for (std::size_t place = 0; place < party.size(); ++place) {
        const PartyMember& member = party[place];
        if (HeroEntity::IsEmptyHeroId(member.HeroId)) continue;
        if (std::ranges::count(party, member.HeroId, &PartyMember::HeroId) > 1) {
            throw Refusal("INVALID_ARGUMENT", member.HeroId + " is there twice");
        }
        const HeroEntity hero = visit.HeroAt(place, member.HeroId);
        if (std::ranges::find(hero.SkillIds, member.SkillSetId) == hero.SkillIds.end()) {
            throw Refusal("INVALID_ARGUMENT", member.HeroId + " has no skill set " + member.SkillSetId);
        }
    }
}

struct Name {
    std::string name, avatarId;  // an empty one stays as it is
    void Fields(Engine::FieldVisitor& v) {
        v("name", name);
        v("avatarId", avatarId);
    }
};

struct Flag {
    std::string flag;
    bool isOn = false;
    void Fields(Engine::FieldVisitor& v) {
        v("flag", flag);
        v("isOn", isOn);
    }
};

}  // namespace

void AddPlayerCalls(Calls& calls) {
    calls.Post("/p/login", [](Visit& visit, const Call&) -> APIResponse<PlayerState, LoginMeta> {
        return {visit.state, {visit.now, visit.now, visit.isNew}};
    });
    const auto rename = [](Visit& visit, const Call& call) -> UpdatePlayerInfoResult {
        const Name wish = call.Body<Name>();
        if (!wish.name.empty()) {
            const std::string name = Legible(wish.name, kNameColumns);
            if (!IsName(visit.world, name)) throw Refusal("INVALID_NAME");
            visit.state.Username = name;
        }
        if (!wish.avatarId.empty()) {
            const auto& known = visit.state.AvatarIds;
            if (std::ranges::find(known, wish.avatarId) == known.end()) throw Refusal("INVALID_ARGUMENT", "avatarId");
            visit.state.AvatarId = wish.avatarId;
        }
        return {visit.state.Username, visit.state.AvatarId};
    };
    calls.Post("/p/create", rename);
    calls.Post("/p/info", rename);
    calls.Post("/p/devices", [](Visit&, const Call&) { return RegisterDeviceIdResultData(); });

    calls.Post("/p/parties", [](Visit& visit, const Call& call) -> SavePartiesResult {
        auto& parties = visit.state.Parties;
        for (const auto& [place, party] : call.Member<std::map<std::string, Party>>("parties")) {
            const std::size_t index = place.size() == 1 ? static_cast<std::size_t>(place[0] - '0') : parties.size();
            if (index >= parties.size()) throw Refusal("INVALID_ARGUMENT", "there is no team " + place);
            Check(visit, party);
            parties[index] = party;
        }
        return {parties};
    });
    calls.Post("/p/tutorial", [](Visit& visit, const Call& call) -> SetTutorialCompletedResult {
        const Flag wish = call.Body<Flag>();
        auto& flags = visit.state.TutorialFlags;
        if (!wish.isOn && wish.flag == "_ALL_") {
            flags.clear();
        } else {
            std::erase(flags, wish.flag);
            if (wish.isOn) flags.push_back(wish.flag);
        }
        return {flags};
    });

    calls.Post("/p/profile",
               [](Visit& visit, const Call& call) { return ProfileOf(visit, call.Member<std::string>("targetOid")); });
}

}  // namespace StandIn
