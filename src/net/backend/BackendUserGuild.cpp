/*
 * Turns guild actions into typed calls and hands them to Ask, which builds the request at once but
 * leaves sending it to whoever runs the result. When the answer comes, a step given here sees it
 * first, then the player's state takes from it what it can accept, and then the caller gets it. A
 * step that logs therefore finds the state as it was before the action. Arguments go into the
 * calls unchecked. GetGuildInfo and LevelUpGuild are linked through _unanswered, from which the
 * first removes the second's entry.
 */
#include "data/analytics/EventRecords.h"
#include "data/backend/GuildCalls.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

Answer<CreateGuildResult> BackendUser::CreateGuild(const std::string& name, const std::string& locale) {
    // Reported makes a step out of an analytics method. Ask runs it on the answer, so a request
    // that gets none logs nothing.
    return Ask(Backend::CreateGuild{name, locale}, Reported(&IAnalytics::LogCreateGuild));
}

// Neither id is checked: two empty optionals still make a call, so it is for the caller to give
// one.
Answer<JoinGuildResult> BackendUser::JoinGuild(const std::optional<std::string>& guildId, bool isCancel,
                                               const std::optional<std::string>& inviteCode,
                                               const std::string& locale) {
    return Ask(Backend::JoinGuild{guildId, isCancel, inviteCode, locale});
}

Answer<std::vector<GuildApplicantData>> BackendUser::ApproveGuildApplication(const std::string& guildId,
                                                                             const std::string& applicantOid,
                                                                             bool isApprove) {
    return Ask(Backend::ApproveGuildApplication{guildId, applicantOid, isApprove});
}

Answer<std::vector<GuildInfo>> BackendUser::QueryGuild(const std::string& locale) {
    return Ask(Backend::QueryGuild{locale});
}

Answer<UpdateGuildResult> BackendUser::UpdateGuild(const std::string& guildId, const std::string& updateType,
                                                   const std::optional<std::string>& description,
                                                   const std::optional<std::string>& announcement) {
    // Type and texts aren't matched here. A caller who names "description" but fills only
    // announcement still gets a request with just that in it.
    return Ask(Backend::UpdateGuild{guildId, updateType, description, announcement});
}

Answer<UpdateMemberResult> BackendUser::UpdateGuildMember(const std::string& updateType,
                                                          const std::optional<std::string>& summary,
                                                          const std::shared_ptr<HeroForInspect>& assistant) {
    return Ask(Backend::UpdateGuildMember{updateType, summary, assistant});
}

Answer<CheckGuildResult> BackendUser::CheckStillInGuild() { return Ask(Backend::CheckStillInGuild()); }

Answer<GetGuildCountResult> BackendUser::GetGuildCount() { return Ask(Backend::GetGuildCount()); }

Answer<ExchangeRateResult> BackendUser::GetGuildExchangeRate() { return Ask(Backend::GetGuildExchangeRate()); }

// LevelUpGuild says which guild, but not which level, so a second level-up looks like the first
// one sent again while that has no answer. Once the guild's data has arrived, the entry under
// LevelUpGuild's path is dropped and the next level-up counts as a new wish.
Answer<GuildData> BackendUser::GetGuildInfo(const std::string& guildId) {
    // Whoever has seen which level it has means the next one.
    return Ask(Backend::GetGuildInfo{guildId},
               [this](const auto&) { _unanswered.erase(Backend::LevelUpGuild::route.path); });
}

Answer<CheckRedDotResult> BackendUser::CheckRedDot(const std::string& guildId) {
    return Ask(Backend::CheckRedDot{guildId});
}

Answer<GuildStatusResult> BackendUser::GetGuildStatus(const std::string& locale) {
    return Ask(Backend::GetGuildStatus{locale});
}

Answer<std::vector<GuildMemberData>> BackendUser::GetGuildMembers(const std::string& guildId) {
    return Ask(Backend::GetGuildMembers{guildId});
}

Answer<GuildMemberData> BackendUser::GetGuildMember(const std::string& guildId, const std::string& memberOid) {
    // The inner braces fill a part of the call that holds both ids; KickGuildMember and
    // BorrowGuildAssistant are built the same way.
    return Ask(Backend::GetGuildMember{{guildId, memberOid}});
}

Answer<DonateGuildResult> BackendUser::DonateGuild(const std::string& guildId, int coin, int ring) {
    // The answer comes after this method has returned, so the step keeps its own copy of guildId;
    // a reference to the parameter could dangle by then.
    return Ask(Backend::DonateGuild{guildId, coin, ring},
               [=, this](const auto& answer) { _analytics.LogDonateGuild({guildId, answer.Data}); });
}

Answer<GuildData> BackendUser::LevelUpGuild(const std::string& guildId) {
    // Guild and level are logged from the answer, not from the argument, so the record has the
    // level that the server reports.
    return Ask(Backend::LevelUpGuild{guildId},
               [this](const auto& answer) { _analytics.LogLevelUpGuild({answer.Data.GuildId, answer.Data.Level}); });
}

Answer<std::vector<GuildMemberData>> BackendUser::KickGuildMember(const std::string& guildId,
                                                                  const std::string& memberOid) {
    return Ask(Backend::KickGuildMember{{guildId, memberOid}});
}

Answer<QuitGuildResult> BackendUser::QuitGuild(const std::string& guildId, const std::string& locale) {
    return Ask(Backend::QuitGuild{guildId, locale},
               [this](const auto& answer) { _analytics.LogQuitGuild(Analytics::QuitGuildEventProperty(answer.Data)); });
}

Answer<std::vector<GuildMemberData>> BackendUser::AssignGuildMember(const std::string& guildId,
                                                                    const std::string& memberOid, int position) {
    return Ask(Backend::AssignGuildMember{guildId, memberOid, position});
}

Answer<std::vector<GuildApplicantData>> BackendUser::ListGuildApplicants(const std::string& guildId) {
    return Ask(Backend::ListGuildApplicants{guildId});
}

Answer<std::vector<GuildApplicantData>> BackendUser::AutoAcceptGuildApplications(const std::string& guildId,
                                                                                 bool joinNeedApproval) {
    return Ask(Backend::AutoAcceptGuildApplications{guildId, joinNeedApproval});
}

Answer<GetGuildAssistantsData> BackendUser::GetGuildAssistants() { return Ask(Backend::GetGuildAssistants()); }

Answer<HeroEntity> BackendUser::BorrowGuildAssistant(const std::string& guildId, const std::string& memberOid) {
    return Ask(Backend::BorrowGuildAssistant{{guildId, memberOid}});
}

}  // namespace Tavrin::Omber::Backend
