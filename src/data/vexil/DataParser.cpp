#include "data/vexil/DataParser.h"

#include <map>

#include "data/vexil/Asset.h"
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
            const auto* name = std::get_if<std::string_view>(&cell);
            if (!name || &memberType != &TypeOf<Asset>()) throw Exception("expects the name of an asset");
            *static_cast<Asset*>(member) = _input.Resolve(*name);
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

}  // namespace Tavrin::Vexil
