#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "data/design/GameDataRaw.h"

namespace Pack {

// Whether somebody can come from each of server/summons.json's packs, and whether there is something to show of it.
void CheckSummons(const std::filesystem::path& content, const Tavrin::Omber::GameDataRaw& data,
                  const std::function<void(const std::string&)>& problem);

}  // namespace Pack
