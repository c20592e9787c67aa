#include "data/player/IPlayer.h"

#include <algorithm>

#include "data/player/QuestInfo.h"

namespace Tavrin::Omber {

bool IPlayer::HasMoney(StoreCurrency currency, int amount) const {
    switch (currency) {
        case StoreCurrency::Coin: return Coin() >= amount;
        case StoreCurrency::Ring: return Ring() >= amount;
        case StoreCurrency::Gem: return Gem() >= amount;
        default: return false;
    }
}

bool IPlayer::IsQuestAccesible(const QuestInfo& quest) const {
    return _state.Role != 0 || Level() >= quest.RequireLevel;
}

int IPlayer::GetItemCount(std::string_view itemId) const {
    const ItemEntity* item = OwnedItems().Find(itemId);
    return item ? item->ItemCount : 0;
}

bool IPlayer::HasItems(const std::map<std::string, int>& items) const {
    return std::ranges::all_of(items, [&](const auto& item) { return HasItem(item.first, item.second); });
}

void IPlayer::LoadTeamToBuffer(std::vector<Team>& teams) const {
    teams.clear();
    for (const Party& party : _state.Parties) {
        Team& team = teams.emplace_back();
        for (std::size_t i = 0; i < MAX_TEAM_MEMBER; ++i) {
            const auto* hero = i < party.size() ? MyHeroes().Find(party[i].HeroId) : nullptr;
            team.push_back(hero ? HeroForInspect::CreateByPlayerHero(*hero, party[i].SkillSetId)
                                : HeroForInspect::MyEmptyHero());
        }
    }
}

}  // namespace Tavrin::Omber
