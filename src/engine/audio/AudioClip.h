#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"

namespace Engine {

// A sound's file, and what it sounds like once somebody has heard it: decoding waits until then.
struct Sound {
    std::string name;
    LateFile file = std::string();
    bool isShort = false;  // is decoded in no time
    std::atomic<bool> asked = false, ready = false;
    std::vector<std::int16_t> samples;  // in the device's form, once it is ready; none for a broken file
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

}  // namespace Engine
