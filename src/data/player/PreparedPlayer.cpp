#include "data/player/PreparedPlayer.h"

#include <algorithm>

#include "data/design/GameData.h"
#include "engine/data/Json.h"

namespace Tavrin::Omber {
namespace {

// Other members are for the server.
struct PreparedPlayer {
    PlayerState state;
    void Fields(Engine::FieldVisitor& v) { v("state", state); }
};

}  // namespace

std::vector<std::string> SkillSetsAt(const HeroData& hero, int rank) {
    constexpr int kRankOfCoats = 3;
    std::vector<std::string> sets{hero.DefaultSkillForRank.At(rank)};
    for (const auto& [id, character] : hero.Skills) {
        const bool isOfRank =
            std::ranges::any_of(hero.DefaultSkillForRank, [&](const auto& ofRank) { return ofRank.second == id; });
        if (!isOfRank && rank >= kRankOfCoats) sets.push_back(id);
    }
    return sets;
}

void CompletePlayer(const GameData& data, PlayerState& state) {
    state.Exp = std::max(state.Exp, data.ExpOfLevel.At(state.Level));
    state.Gem = state.SystemGem + state.PurchasedGem;
    for (auto& [id, item] : state.OwnedItems) item.ItemId = id;
    for (auto& [id, quest] : state.MyQuests) {
        quest.RowId = id;
        quest.EnterCount = std::max(quest.EnterCount, quest.WinCount);
    }
    for (auto& [id, known] : state.MyHeroes) {
        HeroEntity hero = *known;
        const HeroData& design = data.Heroes.At(id);
        hero.HeroId = id;
        hero.Level = std::max(hero.Level, 1);
        hero.Exp = std::max(hero.Exp, design.Levels.At(hero.Level).Exp);
        hero.Rank = std::max(hero.Rank, design.InitRank);
        if (hero.SkillIds.empty()) hero.SkillIds = SkillSetsAt(design, hero.Rank);
        known = std::make_shared<const HeroEntity>(hero);
    }
    for (Party& party : state.Parties) {
        for (PartyMember& member : party) {
            const auto* hero = state.MyHeroes.Find(member.HeroId);
            if (hero && member.SkillSetId.empty()) member.SkillSetId = (*hero)->SkillIds[0];
        }
    }
}

PlayerState ReadPreparedPlayer(const GameData& data, std::string_view json) {
    PlayerState state = Engine::ReadJson<PreparedPlayer>(json).state;
    CompletePlayer(data, state);
    return state;
}

}  // namespace Tavrin::Omber
