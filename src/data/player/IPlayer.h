#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/player/HeroForInspect.h"
#include "data/player/PlayerState.h"
#include "data/player/StoreEntity.h"
#include "engine/core/Referable.h"
#include "engine/core/Signal.h"

namespace Tavrin::Omber {

struct QuestInfo;

// The player as every screen sees it: all may be read and followed, and nothing changed.
class IPlayer : public Engine::Referable {
public:
    static constexpr int MAX_TEAM_MEMBER = 4;

    const std::string& Name() const { return _state.Username; }
    const std::string& ObjectId() const { return _state.ObjectId; }
    const std::string& AvatarId() const { return _state.AvatarId; }
    const std::vector<std::string>& AvatarIds() const { return _state.AvatarIds; }
    int Level() const { return _state.Level; }
    int Exp() const { return _state.Exp; }
    int Prestige() const { return _state.Prestige; }
    int Soul() const { return _state.Soul; }
    int Gem() const { return _state.Gem; }
    int SystemGem() const { return _state.SystemGem; }
    int PurchasedGem() const { return _state.PurchasedGem; }
    int Ring() const { return _state.Ring; }
    int Coin() const { return _state.Coin; }
    int Medal() const { return _state.Medal; }
    bool HasCheat() const { return _state.HasCheat; }
    const std::optional<std::string>& GuildId() const { return _state.GuildId; }  // none, or empty, without a guild
    std::vector<HeroEntity> GuildAssistentList() const { return {}; }             // the guild lends heroes itself
    const ItemPack& OwnedItems() const { return _state.OwnedItems; }
    const HeroPack& MyHeroes() const { return _state.MyHeroes; }
    const QuestLog& MyQuests() const { return _state.MyQuests; }
    const Omber::QuestRecord& QuestRecord() const { return _state.QuestRecord; }
    const std::vector<std::string>& TutorialFlags() const { return _state.TutorialFlags; }

    // Each is raised after the new value was stored. Those of level, soul and guild tell only of changes. Whoever may
    // read may listen.
    mutable Engine::Signal<const std::string&> OnPlayerNameChanged;
    mutable Engine::Signal<int, int> OnLevelUp;  // the old level and the new one
    mutable Engine::Signal<int> OnExpChanged;
    mutable Engine::Signal<int> OnTimePieceChanged;  // the soul
    mutable Engine::Signal<int> OnGemChanged;
    mutable Engine::Signal<int> OnRingChanged;
    mutable Engine::Signal<int> OnCoinChanged;
    mutable Engine::Signal<const std::string&> OnPortraitChanged;
    mutable Engine::Signal<const std::optional<std::string>&> OnGuildChanged;

    // Never for soul.
    bool HasMoney(StoreCurrency currency, int amount) const;
    bool IsQuestAccesible(const QuestInfo& quest) const;
    int GetItemCount(std::string_view itemId) const;
    bool HasItem(std::string_view itemId, int itemCount) const { return GetItemCount(itemId) >= itemCount; }
    bool HasItems(const std::map<std::string, int>& items) const;
    // The saved teams, each with four places, some of them maybe empty.
    void LoadTeamToBuffer(std::vector<Team>& teams) const;

protected:
    explicit IPlayer(PlayerState state) : _state(std::move(state)) {}

    PlayerState _state;
};

}  // namespace Tavrin::Omber
