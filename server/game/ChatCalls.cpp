// The chat of guilds. Only members read and write, and the server says who has written what and when.

#include "data/backend/ChatCalls.h"
#include "engine/text/Dates.h"
#include "server/game/Calls.h"
#include "server/game/Guilds.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

constexpr int kMostColumns = 200;  // of a sentence
constexpr int kMostMessages = 300;
constexpr std::int64_t kPresentSeconds = 120;
constexpr char kLive = '_';  // before a sentence's id, which else could be the number of a written line

bool IsMember(const Visit& visit, const std::string& guild) {
    return !guild.empty() && visit.state.GuildId.value_or("") == guild;
}

std::int64_t LastNumber(Visit& visit, const std::string& guild) {
    return std::stoll(visit.Rows().Run("SELECT COALESCE(MAX(number), 0) FROM messages WHERE guild = ?", {guild})[0][0]);
}

// What a written person has said is read in the reader's language.
std::string TextOf(const Visit& visit, const std::string& own, const std::string& text) {
    if (!text.empty() || own.empty()) return text;
    const std::size_t line = std::stoul(own);
    return line < visit.world.said.size() ? In(visit.world.said[line].text, visit.player.locale) : text;
}

// Those of a guild; the first value is its id.
std::vector<ChatMessage> Read(Visit& visit, const std::string& which, const std::vector<Database::Value>& values) {
    const std::string query =
        "SELECT number, sender, own, text, key, concerns, sent FROM messages WHERE guild = ? AND " + which;
    std::vector<ChatMessage> messages;
    for (const auto& row : visit.Rows().Run(query.c_str(), values)) {
        const bool isOwn = row[1] == visit.state.ObjectId && row[2].starts_with(kLive);
        messages.push_back({std::stoll(row[0]), isOwn ? row[2].substr(1) : "", row[1], TextOf(visit, row[2], row[3]),
                            row[4], row[5], Engine::FromUnixSeconds(std::stoll(row[6]))});
    }
    return messages;
}

void Write(Visit& visit, const std::string& guild, const ChatSentence& sentence) {
    const std::string text = visit.world.data.DisableWordTrie.Filter(Legible(sentence.Text, kMostColumns), '*');
    const std::string& sender = visit.state.ObjectId;
    const std::string id = kLive + sentence.Id.substr(0, 64);
    if (text.empty()) return;
    if (!visit.Rows().Run("SELECT 1 FROM messages WHERE sender = ? AND own = ?", {sender, id}).empty()) return;
    visit.Rows().Run("INSERT INTO messages VALUES (?, ?, ?, ?, '', '', ?, ?)",
                     {guild, LastNumber(visit, guild) + 1, sender, id, text, Engine::ToUnixSeconds(visit.now)});
    visit.Count("messagesSent");
}

}  // namespace

void AddChatCalls(Calls& calls) {
    calls.On([](Visit& visit, const ChatExchange& wish) {
        ChatAnswer answer;
        answer.IsMember = IsMember(visit, wish.Group);
        if (!answer.IsMember) return answer;
        for (std::size_t i = 0; i < std::min(wish.Sentences.size(), wish.kMostSentences); ++i) {
            Write(visit, wish.Group, wish.Sentences[i]);
        }
        answer.Last = LastNumber(visit, wish.Group);
        if (wish.After < 0) return answer;
        answer.Messages = Read(visit, "number > ? ORDER BY number LIMIT ?", {wish.Group, wish.After, kMostMessages});
        return answer;
    });
    calls.On([](Visit& visit, const ChatHistory& wish) {
        ChatAnswer answer;
        answer.IsMember = IsMember(visit, wish.Group);
        if (!answer.IsMember) return answer;
        answer.Last = LastNumber(visit, wish.Group);
        answer.Messages = Read(
            visit, "number < ? ORDER BY number DESC LIMIT ?",
            {wish.Group, wish.Before > 0 ? wish.Before : answer.Last + 1, std::clamp(wish.Count, 0, kMostMessages)});
        std::ranges::reverse(answer.Messages);
        return answer;
    });
    calls.On([](Visit& visit, const ChatPresence& wish) {
        ChatPresenceAnswer answer;
        if (!IsMember(visit, wish.Group)) return answer;
        for (const std::string& oid : OwnGuild(visit).members) {
            const StoredPlayer& member = visit.Other(oid);
            const bool isHere = visit.now - member.seen < kPresentSeconds * Engine::kTicksPerSecond;
            if (isHere && member.person.empty()) answer.Present.push_back(oid);
        }
        return answer;
    });
}

}  // namespace StandIn
