/*
 * Keeps lists and the own guild between two questions, each in an optional of its own. Whoever
 * receives an answer puts the extra parts in with the setters, and the getters move them out
 * again, leaving nothing behind. An empty optional means that nothing was brought and one has to
 * ask, while an empty vector means that the list is known and has nobody in it.
 */
#pragma once

#include <optional>
#include <utility>

#include "guild/model/GuildDataAdaptor.h"

namespace Tavrin::Omber::GUI::Guild {

// What an answer has brought beside what was asked for, so that the next page needn't ask. Each part is taken once.
class GuildCache {
public:
    template <class T>
    using Part = std::optional<std::vector<T>>;

    Part<GuildInfoData> FromOtherAPIsGuilds;
    Part<GuildMemberData> FromOtherAPIsGuildMembers;
    std::optional<GuildData> FromOtherAPIsOwnGuild;
    Part<GuildApplicantData> FromOtherAPIsApplicants;

    // Replaces what was there; lists are not joined. This one takes records ready for the pages,
    // while the other setters convert the server's.
    void SetGuilds(const std::vector<GuildInfoData>& guilds) { FromOtherAPIsGuilds = guilds; }
    void SetGuildMembers(const std::vector<Backend::GuildMemberData>& members) {
        FromOtherAPIsGuildMembers = GuildDataAdaptor::ConvertData(members);
    }
    void SetApplicants(const std::vector<Backend::GuildApplicantData>& applicants) {
        FromOtherAPIsApplicants = GuildDataAdaptor::ConvertData(applicants);
    }
    void SetOwnGuild(const Backend::GuildData& guild) { FromOtherAPIsOwnGuild = GuildDataAdaptor::ConvertData(guild); }

    // std::exchange hands over the value and puts an empty optional in its place, so a second call
    // gets nothing until the part is set again.
    Part<GuildInfoData> GetGuilds() { return std::exchange(FromOtherAPIsGuilds, {}); }
    Part<GuildMemberData> GetGuildMembers() { return std::exchange(FromOtherAPIsGuildMembers, {}); }
    std::optional<GuildData> GetOwnGuild() { return std::exchange(FromOtherAPIsOwnGuild, {}); }
    Part<GuildApplicantData> GetApplicants() { return std::exchange(FromOtherAPIsApplicants, {}); }

    // A part of the list; all of it is gone then.
    Part<GuildInfoData> GetGuilds(int startIndex, int amount) { return SliceOf(GetGuilds(), startIndex, amount); }
    Part<GuildApplicantData> GetApplicants(int startIndex, int amount) {
        return SliceOf(GetApplicants(), startIndex, amount);
    }

    void ClearCache() { *this = {}; }

private:
    // Keeps "not brought" apart from "nothing in this range": without a list the result is empty,
    // but with one it holds a vector, even if that has no elements.
    template <class T>
    static Part<T> SliceOf(const Part<T>& list, int startIndex, int amount) {
        return list ? Part<T>(Slice(*list, startIndex, amount)) : std::nullopt;
    }
};

}  // namespace Tavrin::Omber::GUI::Guild
