#pragma once

#include <filesystem>

#include "omber-pack/TableChecks.h"

namespace Pack {

// Whether what the rows need beside the tables is there: the drawings that they show, and heroes who fight as the
// tables say.
void CheckFiles(const std::filesystem::path& content, const Tavrin::Omber::GameDataRaw& data, ProblemHandler problem);

}  // namespace Pack
