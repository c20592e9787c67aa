#pragma once

#include "data/player/IPlayer.h"

namespace Tavrin::Omber {

namespace Backend {
struct BuyItemData;
struct CreateGuildResult;
struct DonateGuildResult;
struct EnterQuestResult;
struct ExchangeItemResult;
struct GemTotals;
struct GetGuildAssistantsData;
struct GuildStatusResult;
struct IAPBuyData;
struct JoinGuildResult;
struct LeaveQuestData;
struct LeaveQuestMeta;
struct LevelUpHeroResult;
struct PlayerTotals;
struct QuitGuildResult;
struct RankUpHeroResult;
struct ReadMailResult;
struct RefreshStoreData;
struct RollGashaponResult;
struct SavePartiesResult;
struct SellItemResult;
struct SetTutorialCompletedResult;
struct SummonHeroResult;
struct TutorialSummonResult;
struct UpdatePlayerInfoResult;
}  // namespace Backend

// The game server's record of the player, kept true by its answers. They carry new values, not differences; what an
// answer doesn't name stays as it is. An answer that lacks what it has to have throws: what came before it stays
// applied.
class Player final : public IPlayer {
public:
    explicit Player(PlayerState state);

    // Whatever an answer tells of these; one that tells more has a function of its own.
    void Accept(const Backend::GemTotals& totals);
    void Accept(const Backend::PlayerTotals& totals);

    void Accept(const Backend::GetGuildAssistantsData& result);
    void Accept(const Backend::QuitGuildResult& result);
    void Accept(const Backend::GuildStatusResult& result);
    void Accept(const Backend::CreateGuildResult& result);
    void Accept(const Backend::JoinGuildResult& result);
    void Accept(const Backend::DonateGuildResult& result);

    void Accept(const Backend::EnterQuestResult& result);
    void Accept(const Backend::LeaveQuestData& data, const Backend::LeaveQuestMeta& meta);

    void Accept(const Backend::LevelUpHeroResult& result);
    void Accept(const Backend::RankUpHeroResult& result);
    void Accept(const Backend::SummonHeroResult& result);
    void Accept(const Backend::RefreshStoreData& result);
    void Accept(const Backend::BuyItemData& result);
    void Accept(const Backend::ExchangeItemResult& result);
    void Accept(const Backend::SellItemResult& result);

    void Accept(const Backend::ReadMailResult& result);

    void Accept(const Backend::RollGashaponResult& result);
    void Accept(const Backend::TutorialSummonResult& result);

    void Accept(const Backend::SavePartiesResult& result);
    void Accept(const Backend::UpdatePlayerInfoResult& result);
    void Accept(const Backend::SetTutorialCompletedResult& result);
    void Accept(const Backend::IAPBuyData& result);

    // Each stores first and tells then.
    void SetPlayerName(std::string name);
    void SetPlayerPortrait(std::string portraitId);
    void SetLevel(int value);
    void SetExp(int value);
    void SetGem(int value, int systemGem, int purchasedGem);
    void SetRing(int value);
    void SetCoin(int value);
    void SetSoul(int value);
    void SetGuildId(std::optional<std::string> value);
    void SetItem(const std::string& id, int count);
    void AddItem(const std::string& itemId, int itemCount);

private:
    void SetGems(const Backend::GemTotals& totals);
    void SetHero(const std::shared_ptr<const HeroEntity>& hero);
    void SetItems(const std::optional<ItemPack>& items);
    void SetItems(const std::optional<std::vector<ItemEntity>>& items);
    void AcceptSummon(const Backend::RollGashaponResult& result, bool setsGems);
};

}  // namespace Tavrin::Omber
