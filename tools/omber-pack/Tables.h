#pragma once

#include <filesystem>
#include <iosfwd>

namespace Pack {

// The game's design tables, one CSV file each, as the revision that the data-table service hands out. Reports each
// table's rows, size and problems, and answers how many problems there are: with any, nothing is written.
int PackTables(const std::filesystem::path& content, const std::filesystem::path& output, std::ostream& report);

}  // namespace Pack
