#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <thread>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/core/Queues.h"
#include "engine/core/Worker.h"

union SDL_Event;

namespace Engine {

// One sound that is being heard. The main thread sets it, the device's thread plays it.
struct Voice {
    std::shared_ptr<const Sound> sound;
    std::atomic<float> volume = 0, pitch = 1;
    std::atomic<bool> loop = false;
    std::atomic<bool> released = false;  // fades out at once and ends
    std::atomic<bool> ended = false;

    // Only for the device's thread.
    double frame = 0;
    float heardVolume = 0;
};

// Adds the voices up into frames of two samples. Volumes glide over the whole length, so that nothing clicks.
void MixVoices(std::span<const std::shared_ptr<Voice>> voices, std::span<std::int16_t> out);

// The sound device and its thread, and another thread that decodes.
class AudioOutput {
public:
    // Throws when the system has no device that works.
    AudioOutput();
    AudioOutput(const AudioOutput&) = delete;
    AudioOutput& operator=(const AudioOutput&) = delete;
    ~AudioOutput();

    // None as long as the sound isn't decoded; ask again in the next frame.
    std::shared_ptr<Voice> Start(const std::shared_ptr<Sound>& sound, double seconds, float volume, float pitch = 1,
                                 bool loop = false);
    // Lets go of voices that have ended, and opens the device again when it was lost, once there is one: those that
    // play go on. Each frame.
    void Clean();

private:
    void Open();
    void Close();
    static int HearOfLoss(void* device, SDL_Event* event);
    static void Fill(void* device, std::uint8_t* stream, int bytes);

    std::mutex _mutex;
    std::vector<std::shared_ptr<Voice>> _voices;
    BlockingQueue<std::shared_ptr<Sound>> _undecoded;
    std::jthread _decoder;
    std::atomic<bool> _isLost = false;
    std::uint32_t _device = 0;  // none: 0
    int _framesLost = 0;
};

}  // namespace Engine
