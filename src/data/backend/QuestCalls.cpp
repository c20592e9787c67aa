/*
 * Binds the members of the quest answers to their JSON keys. Each Fields function hands the
 * visitor a key and a reference to a member, so one list of keys can serve both reading and
 * writing. Two members need a converter of their own, passed in braces beside the key: one keeps a
 * piece of JSON as text, the other a list of booleans as bytes. An answer with a base calls the
 * base's Fields on the same visitor.
 */
#include "data/backend/QuestCalls.h"

#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Tavrin::Omber::Backend {
namespace {

using namespace Engine;

// Any value, kept as its text.
struct JsonText final : MemberConverter {
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        *static_cast<std::string*>(member) = value.ToText();
    }
    Json Write(const void* member, const JsonOptions& options) const override {
        const auto& text = *static_cast<const std::string*>(member);
        // An empty text is no JSON document and could not be parsed, so it is written as a default
        // Json.
        return text.empty() ? Json() : Json::Parse(text, options);
    }
};
constexpr JsonText kJsonText;

struct Flags final : MemberConverter {
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        auto& flags = *static_cast<std::vector<std::uint8_t>*>(member);
        // Without this, a second read into the same member would append to the old flags.
        flags.clear();
        for (const Json& item : value.Items()) {
            // Numbers are refused even where they are 0 or 1. A throw here leaves the flags read
            // so far in the member.
            const bool* flag = item.If<bool>();
            if (!flag) throw Exception("expects a list of true and false");
            flags.push_back(*flag);
        }
    }
    Json Write(const void* member, const JsonOptions&) const override {
        Json::List items;
        // Any byte other than 0 is written as true, so 1, 0 becomes [true, false].
        for (const std::uint8_t flag : *static_cast<const std::vector<std::uint8_t>*>(member))
            items.push_back(flag != 0);
        return items;
    }
};
constexpr Flags kFlags;

}  // namespace

void GetLevelDataResult::Fields(FieldVisitor& v) { v({"levelInfo", kJsonText}, LevelJson); }

void EnterQuestResult::Fields(FieldVisitor& v) {
    v("questId", QuestId);
    v("battleRecordId", BattleRecordID);
    v("quest", Quest);
    GetLevelDataResult::Fields(v);
    v("team", Team);
    v("dropsInChest", DropItemChests);
    v("guildAssistant", GuildAssistant);
}

void LeaveQuestData::Fields(FieldVisitor& v) {
    v("questId", QuestId);
    v("reward", Reward);
    v("soul", Soul);
    v("coin", Coin);
    v("ring", Ring);
    GemTotals::Fields(v);
    v("exp", Exp);
    v("level", Level);
    v("heroes", Heroes);
    v("items", Items);
    v({"myHeroFlags", kFlags}, MyHeroFlags);
    v("currentTeam", CurrentTeam);
    v("unlockRegions", UnlockRegions);
    v("updatedQuests", UpdatedQuests);
}

void LeaveQuestMeta::Fields(FieldVisitor& v) {
    v("result", Result);
    v("newUnlockQuests", NewUnlockQuests);
    v("newUnlockRegion", NewUnlockRegion);
    v("deltaGem", DeltaGem);
    v("oldHeroes", OldHeroes);
}

}  // namespace Tavrin::Omber::Backend
