#pragma once

#include <deque>

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "ui/common/IAudioSource.h"

namespace Tavrin::Omber::Common::Audio {

// Owns the engine's sources, and takes them from a pool that grows to as many as ever played at once. A mixer group and
// a snapshot are called like their kind of sound: "Battle".
class AudioSourceManager final : public Engine::Component, public IAudioSourceManager {
public:
    static constexpr const char* INSTANCE_NAME = "AudioSourceManager";

    // One that stays across scenes.
    static AudioSourceManager& CreateInstance();

    void OnUpdate() override { Updated.Raise(Clock().Delta()); }

    // For the sounds of the game; without it, those that the asset factory has loaded.
    void SetSfxLoader(std::shared_ptr<IAudioClipLoader> loader) { _sfxLoader = std::move(loader); }
    void Initialize(IAudioClipLoader* uiSfxClipLoader, IAudioClipLoader* musicLoader) override;
    std::unique_ptr<IAudioSource> DispatchAnAudioSource() override;
    void ReturnAudioSourceToPool(std::unique_ptr<IAudioSource> source) override;
    void StopAll() override;
    bool PlayMusic(IAudioSource& source, std::string_view audioKey, MusicType type, float baseVolume, float volumeScale,
                   bool loop, float pitch, float offset) override;
    bool PlaySFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                 float volumeScale, bool loop, float pitch, float offset) override;
    bool PlayUiSFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                   float volumeScale, bool loop, float pitch, float offset) override;
    void SwitchSnapshot(MusicSnapshot snapshot, float transitionTime) override;

private:
    template <class Type>
    Engine::AssetRef<Engine::MixerGroup> GroupOf(Type type) const;

    std::shared_ptr<IAudioClipLoader> _sfxLoader;
    IAudioClipLoader* _uiSfxLoader = nullptr;
    IAudioClipLoader* _musicLoader = nullptr;
    std::deque<std::unique_ptr<IAudioSource>> _audioSourcePool;
};

}  // namespace Tavrin::Omber::Common::Audio
