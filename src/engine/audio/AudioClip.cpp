#include "engine/audio/AudioClip.h"

#include "engine/audio/SoundFile.h"

namespace Engine {
AudioClip::AudioClip(std::string name, const LateFile& file)
    : _name(std::move(name)), _length(LengthOfSound(file)), _sound(std::make_shared<Engine::Sound>()) {
    _sound->name = _name;
    _sound->file = file.Later();
    _sound->isShort = _length < 2;
}

}  // namespace Engine
