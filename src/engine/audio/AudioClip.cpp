#include "engine/audio/AudioClip.h"

#include <cstring>

#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr std::size_t kLargestPage = 65307;  // of an Ogg stream

// A little-endian number at a place of a file; a place behind its end is an error.
template <class T>
T NumberAt(std::string_view file, std::size_t at) {
    if (at > file.size() || file.size() - at < sizeof(T)) throw Exception("the sound file ends too early");
    T value;
    std::memcpy(&value, file.data() + at, sizeof(T));
    return value;
}

float LengthOfWave(std::string_view file) {
    std::uint32_t bytesPerSecond = 0;
    for (std::size_t at = 12;;) {
        const auto name = file.substr(std::min(at, file.size()), 4);
        const auto size = NumberAt<std::uint32_t>(file, at + 4);
        if (name == "fmt ") bytesPerSecond = NumberAt<std::uint32_t>(file, at + 16);
        if (name == "data") {
            if (bytesPerSecond == 0) break;
            return static_cast<float>(std::min<std::size_t>(size, file.size() - at - 8)) /
                   static_cast<float>(bytesPerSecond);
        }
        at += 8 + std::size_t{size} + size % 2;
    }
    throw Exception("the wave file doesn't say how fast it is");
}

// The last page of the stream knows how many samples there were.
float LengthOfOgg(const LateFile& file) {
    const auto header = file.beginning.substr(0, 256).find("\x01vorbis");
    if (header == std::string::npos) throw Exception("the sound file isn't Ogg Vorbis");
    const std::string end = file.ReadLast(kLargestPage);
    const auto last = end.rfind("OggS");
    if (last == std::string::npos) throw Exception("the sound file has no last page");
    const auto rate = NumberAt<std::uint32_t>(file.beginning, header + 12);
    const auto samples = NumberAt<std::int64_t>(end, last + 6);
    if (rate == 0 || samples < 0) throw Exception("the sound file is broken");
    return static_cast<float>(static_cast<double>(samples) / rate);
}

}  // namespace

float LengthOfSound(const LateFile& file) {
    if (file.beginning.starts_with("RIFF")) return LengthOfWave(file.Read());
    if (file.beginning.starts_with("OggS")) return LengthOfOgg(file);
    throw Exception("the sound file is neither Ogg Vorbis nor wave");
}

AudioClip::AudioClip(std::string name, const LateFile& file)
    : _name(std::move(name)), _length(LengthOfSound(file)), _sound(std::make_shared<Engine::Sound>()) {
    _sound->name = _name;
    _sound->file = file.Later();
    _sound->isShort = _length < 2;
}

}  // namespace Engine
