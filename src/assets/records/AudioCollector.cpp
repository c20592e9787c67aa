/*
 * Looks up a scene's sounds by key, and logs a miss.
 */
#include "assets/records/AudioCollector.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace Tavrin::Omber {

Engine::AssetRef<Engine::AudioClip> AudioCollector::GetClip(std::string_view audioKey) {
    const auto found = std::ranges::find(audios, audioKey, &AudioElement::audioKey);
    // The first entry with the key decides: without a clip it counts as missing, even if a later
    // duplicate has one.
    if (found != audios.end() && found->audioClip) return found->audioClip;
    Engine::Log::Warning("Cannot find audio " + std::string(audioKey));
    return nullptr;
}

}  // namespace Tavrin::Omber
