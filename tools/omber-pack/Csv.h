#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Pack {

// A line of a table with its number in the file. A cell in quotes may hold commas, line breaks and doubled quotes.
struct CsvRow {
    int line = 0;
    std::vector<std::string> cells;
};

// All lines that hold anything. Throws, with the line, when a quote is never closed or followed by something.
std::vector<CsvRow> ParseCsv(std::string_view text);

}  // namespace Pack
