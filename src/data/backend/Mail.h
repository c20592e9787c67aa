#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/PlayerTotals.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber::Backend {

struct MailContent {
    std::string Title;
    std::string Body;

    void Fields(Engine::FieldVisitor& v) {
        v("title", Title);
        v("body", Body);
    }
};

// A mail with its attachment, if there is one.
struct Mail {
    std::string MsgId;
    std::int64_t Timestamp = 0;                                // in Unix seconds
    Engine::OrderedMap<std::string, MailContent> MailLocales;  // by locale: "en_US"
    std::string AttType;                                       // "gem", "ring", "coin", "soul", "none" or an item's id
    int AttCount = 0;                                          // 0 or less: nothing is attached

    Engine::Ticks Date(const Engine::Clock& clock) const;  // in local time
    bool IsItem() const;
    // Empty when the mail isn't written in that language.
    std::string GetTitle(std::string_view locale) const;
    std::string GetBody(std::string_view locale) const;

    void Fields(Engine::FieldVisitor& v) {
        v("msgId", MsgId);
        v("timestamp", Timestamp);
        v("mailLocales", MailLocales);
        v("attType", AttType);
        v("attCount", AttCount);
    }
};

// By id, in the server's order.
using MailPack = Engine::OrderedMap<std::string, Mail>;

struct GetMailResult {
    MailPack NewMails;
    MailPack ReadMails;

    void Fields(Engine::FieldVisitor& v) {
        v("newMails", NewMails);
        v("readMails", ReadMails);
    }
};

struct GetMails {
    static constexpr Route<GetMailResult> route = {"/p/mails", kWithoutRevision};
};

struct ReadMailResult : PlayerTotals {
    MailPack NewMails;
    MailPack ReadMails;
    ItemPack DeltaItems;  // what was attached

    void Fields(Engine::FieldVisitor& v) {
        v("newMails", NewMails);
        v("readMails", ReadMails);
        PlayerTotals::Fields(v);
        v("deltaItems", DeltaItems);
    }
};

struct ReadMailMeta : GemTotals {
    int Soul = 0;
    int Coin = 0;
    int Ring = 0;
    int Medal = 0;
    int Exp = 0;
    ItemPack Items;

    void Fields(Engine::FieldVisitor& v) {
        v("soul", Soul);
        v("coin", Coin);
        v("ring", Ring);
        GemTotals::Fields(v);
        v("medal", Medal);
        v("exp", Exp);
        v("items", Items);
    }
};

struct ReadMail {
    static constexpr Route<ReadMailResult, ReadMailMeta> route = {"/p/mails/read"};
    std::vector<std::string> readMsgIds;
    void Fields(Engine::FieldVisitor& v) { v("readMsgIds", readMsgIds); }
};

}  // namespace Tavrin::Omber::Backend
