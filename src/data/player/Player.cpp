/*
 * Carries the server's answers over into the player's state and tells listeners about it. There is
 * an Accept for each kind of answer, and it passes the parts on to the setters, which store a
 * value first and then raise its event, if it has one. Amounts in the answers are new totals that
 * overwrite the old ones, not differences. Part throws when a required section is missing, while
 * Replace leaves the old list in place. An Accept works step by step, so what was set before such
 * a throw stays set.
 */
#include "data/player/Player.h"

#include "data/backend/GuildCalls.h"
#include "data/backend/Mail.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Tavrin::Omber {
namespace {

using namespace Backend;

// What an answer has to have.
template <class T>
const auto& Part(const T& part, const char* name) {
    // Tests only that the part is there, be it an optional or a pointer; an empty list passes. The
    // result refers into the answer and mustn't outlive it.
    if (!part) throw Engine::Exception("the answer has no " + std::string(name));
    return *part;
}

// An answer without this list leaves it as it is.
template <class T>
void Replace(T& stored, const std::optional<T>& value) {
    // The list is exchanged as a whole, not merged, so one that is present but empty clears the
    // stored one.
    if (value) stored = *value;
}

}  // namespace

Player::Player(PlayerState state) : IPlayer(std::move(state)) {
    HeroPack heroes;
    for (const auto& [id, hero] : _state.MyHeroes) {
        // Entries without a hero are dropped here, and SetHero and the purchase below throw for
        // them. So whoever walks through MyHeroes needn't check for null.
        if (hero) heroes.Add(id, hero);
    }
    _state.MyHeroes = std::move(heroes);
}

// ---- Values --------------------------------------------------------------------------------------------------------

void Player::SetPlayerName(std::string name) {
    _state.Username = std::move(name);
    OnPlayerNameChanged.Raise(_state.Username);
}

void Player::SetPlayerPortrait(std::string portraitId) {
    _state.AvatarId = std::move(portraitId);
    OnPortraitChanged.Raise(_state.AvatarId);
}

void Player::SetLevel(int value) {
    const int before = std::exchange(_state.Level, value);
    // Raised only for a rise, and once for several levels: from 3 to 5 it reports (3, 5). A lower
    // level is stored silently.
    if (value > before) OnLevelUp.Raise(before, value);
}

void Player::SetExp(int value) {
    _state.Exp = value;
    OnExpChanged.Raise(value);
}

void Player::SetGem(int value, int systemGem, int purchasedGem) {
    _state.Gem = value;
    _state.SystemGem = systemGem;
    _state.PurchasedGem = purchasedGem;
    // Comes after all three amounts are stored, so that a listener who reads the other two finds
    // them up to date.
    OnGemChanged.Raise(value);
}

void Player::SetRing(int value) {
    _state.Ring = value;
    OnRingChanged.Raise(value);
}

void Player::SetCoin(int value) {
    _state.Coin = value;
    OnCoinChanged.Raise(value);
}

void Player::SetSoul(int value) {
    // Unlike coins and rings, an unchanged value raises nothing.
    if (std::exchange(_state.Soul, value) != value) OnTimePieceChanged.Raise(value);
}

void Player::SetGuildId(std::optional<std::string> value) {
    // Many answers repeat the guild, so only a real change is reported. No guild before and none
    // now also counts as unchanged.
    if (_state.GuildId == value) return;
    _state.GuildId = std::move(value);
    OnGuildChanged.Raise(_state.GuildId);
}

// Replaces the whole entry without an event. A count of 0 keeps the entry.
void Player::SetItem(const std::string& id, int count) { _state.OwnedItems.Set(id, {id, count}); }

// The one change here that is a difference: 3 held and 2 added are stored as 5.
void Player::AddItem(const std::string& itemId, int itemCount) { SetItem(itemId, GetItemCount(itemId) + itemCount); }

void Player::SetGems(const GemTotals& totals) { SetGem(totals.Gem, totals.SystemGem, totals.PurchasedGem); }

void Player::SetHero(const std::shared_ptr<const HeroEntity>& hero) {
    _state.MyHeroes.Set(Part(hero, "hero").HeroId, hero);
}

void Player::SetItems(const std::optional<ItemPack>& items) {
    // Only the items that are named change; the others keep their counts.
    for (const auto& [id, item] : Part(items, "items")) SetItem(id, item.ItemCount);
}

void Player::SetItems(const std::optional<std::vector<ItemEntity>>& items) {
    // If an id comes twice, the later count wins.
    for (const ItemEntity& item : Part(items, "items")) SetItem(item.ItemId, item.ItemCount);
}

// ---- What many answers tell ----------------------------------------------------------------------------------------

void Player::Accept(const GemTotals& totals) { SetGems(totals); }

void Player::Accept(const PlayerTotals& totals) {
    SetGems(totals);
    SetRing(totals.Ring);
    SetCoin(totals.Coin);
    SetSoul(totals.Soul);
    SetLevel(totals.Level);
    SetExp(totals.Exp);
    // Medals and prestige have no event, so they are written straight into the state.
    _state.Medal = totals.Medal;
    SetItems(totals.Items);
}

// ---- Guild ---------------------------------------------------------------------------------------------------------

void Player::Accept(const GetGuildAssistantsData& result) { SetGuildId(result.GuildId); }

void Player::Accept(const QuitGuildResult& result) {
    SetGuildId(result.GuildId);
    _state.Prestige = result.Prestige;
}

void Player::Accept(const GuildStatusResult& result) { SetGuildId(result.GuildID); }

void Player::Accept(const CreateGuildResult& result) {
    SetCoin(result.Coin);
    SetRing(result.Ring);
    SetGuildId(result.GuildId);
}

void Player::Accept(const JoinGuildResult& result) {
    // An answer without details leaves the guild as it is, rather than clearing it.
    if (result.GuildDetail) SetGuildId(result.GuildDetail->GuildId);
}

void Player::Accept(const DonateGuildResult& result) {
    SetCoin(result.Coin);
    SetRing(result.Ring);
    _state.Prestige = result.Prestige;
}

// ---- Quests --------------------------------------------------------------------------------------------------------

void Player::Accept(const EnterQuestResult& result) {
    // The server's entry replaces ours. Without one, a blank entry is added only for an unknown
    // quest, so that a known one doesn't lose its EnterCount.
    if (result.Quest) {
        _state.MyQuests.Set(result.QuestId, *result.Quest);
    } else if (!_state.MyQuests.Contains(result.QuestId)) {
        _state.MyQuests.Add(result.QuestId, QuestEntity(result.QuestId));
    }
}

void Player::Accept(const LeaveQuestData& data, const LeaveQuestMeta& meta) {
    // Counts failed attempts too. Accept for EnterQuestResult has made sure that the entry exists.
    ++_state.MyQuests.At(data.QuestId).EnterCount;
    // A failed quest changes nothing but the count above.
    if (meta.Result != LeaveQuestResult::QuestSuccess) {
        Engine::Log::Debug("Failed at quest[" + data.QuestId + "]");
        Engine::Log::Debug("Update quest entity of quest[" + data.QuestId + "]");
        return;
    }
    // Comes after the count was raised, so the server's entry has the last word: 4 becomes 5 here,
    // and then whatever the updated quest says.
    for (const QuestEntity& quest : Part(data.UpdatedQuests, "updatedQuests")) _state.MyQuests.Set(quest.RowId, quest);
    Engine::Log::Debug("Get reward from quest[" + data.QuestId + "]");
    SetCoin(data.Coin);
    // Set before the level, so the new experience is already stored when OnLevelUp is raised.
    SetExp(data.Exp);
    SetRing(data.Ring);
    SetLevel(data.Level);
    SetSoul(data.Soul);
    SetGems(data);
    SetItems(data.Items);

    // Guests fight along, and stay who they were.
    const auto& heroes = Part(data.Heroes, "heroes");
    // Heroes and flags belong together by position. With heroes A, none, B and flags true, false,
    // false, only A is updated. An empty place is skipped before its flag is looked at, so only a
    // place with a hero needs one.
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        if (!heroes[i]) continue;
        if (i >= data.MyHeroFlags.size()) throw Engine::Exception("the answer has too few myHeroFlags");
        // A flagged hero must also be owned already; a quest updates heroes but never adds one.
        if (data.MyHeroFlags[i] && MyHeroes().Contains(heroes[i]->HeroId)) SetHero(heroes[i]);
    }
}

// ---- Heroes and stores ---------------------------------------------------------------------------------------------

void Player::Accept(const LevelUpHeroResult& result) {
    SetSoul(result.Soul);
    SetHero(result.Hero);
}

void Player::Accept(const RankUpHeroResult& result) {
    SetHero(result.Hero);
    SetCoin(result.Coin);
    SetItems(result.Items);
    // Parties and portraits may be left out of the answer, unlike the hero and the items, without
    // which it throws.
    Replace(_state.Parties, result.Parties);
    Replace(_state.AvatarIds, result.AvatarIds);
}

void Player::Accept(const SummonHeroResult& result) {
    const ItemEntity& item = Part(result.Item, "item");
    // The count is what is left after the summon, not what it cost.
    SetItem(item.ItemId, item.ItemCount);
    SetHero(result.Hero);
}

void Player::Accept(const RefreshStoreData& result) {
    SetCoin(result.Coin);
    SetGems(result);
}

void Player::Accept(const BuyItemData& result) {
    SetCoin(result.Coin);
    SetRing(result.Ring);
    SetGems(result);
    SetLevel(result.Level);
    SetExp(result.Exp);
    SetSoul(result.Soul);
    _state.Medal = result.Medal;
    for (const auto& [id, hero] : Part(result.Heroes, "heroes")) {
        // Called only for its throw, before a null could get into MyHeroes. The hero is stored
        // under the key of the answer's map.
        Part(hero, "hero");
        _state.MyHeroes.Set(id, hero);
    }
    SetItems(result.Items);
    Replace(_state.AvatarIds, result.AvatarIds);
}

void Player::Accept(const ExchangeItemResult& result) {
    SetCoin(result.Coin);
    SetRing(result.Ring);
    SetSoul(result.Soul);
    SetItems(result.Items);
}

void Player::Accept(const SellItemResult& result) {
    SetCoin(result.Coin);
    // An item that is sold out has to be listed with 0, because one that is left out keeps its old
    // count.
    SetItems(result.Items);
}

// ---- Rewards -------------------------------------------------------------------------------------------------------

void Player::Accept(const ReadMailResult& result) {  // all totals but the medals: those aren't a letter's
    SetCoin(result.Coin);
    SetGems(result);
    SetRing(result.Ring);
    SetSoul(result.Soul);
    SetLevel(result.Level);
    SetExp(result.Exp);
    SetItems(result.Items);
}

// ---- Summons -------------------------------------------------------------------------------------------------------

void Player::AcceptSummon(const RollGashaponResult& result, bool setsGems) {
    // Items and heroes are optional here, so they are checked first; SetItems would throw for a
    // missing list. A null within the list of heroes still throws.
    if (result.Items) SetItems(result.Items);
    if (setsGems) SetGems(result);
    if (!result.Heroes) return;
    for (const auto& hero : *result.Heroes) SetHero(hero);
}

void Player::Accept(const RollGashaponResult& result) {
    AcceptSummon(result, true);
    Replace(_state.Parties, result.Parties);
    Replace(_state.AvatarIds, result.AvatarIds);
}

void Player::Accept(const TutorialSummonResult& result) {
    // Gems stay untouched in the tutorial, whatever the answer says about them.
    AcceptSummon(result, false);
    Replace(_state.TutorialFlags, result.TutorialFlags);
}

// ---- Account, teams, purchases -------------------------------------------------------------------------------------

void Player::Accept(const SavePartiesResult& result) { Replace(_state.Parties, result.Parties); }

void Player::Accept(const UpdatePlayerInfoResult& result) {
    // Name and portrait raise their events even when only one of them has changed.
    SetPlayerName(result.Name);
    SetPlayerPortrait(result.AvatarId);
}

void Player::Accept(const SetTutorialCompletedResult& result) { Replace(_state.TutorialFlags, result.TutorialFlags); }

void Player::Accept(const IAPBuyData& result) {
    Engine::Log::Error("In Player IAP Buy Result " + std::to_string(result.Gem) + " Gems");
    SetGems(result);
}

}  // namespace Tavrin::Omber
