/*
 * Declares one ConvertData for each kind of server record and a template that applies them to
 * whole lists.
 */
#pragma once

#include "guild/model/GuildRecords.h"

namespace Tavrin::Omber::Backend {
struct BuyItemData;
struct GuildStatusResult;
struct JoinGuildResult;
}  // namespace Tavrin::Omber::Backend

// The server's records, as the pages show them.
namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor {

GuildData ConvertData(const Backend::GuildData& data);
GuildMemberData ConvertData(const Backend::GuildMemberData& data);
GuildApplicantData ConvertData(const Backend::GuildApplicantData& data);
PlayerProfileData ConvertData(const Backend::GetPlayerProfileData& data);
GuildStatusData ConvertData(const Backend::GuildStatusResult& data);
JoinGuildOperationResult ConvertData(const Backend::JoinGuildResult& data);
BuyItemData ConvertData(const Backend::BuyItemData& data);

// Picks the overload by the type of the element. Overloads have to be declared above this point,
// or the template won't find them. all[0] stands in decltype and is never evaluated, so an empty
// list is fine and gives an empty one.
template <class T>
auto ConvertData(const std::vector<T>& all) {
    std::vector<decltype(ConvertData(all[0]))> converted;
    converted.reserve(all.size());
    for (const T& data : all) converted.push_back(ConvertData(data));
    return converted;
}

}  // namespace Tavrin::Omber::GUI::Guild::GuildDataAdaptor
