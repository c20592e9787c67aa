#pragma once

#include "guild/model/IGuildOperation.h"
#include "net/backend/IGuildBackendUser.h"

namespace Tavrin::Omber::GUI::Guild {

// Changes things at the game server.
class GuildOperation final : public IGuildOperation {
public:
    // The backend outlives it.
    GuildOperation(std::shared_ptr<ILocalPlayerData> player, Backend::IGuildBackendUser& backendUser)
        : _player(std::move(player)), _backendUser(backendUser) {}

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
    const std::shared_ptr<ILocalPlayerData> _player;
    Backend::IGuildBackendUser& _backendUser;
};

}  // namespace Tavrin::Omber::GUI::Guild
