#include "omber-pack/Csv.h"

#include <algorithm>

#include "engine/core/Error.h"

namespace Pack {

std::vector<CsvRow> ParseCsv(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    std::vector<CsvRow> rows;
    std::size_t at = 0;
    int line = 1;

    const auto quoted = [&](std::string& cell) {
        const int start = line;
        for (++at; at < text.size(); ++at) {
            if (text[at] == '"' && (++at == text.size() || text[at] != '"')) {
                if (at == text.size() || std::string_view(",\r\n").contains(text[at])) return;
                throw Engine::Exception(std::to_string(line) + ": something follows a closed quote");
            }
            line += text[at] == '\n';
            cell += text[at];
        }
        throw Engine::Exception(std::to_string(start) + ": a quote is never closed");
    };

    while (at < text.size()) {
        CsvRow row{line, {}};
        for (bool more = true; more;) {
            std::string& cell = row.cells.emplace_back();
            if (text.substr(at).starts_with('"')) {
                quoted(cell);
            } else {
                const std::size_t end = std::min(text.find_first_of(",\r\n", at), text.size());
                cell = text.substr(at, end - at);
                at = end;
            }
            more = at < text.size() && text[at] == ',';
            at += more;
        }
        if (text.substr(at).starts_with("\r\n")) ++at;
        ++at;
        ++line;
        const bool isEmpty = std::ranges::all_of(row.cells, [](const std::string& cell) { return cell.empty(); });
        if (!isEmpty) rows.push_back(std::move(row));
    }
    return rows;
}

}  // namespace Pack
