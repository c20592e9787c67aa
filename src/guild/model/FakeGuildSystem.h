/*
 * Holds made-up guilds and people in memory, with one object standing behind both interfaces:
 * IGuildModel asks and IGuildOperation changes. People and guilds are kept by shared pointer, so
 * one record can stand in several lists, and whoever alters it alters it for all who hold it. The
 * player is such a record as well, wrapped in a FakePlayerData that adds his purse and the signals
 * pages listen to. Random picks from a list go through AnyOf, which leans on Uniform.
 */
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "guild/model/IGuildModel.h"
#include "guild/model/IGuildOperation.h"

namespace Engine {
class Clock;
class Random;
}  // namespace Engine
namespace Tavrin::Omber {
class GameData;
class IPlayer;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI::Guild {

// Guilds without a server, to try pages with. It knows one player, believes most of what he says, and forgets him.
class FakeGuildSystem final : public IGuildModel, public IGuildOperation {
public:
    template <class T>
    using Answer = Tessel::MonadPtr<T>;

    // One person in full. The team and the assistant lie beside Member because PlayerProfileData
    // carries them too, while the lists of members hand out GuildMemberData.
    struct FakePlayerDetailData {
        GuildMemberData Member;  // as everybody sees it
        std::vector<SharedHero> Team;
        // Somebody who has picked no assistant has this empty hero, so that the field is filled
        // from the start.
        SharedHero Assistant = HeroForInspect::GuestEmptyHero();
    };
    using Person = std::shared_ptr<FakePlayerDetailData>;
    // Members are the Persons themselves, not copies of their data: a change to a Person shows in
    // his guild without writing it there again.
    struct FakeGuildDetailData {
        GuildData Data;
        std::vector<Person> Members;
        bool LevelUpgradeChecked = false;
    };
    // Defined below the class. Until then it is incomplete, which is enough for a shared pointer
    // and for the reference that Player() returns.
    class FakePlayerData;

    // All outlive it.
    FakeGuildSystem(const IPlayer& player, const GameData& gameData, Engine::Random& random,
                    const Engine::Clock& clock);

    // This refers to the pointer inside _playerData. Copy it to keep the player's data alive by
    // itself.
    const std::shared_ptr<ILocalPlayerData>& LocalPlayerData() const override { return _playerData->LocalData; }
    // The player with what a test may change, and his guild.
    FakePlayerData& Player() { return *_player; }
    // Null while the player has no guild. The pointer owns nothing, so ask again after he has
    // joined or quit instead of keeping it.
    FakeGuildDetailData* OwnGuild() { return _ownGuild.get(); }

    Answer<int> GetPartialNumberOfGuilds(const std::string& locale) override;
    Answer<std::vector<GuildInfoData>> GetGuilds(int startIndex, int amount, const std::string& locale) override;
    Answer<GuildData> GetInvolvingGuild() override;
    Answer<std::vector<GuildMemberData>> GetInvolvingGuildMembers(int startIndex, int amount) override;
    Answer<GuildMemberData> GetInvolvingGuildMember(const std::string& memberId) override;
    Answer<int> GetInvolvingGuildNumberOfApplicants() override;
    Answer<std::vector<GuildApplicantData>> GetInvolvingGuildApplicants(int startIndex, int amount) override;
    Answer<std::shared_ptr<const GuildPlayerData>> GetPlayerData() override;
    Answer<GuildStatusData> GetGuildStatus(const std::string& locale) override;
    Answer<GuildExchangeRateData> GetGuildExchangeRate() override;
    Answer<PlayerProfileData> GetOtherPlayerProfileData(const std::string& playerId) override;
    Answer<GuildStoreData> GetGuildStore() override;

    Answer<JoinGuildOperationResult> SendInvitationCode(const std::string& code, const std::string& locale) override;
    Answer<None> CreateGuild(const std::string& name, const std::string& locale) override;
    Answer<std::vector<GuildInfoData>> QuitGuild(const std::string& locale) override;
    Answer<JoinGuildOperationResult> RequestApplication(const std::string& guildId, const std::string& locale) override;
    Answer<JoinGuildOperationResult> WithdrawApplication(const std::string& guildId,
                                                         const std::string& locale) override;
    Answer<std::vector<GuildMemberData>> KickGuildMember(const std::string& memberId) override;
    Answer<std::vector<GuildMemberData>> AssignGuildMember(const std::string& memberId,
                                                           GuildPosition position) override;
    Answer<std::vector<GuildApplicantData>> UpdateGuildAutoAcceptApplicationsSetting(bool isAutoAccepted) override;
    Answer<None> UpdateGuildDescription(const std::string& description) override;
    Answer<None> UpdateGuildAnnouncement(const std::string& announcement) override;
    Answer<GuildData> LevelUpGuild() override;
    Answer<None> DonateGuild(int coin, int ring) override;
    Answer<None> UpdatePlayerAssistant(const SharedHero& assistant) override;
    Answer<None> UpdatePlayerSummary(const std::string& summary) override;
    Answer<std::vector<GuildApplicantData>> ApproveGuildApplication(const std::string& applicantId,
                                                                    bool isApprove) override;
    Answer<None> ClearGuildUpgradeHint() override;
    Answer<BuyItemData> BuyGuildStoreItem(int shelfNo) override;

private:
    using Guild = std::shared_ptr<FakeGuildDetailData>;

    // A guild's number follows its word, and a player's his nickname.
    static const std::array<const char*, 159> _guildFakeNames;
    static const std::array<const char*, 269> _memberFakeNames;

    Person CreatePlayerData();
    std::vector<SharedHero> CreateRandomTeam(int count);
    Guild CreateGuildData(int index);
    GuildStoreData CreateStoreData();
    int Uniform(int least, int most);
    // Picks an index from 0 to size - 1, both ends included: for the 159 guild words that is
    // Uniform(0, 158). The list must not be empty, or the range would be 0 to -1. What comes back
    // refers into the list, so the list has to live as long as the result is used. Nothing is
    // taken out, so the same element can come again.
    template <class List>
    const auto& AnyOf(const List& list) {
        return list[static_cast<std::size_t>(Uniform(0, static_cast<int>(std::size(list)) - 1))];
    }

    // Gives a reference, so callers needn't test for null as they must with OwnGuild().
    FakeGuildDetailData& Own() const;  // refuses when there is none
    Person MemberOf(const std::string& memberId) const;
    // This and the next two build new vectors, so sorting or cutting the result leaves the order
    // of the stored lists alone.
    std::vector<GuildInfoData> AllGuilds() const;
    std::vector<GuildMemberData> AllMembers() const;
    std::vector<GuildApplicantData> AllApplicants() const;
    bool CanLevelUp() const;
    // The key is its id or its invite code. Cancelling takes an application back.
    JoinGuildOperationResult JoinGuild(const std::string& key, bool byCode, bool isCancel);
    void Approve(const std::string& applicantId, bool isApprove);

    const GameData& _gameData;
    Engine::Random& _random;
    const Engine::Clock& _clock;
    std::vector<Guild> _guilds;
    Guild _ownGuild;
    std::vector<Person> _allPlayers, _applicants;
    GuildStoreData _store;
    bool _isSetGuildAssistant = false;
    int _playersCount = 0;
    // Kept under its full type, so that Player() can hand it out without a cast.
    std::shared_ptr<FakePlayerData> _player;
    std::shared_ptr<GuildPlayerData> _playerData;
};

// The player as these guilds see him.
class FakeGuildSystem::FakePlayerData final : public ILocalPlayerData {
public:
    FakePlayerData(const IPlayer& player, Person detail);

    // Refers into the record behind DetailData, so it holds only while that Person lives.
    // GuildId() gives a copy instead, which outlasts a change of guild.
    const std::string& OID() const override { return DetailData->Member.MemberId; }
    std::string GuildId() const override { return DetailData->Member.GuildId; }
    int Prestige() const override { return DetailData->Member.Prestige; }
    int Coin() const override { return CoinCount; }
    int Ring() const override { return RingCount; }
    int Medal() const override { return MedalCount; }
    const HeroPack& Heroes() const override { return _heroes; }
    // The accessors are const but give out signals that can be altered, which is why the signals
    // below are mutable.
    Engine::Signal<const std::optional<std::string>&>& OnGuildChanged() const override { return _guildChanged; }
    Engine::Signal<const std::string&>& OnPlayerNameChanged() const override { return _nameChanged; }
    Engine::Signal<const std::string&>& OnAvatarChanged() const override { return _avatarChanged; }

    void SetGuildId(const std::string& value);

    // Public, so that a test can fill the purse directly. Coin(), Ring() and Medal() read these at
    // each call, so a new number counts at once, though setting one raises no signal.
    int CoinCount = 0, RingCount = 0, MedalCount = 0;
    Person DetailData;

private:
    // A reference, not a copy: the pack must outlive this object, and changes to it show through
    // Heroes().
    const HeroPack& _heroes;
    mutable Engine::Signal<const std::optional<std::string>&> _guildChanged;
    mutable Engine::Signal<const std::string&> _nameChanged, _avatarChanged;
};

}  // namespace Tavrin::Omber::GUI::Guild
