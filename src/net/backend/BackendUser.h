/*
 * Keeps a player's session with the game server and offers the game's calls on it. Behind the
 * calls stand private helpers: Prepare makes a request and ties it to the session, NameOf and
 * Forget manage the names of unanswered calls, and Reported and Showing make handlers that look at
 * an answer. Reported's handlers read the player's state, so they have to run before the answer
 * changes it. The server's time is the device's clock plus an offset fixed at login.
 */
#pragma once

#include "data/player/StoreEntity.h"
#include "net/backend/BackendClient.h"

namespace Tavrin::Omber::Backend {

// The session that a login opens.
class BackendUser final : public IBackendUser, public std::enable_shared_from_this<BackendUser> {
public:
    // The last value is the server's clock less this device's.
    BackendUser(BackendServer server, std::shared_ptr<Nimbra::INimbraUser> nimbraUser, std::int64_t gameDataRevision,
                PlayerState state, Analytics::IAnalytics& analytics, Engine::Ticks clockSyncTheta);

    // A view of the live state and not a snapshot: calls are given a pointer to the same object.
    // The reference is good for as long as the session is.
    const IPlayer& Player() const override { return _player; }
    // The offset was measured between UTC times but holds for local time too, since a difference
    // doesn't depend on the zone. The result is the server's moment in this device's time zone.
    // With an offset of 50, a local 1000 gives 1050.
    Engine::Ticks ServerNow() const override { return _server.clock.LocalNow() + _clockSyncTheta; }
    // For comparing with times in UTC; mixing it with ServerNow() would be wrong by the time
    // zone's offset.
    Engine::Ticks ServerUtcNow() const override { return _server.clock.UtcNow() + _clockSyncTheta; }

    // Unlike the calls below, it returns no Answer: the caller learns only that it succeeded or
    // failed.
    Tessel::MonadPtr<Tessel::None> CreatePlayer(const std::string& name, const std::string& uuid) override;
    Answer<UpdatePlayerInfoResult> UpdatePlayerInfo(const std::string& name, const std::string& avatarId) override;
    Answer<RegisterDeviceIdResultData> RegisterDeviceId(const std::string& deviceId) override;
    Answer<GetPlayerProfileData> GetPlayerProfile(const std::string& targetOid) override;

    Answer<LevelUpHeroResult> LevelUpHero(const std::string& heroId, int exp) override;
    Answer<RankUpHeroResult> RankUpHero(const std::string& heroId) override;
    Answer<SummonHeroResult> SummonHero(const std::string& itemId) override;
    Answer<SavePartiesResult> SaveParties(const std::map<int, Party>& parties) override;

    Answer<GetChaptersResult> GetChapters(ChapterCategory chapterCategory) override;
    // Names a type for the answer's meta part as well as one for its data, as LeaveQuest and
    // ReadMail do too.
    Answer<GetQuestData, GetQuestMeta> GetChapterQuests(const std::string& chapterId) override;
    Answer<GetLevelDataResult> GetLevelData(const std::string& levelId) override;
    // The assistant is optional; std::nullopt says that the party goes without one.
    Answer<EnterQuestResult> EnterQuest(const std::string& questId, const Party& party, int partyIndex,
                                        const std::optional<GuildAssistantsData>& assistant) override;
    Answer<LeaveQuestData, LeaveQuestMeta> LeaveQuest(const std::string& questId, const std::string& battleRecordId,
                                                      LeaveQuestResult result, const std::vector<int>& chestPicks,
                                                      const QuestStatistic& stats) override;
    Answer<RevivePlayerResult> RevivePlayer(int reviveCount) override;
    Answer<SetTutorialCompletedResult> SetTutorialCompleted(const std::string& flag, bool value) override;
    Answer<TutorialSummonResult> TutorialSummon() override;

    Answer<GetStoreData> GetStore(const std::string& storeType) override;
    Answer<RefreshStoreData> RefreshStore(const std::string& storeType, int coin) override;
    // The goods are named by store and shelf number alone, so the number has a meaning only
    // together with that store's list.
    Answer<BuyItemData> BuyItem(const std::string& storeType, int shelfNo) override;
    Answer<GetGashaponPacksResult> GetGashaponPacks() override;
    Answer<RollGashaponResult> RollGashapon(const std::string& packId, bool isBigPack) override;
    Answer<GetInventoryResult> GetInventory() override;
    Answer<ExchangeItemResult> ExchangeItem(const std::map<std::string, int>& items) override;
    Answer<SellItemResult> SellItem(const std::map<std::string, int>& items) override;
    Answer<IAPListData> GetIAPList() override;
    Answer<IAPBuyData> IAPBuy(const std::string& transaction, const std::string& signature) override;

    Answer<GetMailResult> GetMails() override;
    Answer<ReadMailResult, ReadMailMeta> ReadMail(const std::vector<std::string>& mailIds) override;
    Answer<GetMissionResult> GetMissions() override;
    Answer<GetMissionRewardResult> GetMissionReward(const std::string& category, const std::string& missionId) override;
    Answer<GetPointEventStatusResult> GetPointEventStatus(const std::string& rewardGroupId) override;
    Answer<GetPointEventRewardResult> GetPointEventReward(const std::string& pointEventId) override;
    Answer<EventDataList> GetEventList(const std::string& category) override;
    Answer<BannerDataList> GetBannerList() override;

    Answer<CreateGuildResult> CreateGuild(const std::string& name, const std::string& locale) override;
    // The guild's id and the invite code may each be absent, so a caller can give whichever it
    // has.
    Answer<JoinGuildResult> JoinGuild(const std::optional<std::string>& guildId, bool isCancel,
                                      const std::optional<std::string>& inviteCode, const std::string& locale) override;
    Answer<std::vector<GuildApplicantData>> ApproveGuildApplication(const std::string& guildId,
                                                                    const std::string& applicantOid,
                                                                    bool isApprove) override;
    Answer<std::vector<GuildInfo>> QueryGuild(const std::string& locale) override;
    // An absent text is not the same as an empty one, so pass std::nullopt for what isn't meant.
    Answer<UpdateGuildResult> UpdateGuild(const std::string& guildId, const std::string& updateType,
                                          const std::optional<std::string>& description,
                                          const std::optional<std::string>& announcement) override;
    // The summary can be absent and the assistant can be null, each independently of the other.
    Answer<UpdateMemberResult> UpdateGuildMember(const std::string& updateType,
                                                 const std::optional<std::string>& summary,
                                                 const std::shared_ptr<HeroForInspect>& assistant) override;
    Answer<CheckGuildResult> CheckStillInGuild() override;
    Answer<GetGuildCountResult> GetGuildCount() override;
    Answer<ExchangeRateResult> GetGuildExchangeRate() override;
    Answer<GuildData> GetGuildInfo(const std::string& guildId) override;
    Answer<CheckRedDotResult> CheckRedDot(const std::string& guildId) override;
    Answer<GuildStatusResult> GetGuildStatus(const std::string& locale) override;
    Answer<std::vector<GuildMemberData>> GetGuildMembers(const std::string& guildId) override;
    Answer<GuildMemberData> GetGuildMember(const std::string& guildId, const std::string& memberOid) override;
    Answer<DonateGuildResult> DonateGuild(const std::string& guildId, int coin, int ring) override;
    Answer<GuildData> LevelUpGuild(const std::string& guildId) override;
    Answer<std::vector<GuildMemberData>> KickGuildMember(const std::string& guildId,
                                                         const std::string& memberOid) override;
    Answer<QuitGuildResult> QuitGuild(const std::string& guildId, const std::string& locale) override;
    Answer<std::vector<GuildMemberData>> AssignGuildMember(const std::string& guildId, const std::string& memberOid,
                                                           int position) override;
    Answer<std::vector<GuildApplicantData>> ListGuildApplicants(const std::string& guildId) override;
    Answer<std::vector<GuildApplicantData>> AutoAcceptGuildApplications(const std::string& guildId,
                                                                        bool joinNeedApproval) override;
    Answer<GetGuildAssistantsData> GetGuildAssistants() override;
    Answer<HeroEntity> BorrowGuildAssistant(const std::string& guildId, const std::string& memberOid) override;

private:
    using IAnalytics = Analytics::IAnalytics;

    // The flags are bits and can be combined. kGet makes a GET of what is otherwise a POST,
    // kWithoutRevision leaves out the header with the tables' revision, kUnhurried leaves the
    // timeouts unset and kAlone sets the request's isAlone.
    OutgoingCall Prepare(std::string_view path, int flags, std::optional<std::string> body) override;
    // The reference leads into _unanswered. It holds a new name once another wish comes on the
    // same path, and dangles after Forget, so copy the name to keep it longer.
    const std::string& NameOf(std::string_view path, const std::string& wish) override;
    // Until this is called, the same wish on the same path goes out under the same name. An
    // unknown name changes nothing.
    void Forget(const std::string& name) override;

    // Reports the answer while the player's state is still the old one.
    template <class Event>
    auto Reported(void (IAnalytics::*log)(const Event&), auto... more) {
        // The extra values are copied into the handler, but the session is held by a bare this, so
        // something else has to keep it alive until the answer comes. The event is built when the
        // handler runs, not when it is made, and so shows the player as he is at that moment.
        return [=, this](const auto& answer) { (_analytics.*log)(Event(_player, answer.Data, more...)); };
    }
    // Keeps the goods in mind.
    auto Showing(const std::string& storeType, auto... report) {
        // The reports run from left to right and before the goods are replaced, so they can still
        // compare with what was on show. Without any report the fold does nothing.
        return [=, this](const auto& answer) {
            (report(answer), ...);
            // Replaces the store's whole list, so goods that are no longer offered vanish. The
            // first answer for a store makes its entry.
            _goods[storeType] = answer.Data.Store.Items;
        };
    }
    std::string TextOf(const std::string& heroId) const;

    // Fills in Info in the given result, from the JSON that the result carries.
    void ReadLevel(GetLevelDataResult& result) const;

    // The wish is compared to tell a repetition from something new, and the name is the random
    // text that stands for it.
    struct Deal {
        std::string wish, name;
    };

    // A copy, but its http and clock are references, so both must outlive the session.
    const BackendServer _server;
    // Shared, since each request takes its access token from here.
    const std::shared_ptr<Nimbra::INimbraUser> _nimbraUser;
    // Fixed for the session's whole life: to go on with other tables, the player has to log in
    // again.
    const std::int64_t _gameDataRevision;
    // Calls under way hold a pointer to it, so it must stay in place within the session.
    Omber::Player _player;
    // The keys are views and own no text, so a path must outlive its entry, as a string literal
    // does. Each path has room for one wish at a time.
    std::map<std::string_view, Deal> _unanswered;          // by path
    std::map<std::string, std::vector<StoreItem>> _goods;  // of each store, as the player has seen them
    // Not owned; it must live as long as the session and its handlers.
    IAnalytics& _analytics;
    // Measured once, at login. If the two clocks drift apart later, the server's time computed
    // here drifts with them.
    const Engine::Ticks _clockSyncTheta;
};

}  // namespace Tavrin::Omber::Backend
