#include "ui/common/AudioManagerPresenter.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber::Common::Audio {
namespace {

constexpr const char* MUSIC_CROSSFADE_PREFIX = "__crossFade_";

// Old music that is being faded out doesn't count.
bool IsMusicTag(std::string_view tag) { return tag.starts_with(PresetMusicPlayingArgs::MUSIC_TAG_PREFIX); }

}  // namespace

AudioManagerPresenter::AudioManagerPresenter(IAudioSourceManager& sourceManager) : _sourceManager(&sourceManager) {
    sourceManager.Updated.Connect(_connections, [this](float deltaTime) { Update(deltaTime); });
}

// ---- The table -----------------------------------------------------------------------------------------------------

AudioManagerPresenter::Channel* AudioManagerPresenter::Find(std::string_view tag) {
    const auto found = _audioPlayingTable.find(tag);
    return found == _audioPlayingTable.end() ? nullptr : &found->second;
}

AudioManagerPresenter::Table::value_type& AudioManagerPresenter::GetAudioSource(std::string_view tag) {
    Cleanup();
    if (const auto found = _audioPlayingTable.find(tag); found != _audioPlayingTable.end()) return *found;
    std::string ownTag(tag);
    if (ownTag.empty()) ownTag = "SFX_" + std::to_string(_simpleSfxIdIndex++);
    return *_audioPlayingTable
                .insert_or_assign(std::move(ownTag), Channel{.source = _sourceManager->DispatchAnAudioSource()})
                .first;
}

AudioManagerPresenter::Table::iterator AudioManagerPresenter::Stop(Table::iterator playing) {
    auto source = std::move(playing->second.source);
    source->Stop();
    source->Clear();
    // At the program's end the back end may go first.
    if (_sourceManager) _sourceManager->ReturnAudioSourceToPool(std::move(source));
    return _audioPlayingTable.erase(playing);
}

void AudioManagerPresenter::Cleanup() {
    for (auto it = _audioPlayingTable.begin(); it != _audioPlayingTable.end();) {
        const IAudioSource& source = *it->second.source;
        // One that is paused stands somewhere.
        const bool isOver = source.IsEmpty() || (!source.IsPlaying() && source.Time() == 0);
        it = isOver ? Stop(it) : std::next(it);
    }
}

void AudioManagerPresenter::StopAll() {
    if (_sourceManager) _sourceManager->StopAll();
    Cleanup();
}

// ---- Sounds --------------------------------------------------------------------------------------------------------

std::string AudioManagerPresenter::PlaySFX(std::string_view audioKey, AudioSFXType type, std::string_view tag,
                                           bool loop, float volume, float fadeInTime, float pitch, float offset) {
    auto& [ownTag, channel] = GetAudioSource(tag);
    const float baseVolume = fadeInTime > 0 ? 0 : volume;
    if (!_sourceManager->PlaySFX(*channel.source, audioKey, type, baseVolume, _sfxVolume, loop, pitch, offset)) {
        Cleanup();
        return {};
    }
    channel.fade = {.StartVolume = 0, .EndVolume = volume, .FadeTime = fadeInTime};
    return ownTag;
}

void AudioManagerPresenter::PlayGameAudio(std::string_view audioKey, float pitch) {
    const Channel& channel = GetAudioSource({}).second;
    if (!_sourceManager->PlayUiSFX(*channel.source, audioKey, AudioSFXType::SFX, 1, _sfxVolume, false, pitch, 0)) {
        Cleanup();
    }
}

void AudioManagerPresenter::FadeOut(Channel& channel, float seconds) {
    channel.fade = {.StartVolume = channel.source->Volume(), .EndVolume = 0, .FadeTime = seconds, .StopsAtEnd = true};
}

void AudioManagerPresenter::StopSFX(std::string_view tag, float fadeOutTime) {
    if (Channel* channel = Find(tag)) FadeOut(*channel, fadeOutTime);
}

void AudioManagerPresenter::StopAllSFX(float fadeOutTime, bool includeMusic) {
    for (auto& [tag, channel] : _audioPlayingTable) {
        if (includeMusic || !IsMusicTag(tag)) FadeOut(channel, fadeOutTime);
    }
}

void AudioManagerPresenter::PauseSFX(std::string_view tag) {
    if (Channel* channel = Find(tag)) channel->source->Pause();
}
void AudioManagerPresenter::ResumeSFX(std::string_view tag) {
    if (Channel* channel = Find(tag)) channel->source->UnPause();
}

bool AudioManagerPresenter::IsPlaying(std::string_view tag) {
    Cleanup();
    return Find(tag) != nullptr;
}

float AudioManagerPresenter::GetCurrentAudioTime(std::string_view tag) {
    if (const Channel* channel = Find(tag)) return channel->source->Time();
    Engine::Log::Error("Cannot get audio time. Specific audio with tag [" + std::string(tag) + "] is not playing.");
    return 0;
}

// ---- Music ---------------------------------------------------------------------------------------------------------

std::string AudioManagerPresenter::PlayMusic(std::string_view audioKey, MusicType type, bool loop, float volume,
                                             float crossFade, float pitch, float offset) {
    Cleanup();
    const std::string tag = PresetMusicPlayingArgs::GetMusicTag(type);
    const auto old = _audioPlayingTable.find(tag);
    const bool existing = old != _audioPlayingTable.end();
    const bool isLeaving = existing && old->second.fade && old->second.fade->StopsAtEnd;
    if (existing && !isLeaving && old->second.audioKey == audioKey) return {};

    Channel next{.source = _sourceManager->DispatchAnAudioSource(), .audioKey = std::string(audioKey)};
    if (!_sourceManager->PlayMusic(*next.source, audioKey, type, existing ? 0 : volume, _musicVolume, loop, pitch,
                                   offset)) {
        _sourceManager->ReturnAudioSourceToPool(std::move(next.source));
        return {};
    }
    next.fade = {.StartVolume = existing ? 0 : volume,
                 .EndVolume = volume,
                 .FadeTime = existing ? crossFade : 0,
                 .IsMusic = true};
    if (existing) {
        const std::string crossTag = MUSIC_CROSSFADE_PREFIX + tag;
        if (const auto older = _audioPlayingTable.find(crossTag); older != _audioPlayingTable.end()) Stop(older);
        FadeOut(old->second, crossFade);
        _audioPlayingTable.emplace(crossTag, std::move(old->second));
    }
    _audioPlayingTable.insert_or_assign(tag, std::move(next));
    return tag;
}

void AudioManagerPresenter::StopMusic(MusicType type, float fadeOutTime) {
    StopSFX(PresetMusicPlayingArgs::GetMusicTag(type), fadeOutTime);
}

bool AudioManagerPresenter::IsPlaying(MusicType type) { return IsPlaying(PresetMusicPlayingArgs::GetMusicTag(type)); }

void AudioManagerPresenter::SwitchSnapshot(MusicSnapshot snapshot, float transitionTime) {
    _sourceManager->SwitchSnapshot(snapshot, transitionTime);
}

// ---- Volumes -------------------------------------------------------------------------------------------------------

void AudioManagerPresenter::Update(float deltaTime) {
    for (auto it = _audioPlayingTable.begin(); it != _audioPlayingTable.end();) {
        auto& [source, key, fade] = it->second;
        if (!fade) {
            ++it;
            continue;
        }
        fade->Timer += deltaTime;
        const float share = fade->FadeTime > 0 ? std::min(1.0f, fade->Timer / fade->FadeTime) : 1;
        const float volume = fade->StartVolume + share * (fade->EndVolume - fade->StartVolume);
        source->SetBaseVolume(volume);
        source->SetVolume(volume * (fade->IsMusic ? _musicVolume : _sfxVolume));
        const bool isOver = fade->Timer >= fade->FadeTime, stops = fade->StopsAtEnd;
        if (isOver) fade.reset();
        it = isOver && stops ? Stop(it) : std::next(it);
    }
}

void AudioManagerPresenter::SetVolume(std::string_view tag, float volume) {
    Channel* const channel = Find(tag);
    if (!channel) return;
    channel->source->SetBaseVolume(volume);
    channel->source->SetVolume(volume * _sfxVolume);
}

void AudioManagerPresenter::ScaleVolumes(bool ofMusic, float scale) {
    for (auto& [tag, channel] : _audioPlayingTable) {
        if (IsMusicTag(tag) == ofMusic) channel.source->SetVolume(channel.source->BaseVolume() * scale);
    }
}

void AudioManagerPresenter::UpdateMusicVolume(float volume) {
    _musicVolume = volume;
    ScaleVolumes(true, volume);
}
void AudioManagerPresenter::UpdateSFXVolume(float volume) {
    _sfxVolume = volume;
    ScaleVolumes(false, volume);
}

}  // namespace Tavrin::Omber::Common::Audio
