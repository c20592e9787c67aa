#include "engine/audio/Audio.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"

namespace Engine {
namespace {

// A sound that had to be decoded first is heard late, but from its beginning, if it is no later than this. Music can
// wait; a knock that comes after the hand can't.
constexpr double kLate = 0.15, kLateMusic = 2;
constexpr float kMusic = 5;  // is at least as long

std::unique_ptr<Asset> LoadClip(Assets& assets, std::string_view name) {
    const std::string path = "sounds/" + std::string(name);
    for (const char* ending : {".ogg", ".wav"}) {
        if (auto file = assets.Find(path + ending)) return std::make_unique<AudioClip>(std::string(name), *file);
    }
    throw Exception("there is no sound " + path + ".ogg");
}

std::unique_ptr<Asset> LoadVideo(Assets& assets, std::string_view name) {
    const std::string path = "videos/" + std::string(name) + ".json";
    const auto text = assets.Read(path);
    if (!text) throw Exception("there is no file " + path);
    auto video = std::make_unique<Video>();
    ReadJson(*text, *video, {.file = path, .strict = true});
    std::ranges::stable_sort(video->pictures, {}, &Video::Picture::at);
    for (Video::Picture& picture : video->pictures) picture.texture = assets.Load<Texture>(picture.picture);
    return video;
}

}  // namespace

Audio::Audio(App& app) : _mixer(app.Clock()) {
    auto& assets = app.Part<Assets>();
    assets.AddLoader<AudioClip>(LoadClip);
    assets.AddLoader<Video>(LoadVideo);
    assets.AddLoader<MixerGroup>([this](Assets&, std::string_view name) {
        if (!_mixer.HasGroup(name)) throw Exception("the mixer has no such group");
        return std::make_unique<MixerGroup>(std::string(name));
    });
    assets.AddLoader<MixerSnapshot>([this](Assets&, std::string_view name) {
        if (!_mixer.HasSnapshot(name)) throw Exception("the mixer has no such snapshot");
        return std::make_unique<MixerSnapshot>(_mixer, std::string(name));
    });
    app.At(Phase::Animation, 10, [this] { Update(); });
}

Audio::~Audio() = default;

void Audio::OpenDevice() {
    try {
        _output = std::make_unique<AudioOutput>();
    } catch (...) {
        Log::Warning("no sound will be heard: " + CurrentError()->Text());
    }
}

void Audio::Begin(AudioSource& source) {
    if (std::ranges::find(_playing, &source) == _playing.end()) _playing.emplace_back(&source);
    Started.Raise(source);
    // At once: the page that opens with this touch may take a long frame.
    if (_output && !_muted) Sound(source);
}

void Audio::Pause(bool paused) {
    _muted = paused;
    for (const auto& source : _playing) {
        if (source && paused) source->Silence();
    }
}

void Audio::Update() {
    std::erase_if(_playing, [](const auto& source) { return !source || !source->IsPlaying(); });
    if (!_output || _muted) return;
    _output->Clean();
    for (const auto& source : _playing) Sound(*source);
}

void Audio::Sound(AudioSource& source) {
    const AudioClip& clip = *source.Clip();
    const float volume = source.Volume() * _mixer.Volume(source.Group().Get());
    if (!source._voice && clip.Sound()) {
        const double late = source.Time() - source._begin;
        const bool fromBeginning =
            source._begin == 0 && late >= 0 && late < (clip.Length() > kMusic ? kLateMusic : kLate);
        source._voice = _output->Start(clip.Sound(), fromBeginning ? source._begin : source.Time(), volume,
                                       source.Pitch(), source.IsLooping());
        // Its clock is that of what is heard: another tune may go on where it stands.
        if (source._voice && fromBeginning) {
            source._time = source._begin;
            source._since = source.Clock().RealTime();
        }
    }
    if (Voice* voice = source._voice.get()) {
        voice->volume = volume;
        voice->pitch = source.Pitch();
        voice->loop = source.IsLooping();
    }
}

void RegisterAudio(Registry& registry) {
    registry.Add<AudioSource>();
    registry.Add<VideoPlayer>();
}

}  // namespace Engine
