#pragma once

#include <memory>
#include <string_view>

#include "engine/core/Signal.h"
#include "engine/data/AssetRef.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Engine {
class AudioClip;
class MixerGroup;
}  // namespace Engine

namespace Tavrin::Omber::Common::Audio {

class IAudioClipLoader;

// Plays one clip at a time. Its volume is the base volume, which was asked for, times what the player has set.
class IAudioSource {
public:
    virtual ~IAudioSource() = default;

    virtual float Time() const = 0;  // in seconds of the clip
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    virtual float BaseVolume() const = 0;
    virtual void SetBaseVolume(float volume) = 0;
    virtual bool IsEmpty() const = 0;  // without a clip
    virtual bool IsPlaying() const = 0;

    virtual void Pause() = 0;
    virtual void UnPause() = 0;
    virtual void Stop() = 0;
    // Lets go of the clip.
    virtual void Clear() = 0;
    virtual void Play(Engine::AssetRef<Engine::MixerGroup> mixerGroup, Engine::AssetRef<Engine::AudioClip> clip,
                      float baseVolume, float volumeScale, bool loop, float pitch, float time) = 0;
};

// Lends sources and finds what they play. The plays answer whether there is such a sound.
class IAudioSourceManager {
public:
    virtual ~IAudioSourceManager() = default;

    // For the sounds of the interface and for music. Both must outlive their use.
    virtual void Initialize(IAudioClipLoader* uiSfxClipLoader, IAudioClipLoader* musicLoader) = 0;
    virtual std::unique_ptr<IAudioSource> DispatchAnAudioSource() = 0;
    virtual void ReturnAudioSourceToPool(std::unique_ptr<IAudioSource> source) = 0;
    virtual void StopAll() = 0;
    virtual bool PlayMusic(IAudioSource& source, std::string_view audioKey, MusicType type, float baseVolume,
                           float volumeScale, bool loop, float pitch, float offset) = 0;
    virtual bool PlaySFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                         float volumeScale, bool loop, float pitch, float offset) = 0;
    virtual bool PlayUiSFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                           float volumeScale, bool loop, float pitch, float offset) = 0;
    virtual void SwitchSnapshot(MusicSnapshot snapshot, float transitionTime) = 0;

    // Each frame, with its time step.
    Engine::Signal<float> Updated;
};

}  // namespace Tavrin::Omber::Common::Audio
