#pragma once

#include <filesystem>
#include <iosfwd>

namespace Pack {

// Makes of the chapters in content/story/ what the game plays: levels/ID.json, which the server hands out,
// levels/ID.template.json with the road and what stands beside it, dialogs/ and sequences/. Says each name, distance or
// text that leads nowhere, with its file and place, and answers how many there were: with any, nothing is written.
int PackStory(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream& report);

}  // namespace Pack
