#include "ui/common/AudioLoaders.h"

#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Log.h"

namespace Tavrin::Omber::Common::Audio {

using namespace Engine;

AssetRef<AudioClip> AssetFactoryAudioLoader::GetClip(std::string_view audioKey) {
    const std::string key(audioKey);
    const auto loaded = _factory.GetLoadedAsset(_assetType, key);
    auto clip = loaded && loaded->IsFinished() ? loaded->GetAsset<AudioClip>() : nullptr;
    if (!clip && _others) return _others->GetClip(audioKey);
    if (!clip) Log::Error("Audio asset [" + NameOf(_assetType) + ", " + key + "] not found.");
    return clip;
}

AssetRef<AudioClip> SoundFiles::GetClip(std::string_view audioKey) {
    constexpr float kShort = 5;  // seconds

    auto clip = _assets.Load<AudioClip>(audioKey);
    if (!clip || clip->Length() < kShort) _kept.insert_or_assign(std::string(audioKey), clip);
    return clip;
}

}  // namespace Tavrin::Omber::Common::Audio
