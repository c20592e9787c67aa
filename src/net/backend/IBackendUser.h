#pragma once

#include <map>

#include "data/backend/EventData.h"
#include "data/backend/Mail.h"
#include "data/backend/MissionAnswers.h"
#include "data/backend/PlayerAnswers.h"
#include "data/backend/QuestAnswers.h"
#include "data/player/IPlayer.h"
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

    virtual Tessel::MonadPtr<Tessel::None> CreatePlayer(const std::string& name, const std::string& uuid) = 0;
    virtual Answer<UpdatePlayerInfoResult> UpdatePlayerInfo(const std::string& name, const std::string& avatarId) = 0;
    virtual Answer<RegisterDeviceIdResultData> RegisterDeviceId(const std::string& deviceId) = 0;

    virtual Answer<RankUpHeroResult> RankUpHero(const std::string& heroId) = 0;
    virtual Answer<LevelUpHeroResult> LevelUpHero(const std::string& heroId, int exp) = 0;
    virtual Answer<SummonHeroResult> SummonHero(const std::string& itemId) = 0;
    virtual Answer<SavePartiesResult> SaveParties(const std::map<int, Party>& parties) = 0;

    virtual Answer<RefreshStoreData> RefreshStore(const std::string& storeType, int coin) = 0;
    virtual Answer<GetGashaponPacksResult> GetGashaponPacks() = 0;
    virtual Answer<RollGashaponResult> RollGashapon(const std::string& packId, bool isBigPack) = 0;
    virtual Answer<GetInventoryResult> GetInventory() = 0;
    // Counts by item.
    virtual Answer<ExchangeItemResult> ExchangeItem(const std::map<std::string, int>& items) = 0;
    virtual Answer<SellItemResult> SellItem(const std::map<std::string, int>& items) = 0;
    virtual Answer<IAPListData> GetIAPList() = 0;
    // With what the account service has said of the purchase.
    virtual Answer<IAPBuyData> IAPBuy(const std::string& transaction, const std::string& signature) = 0;

    virtual Answer<GetMailResult> GetMails() = 0;
    virtual Answer<ReadMailResult, ReadMailMeta> ReadMail(const std::vector<std::string>& mailIds) = 0;
    virtual Answer<GetMissionResult> GetMissions() = 0;
    virtual Answer<GetMissionRewardResult> GetMissionReward(const std::string& category,
                                                            const std::string& missionId) = 0;
    virtual Answer<GetPointEventStatusResult> GetPointEventStatus(const std::string& rewardGroupId) = 0;
    virtual Answer<GetPointEventRewardResult> GetPointEventReward(const std::string& pointEventId) = 0;
    virtual Answer<EventDataList> GetEventList(const std::string& category) = 0;
    virtual Answer<BannerDataList> GetBannerList() = 0;

    // Both lists are in the order of their numbers.
    virtual Answer<GetChaptersResult> GetChapters(ChapterCategory chapterCategory) = 0;
    virtual Answer<GetQuestData, GetQuestMeta> GetChapterQuests(const std::string& chapterId) = 0;
    virtual Answer<GetLevelDataResult> GetLevelData(const std::string& levelId) = 0;
    virtual Answer<EnterQuestResult> EnterQuest(const std::string& questId, const Party& party, int partyIndex,
                                                const std::optional<GuildAssistantsData>& assistant) = 0;
    virtual Answer<LeaveQuestData, LeaveQuestMeta> LeaveQuest(const std::string& questId,
                                                              const std::string& battleRecordId,
                                                              LeaveQuestResult result,
                                                              const std::vector<int>& chestPicks,
                                                              const QuestStatistic& stats) = 0;
    virtual Answer<RevivePlayerResult> RevivePlayer(int reviveCount) = 0;

    virtual Answer<SetTutorialCompletedResult> SetTutorialCompleted(const std::string& flag, bool value) = 0;
    virtual Answer<TutorialSummonResult> TutorialSummon() = 0;
};

}  // namespace Tavrin::Omber::Backend
