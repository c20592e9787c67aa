#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/data/Fields.h"

namespace Tavrin::Omber::Common::Audio {

// Each plays one piece of music at a time.
enum class MusicType : std::int32_t { Prelude = 1, Main = 2, Battle = 4, Special = 8, UI = 16 };
const Engine::EnumTable& NamesOf(MusicType);

// How the mixer is set.
enum class MusicSnapshot : std::int32_t { Prelude = 0, Main = 1, Battle = 2, Special = 3, UI = 4 };
const Engine::EnumTable& NamesOf(MusicSnapshot);

enum class AudioSFXType : std::int32_t { Voice = 1, SFX = 2 };
const Engine::EnumTable& NamesOf(AudioSFXType);

struct PresetMusicPlayingArgs;

// All music and sounds of the game. What plays has a tag, by which it is stopped, paused and changed; the empty tag
// stands for nothing.
class IAudioManagerPresenter {
public:
    virtual ~IAudioManagerPresenter() = default;

    virtual void StopAll() = 0;
    // Answers the tag, one of its own for an empty one; empty when nothing plays.
    virtual std::string PlaySFX(std::string_view audioKey, AudioSFXType type, std::string_view tag, bool loop = false,
                                float volume = 1, float fadeInTime = 0, float pitch = 1, float offset = 0) = 0;
    // The same music again goes on as it is; another one is faded in over the old one.
    virtual std::string PlayMusic(std::string_view audioKey, MusicType type, bool loop = false, float volume = 1,
                                  float crossFade = 0, float pitch = 1, float offset = 0) = 0;
    std::string PlayMusic(const PresetMusicPlayingArgs& args);
    virtual void StopMusic(MusicType type, float fadeOutTime = 0) = 0;
    virtual void StopSFX(std::string_view tag, float fadeOutTime = 0) = 0;
    virtual void StopAllSFX(float fadeOutTime = 0, bool includeMusic = false) = 0;
    virtual void PauseSFX(std::string_view tag) = 0;
    virtual void ResumeSFX(std::string_view tag) = 0;
    // A sound of the interface, once.
    virtual void PlayGameAudio(std::string_view audioKey, float pitch = 1) = 0;
    virtual void SetVolume(std::string_view tag, float volume) = 0;
    virtual bool IsPlaying(MusicType type) = 0;
    virtual bool IsPlaying(std::string_view tag) = 0;
    virtual void SwitchSnapshot(MusicSnapshot snapshot, float transitionTime = 0) = 0;
    virtual float MusicVolume() const = 0;
    virtual float SFXVolume() const = 0;
    virtual float GetCurrentAudioTime(std::string_view tag) = 0;
    virtual void UpdateMusicVolume(float volume) = 0;
    virtual void UpdateSFXVolume(float volume) = 0;
};

}  // namespace Tavrin::Omber::Common::Audio
