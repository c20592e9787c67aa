#include "engine/wire/ColumnTable.h"

#include <algorithm>

namespace Engine {
namespace {

// Where a column's cells go: an offset into the row. Columns without a type are skipped.
struct Column {
    std::size_t offset = 0;
    const TypeRecord* type = nullptr;
};

class ColumnFinder final : public FieldVisitor {
public:
    ColumnFinder(const std::vector<std::string_view>& names, const void* row, const TypeRecord& rowType)
        : columns(names.size()), _names(names), _row(static_cast<const char*>(row)), _rowType(rowType) {}

    std::vector<Column> columns;

    void Visit(const Key& key, void* member, const TypeRecord& type) override {
        const auto name = std::ranges::find(_names, std::string_view(key.StoredName()));
        if (name == _names.end()) throw MissingColumn(_rowType.name, key.StoredName());
        const std::ptrdiff_t offset = static_cast<const char*>(member) - _row;
        if (offset < 0 || offset >= static_cast<std::ptrdiff_t>(_rowType.size)) {
            throw Exception(std::string(_rowType.name) + " doesn't hold " + key.name + " itself");
        }
        columns[static_cast<std::size_t>(name - _names.begin())] = {static_cast<std::size_t>(offset), &type};
    }

private:
    const std::vector<std::string_view>& _names;
    const char* _row;
    const TypeRecord& _rowType;
};

std::vector<std::string_view> ReadNames(MessagePackReader& from) {
    std::vector<std::string_view> names;
    for (std::size_t count = from.List(); count > 0; --count) names.push_back(from.Text());
    return names;
}

}  // namespace

ColumnTable ColumnTable::Read(MessagePackReader& from) {
    ColumnTable table;
    bool hasRows = false, hasNames = false;
    for (std::size_t entries = from.Map(); entries > 0; --entries) {
        const std::string_view key = from.Text();
        if (key == "K") {
            table.names = ReadNames(from);
            hasNames = true;
        } else if (key == "T") {
            table.types = ReadNames(from);
        } else {
            if (key == "D") {
                table.rows = from;
                hasRows = true;
            }
            from.Skip();
        }
    }
    if (!hasNames || !hasRows) throw Exception("a table has no columns or no rows");
    return table;
}

void ColumnTable::ReadRows(void* list, const TypeRecord& listType, RecordCell recordCell) const {
    const ListAccess& access = *listType.list;
    const TypeRecord& rowType = listType.element();
    access.clear(list);
    void* row = access.append(list);
    ColumnFinder finder(names, row, rowType);
    rowType.fields(row, finder);
    access.clear(list);

    auto& columns = finder.columns;
    while (!columns.empty() && !columns.back().type) columns.pop_back();

    MessagePackReader from = rows;
    const std::size_t count = from.List();
    access.reserve(list, std::min(count, from.BytesLeft() / (columns.size() + 1)));
    std::size_t index = 0, at = 0;  // for the message
    try {
        for (; index < count; ++index) {
            at = names.size();
            std::size_t cells = from.List();
            if (cells < columns.size()) throw Exception("the row is too short");
            row = access.append(list);
            for (at = 0; at < columns.size(); ++at) {
                const Column& column = columns[at];
                if (!column.type) {
                    from.Skip();
                    continue;
                }
                void* const member = static_cast<char*>(row) + column.offset;
                const MessagePackReader::Cell cell = from.Plain();

                if (column.type->kind == FieldKind::Record) {
                    recordCell(cell, member, *column.type);
                } else {
                    StoreCell(cell, member, *column.type);
                }
            }
            for (cells -= columns.size(); cells > 0; --cells) from.Skip();
        }
    } catch (const std::exception& fault) {
        const std::string column = at < names.size() ? ", column \"" + std::string(names[at]) + "\"" : "";
        throw Exception("table of " + std::string(rowType.name) + ", row " + std::to_string(index) + column + ": " +
                        fault.what());
    }
}

void ColumnTable::ReadCells(FunctionRef<void(std::size_t, const MessagePackReader::Cell&)> visit) const {
    MessagePackReader from = rows;
    for (std::size_t count = from.List(); count > 0; --count) {
        std::size_t cells = from.List();
        if (cells < names.size()) throw Exception("a row is too short");
        for (std::size_t column = 0; column < names.size(); ++column) visit(column, from.Plain());
        for (cells -= names.size(); cells > 0; --cells) from.Skip();
    }
}

}  // namespace Engine
