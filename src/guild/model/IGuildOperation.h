#pragma once

#include "async/monads/Monad.h"
#include "guild/model/GuildRecords.h"

namespace Tavrin::Omber::GUI::Guild {

// What the guild's pages change. The same rules as for questions.
class IGuildOperation {
public:
    template <class T>
    using Answer = Tessel::MonadPtr<T>;
    using None = Tessel::None;

    virtual ~IGuildOperation() = default;

    virtual Answer<JoinGuildOperationResult> SendInvitationCode(const std::string& code, const std::string& locale) = 0;
    virtual Answer<None> CreateGuild(const std::string& name, const std::string& locale) = 0;
    // The guilds that he can choose from now.
    virtual Answer<std::vector<GuildInfoData>> QuitGuild(const std::string& locale) = 0;
    virtual Answer<JoinGuildOperationResult> RequestApplication(const std::string& guildId,
                                                                const std::string& locale) = 0;
    virtual Answer<JoinGuildOperationResult> WithdrawApplication(const std::string& guildId,
                                                                 const std::string& locale) = 0;
    // Both answer with all members, in any order.
    virtual Answer<std::vector<GuildMemberData>> KickGuildMember(const std::string& memberId) = 0;
    virtual Answer<std::vector<GuildMemberData>> AssignGuildMember(const std::string& memberId,
                                                                   GuildPosition position) = 0;
    // The applicants who are left.
    virtual Answer<std::vector<GuildApplicantData>> UpdateGuildAutoAcceptApplicationsSetting(bool isAutoAccepted) = 0;
    virtual Answer<None> UpdateGuildDescription(const std::string& description) = 0;
    virtual Answer<None> UpdateGuildAnnouncement(const std::string& announcement) = 0;
    virtual Answer<GuildData> LevelUpGuild() = 0;
    virtual Answer<None> DonateGuild(int coin, int ring) = 0;
    virtual Answer<None> UpdatePlayerAssistant(const SharedHero& assistant) = 0;
    virtual Answer<None> UpdatePlayerSummary(const std::string& summary) = 0;
    // The applicants who are left.
    virtual Answer<std::vector<GuildApplicantData>> ApproveGuildApplication(const std::string& applicantId,
                                                                            bool isApprove) = 0;
    virtual Answer<None> ClearGuildUpgradeHint() = 0;
    virtual Answer<BuyItemData> BuyGuildStoreItem(int shelfNo) = 0;
};

}  // namespace Tavrin::Omber::GUI::Guild
