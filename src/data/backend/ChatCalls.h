#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

// What the chat of guilds sends to and fro.
namespace Tavrin::Omber::Backend {

// What somebody has to say. The id is his client's own: the same one again is the same sentence.
struct ChatSentence {
    std::string Id;
    std::string Text;

    void Fields(Engine::FieldVisitor& v) {
        v("id", Id);
        v("text", Text);
    }
};

// What was said in a guild, or has happened there.
struct ChatMessage {
    std::int64_t Number = 0;  // of the guild; it grows with each message
    std::string Id;           // of a sentence, for the one who has said it
    std::string Sender;       // none of what has happened
    std::string Text;
    std::string Key;       // what has happened
    std::string Concerns;  // to whom
    Engine::Ticks SentAt = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("number", Number);
        v("id", Id);
        v("sender", Sender);
        v("text", Text);
        v("key", Key);
        v("concerns", Concerns);
        v({"sentAt", UnixTimeToDateTimeConverter()}, SentAt);
    }
};

struct ChatAnswer {
    bool IsMember = false;  // otherwise there is nothing else
    std::int64_t Last = 0;  // the number of the guild's latest message
    std::vector<ChatMessage> Messages;

    void Fields(Engine::FieldVisitor& v) {
        v("isMember", IsMember);
        v("last", Last);
        v("messages", Messages);
    }
};

struct ChatExchange {
    static constexpr Route<ChatAnswer> route = {"/chat/exchange", kWithoutRevision};
    static constexpr std::size_t kMostSentences = 20;  // no more are taken at once; the others wait

    std::string Group;
    std::int64_t After = -1;  // the last number that is known; below 0 for none: then only the number is answered
    std::vector<ChatSentence> Sentences;

    void Fields(Engine::FieldVisitor& v) {
        v("group", Group);
        v("after", After);
        v("sentences", Sentences);
    }
};

struct ChatHistory {
    static constexpr Route<ChatAnswer> route = {"/chat/history", kWithoutRevision};

    std::string Group;
    std::int64_t Before = 0;  // 0: the latest
    int Count = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("group", Group);
        v("before", Before);
        v("count", Count);
    }
};

struct ChatPresenceAnswer {
    std::vector<std::string> Present;

    void Fields(Engine::FieldVisitor& v) { v("present", Present); }
};

// Asks as for the history.
struct ChatPresence : ChatHistory {
    static constexpr Route<ChatPresenceAnswer> route = {"/chat/presence", kWithoutRevision};
};

}  // namespace Tavrin::Omber::Backend
