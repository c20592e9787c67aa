#pragma once

#include <filesystem>

#include "omber-pack/Jobs.h"

namespace Pack {

// Everything that is drawn: the parts of the interface, the pictures of places, the characters and their movements.
void AddArt(Jobs& jobs, const std::filesystem::path& content);

}  // namespace Pack
