#pragma once

#include <string_view>
#include <vector>

namespace Pack {

inline constexpr int kSampleRate = 44100;

// Plays one note into the buffer, from a sample on; the buffer grows where it is too short. What can be damped lasts so
// many seconds, all else rings out. Throws when there is no such instrument.
void Play(std::vector<float>& buffer, std::size_t from, std::string_view instrument, float hertz, float volume,
          float lasts);

}  // namespace Pack
