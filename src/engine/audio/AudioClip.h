#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Assets.h"

struct Mix_Chunk;

namespace Engine {

// A sound's file, and what it sounds like once somebody has heard it: decoding waits until then.
struct Sound {
    std::string name;
    LateFile file = std::string();
    bool isShort = false;
    std::atomic<bool> asked = false, ready = false;
    // In the device's form: frames of two 16-bit samples. Only while it is ready; null for a broken file.
    Mix_Chunk* chunk = nullptr;

    Sound() = default;
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;
    ~Sound();
};

// A sound that can be played: the file sounds/<name>.ogg or .wav.
class AudioClip : public Asset {
public:
    AudioClip(std::string name, float length) : _name(std::move(name)), _length(length) {}
    // Throws when it is neither an Ogg Vorbis nor a wave file.
    AudioClip(std::string name, const LateFile& file);

    const std::string& Name() const { return _name; }
    float Length() const { return _length; }  // in seconds
    // None when there is nothing to hear, as in tests.
    const std::shared_ptr<Engine::Sound>& Sound() const { return _sound; }

private:
    std::string _name;
    float _length;
    std::shared_ptr<Engine::Sound> _sound;
};

// In seconds, as the file says, without decoding it.
float LengthOfSound(const LateFile& file);

}  // namespace Engine
