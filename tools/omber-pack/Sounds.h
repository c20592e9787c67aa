#pragma once

#include <filesystem>

#include "omber-pack/Jobs.h"

namespace Pack {

// Everything that is heard, played from written notes on a few instruments of our own.
void AddSounds(Jobs& jobs, const std::filesystem::path& content);

}  // namespace Pack
