#include "serialization/StoredSequence.h"

#include "engine/core/Error.h"
#include "sequencer/players/KyrraExtensionMethod.h"
#include "serialization/MemberText.h"

using namespace Engine;
using namespace Kyrra;

namespace {
constexpr std::string_view kTimelines = "timelines";
}

KSequenceAsset StoredSequence::Read(std::string_view text, const JsonOptions& options) {
    KSequenceAsset asset;
    Json file = Json::Parse(text, options);
    if (const Json& packed = file[kTimelines]; packed.IsText()) {
        const std::string place = std::string(options.file) + ": " + std::string(kTimelines);
        auto timelines = MemberText::Read<TimelineList>(packed.Text(), place);
        if (!timelines) throw Exception(place + ": is empty");
        Json rest{Json::Object()};
        for (const auto& [name, value] : file.Members()) {
            if (name != kTimelines) rest.Add(name, value);
        }
        FromJson(rest, asset, options);
        asset.timelines = std::move(timelines);
    } else {
        FromJson(file, asset, options);
    }
    return asset;
}

std::string StoredSequence::Write(const KSequenceAsset& asset) {
    KSequenceAsset lists = asset;
    lists.timelines = std::make_shared<TimelineList>();
    Json file;
    for (const auto& [name, value] : ToJson(lists).Members()) {
        file.Add(name, name == kTimelines ? Json(MemberText::Write(asset.timelines.get())) : value);
    }
    return file.ToText();
}

void StoredSequence::ListReferences(KSequenceAsset& asset) {
    using namespace KyrraExtensionMethod;
    RefKeys keys = GetSequenceRefKey(asset);
    asset.RefernceMusicKeys = std::move(keys[MUSIC_KEY]);
    asset.RefernceSFXKeys = std::move(keys[SFX_KEY]);
    asset.RefernceEffectKeys = std::move(keys[EFFECT_KEY]);
    asset.RefernceEmoIconKeys = std::move(keys[EMOICON_KEY]);
}
