/*
 * Sends each change a player can make to the backend and maps the answer to what the page shows
 * next. The guild's id is taken from the local player data at the moment of the call. Nothing here
 * writes to that data or to the cache, so callers have to use the returned records or ask the
 * model again.
 */
#include "guild/model/GuildOperation.h"

#include "data/backend/GuildCalls.h"
#include "data/backend/StoreCalls.h"
#include "guild/model/GuildDataAdaptor.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::MonadPtr;
using Tessel::None;

namespace {

constexpr auto kConverted = [](const auto& answer) { return GuildDataAdaptor::ConvertData(answer.Data); };
// For calls where only the finish matters: the answer's content is dropped.
constexpr auto kNone = [](const auto&) { return None(); };

}  // namespace

// Joining, applying and withdrawing all go through the backend's JoinGuild. Here the guild is
// known only by its code, so the id is left out; the two methods further down give the id and
// leave out the code.
MonadPtr<JoinGuildOperationResult> GuildOperation::SendInvitationCode(const std::string& code,
                                                                      const std::string& locale) {
    return _backendUser.JoinGuild(std::nullopt, false, code, locale)->Map(kConverted);
}

MonadPtr<None> GuildOperation::CreateGuild(const std::string& name, const std::string& locale) {
    return _backendUser.CreateGuild(name, locale)->Map(kNone);
}

// The answer brings guilds for the given locale, so a player who now has none can be shown a
// choice without another question.
MonadPtr<std::vector<GuildInfoData>> GuildOperation::QuitGuild(const std::string& locale) {
    return _backendUser.QuitGuild(_player->GuildId(), locale)->Map([](const auto& answer) {
        return answer.Data.Guilds;
    });
}

MonadPtr<JoinGuildOperationResult> GuildOperation::RequestApplication(const std::string& guildId,
                                                                      const std::string& locale) {
    return _backendUser.JoinGuild(guildId, false, std::nullopt, locale)->Map(kConverted);
}

MonadPtr<JoinGuildOperationResult> GuildOperation::WithdrawApplication(const std::string& guildId,
                                                                       const std::string& locale) {
    // Differs from RequestApplication only in the flag, true here, which takes the application
    // back.
    return _backendUser.JoinGuild(guildId, true, std::nullopt, locale)->Map(kConverted);
}

MonadPtr<std::vector<GuildMemberData>> GuildOperation::KickGuildMember(const std::string& memberId) {
    return _backendUser.KickGuildMember(_player->GuildId(), memberId)->Map(kConverted);
}

MonadPtr<std::vector<GuildMemberData>> GuildOperation::AssignGuildMember(const std::string& memberId,
                                                                         GuildPosition position) {
    // The backend wants the position as a number, the same one that GuildDataAdaptor casts back to
    // GuildPosition when members are read.
    return _backendUser.AssignGuildMember(_player->GuildId(), memberId, static_cast<int>(position))->Map(kConverted);
}

MonadPtr<std::vector<GuildApplicantData>> GuildOperation::UpdateGuildAutoAcceptApplicationsSetting(
    bool isAutoAccepted) {
    return _backendUser.AutoAcceptGuildApplications(_player->GuildId(), !isAutoAccepted)->Map(kConverted);
}

MonadPtr<None> GuildOperation::UpdateGuildDescription(const std::string& description) {
    // The word says which field is meant, and the text for the other is left out. The word and the
    // filled argument must be changed together; the announcement below fills the last one instead.
    return _backendUser.UpdateGuild(_player->GuildId(), "description", description, std::nullopt)->Map(kNone);
}

MonadPtr<None> GuildOperation::UpdateGuildAnnouncement(const std::string& announcement) {
    return _backendUser.UpdateGuild(_player->GuildId(), "announcement", std::nullopt, announcement)->Map(kNone);
}

MonadPtr<GuildData> GuildOperation::LevelUpGuild() {
    // The guild comes back whole, so its new level and what is left of its coins and rings can be
    // shown from the answer.
    return _backendUser.LevelUpGuild(_player->GuildId())->Map(kConverted);
}

MonadPtr<None> GuildOperation::DonateGuild(int coin, int ring) {
    return _backendUser.DonateGuild(_player->GuildId(), coin, ring)->Map(kNone);
}

MonadPtr<None> GuildOperation::UpdatePlayerAssistant(const SharedHero& assistant) {
    // Works like UpdateGuild, with a word and one filled argument, but names no guild.
    return _backendUser.UpdateGuildMember("assistant", std::nullopt, assistant)->Map(kNone);
}

MonadPtr<None> GuildOperation::UpdatePlayerSummary(const std::string& summary) {
    return _backendUser.UpdateGuildMember("summary", summary, nullptr)->Map(kNone);
}

MonadPtr<std::vector<GuildApplicantData>> GuildOperation::ApproveGuildApplication(const std::string& applicantId,
                                                                                  bool isApprove) {
    // Approving and refusing are one call told apart by isApprove. Both bring back a list of
    // applicants to show.
    return _backendUser.ApproveGuildApplication(_player->GuildId(), applicantId, isApprove)->Map(kConverted);
}

MonadPtr<None> GuildOperation::ClearGuildUpgradeHint() {
    return _backendUser.CheckRedDot(_player->GuildId())->Map(kNone);
}

MonadPtr<BuyItemData> GuildOperation::BuyGuildStoreItem(int shelfNo) {
    // The store's name must be the one GetGuildStore asks with, since shelfNo counts within that
    // store.
    return _backendUser.BuyItem("guild", shelfNo)->Map(kConverted);
}

}  // namespace Tavrin::Omber::GUI::Guild
