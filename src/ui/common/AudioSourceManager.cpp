#include "ui/common/AudioSourceManager.h"

#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "ui/common/AudioLoaders.h"

namespace Tavrin::Omber::Common::Audio {

using namespace Engine;

namespace {

// An engine's source; silent once that is gone.
class AudioSourceWrapper final : public IAudioSource {
public:
    explicit AudioSourceWrapper(AudioSource* source) : _source(source), _baseVolume(source->Volume()) {}

    float Time() const override { return _source ? _source->Time() : 0; }
    float Volume() const override { return _source ? _source->Volume() : 0; }
    void SetVolume(float volume) override {
        if (_source) _source->SetVolume(volume);
    }
    float BaseVolume() const override { return _baseVolume; }
    void SetBaseVolume(float volume) override { _baseVolume = volume; }
    bool IsEmpty() const override { return !_source || !_source->Clip(); }
    bool IsPlaying() const override { return _source && _source->IsPlaying(); }

    void Pause() override {
        if (_source) _source->Pause();
    }
    void UnPause() override {
        if (_source) _source->Resume();
    }
    void Stop() override {
        if (_source) _source->Stop();
    }
    void Clear() override {
        if (_source) _source->SetClip(nullptr);
    }
    void Play(AssetRef<MixerGroup> mixerGroup, AssetRef<AudioClip> clip, float baseVolume, float volumeScale, bool loop,
              float pitch, float time) override {
        _baseVolume = baseVolume;
        if (!_source) return;
        _source->SetGroup(std::move(mixerGroup));
        _source->SetLooping(loop);
        _source->SetClip(std::move(clip));
        _source->SetVolume(baseVolume * volumeScale);
        _source->SetPitch(pitch);
        _source->SetTime(time);
        _source->Play();
    }

private:
    Ref<AudioSource> _source;
    float _baseVolume;
};

bool PlayFrom(IAudioClipLoader* loader, std::string_view audioKey, auto&& play) {
    AssetRef<AudioClip> clip = loader ? loader->GetClip(audioKey) : nullptr;
    if (!clip) return false;
    play(std::move(clip));
    return true;
}

}  // namespace

AudioSourceManager& AudioSourceManager::CreateInstance() {
    SceneObject* object = SceneObject::Create(INSTANCE_NAME);
    object->KeepAcrossScenes();
    return *object->AddComponent<AudioSourceManager>();
}

void AudioSourceManager::Initialize(IAudioClipLoader* uiSfxClipLoader, IAudioClipLoader* musicLoader) {
    if (!_sfxLoader) {
        _sfxLoader = std::make_shared<AssetFactoryAudioLoader>(Part<AssetFactory>(), BrenvaleAssetType::Audio_SFX);
    }
    _uiSfxLoader = uiSfxClipLoader;
    _musicLoader = musicLoader;
    _audioSourcePool.clear();
    for (AudioSource* source : Object().GetAllInChildren<AudioSource>()) {
        if (!source->Clip()) _audioSourcePool.push_back(std::make_unique<AudioSourceWrapper>(source));
    }
}

std::unique_ptr<IAudioSource> AudioSourceManager::DispatchAnAudioSource() {
    if (_audioSourcePool.empty()) {
        SceneObject* channel = SceneObject::Create("Channel", &Object());
        return std::make_unique<AudioSourceWrapper>(channel->AddComponent<AudioSource>());
    }
    auto source = std::move(_audioSourcePool.front());
    _audioSourcePool.pop_front();
    return source;
}

void AudioSourceManager::ReturnAudioSourceToPool(std::unique_ptr<IAudioSource> source) {
    if (source) _audioSourcePool.push_back(std::move(source));
}

void AudioSourceManager::StopAll() {
    for (AudioSource* source : Object().GetAllInChildren<AudioSource>(true)) source->SetClip(nullptr);
}

template <class Type>
AssetRef<MixerGroup> AudioSourceManager::GroupOf(Type type) const {
    const std::string_view name = NamesOf(type).NameOf(static_cast<std::int64_t>(type));
    if (name.empty()) {
        Log::Error("Specified " + std::string(NamesOf(type).type) + " " + NameOf(type) + " is not supported.");
    }
    return Part<Engine::Audio>().Mixer().HasGroup(name) ? Part<Assets>().Load<MixerGroup>(name) : nullptr;
}

bool AudioSourceManager::PlayMusic(IAudioSource& source, std::string_view audioKey, MusicType type, float baseVolume,
                                   float volumeScale, bool loop, float pitch, float offset) {
    return PlayFrom(_musicLoader, audioKey, [&](AssetRef<AudioClip> clip) {
        source.Play(GroupOf(type), std::move(clip), baseVolume, volumeScale, loop, pitch, offset);
    });
}

bool AudioSourceManager::PlaySFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                                 float volumeScale, bool loop, float pitch, float offset) {
    return PlayFrom(_sfxLoader.get(), audioKey, [&](AssetRef<AudioClip> clip) {
        source.Play(GroupOf(type), std::move(clip), baseVolume, volumeScale, loop, pitch, offset);
    });
}

bool AudioSourceManager::PlayUiSFX(IAudioSource& source, std::string_view audioKey, AudioSFXType type, float baseVolume,
                                   float volumeScale, bool loop, float pitch, float offset) {
    return PlayFrom(_uiSfxLoader, audioKey, [&](AssetRef<AudioClip> clip) {
        source.Play(GroupOf(type), std::move(clip), baseVolume, volumeScale, loop, pitch, offset);
    });
}

void AudioSourceManager::SwitchSnapshot(MusicSnapshot snapshot, float transitionTime) {
    Mixer& mixer = Part<Engine::Audio>().Mixer();
    if (const std::string name = NameOf(snapshot); mixer.HasSnapshot(name)) mixer.TransitionTo(name, transitionTime);
}

}  // namespace Tavrin::Omber::Common::Audio
