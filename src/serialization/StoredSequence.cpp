/*
 * Converts sequence files between the list of timelines that an author writes and one packed text,
 * the Base64 that MemberText makes. Write packs a whole asset, PackTemplate packs the lists found
 * anywhere inside a JSON text, and ListReferences fills the asset's key lists from what
 * GetSequenceRefKey finds.
 */
#include "serialization/StoredSequence.h"

#include "sequencer/players/KyrraExtensionMethod.h"
#include "serialization/MemberText.h"

using namespace Engine;
using namespace Kyrra;

bool TimelineList::FromText(std::string_view text, TimelineList& list) {
    const auto read = MemberText::Read<TimelineList>(text, "packed");
    // The text "null" empties the list. A fault throws before this line and leaves the list as it
    // was.
    list = read ? std::move(*read) : TimelineList();
    return true;
}

std::string TimelineList::ToText() const { return MemberText::Write(this); }

KSequenceAsset StoredSequence::Read(std::string_view text, const JsonOptions& options) {
    return ReadJson<KSequenceAsset>(text, options);
}

std::string StoredSequence::Write(const KSequenceAsset& asset) {
    KSequenceAsset lists = asset;
    // The copy gets an empty list so that ToJson doesn't spell out timelines that the packed text
    // replaces below; the asset keeps its own.
    lists.timelines = std::make_shared<TimelineList>();
    Json file;
    for (const auto& [name, value] : ToJson(lists).Members()) {
        file.Add(name, name == "timelines" ? Json(asset.timelines->ToText()) : value);
    }
    return file.ToText();
}

namespace {

// Of one object of a template, and of all below it.
Json Packed(const Json& value, const JsonOptions& options) {
    if (value.IsList()) {
        Json::List items;
        for (const Json& item : value.Items()) items.push_back(Packed(item, options));
        return items;
    }
    if (!value.IsObject()) return value;
    Json::Object members;
    for (const auto& [name, member] : value.Members()) {
        // Timelines that are already text aren't a list and pass through, so packing twice changes
        // nothing more.
        const bool isTimelines = name == "_timelines" && member.IsList();
        members.push_back(
            {name, isTimelines ? Json(FromJson<TimelineList>(member, options).ToText()) : Packed(member, options)});
    }
    return members;
}

}  // namespace

std::string StoredSequence::PackTemplate(std::string_view text, const JsonOptions& options) {
    return Packed(Json::Parse(text, options), options).ToText();
}

void StoredSequence::ListReferences(KSequenceAsset& asset) {
    using namespace KyrraExtensionMethod;
    RefKeys keys = GetSequenceRefKey(asset);
    // Replaces the old lists instead of adding to them.
    asset.RefernceMusicKeys = std::move(keys[MUSIC_KEY]);
    asset.RefernceSFXKeys = std::move(keys[SFX_KEY]);
    asset.RefernceEffectKeys = std::move(keys[EFFECT_KEY]);
    asset.RefernceEmoIconKeys = std::move(keys[EMOICON_KEY]);
}
