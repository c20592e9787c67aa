#pragma once

#include <filesystem>
#include <iosfwd>

namespace Pack {

// Packs the skills of all bodies and all talks to <output>/timelines, each as BODY/SKILL.json or TALK.json, and reports
// a line for each. Answers how many faults they have: what they call for and isn't there, each with its file and line.
int PackTimelines(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream& report);

}  // namespace Pack
