/*
 * Stores a list of keyed sounds on a scene object and offers them through the interface for
 * loading clips.
 */
#pragma once

#include <string>
#include <vector>

#include "assets/IAudioClipLoader.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber {

// One sound and the key it is asked for by.
struct AudioElement {
    std::string audioKey;
    Engine::AssetRef<Engine::AudioClip> audioClip;

    void Fields(Engine::FieldVisitor& v) {
        v("audioKey", audioKey);
        v("audioClip", audioClip);
    }
};

// Sounds that a scene brings along.
class AudioCollector final : public Engine::Component, public Common::Audio::IAudioClipLoader {
public:
    // Searched from the front, so the order matters if a key occurs twice.
    std::vector<AudioElement> audios;

    void Fields(Engine::FieldVisitor& v) override { v("audios", audios); }
    Engine::AssetRef<Engine::AudioClip> GetClip(std::string_view audioKey) override;
};

}  // namespace Tavrin::Omber
