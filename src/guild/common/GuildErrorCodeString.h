#pragma once

// What the server has against a wish, as it says it.
namespace Tavrin::Omber::GUI::Guild::GuildErrorCodeString {

inline constexpr const char* DO_NOT_HAVE_GUILD = "DO_NOT_HAVE_GUILD";
inline constexpr const char* ALREADY_HAVE_GUILD = "ALREADY_HAVE_GUILD";
inline constexpr const char* JOIN_GUILD_COOL_DOWN = "JOIN_GUILD_COOL_DOWN";
inline constexpr const char* REACH_MAX_GUILD_APPLICATIONS = "REACH_MAX_GUILD_APPLICATIONS";
inline constexpr const char* GUILD_NOT_FOUND = "GUILD_NOT_FOUND";
inline constexpr const char* REACH_MAX_GUILD_MEMBERS = "REACH_MAX_GUILD_MEMBERS";
inline constexpr const char* INVITE_CODE_NOT_FOUND = "INVITE_CODE_NOT_FOUND";
inline constexpr const char* GUILD_NAME_DUP = "GUILD_NAME_DUP";
inline constexpr const char* NO_PERMISSION = "NO_PERMISSION";
inline constexpr const char* APPLICANT_NOT_FOUND = "APPLICANT_NOT_FOUND";
inline constexpr const char* REACH_MAX_DEPUTY_LEADERS = "REACH_MAX_DEPUTY_LEADERS";
inline constexpr const char* MEMBER_NOT_FOUND = "MEMBER_NOT_FOUND";
inline constexpr const char* BUY_ITEM_EXPIRED = "BUY_ITEM_EXPIRED";
inline constexpr const char* INSUFFICIENT_CURRENCY = "INSUFFICIENT_CURRENCY";
inline constexpr const char* BUY_ITEM_OUT_OF_STOCK = "BUY_ITEM_OUT_OF_STOCK";
inline constexpr const char* INSUFFICIENT_MEDAL = "INSUFFICIENT_MEDAL";
inline constexpr const char* REACH_MAX_GUILD_LEVEL = "REACH_MAX_GUILD_LEVEL";
inline constexpr const char* INSUFFICIENT_GUILD_LEVEL = "INSUFFICIENT_GUILD_LEVEL";
inline constexpr const char* LEVLE_UP_GUILD_FAILED = "LEVLE_UP_GUILD_FAILED";
inline constexpr const char* INVALID_NAME = "INVALID_NAME";

}  // namespace Tavrin::Omber::GUI::Guild::GuildErrorCodeString
