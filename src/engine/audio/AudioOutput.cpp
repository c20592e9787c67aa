#include "engine/audio/AudioOutput.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

constexpr int kRate = 44100, kBufferFrames = 512, kBytesPerFrame = 4;

// SDL_mixer holds its device while it decodes, and all sound would stop for as long as that takes. Null for whatever
// isn't Ogg Vorbis in the device's own form.
Mix_Chunk* DecodeOgg(std::string_view file) {
    const auto read = [](void* to, std::size_t size, std::size_t count, void* from) -> std::size_t {
        auto& rest = *static_cast<std::string_view*>(from);
        const std::size_t bytes = std::min(size * count, rest.size());
        std::memcpy(to, rest.data(), bytes);
        rest.remove_prefix(bytes);
        return bytes / size;
    };
    OggVorbis_File ogg;
    if (ov_open_callbacks(&file, &ogg, nullptr, 0, {read, nullptr, nullptr, nullptr}) != 0) return nullptr;
    const vorbis_info* const info = ov_info(&ogg, -1);
    std::vector<char> samples;
    if (info->rate == kRate && info->channels == 2) {
        constexpr std::size_t kStep = 1 << 16;
        for (std::size_t size = 0;;) {
            samples.resize(size + kStep);
            int stream = 0;
            const long got = ov_read(&ogg, samples.data() + size, kStep, 0, 2, 1, &stream);
            size += static_cast<std::size_t>(std::max(got, 0L));
            if (got <= 0) {
                samples.resize(size);
                break;
            }
        }
    }
    ov_clear(&ogg);
    if (samples.empty()) return nullptr;
    auto* const chunk = static_cast<Mix_Chunk*>(SDL_malloc(sizeof(Mix_Chunk)));
    *chunk = {1, static_cast<Uint8*>(SDL_malloc(samples.size())), static_cast<Uint32>(samples.size()), MIX_MAX_VOLUME};
    std::memcpy(chunk->abuf, samples.data(), samples.size());
    return chunk;
}

void Decode(Sound& sound) {
    try {
        const std::string file = sound.file.Read();
        sound.chunk = DecodeOgg(file);
        if (!sound.chunk)
            sound.chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
        if (!sound.chunk) throw Exception(Mix_GetError());
    } catch (const Exception& fault) {
        Log::Warning("the sound \"" + sound.name + "\" can't be decoded: " + fault.what());
    }
    sound.ready = true;
}

void MixVoice(Voice& voice, std::span<float> mix) {
    const std::size_t frames = mix.size() / 2, length = voice.sound->chunk->alen / kBytesPerFrame;
    const auto* samples = reinterpret_cast<const std::int16_t*>(voice.sound->chunk->abuf);
    const float target = voice.released ? 0 : voice.volume.load(), pitch = voice.pitch;
    const float glide = (target - voice.heardVolume) / static_cast<float>(frames);
    for (std::size_t i = 0; i < frames && !voice.ended; ++i) {
        if (voice.frame >= static_cast<double>(length)) {
            if (!voice.loop || length == 0) {
                voice.ended = true;
                break;
            }
            voice.frame = std::fmod(voice.frame, static_cast<double>(length));
        }
        const auto here = static_cast<std::size_t>(voice.frame);
        const std::size_t next = here + 1 < length ? here + 1 : voice.loop ? 0 : here;
        const auto between = static_cast<float>(voice.frame - static_cast<double>(here));
        voice.heardVolume += glide;
        for (std::size_t side = 0; side < 2; ++side) {
            const float sample = std::lerp(samples[here * 2 + side], samples[next * 2 + side], between);
            mix[i * 2 + side] += sample * voice.heardVolume;
        }
        voice.frame += pitch;
    }
    voice.heardVolume = target;
    if (voice.released) voice.ended = true;
}

// Many sounds at once are pressed together rather than cut off, which would crackle.
std::int16_t Limit(float sample) {
    constexpr float kFull = 32767, kFree = 0.75f * kFull;
    const float size = std::abs(sample);
    if (size <= kFree) return static_cast<std::int16_t>(sample);
    return static_cast<std::int16_t>(
        std::copysign(kFree + (kFull - kFree) * std::tanh((size - kFree) / (kFull - kFree)), sample));
}

}  // namespace

void MixVoices(std::span<const std::shared_ptr<Voice>> voices, std::span<std::int16_t> out) {
    float mix[kBufferFrames * 2];
    while (!out.empty()) {
        const std::span<float> part(mix, std::min(out.size(), std::size(mix)));
        std::ranges::fill(part, 0.0f);
        for (const auto& voice : voices) {
            if (!voice->ended) MixVoice(*voice, part);
        }
        std::ranges::transform(part, out.begin(), Limit);
        out = out.subspan(part.size());
    }
}

AudioOutput::AudioOutput() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw Exception(SDL_GetError());
    // Without a device, opening one would only flood the console. No changes are allowed: we mix in this very form.
    const bool opened =
        SDL_GetNumAudioDevices(0) != 0 && Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, 2, kBufferFrames, nullptr, 0) == 0;
    if (!opened) {
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw Exception(reason.empty() ? "there is no sound device" : reason);
    }
    Mix_HookMusic(Fill, this);
    _decoder = std::jthread([this](std::stop_token stop) {
        while (auto sound = _undecoded.Pop()) {
            if (!stop.stop_requested()) Decode(**sound);
        }
    });
}

AudioOutput::~AudioOutput() {
    Mix_HookMusic(nullptr, nullptr);
    _decoder.request_stop();
    _undecoded.Close();
    _decoder.join();
    _voices.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioOutput::Fill(void* device, std::uint8_t* stream, int bytes) {
    auto& self = *static_cast<AudioOutput*>(device);
    const std::scoped_lock lock(self._mutex);
    MixVoices(self._voices,
              {reinterpret_cast<std::int16_t*>(stream), static_cast<std::size_t>(bytes) / sizeof(std::int16_t)});
}

std::shared_ptr<Voice> AudioOutput::Start(const std::shared_ptr<Sound>& sound, double seconds, float volume) {
    // What is short is decoded in a millisecond or two: a touch is answered in the frame in which it happens.
    if (!sound->asked.exchange(true)) {
        if (sound->isShort) {
            Decode(*sound);
        } else {
            _undecoded.Push(sound);
        }
    }
    if (!sound->ready || !sound->chunk) return nullptr;
    auto voice = std::make_shared<Voice>();
    voice->sound = sound;
    voice->frame = seconds * kRate;
    // From the start of a sound at full volume, lest its attack is lost.
    voice->volume = volume;
    if (seconds == 0) voice->heardVolume = volume;
    const std::scoped_lock lock(_mutex);
    _voices.push_back(voice);
    return voice;
}

void AudioOutput::Clean() {
    // Freed when the device goes on: its thread holds SDL's lock while it waits for ours, and a sound that goes takes
    // SDL's.
    std::vector<std::shared_ptr<Voice>> gone;
    const std::scoped_lock lock(_mutex);
    const auto ended = std::ranges::stable_partition(_voices, [](const auto& voice) { return !voice->ended; });
    gone.assign(ended.begin(), ended.end());
    _voices.erase(ended.begin(), ended.end());
}

}  // namespace Engine
