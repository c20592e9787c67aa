#pragma once

#include <string_view>

#include "engine/data/AssetRef.h"

namespace Engine {
class AudioClip;
}

namespace Tavrin::Omber::Common::Audio {

// Where the audio manager finds its sounds.
class IAudioClipLoader {
public:
    virtual ~IAudioClipLoader() = default;
    // None when there is no such clip.
    virtual Engine::AssetRef<Engine::AudioClip> GetClip(std::string_view audioKey) = 0;
};

}  // namespace Tavrin::Omber::Common::Audio
