#pragma once

#include <map>

#include "data/design/Enums.h"
#include "data/player/IPlayer.h"
#include "data/player/QuestResults.h"
#include "net/backend/CallRequest.h"
#include "net/backend/IGuildBackendUser.h"

namespace Tavrin::Omber::Backend {

// A player who is logged in to the game server: his state, the server's clock, and every action of the game. What an
// action has changed stands in the state before its answer is there to be read.
class IBackendUser : public IGuildBackendUser {
public:
    virtual const IPlayer& Player() const = 0;
    // What the server's clock shows now, in this device's local time and in UTC.
    virtual Engine::Ticks ServerNow() const = 0;
    virtual Engine::Ticks ServerUtcNow() const = 0;

    // Any call of data/backend/, whether or not it has an operation of its own here. What mustn't be done twice has a
    // `requestId`: its name, until an answer has come. Sent again, by itself or by the player, it is still the same;
    // it is another wish as soon as what it is about has changed.
    template <class Call>
    Tessel::MonadPtr<ResponseTo<Call>> Ask(Call call, CallRequest<ResponseTo<Call>>::Step step = {},
                                           const std::string& about = "") {
        if constexpr (requires { call.requestId; }) {
            call.requestId = NameOf(Call::route.path, Net::Parser::WriteJSON(call) + about);
            step = [this, step = std::move(step), name = call.requestId](auto& answer) {
                if (step) step(answer);
                Forget(name);
            };
        }
        std::optional<std::string> body;
        if constexpr (Engine::Described<Call>) body = Net::Parser::WriteJSON(call);
        return std::make_shared<CallRequest<ResponseTo<Call>>>(Prepare(Call::route.path, Call::route.flags, body),
                                                               std::move(step));
    }

    virtual Tessel::MonadPtr<Tessel::None> CreatePlayer(const std::string& name, const std::string& uuid) = 0;
    virtual Answer<struct UpdatePlayerInfoResult> UpdatePlayerInfo(const std::string& name,
                                                                   const std::string& avatarId) = 0;
    virtual Answer<struct RegisterDeviceIdResultData> RegisterDeviceId(const std::string& deviceId) = 0;

    virtual Answer<struct RankUpHeroResult> RankUpHero(const std::string& heroId) = 0;
    virtual Answer<struct LevelUpHeroResult> LevelUpHero(const std::string& heroId, int exp) = 0;
    virtual Answer<struct SummonHeroResult> SummonHero(const std::string& itemId) = 0;
    virtual Answer<struct SavePartiesResult> SaveParties(const std::map<int, Party>& parties) = 0;

    virtual Answer<struct RefreshStoreData> RefreshStore(const std::string& storeType, int coin) = 0;
    virtual Answer<struct GetGashaponPacksResult> GetGashaponPacks() = 0;
    virtual Answer<struct RollGashaponResult> RollGashapon(const std::string& packId, bool isBigPack) = 0;
    virtual Answer<struct GetInventoryResult> GetInventory() = 0;
    // Counts by item.
    virtual Answer<struct ExchangeItemResult> ExchangeItem(const std::map<std::string, int>& items) = 0;
    virtual Answer<struct SellItemResult> SellItem(const std::map<std::string, int>& items) = 0;
    virtual Answer<struct IAPListData> GetIAPList() = 0;
    // With what the account service has said of the purchase.
    virtual Answer<struct IAPBuyData> IAPBuy(const std::string& transaction, const std::string& signature) = 0;

    virtual Answer<struct GetMailResult> GetMails() = 0;
    virtual Answer<struct ReadMailResult, struct ReadMailMeta> ReadMail(const std::vector<std::string>& mailIds) = 0;
    virtual Answer<struct GetMissionResult> GetMissions() = 0;
    virtual Answer<struct GetMissionRewardResult> GetMissionReward(const std::string& category,
                                                                   const std::string& missionId) = 0;
    virtual Answer<struct GetPointEventStatusResult> GetPointEventStatus(const std::string& rewardGroupId) = 0;
    virtual Answer<struct GetPointEventRewardResult> GetPointEventReward(const std::string& pointEventId) = 0;
    virtual Answer<struct EventDataList> GetEventList(const std::string& category) = 0;
    virtual Answer<struct BannerDataList> GetBannerList() = 0;

    // Both lists are in the order of their numbers.
    virtual Answer<struct GetChaptersResult> GetChapters(ChapterCategory chapterCategory) = 0;
    virtual Answer<struct GetQuestData, struct GetQuestMeta> GetChapterQuests(const std::string& chapterId) = 0;
    virtual Answer<struct GetLevelDataResult> GetLevelData(const std::string& levelId) = 0;
    virtual Answer<struct EnterQuestResult> EnterQuest(const std::string& questId, const Party& party, int partyIndex,
                                                       const std::optional<struct GuildAssistantsData>& assistant) = 0;
    virtual Answer<struct LeaveQuestData, struct LeaveQuestMeta> LeaveQuest(const std::string& questId,
                                                                            const std::string& battleRecordId,
                                                                            LeaveQuestResult result,
                                                                            const std::vector<int>& chestPicks,
                                                                            const QuestStatistic& stats) = 0;
    virtual Answer<struct RevivePlayerResult> RevivePlayer(int reviveCount) = 0;

    virtual Answer<struct SetTutorialCompletedResult> SetTutorialCompleted(const std::string& flag, bool value) = 0;
    virtual Answer<struct TutorialSummonResult> TutorialSummon() = 0;

protected:
    virtual OutgoingCall Prepare(std::string_view path, int flags, std::optional<std::string> body) = 0;
    virtual const std::string& NameOf(std::string_view path, const std::string& wish) = 0;
    virtual void Forget(const std::string& name) = 0;
};

}  // namespace Tavrin::Omber::Backend
