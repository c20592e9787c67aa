/*
 * Measures reading 50,000 rows of a MessagePack table into structs, against nlohmann::json parsing
 * the same bytes. Document writes the table, and HeroRow::Fields binds its members to the same
 * column names. The bytes are made once, outside the measurement.
 */
#include <nlohmann/json.hpp>
#include <string>

#include "Ratio.h"
#include "engine/wire/ColumnTable.h"

using namespace Engine;

namespace {

// A row of a game's tables.
struct HeroRow {
    std::string id, name, skill;
    std::int32_t rank = 0, attack = 0, health = 0, armour = 0, cost = 0;
    std::int64_t since = 0;
    float growth = 0, speed = 0;
    bool isHidden = false;

    void Fields(FieldVisitor& v) {
        v("id", id);
        v("name", name);
        v("skill", skill);
        v("rank", rank);
        v("attack", attack);
        v("health", health);
        v("armour", armour);
        v("cost", cost);
        v("since", since);
        v("growth", growth);
        v("speed", speed);
        v("isHidden", isHidden);
    }
};

std::string Document(int rows) {
    nlohmann::json table;
    // The names stand in the order of the cells pushed below, so a new column needs its name and
    // its cell at the same place, and a field in HeroRow to be read. Row 7 has rank 1, attack 107
    // and growth 3.5.
    table["K"] = {"id",     "name", "skill", "rank",   "attack", "health",
                  "armour", "cost", "since", "growth", "speed",  "isHidden"};
    table["T"] = nlohmann::json::array();
    auto& data = table["D"];
    for (int i = 0; i < rows; ++i) {
        const std::string number = std::to_string(i);
        data.push_back({"h" + number, "hero_" + number, "s" + number, i % 6, 100 + i % 900, 1000 + i, i % 300, 5,
                        1'600'000'000 + i, i * 0.5, 1.1, i % 50 == 0});
    }
    const auto bytes = nlohmann::json::to_msgpack(table);
    return {bytes.begin(), bytes.end()};
}

}  // namespace

RATIO(msgpack_rows) {
    const std::string document = Document(50'000);
    return CostRatio(
        [&] {
            MessagePackReader from(document);
            Keep(ColumnTable::Read(from).Rows<HeroRow>());
        },
        [&] { Keep(nlohmann::json::from_msgpack(document)); });
}
