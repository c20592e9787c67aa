#include "engine/audio/AudioOutput.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/SoundFile.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

// With half of the buffer, sound has gaps whenever other programs are busy.
constexpr int kBufferFrames = 1024;
constexpr int kFramesBetweenTries = 120;  // to open a device that was lost

using Samples = std::vector<std::int16_t>;

void Decode(Sound& sound) {
    try {
        sound.samples = DecodeSound(sound.file.Read());
    } catch (const Exception& fault) {
        Log::Warning("the sound \"" + sound.name + "\" can't be decoded: " + fault.what());
    }
    sound.ready = true;
}

void MixVoice(Voice& voice, std::span<float> mix) {
    const Samples& samples = voice.sound->samples;
    const std::size_t frames = mix.size() / 2, length = samples.size() / 2;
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
    Open();
    SDL_AddEventWatch(HearOfLoss, this);
    _decoder = std::jthread([this](std::stop_token stop) {
        while (auto sound = _undecoded.Pop()) {
            if (!stop.stop_requested()) Decode(**sound);
        }
    });
}

void AudioOutput::Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw Exception(SDL_GetError());
    SDL_AudioSpec form{};
    form.freq = kSoundRate;
    form.format = AUDIO_S16SYS;
    form.channels = 2;
    form.samples = kBufferFrames;
    form.callback = Fill;
    form.userdata = this;
    // Without a device, opening one would only flood the console.
    if (SDL_GetNumAudioDevices(0) != 0) _device = SDL_OpenAudioDevice(nullptr, 0, &form, nullptr, 0);
    if (_device == 0) {
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw Exception(reason.empty() ? "there is no sound device" : reason);
    }
    // Later in the same way: another one would take the card from a sound server that starts again.
    SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
    SDL_PauseAudioDevice(_device, 0);
}

void AudioOutput::Close() {
    if (_device == 0) return;
    SDL_CloseAudioDevice(std::exchange(_device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int AudioOutput::HearOfLoss(void* device, SDL_Event* event) {
    // Devices that nobody has opened have no number.
    if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0) {
        static_cast<AudioOutput*>(device)->_isLost = true;
    }
    return 0;
}

AudioOutput::~AudioOutput() {
    SDL_DelEventWatch(HearOfLoss, this);
    _decoder.request_stop();
    _undecoded.Close();
    _decoder.join();
    Close();
    _voices.clear();
}

void AudioOutput::Fill(void* device, std::uint8_t* stream, int bytes) {
    auto& self = *static_cast<AudioOutput*>(device);
    const std::scoped_lock lock(self._mutex);
    MixVoices(self._voices,
              {reinterpret_cast<std::int16_t*>(stream), static_cast<std::size_t>(bytes) / sizeof(std::int16_t)});
}

std::shared_ptr<Voice> AudioOutput::Start(const std::shared_ptr<Sound>& sound, double seconds, float volume,
                                          float pitch, bool loop) {
    // What is short is decoded in a millisecond or two: a touch is answered in the frame in which it happens.
    if (!sound->asked.exchange(true)) {
        if (sound->isShort) {
            Decode(*sound);
        } else {
            _undecoded.Push(sound);
        }
    }
    if (!sound->ready || sound->samples.empty() || _device == 0) return nullptr;
    auto voice = std::make_shared<Voice>();
    voice->sound = sound;
    voice->frame = seconds * kSoundRate;
    voice->pitch = pitch;
    voice->loop = loop;
    // From the start of a sound at full volume, lest its attack is lost.
    voice->volume = volume;
    if (seconds == 0) voice->heardVolume = volume;
    const std::scoped_lock lock(_mutex);
    _voices.push_back(voice);
    return voice;
}

void AudioOutput::Clean() {
    if (_isLost && _framesLost++ % kFramesBetweenTries == 0) {
        Close();
        try {
            Open();
            _isLost = false;
            _framesLost = 0;
        } catch (const Exception&) {
            // There is none yet.
        }
    }
    // A tune that goes takes its time; the device goes on before.
    std::vector<std::shared_ptr<Voice>> gone;
    const std::scoped_lock lock(_mutex);
    const auto ended = std::ranges::stable_partition(_voices, [](const auto& voice) { return !voice->ended; });
    gone.assign(ended.begin(), ended.end());
    _voices.erase(ended.begin(), ended.end());
}

}  // namespace Engine
