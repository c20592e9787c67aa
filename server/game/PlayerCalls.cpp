// Login, name, teams, lessons.

#include "data/backend/PlayerCalls.h"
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

UpdatePlayerInfoResult Rename(Visit& visit, const UpdatePlayerInfo& wish) {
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
}

}  // namespace

void AddPlayerCalls(Calls& calls) {
    calls.On([](Visit& visit, const Login&) -> APIResponse<PlayerState, LoginMeta> {
        return {visit.state, {visit.now, visit.now, visit.isNew}};
    });
    calls.On([](Visit& visit, const CreatePlayer& wish) { return Rename(visit, {wish.name, ""}); });
    calls.On([](Visit& visit, const UpdatePlayerInfo& wish) { return Rename(visit, wish); });
    calls.On([](Visit&, const RegisterDeviceId&) { return RegisterDeviceIdResultData(); });

    calls.On([](Visit& visit, const SaveParties& wish) -> SavePartiesResult {
        auto& parties = visit.state.Parties;
        for (const auto& [place, party] : wish.parties) {
            const auto index = static_cast<std::size_t>(place);
            if (index >= parties.size()) throw Refusal("INVALID_ARGUMENT", "there is no team " + std::to_string(place));
            Check(visit, party);
            parties[index] = party;
        }
        return {parties};
    });
    calls.On([](Visit& visit, const SetTutorialCompleted& wish) -> SetTutorialCompletedResult {
        auto& flags = visit.state.TutorialFlags;
        if (!wish.isOn && wish.flag == "_ALL_") {
            flags.clear();
        } else {
            std::erase(flags, wish.flag);
            if (wish.isOn) flags.push_back(wish.flag);
        }
        return {flags};
    });
}

}  // namespace StandIn
