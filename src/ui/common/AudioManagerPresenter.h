#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/core/Referable.h"
#include "ui/common/IAudioSource.h"

namespace Tavrin::Omber::Common::Audio {

// Keeps a table of what plays under which tag, and moves volumes each frame.
class AudioManagerPresenter final : public IAudioManagerPresenter {
public:
    explicit AudioManagerPresenter(IAudioSourceManager& sourceManager);

    using IAudioManagerPresenter::PlayMusic;
    void StopAll() override;
    std::string PlaySFX(std::string_view audioKey, AudioSFXType type, std::string_view tag, bool loop = false,
                        float volume = 1, float fadeInTime = 0, float pitch = 1, float offset = 0) override;
    std::string PlayMusic(std::string_view audioKey, MusicType type, bool loop = false, float volume = 1,
                          float crossFade = 0, float pitch = 1, float offset = 0) override;
    void StopMusic(MusicType type, float fadeOutTime = 0) override;
    void StopSFX(std::string_view tag, float fadeOutTime = 0) override;
    void StopAllSFX(float fadeOutTime = 0, bool includeMusic = false) override;
    void PauseSFX(std::string_view tag) override;
    void ResumeSFX(std::string_view tag) override;
    void PlayGameAudio(std::string_view audioKey, float pitch = 1) override;
    void SetVolume(std::string_view tag, float volume) override;
    bool IsPlaying(MusicType type) override;
    bool IsPlaying(std::string_view tag) override;
    void SwitchSnapshot(MusicSnapshot snapshot, float transitionTime = 0) override;
    float MusicVolume() const override { return _musicVolume; }
    float SFXVolume() const override { return _sfxVolume; }
    float GetCurrentAudioTime(std::string_view tag) override;
    void UpdateMusicVolume(float volume) override;
    void UpdateSFXVolume(float volume) override;

    // Moves the fades on.
    void Update(float deltaTime);

private:
    struct AudioFadeEvent {
        float StartVolume, EndVolume;
        float FadeTime;        // seconds
        bool IsMusic = false;  // at the volume of music; what is stopped, music too, fades at that of sounds
        bool StopsAtEnd = false;
        float Timer = 0;
    };
    struct Channel {
        std::unique_ptr<IAudioSource> source;
        std::string audioKey;  // of music
        std::optional<AudioFadeEvent> fade;
    };
    using Table = std::map<std::string, Channel, std::less<>>;

    Channel* Find(std::string_view tag);
    // The tag's source, or a new one under it.
    Table::value_type& GetAudioSource(std::string_view tag);
    // Takes it out of the table, with its fade, and gives its source back.
    Table::iterator Stop(Table::iterator playing);
    static void FadeOut(Channel& channel, float seconds);
    // What has ended by itself makes room.
    void Cleanup();
    void ScaleVolumes(bool ofMusic, float scale);

    Engine::Ref<IAudioSourceManager> _sourceManager;
    Table _audioPlayingTable;
    float _musicVolume = 1, _sfxVolume = 1;
    std::int32_t _simpleSfxIdIndex = 0;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::Common::Audio
