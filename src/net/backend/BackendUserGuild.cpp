#include "data/analytics/EventRecords.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

using Engine::ToJson;

namespace {

constexpr std::string_view kLevelUp = "/guild/levelup";

}  // namespace

Answer<CreateGuildResult> BackendUser::CreateGuild(const std::string& name, const std::string& locale) {
    return Ask<CreateGuildResult>(Post("/guild/create", {{"name", name}, {"locale", locale}}).Unhurried(),
                                  Reported(&IAnalytics::LogCreateGuild));
}

Answer<JoinGuildResult> BackendUser::JoinGuild(const std::optional<std::string>& guildId, bool isCancel,
                                               const std::optional<std::string>& inviteCode,
                                               const std::string& locale) {
    return Ask<JoinGuildResult>(Post("/guild/join", {{"guildId", ToJson(guildId)},
                                                     {"isCancel", isCancel},
                                                     {"inviteCode", ToJson(inviteCode)},
                                                     {"locale", locale}})
                                    .Unhurried(),
                                Accepted());
}

Answer<std::vector<GuildApplicantData>> BackendUser::ApproveGuildApplication(const std::string& guildId,
                                                                             const std::string& applicantOid,
                                                                             bool isApprove) {
    return Ask<std::vector<GuildApplicantData>>(
        Post("/guild/approve", {{"guildId", guildId}, {"applicantOid", applicantOid}, {"isApprove", isApprove}})
            .Unhurried());
}

Answer<std::vector<GuildInfo>> BackendUser::QueryGuild(const std::string& locale) {
    return Ask<std::vector<GuildInfo>>(Post("/guild/query", {{"locale", locale}}));
}

Answer<UpdateGuildResult> BackendUser::UpdateGuild(const std::string& guildId, const std::string& updateType,
                                                   const std::optional<std::string>& description,
                                                   const std::optional<std::string>& announcement) {
    return Ask<UpdateGuildResult>(Post("/guild/update", {{"guildId", guildId},
                                                         {"updateType", updateType},
                                                         {"description", ToJson(description)},
                                                         {"announcement", ToJson(announcement)}})
                                      .Unhurried());
}

Answer<UpdateMemberResult> BackendUser::UpdateGuildMember(const std::string& updateType,
                                                          const std::optional<std::string>& summary,
                                                          const std::shared_ptr<HeroForInspect>& assistant) {
    return Ask<UpdateMemberResult>(
        Post("/guild/member/update",
             {{"updateType", updateType}, {"summary", ToJson(summary)}, {"assistant", ToJson(assistant)}})
            .Unhurried());
}

// These two lie below the address of the server, the others at its root.
Answer<CheckGuildResult> BackendUser::CheckStillInGuild() { return Ask<CheckGuildResult>(Get("guild/check")); }

Answer<GetGuildCountResult> BackendUser::GetGuildCount() { return Ask<GetGuildCountResult>(Get("guild/count")); }
Answer<ExchangeRateResult> BackendUser::GetGuildExchangeRate() {
    return Ask<ExchangeRateResult>(Get("/guild/donate").WithoutRevision());
}

Answer<GuildData> BackendUser::GetGuildInfo(const std::string& guildId) {
    // Whoever has seen which level it has means the next one.
    return Ask<GuildData>(Post("/guild/info", {{"guildId", guildId}}).Unhurried(),
                          [this](const auto&) { _unanswered.erase(kLevelUp); });
}

Answer<CheckRedDotResult> BackendUser::CheckRedDot(const std::string& guildId) {
    return Ask<CheckRedDotResult>(Post("/guild/reddot", {{"guildId", guildId}}).Unhurried());
}

Answer<GuildStatusResult> BackendUser::GetGuildStatus(const std::string& locale) {
    return Ask<GuildStatusResult>(Post("/guild/status", {{"locale", locale}}), Accepted());
}

Answer<std::vector<GuildMemberData>> BackendUser::GetGuildMembers(const std::string& guildId) {
    return Ask<std::vector<GuildMemberData>>(Post("/guild/members", {{"guildId", guildId}}).Unhurried());
}

Answer<GuildMemberData> BackendUser::GetGuildMember(const std::string& guildId, const std::string& memberOid) {
    return Ask<GuildMemberData>(Post("/guild/member", {{"guildId", guildId}, {"memberOid", memberOid}}).Unhurried());
}

Answer<DonateGuildResult> BackendUser::DonateGuild(const std::string& guildId, int coin, int ring) {
    return AskOnce<DonateGuildResult>(
        Post("/guild/donate", {{"guildId", guildId}, {"coin", coin}, {"ring", ring}}).Unhurried(),
        guildId + " " + std::to_string(coin) + " " + std::to_string(ring), [=, this](const auto& answer) {
            _analytics.LogDonateGuild({guildId, answer.Data});
            _player.Accept(answer.Data);
        });
}

Answer<GuildData> BackendUser::LevelUpGuild(const std::string& guildId) {
    return AskOnce<GuildData>(Post(kLevelUp, {{"guildId", guildId}}), guildId, [this](const auto& answer) {
        _analytics.LogLevelUpGuild({answer.Data.GuildId, answer.Data.Level});
    });
}

Answer<std::vector<GuildMemberData>> BackendUser::KickGuildMember(const std::string& guildId,
                                                                  const std::string& memberOid) {
    return Ask<std::vector<GuildMemberData>>(Post("/guild/kick", {{"guildId", guildId}, {"memberOid", memberOid}}));
}

Answer<QuitGuildResult> BackendUser::QuitGuild(const std::string& guildId, const std::string& locale) {
    return Ask<QuitGuildResult>(Post("/guild/quit", {{"guildId", guildId}, {"locale", locale}}),
                                [this](const auto& answer) {
                                    _analytics.LogQuitGuild(Analytics::QuitGuildEventProperty(answer.Data));
                                    _player.Accept(answer.Data);
                                });
}

Answer<std::vector<GuildMemberData>> BackendUser::AssignGuildMember(const std::string& guildId,
                                                                    const std::string& memberOid, int position) {
    return Ask<std::vector<GuildMemberData>>(
        Post("/guild/assign", {{"guildId", guildId}, {"memberOid", memberOid}, {"position", position}}));
}

Answer<std::vector<GuildApplicantData>> BackendUser::ListGuildApplicants(const std::string& guildId) {
    return Ask<std::vector<GuildApplicantData>>(Post("/guild/applicants/list", {{"guildId", guildId}}));
}

Answer<std::vector<GuildApplicantData>> BackendUser::AutoAcceptGuildApplications(const std::string& guildId,
                                                                                 bool joinNeedApproval) {
    return Ask<std::vector<GuildApplicantData>>(
        Post("/guild/applications/update", {{"guildId", guildId}, {"joinNeedApproval", joinNeedApproval}}));
}

Answer<GetGuildAssistantsData> BackendUser::GetGuildAssistants() {
    return Ask<GetGuildAssistantsData>(Get("/guild/assistants"), Accepted());
}

Answer<HeroEntity> BackendUser::BorrowGuildAssistant(const std::string& guildId, const std::string& memberOid) {
    return Ask<HeroEntity>(Post("/guild/assistant/borrow", {{"guildId", guildId}, {"memberOid", memberOid}}));
}

}  // namespace Tavrin::Omber::Backend
