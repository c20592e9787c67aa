#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/FunctionRef.h"
#include "engine/wire/MessagePack.h"

namespace Engine {

// A described member of a row has no column.
class MissingColumn : public Exception {
public:
    MissingColumn(std::string_view row, std::string_view column)
        : Exception("table of " + std::string(row) + ": there is no column \"" + std::string(column) + "\""),
          row(row),
          column(column) {}
    std::string row, column;
};

// A table sent as rows of cells: a map with the columns' names under "K", their types under "T" and the rows under "D".
// It refers to the document.
struct ColumnTable {
    std::vector<std::string_view> names, types;
    MessagePackReader rows;  // before the list of rows

    static ColumnTable Read(MessagePackReader& from);

    // Reads cells whose member is a record; by default from its text.
    using RecordCell = FunctionRef<void(const MessagePackReader::Cell& cell, void* member, const TypeRecord& type)>;
    static constexpr auto kFromText = [](const MessagePackReader::Cell& cell, void* member, const TypeRecord& type) {
        StoreCell(cell, member, type);
    };

    // The rows as described records that hold their members themselves. Columns are found by name, once; the first of a
    // name counts, and those that no member names are skipped.
    template <class Row>
    std::vector<Row> Rows(RecordCell recordCell = kFromText) const {
        std::vector<Row> result;
        ReadRows(&result, TypeOf<std::vector<Row>>(), recordCell);
        return result;
    }
    void ReadRows(void* list, const TypeRecord& listType, RecordCell recordCell) const;

    // Shows all cells, row by row, whatever their columns are.
    void ReadCells(FunctionRef<void(std::size_t column, const MessagePackReader::Cell& cell)> visit) const;
};

}  // namespace Engine
