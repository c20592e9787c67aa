#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "data/vexil/Asset.h"
#include "engine/data/Fields.h"
#include "net/http/RequestError.h"

namespace Tavrin::Vexil {

class TableNotFoundException : public Net::RequestException {
public:
    explicit TableNotFoundException(std::string tableName);
    const std::string TableName;
};

class FieldNotFoundException : public Net::RequestException {
public:
    FieldNotFoundException(std::string tableName, std::string fieldName);
    const std::string TableName, FieldName;
};

// A column with its cells, which are what its type says.
struct ColumnData {
    std::string Name, Type;
    std::variant<std::vector<std::string>, std::vector<std::int32_t>, std::vector<float>, std::vector<bool>,
                 std::vector<Asset>>
        Data;
};

// Reads the revisions of data sets. Works on any thread.
namespace DataParser {

void Static(std::string_view data, void* record, const Engine::TypeRecord& type);

// A record whose members are lists of rows, each named like its table; the members of a row are named like its columns.
// Other tables and columns are skipped. Throws for anything malformed, and for what is missing one of the errors above.
template <class T>
T Static(std::string_view data) {
    T record{};
    Static(data, &record, Engine::TypeOf<T>());
    return record;
}

// Every table with its columns, for those who have no record for them. Throws for a type that nobody knows.
using Columns = std::map<std::string, std::vector<ColumnData>, std::less<>>;
Columns Dynamic(std::string_view data);

}  // namespace DataParser
}  // namespace Tavrin::Vexil
