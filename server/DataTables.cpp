#include "server/DataTables.h"

#include <nlohmann/json.hpp>

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"

namespace StandIn {
namespace {

std::string Packed(const nlohmann::json& document) {
    std::string bytes;
    nlohmann::json::to_msgpack(document, bytes);
    return bytes;
}

}  // namespace

std::int64_t DataTables::Publish(const std::string& dataSet, std::string bytes) {
    Engine::Md5 md5;
    md5.Add(bytes);
    const std::string hash = Engine::ToHex(md5.Finish());

    const auto row = _database.Transaction([&] {
        _database.Run(R"(
            INSERT INTO revisions VALUES (?1, ?2, 1, ?3)
            ON CONFLICT DO UPDATE SET hash = ?2, number = number + 1, made = ?3 WHERE hash != ?2)",
                      {dataSet, hash, _now});
        return _database.Run("SELECT number, made FROM revisions WHERE dataSet = ?", {dataSet})[0];
    });
    const std::int64_t number = std::stoll(row[0]), made = std::stoll(row[1]);
    _revisions[dataSet] = {hash, Packed({{"I", hash}, {"CT", made}, {"PT", made}, {"R", number}}), std::move(bytes)};
    return number;
}

void DataTables::Publish(const std::string& dataSet, const std::string& table, const std::vector<std::string>& columns,
                         const std::vector<std::vector<std::string>>& rows, const std::map<std::string, File>& files) {
    nlohmann::json assets = nlohmann::json::object();
    for (const auto& [name, file] : files) assets[name] = {{"I", name}, {"H", file.hash}, {"L", file.address}};
    const std::vector<std::string> types(columns.size(), "String");
    Publish(dataSet, Packed({{"C", {{table, {{"K", columns}, {"T", types}, {"D", rows}}}}}, {"A", assets}}));
}

void DataTables::AddTo(Routes& routes) const {
    for (const auto& [dataSet, revision] : _revisions) {
        routes.Get("/" + dataSet + "/client_latest/", [&revision](const Call& call) {
            if (!call.Below().ends_with("/latest")) throw Refusal("NOT_FOUND", {}, 404);
            return Answer{revision.latest, "application/x-msgpack"};
        });
        routes.Get("/" + dataSet + "/client_gamedata/" + revision.id + "/default/gamedata",
                   [&revision](const Call&) { return Answer{revision.bytes, "application/x-msgpack"}; });
    }
}

}  // namespace StandIn
