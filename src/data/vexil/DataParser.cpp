#include "data/vexil/DataParser.h"

#include "engine/wire/ColumnTable.h"

namespace Tavrin::Vexil {
namespace {

using namespace Engine;

std::shared_ptr<const Net::RequestError> MakeRaw(std::string code, std::string description) {
    return std::make_shared<const Net::RequestError>(std::move(code), std::move(description));
}

struct AssetInput {
    std::string H, L;

    void Fields(FieldVisitor& v) {
        v("H", H);
        v("L", L);
    }
};

// A whole revision, indexed. It refers to the document.
struct GameDataInput {
    std::map<std::string_view, ColumnTable> tables;
    std::map<std::string, AssetInput, std::less<>> assets;

    explicit GameDataInput(std::string_view data) {
        MessagePackReader from(data);
        bool hasTables = false;
        for (std::size_t entries = from.Map(); entries > 0; --entries) {
            const std::string_view key = from.Text();
            if (key == "C") {
                for (std::size_t count = from.Map(); count > 0; --count) {
                    const std::string_view name = from.Text();
                    if (!tables.emplace(name, ColumnTable::Read(from)).second) {
                        throw Exception("the table \"" + std::string(name) + "\" is there twice");
                    }
                }
                hasTables = true;
            } else if (key == "A") {
                ReadMessagePack(from, &assets, TypeOf<decltype(assets)>());
            } else {
                from.Skip();
            }
        }
        if (!hasTables || !from.AtEnd()) throw Exception("this is no revision of a data set");
    }

    // A plain name is looked up; anything else is the place itself.
    Asset Resolve(std::string_view name) const {
        if (name.empty() || name.find_first_of(":/?#") != std::string_view::npos) return {"", std::string(name)};
        const auto entry = assets.find(name);
        if (entry == assets.end()) throw Exception("Asset name " + std::string(name) + " not found");
        return {entry->second.H, entry->second.L};
    }
    Asset Resolve(const MessagePackReader::Cell& cell) const {
        const auto* const name = std::get_if<std::string_view>(&cell);
        if (!name) throw Exception("expects the name of an asset");
        return Resolve(*name);
    }
};

class TableVisitor final : public FieldVisitor {
public:
    explicit TableVisitor(const GameDataInput& input) : _input(input) {}

    void Visit(const Key& key, void* rows, const TypeRecord& type) override {
        const auto table = _input.tables.find(key.StoredName());
        if (table == _input.tables.end()) {
            throw Exception(std::make_shared<const TableNotFoundException>(key.StoredName()));
        }
        const auto readAsset = [&](const MessagePackReader::Cell& cell, void* member, const TypeRecord& memberType) {
            if (&memberType != &TypeOf<Asset>()) throw Exception("only assets are records in a row");
            *static_cast<Asset*>(member) = _input.Resolve(cell);
        };
        try {
            table->second.ReadRows(rows, type, readAsset);
        } catch (const MissingColumn& missing) {
            throw Exception(std::make_shared<const FieldNotFoundException>(missing.row, missing.column));
        }
    }

private:
    const GameDataInput& _input;
};

decltype(ColumnData::Data) FindType(std::string_view type) {
    if (type == "Integer" || type == "Timestamp") return std::vector<std::int32_t>();
    if (type == "Float") return std::vector<float>();
    if (type == "Boolean") return std::vector<bool>();
    if (type == "Asset") return std::vector<Asset>();
    if (type == "String" || type.starts_with("enum:") || type.starts_with("map:")) return std::vector<std::string>();
    throw Exception("Unknown Type");
}

std::vector<ColumnData> ParseColumns(const ColumnTable& table, const GameDataInput& input) {
    if (table.types.size() != table.names.size()) throw Exception("a table has columns without a type");
    std::vector<ColumnData> columns;
    for (std::size_t i = 0; i < table.names.size(); ++i) {
        columns.push_back({std::string(table.names[i]), std::string(table.types[i]), FindType(table.types[i])});
    }
    table.ReadCells([&](std::size_t column, const MessagePackReader::Cell& cell) {
        const auto add = [&]<class T>(std::vector<T>& cells) {
            T value{};
            if constexpr (std::is_same_v<T, Asset>) {
                value = input.Resolve(cell);
            } else {
                StoreCell(cell, &value, TypeOf<T>());
            }
            cells.push_back(std::move(value));
        };
        std::visit(add, columns[column].Data);
    });
    return columns;
}

}  // namespace

TableNotFoundException::TableNotFoundException(std::string tableName)
    : RequestException(MakeRaw("VXL_TABLE_NOT_FOUND", "Table `" + tableName + "` not found")),
      TableName(std::move(tableName)) {}

FieldNotFoundException::FieldNotFoundException(std::string tableName, std::string fieldName)
    : RequestException(MakeRaw("VXL_FIELD_NOT_FOUND", "Field `" + tableName + "." + fieldName + "` not found")),
      TableName(std::move(tableName)),
      FieldName(std::move(fieldName)) {}

void DataParser::Static(std::string_view data, void* record, const TypeRecord& type) {
    const GameDataInput input(data);
    TableVisitor tables(input);
    type.fields(record, tables);
}

DataParser::Columns DataParser::Dynamic(std::string_view data) {
    const GameDataInput input(data);
    Columns tables;
    for (const auto& [name, table] : input.tables) tables.emplace(name, ParseColumns(table, input));
    return tables;
}

}  // namespace Tavrin::Vexil
