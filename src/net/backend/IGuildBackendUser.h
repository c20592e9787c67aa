/*
 * Declares the guild actions as pure virtual methods that return an Answer, so that a caller can
 * run them without knowing how the requests are made. IBackendUser extends the interface with the
 * rest of the game. Result types are merely declared, within the signatures, which keeps their
 * definitions out of this header; whoever reads an answer has to include those himself.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "data/backend/Call.h"

namespace Tavrin::Omber {
// Declared here because they belong to the outer namespace. Were HeroEntity first named as a
// struct inside Backend, that would make a separate Backend::HeroEntity.
struct HeroEntity;
struct HeroForInspect;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::Backend {

// A call that is sent once somebody runs it. Its error is the server's, with a code, or says why there is no answer.
template <class T, class TMeta = void>
using Answer = Tessel::MonadPtr<APIResponse<T, TMeta>>;

// What guilds need of the game server.
class IGuildBackendUser {
public:
    // Lets an implementation be deleted through a pointer to this interface.
    virtual ~IGuildBackendUser() = default;

    // Writing struct in the return type also declares the name in Backend. Later uses of a type,
    // such as GuildData in LevelUpGuild, can leave the word out, so moving a method up may mean
    // adding it there.
    virtual Answer<struct CreateGuildResult> CreateGuild(const std::string& name, const std::string& locale) = 0;
    // By id or by invitation, whichever there is. Cancelling takes an application back.
    virtual Answer<struct JoinGuildResult> JoinGuild(const std::optional<std::string>& guildId, bool isCancel,
                                                     const std::optional<std::string>& inviteCode,
                                                     const std::string& locale) = 0;
    virtual Answer<std::vector<struct GuildApplicantData>> ApproveGuildApplication(const std::string& guildId,
                                                                                   const std::string& applicantOid,
                                                                                   bool isApprove) = 0;
    virtual Answer<std::vector<struct GuildInfo>> QueryGuild(const std::string& locale) = 0;
    // The type says which of the two texts is meant: "description" or "announcement".
    virtual Answer<struct UpdateGuildResult> UpdateGuild(const std::string& guildId, const std::string& updateType,
                                                         const std::optional<std::string>& description,
                                                         const std::optional<std::string>& announcement) = 0;
    // The same: "summary" or "assistant".
    virtual Answer<struct UpdateMemberResult> UpdateGuildMember(const std::string& updateType,
                                                                const std::optional<std::string>& summary,
                                                                const std::shared_ptr<HeroForInspect>& assistant) = 0;
    virtual Answer<struct CheckGuildResult> CheckStillInGuild() = 0;
    virtual Answer<struct GetGuildCountResult> GetGuildCount() = 0;
    virtual Answer<struct ExchangeRateResult> GetGuildExchangeRate() = 0;
    // In BackendUser its answer also makes the next LevelUpGuild a new wish, even if an earlier
    // one got no answer.
    virtual Answer<struct GuildData> GetGuildInfo(const std::string& guildId) = 0;
    virtual Answer<struct CheckRedDotResult> CheckRedDot(const std::string& guildId) = 0;
    virtual Answer<struct GuildStatusResult> GetGuildStatus(const std::string& locale) = 0;
    virtual Answer<std::vector<struct GuildMemberData>> GetGuildMembers(const std::string& guildId) = 0;
    virtual Answer<GuildMemberData> GetGuildMember(const std::string& guildId, const std::string& memberOid) = 0;
    // Two ints side by side: coin first, then ring. The compiler won't notice if they are swapped.
    virtual Answer<struct DonateGuildResult> DonateGuild(const std::string& guildId, int coin, int ring) = 0;
    virtual Answer<GuildData> LevelUpGuild(const std::string& guildId) = 0;
    virtual Answer<std::vector<GuildMemberData>> KickGuildMember(const std::string& guildId,
                                                                 const std::string& memberOid) = 0;
    virtual Answer<struct QuitGuildResult> QuitGuild(const std::string& guildId, const std::string& locale) = 0;
    virtual Answer<std::vector<GuildMemberData>> AssignGuildMember(const std::string& guildId,
                                                                   const std::string& memberOid, int position) = 0;
    virtual Answer<std::vector<GuildApplicantData>> ListGuildApplicants(const std::string& guildId) = 0;
    virtual Answer<std::vector<GuildApplicantData>> AutoAcceptGuildApplications(const std::string& guildId,
                                                                                bool joinNeedApproval) = 0;
    virtual Answer<struct GetGuildAssistantsData> GetGuildAssistants() = 0;
    virtual Answer<HeroEntity> BorrowGuildAssistant(const std::string& guildId, const std::string& memberOid) = 0;

    // This and the two store methods below aren't about guilds themselves; standing here, they can
    // be called by code that holds just this interface.
    virtual Answer<struct GetPlayerProfileData> GetPlayerProfile(const std::string& targetOid) = 0;
    virtual Answer<struct GetStoreData> GetStore(const std::string& storeType) = 0;
    // The shelfNo is matched with a StoreItem's ShelfNo and is not an index. BackendUser adds item
    // and price to the call if it knows that shelf's goods.
    virtual Answer<struct BuyItemData> BuyItem(const std::string& storeType, int shelfNo) = 0;
};

}  // namespace Tavrin::Omber::Backend
