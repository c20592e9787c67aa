#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

struct LateFile;

// Sounds are mixed in this form: frames of two samples, left and right.
inline constexpr int kSoundRate = 44100;

// In seconds, as the file says, without decoding it. Throws when it is neither an Ogg Vorbis nor a wave file.
float LengthOfSound(const LateFile& file);

// What such a file sounds like, in whatever form it is. What is missing of a damaged one is passed over; throws when
// nothing is left, or when it is far too long for a sound.
std::vector<std::int16_t> DecodeSound(std::string file);

}  // namespace Engine
