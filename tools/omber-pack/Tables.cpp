#include "omber-pack/Tables.h"

#include <algorithm>
#include <iomanip>
#include <map>
#include <nlohmann/json.hpp>
#include <ostream>
#include <set>

#include "data/design/GameDataRaw.h"
#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/data/Numbers.h"
#include "engine/wire/MessagePack.h"
#include "omber-pack/Csv.h"
#include "omber-pack/FileChecks.h"
#include "omber-pack/Jobs.h"
#include "omber-pack/SummonChecks.h"
#include "omber-pack/TableChecks.h"
#include "omber-pack/Texts.h"

namespace Pack {
namespace {

namespace fs = std::filesystem;
using namespace Engine;
using namespace Tavrin::Omber;

struct Column {
    std::string name;
    const TypeRecord* type;
    void* member;  // of one row
};

class ColumnCollector final : public FieldVisitor {
public:
    void Visit(const Engine::Key& key, void* member, const TypeRecord& type) override {
        columns.push_back({key.StoredName(), &type, member});
    }
    std::vector<Column> columns;
};

std::vector<Column> ColumnsOf(void* row, const TypeRecord& rowType) {
    ColumnCollector collector;
    rowType.fields(row, collector);
    return std::move(collector.columns);
}

// One member of GameDataRaw, with the file that it came from.
struct Table {
    std::string name;
    void* rows;
    const TypeRecord* type;
    std::vector<Column> columns = {};  // without their members
    std::vector<int> lines = {};       // in the file, for each row
    std::vector<std::string> problems = {};

    std::size_t Size() const { return type->list->size(rows); }
    std::vector<Column> Row(std::size_t index) const { return ColumnsOf(type->list->at(rows, index), type->element()); }
    void Problem(int line, const std::string& text) {
        const std::string place = line ? ":" + std::to_string(line) : "";
        problems.push_back("tables/" + name + ".csv" + place + ": " + text);
    }
};

void StoreText(const std::string& text, const Column& column) {
    const TypeRecord& type = *column.type;
    if (type.kind == FieldKind::Enum) {
        if (const auto value = type.names()->ValueOf(text)) {
            StoreInteger(column.member, type, *value);
            return;
        }
        if (text.find_first_not_of("-0123456789") != std::string::npos) {
            throw Exception("\"" + text + "\" is no " + std::string(type.name));
        }
    }
    if (type.kind == FieldKind::Bool && text != "0" && text != "1") {
        std::string lower = text;
        std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
        if (lower != "true" && lower != "false") throw Exception("\"" + text + "\" is neither true nor false");
        *static_cast<bool*>(column.member) = lower == "true";
        return;
    }
    StoreCell(std::string_view(text), column.member, type);
}

void ReadRows(const fs::path& file, Table& table) {
    std::vector<CsvRow> rows = ParseCsv(ReadFile(file));
    if (rows.empty()) return table.Problem(0, "has no line with the columns' names");
    const CsvRow& head = rows.front();

    std::set<std::string> missing;
    for (const Column& column : table.columns) missing.insert(column.name);
    for (const std::string& name : head.cells) {
        if (missing.erase(name) == 0) table.Problem(head.line, "\"" + name + "\" is no column, or there twice");
    }
    for (const std::string& name : missing) table.Problem(head.line, "the column \"" + name + "\" is missing");
    if (!table.problems.empty()) return;

    for (std::size_t i = 1; i < rows.size(); ++i) {
        const CsvRow& row = rows[i];
        table.type->list->append(table.rows);
        table.lines.push_back(row.line);
        if (row.cells.size() > head.cells.size()) table.Problem(row.line, "has more cells than there are columns");
        for (const Column& column : table.Row(table.Size() - 1)) {
            const auto at = static_cast<std::size_t>(std::ranges::find(head.cells, column.name) - head.cells.begin());
            if (at >= row.cells.size() || row.cells[at].empty()) continue;
            try {
                StoreText(row.cells[at], column);
            } catch (const std::exception& fault) {
                table.Problem(row.line, column.name + ": " + fault.what());
            }
        }
    }
}

class Reader final : public FieldVisitor {
public:
    Reader(fs::path folder, std::vector<Table>& tables) : _folder(std::move(folder)), _tables(tables) {}
    void Visit(const Engine::Key& key, void* rows, const TypeRecord& type) override {
        Table& table = _tables.emplace_back(key.StoredName(), rows, &type);
        table.columns = ColumnsOf(type.list->append(rows), type.element());
        type.list->clear(rows);
        try {
            ReadRows(_folder / (table.name + ".csv"), table);
        } catch (const std::exception& fault) {
            table.Problem(0, fault.what());
        }
    }

private:
    const fs::path _folder;
    std::vector<Table>& _tables;
};

// A row of the hero "*" is one for each hero that has no such row of his own.
template <class Row>
void RepeatForAllHeroes(const std::vector<HeroRaw>& heroes, std::vector<Row>& rows, std::vector<int>& lines,
                        auto&& stepOf) {
    std::set<std::pair<std::string, decltype(stepOf(rows[0]))>> own;
    for (const Row& row : rows) own.emplace(row.HeroId, stepOf(row));
    std::vector<Row> all;
    std::vector<int> allLines;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const auto add = [&](const std::string& heroId) {
            all.push_back(rows[i]);
            all.back().HeroId = heroId;
            allLines.push_back(lines[i]);
        };
        if (rows[i].HeroId != "*") {
            add(rows[i].HeroId);
            continue;
        }
        for (const HeroRaw& hero : heroes) {
            if (!own.contains({hero.Id, stepOf(rows[i])})) add(hero.Id);
        }
    }
    rows = std::move(all);
    lines = std::move(allLines);
}

nlohmann::json Cell(const Column& column) {
    switch (column.type->kind) {
        case FieldKind::Bool: return *static_cast<bool*>(column.member);
        case FieldKind::Text: return *static_cast<std::string*>(column.member);
        case FieldKind::Float: return LoadFloat(column.member, *column.type);
        default: return LoadInteger(column.member, *column.type);
    }
}

const char* TypeName(const TypeRecord& type) {
    switch (type.kind) {
        case FieldKind::Bool: return "Boolean";
        case FieldKind::Text: return "String";
        case FieldKind::Float: return "Float";
        default: return "Integer";
    }
}

nlohmann::json Collection(const Table& table) {
    nlohmann::json names = nlohmann::json::array(), types = names, rows = names;
    for (const Column& column : table.columns) {
        names.push_back(column.name);
        types.push_back(TypeName(*column.type));
    }
    for (std::size_t i = 0; i < table.Size(); ++i) {
        nlohmann::json row;
        for (const Column& column : table.Row(i)) row.push_back(Cell(column));
        rows.push_back(std::move(row));
    }
    return {{"K", names}, {"T", types}, {"D", rows}};
}

}  // namespace

int PackTables(const fs::path& content, const fs::path& output, std::ostream& report) {
    GameDataRaw data;
    std::vector<Table> tables;
    Reader reader(content / "tables", tables);
    data.Fields(reader);
    const auto tableOf = [&](const void* rows) -> Table& { return *std::ranges::find(tables, rows, &Table::rows); };
    RepeatForAllHeroes(data.Heroes, data.HeroLevels, tableOf(&data.HeroLevels).lines,
                       [](const HeroLevelRaw& row) { return row.Level; });
    RepeatForAllHeroes(data.Heroes, data.HeroRanks, tableOf(&data.HeroRanks).lines,
                       [](const HeroRankRaw& row) { return std::pair(row.Rank, row.Subrank); });

    std::vector<std::string> otherProblems;
    const Texts texts(content / "texts", [&](const std::string& problem) { otherProblems.push_back(problem); });
    if (std::ranges::all_of(tables, [](const Table& table) { return table.problems.empty(); })) {
        const auto rowProblem = [&](const void* rows, std::size_t row, const std::string& problem) {
            Table& table = tableOf(rows);
            table.Problem(row == kWholeTable ? 0 : table.lines[row], problem);
        };
        CheckTables(data, rowProblem);
        CheckFiles(content, data, rowProblem);
        texts.Check(data, rowProblem);
        CheckSummons(content, data, [&](const std::string& problem) { otherProblems.push_back(problem); });
    }

    nlohmann::json collections;
    std::size_t rows = 0, problems = otherProblems.size();
    report << std::left << std::setw(18) << "table" << std::right << std::setw(7) << "rows" << std::setw(9) << "bytes"
           << std::setw(10) << "problems" << "\n";
    for (const Table& table : tables) {
        const std::size_t size = table.Size();
        nlohmann::json collection = Collection(table);
        report << std::left << std::setw(18) << table.name << std::right << std::setw(7) << size << std::setw(9)
               << nlohmann::json::to_msgpack(collection).size() << std::setw(10) << table.problems.size() << "\n";
        collections[table.name] = std::move(collection);
        rows += size;
        problems += table.problems.size();
    }
    for (const Table& table : tables) {
        for (const std::string& problem : table.problems) report << problem << "\n";
    }
    for (const std::string& problem : otherProblems) report << problem << "\n";
    if (problems > 0) return static_cast<int>(problems);

    std::string revision;
    nlohmann::json::to_msgpack({{"C", collections}, {"A", nlohmann::json::object()}}, revision);
    WriteFile(output / "tables/gamedata.msgpack", revision);
    WriteFile(output / "texts/forms.json", WriteJson(texts.Forms(data)));
    report << "gamedata: " << rows << " rows, " << revision.size() << " bytes\n";
    return 0;
}

}  // namespace Pack
