#pragma once

#include <optional>
#include <string>
#include <vector>

#include "async/monads/Chains.h"
#include "data/backend/APIResponse.h"
#include "data/backend/GuildAnswers.h"
#include "data/backend/StoreAnswers.h"

namespace Tavrin::Omber::Backend {

// A call that is sent once somebody runs it. Its error is the server's, with a code, or says why there is no answer.
template <class T, class TMeta = void>
using Answer = Tessel::MonadPtr<APIResponse<T, TMeta>>;

// What guilds need of the game server.
class IGuildBackendUser {
public:
    virtual ~IGuildBackendUser() = default;

    virtual Answer<CreateGuildResult> CreateGuild(const std::string& name, const std::string& locale) = 0;
    // By id or by invitation, whichever there is. Cancelling takes an application back.
    virtual Answer<JoinGuildResult> JoinGuild(const std::optional<std::string>& guildId, bool isCancel,
                                              const std::optional<std::string>& inviteCode,
                                              const std::string& locale) = 0;
    virtual Answer<std::vector<GuildApplicantData>> ApproveGuildApplication(const std::string& guildId,
                                                                            const std::string& applicantOid,
                                                                            bool isApprove) = 0;
    virtual Answer<std::vector<GuildInfo>> QueryGuild(const std::string& locale) = 0;
    // The type says which of the two texts is meant: "description" or "announcement".
    virtual Answer<UpdateGuildResult> UpdateGuild(const std::string& guildId, const std::string& updateType,
                                                  const std::optional<std::string>& description,
                                                  const std::optional<std::string>& announcement) = 0;
    // The same: "summary" or "assistant".
    virtual Answer<UpdateMemberResult> UpdateGuildMember(const std::string& updateType,
                                                         const std::optional<std::string>& summary,
                                                         const std::shared_ptr<HeroForInspect>& assistant) = 0;
    virtual Answer<CheckGuildResult> CheckStillInGuild() = 0;
    virtual Answer<GetGuildCountResult> GetGuildCount() = 0;
    virtual Answer<ExchangeRateResult> GetGuildExchangeRate() = 0;
    virtual Answer<GuildData> GetGuildInfo(const std::string& guildId) = 0;
    virtual Answer<CheckRedDotResult> CheckRedDot(const std::string& guildId) = 0;
    virtual Answer<GuildStatusResult> GetGuildStatus(const std::string& locale) = 0;
    virtual Answer<std::vector<GuildMemberData>> GetGuildMembers(const std::string& guildId) = 0;
    virtual Answer<GuildMemberData> GetGuildMember(const std::string& guildId, const std::string& memberOid) = 0;
    virtual Answer<DonateGuildResult> DonateGuild(const std::string& guildId, int coin, int ring) = 0;
    virtual Answer<GuildData> LevelUpGuild(const std::string& guildId) = 0;
    virtual Answer<std::vector<GuildMemberData>> KickGuildMember(const std::string& guildId,
                                                                 const std::string& memberOid) = 0;
    virtual Answer<QuitGuildResult> QuitGuild(const std::string& guildId, const std::string& locale) = 0;
    virtual Answer<std::vector<GuildMemberData>> AssignGuildMember(const std::string& guildId,
                                                                   const std::string& memberOid, int position) = 0;
    virtual Answer<std::vector<GuildApplicantData>> ListGuildApplicants(const std::string& guildId) = 0;
    virtual Answer<std::vector<GuildApplicantData>> AutoAcceptGuildApplications(const std::string& guildId,
                                                                                bool joinNeedApproval) = 0;
    virtual Answer<GetGuildAssistantsData> GetGuildAssistants() = 0;
    virtual Answer<HeroEntity> BorrowGuildAssistant(const std::string& guildId, const std::string& memberOid) = 0;

    virtual Answer<GetPlayerProfileData> GetPlayerProfile(const std::string& targetOid) = 0;
    virtual Answer<GetStoreData> GetStore(const std::string& storeType) = 0;
    virtual Answer<BuyItemData> BuyItem(const std::string& storeType, int shelfNo) = 0;
};

}  // namespace Tavrin::Omber::Backend
