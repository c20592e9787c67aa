/*
 * Measures building GameData from the MessagePack bytes of a revision, against nlohmann::json
 * parsing the same bytes. World makes up the rows, Writer visits their fields and turns them into
 * tables of columns, and Revision packs these. That happens once, before the measurement.
 */
#include <nlohmann/json.hpp>
#include <string>

#include "Ratio.h"
#include "data/design/GameData.h"
#include "data/vexil/DataParser.h"
#include "engine/data/Numbers.h"

using namespace Tavrin::Omber;

namespace {

// Some 20,000 rows, most of them what heroes have for each of their levels.
GameDataRaw World() {
    GameDataRaw raw;
    for (int h = 0; h < 120; ++h) {
        const std::string hero = std::to_string(h);
        raw.Heroes.push_back(
            {.Id = hero, .Name = "Hero " + hero, .Model = "h" + std::to_string(1000 + h), .Gold = true});
        for (int level = 1; level <= 60; ++level) raw.HeroLevels.push_back({hero, level, level * level, 1000, 100});
        for (int step = 0; step < 15; ++step) {
            // The first five steps raise the rank from 1 to 5 at subrank 0, the other ten keep
            // rank 5 and raise the subrank: step 5 gives 5 and 1, step 14 gives 5 and 10.
            HeroRankRaw rank{
                .HeroId = hero, .Rank = std::min(step, 4) + 1, .Subrank = std::max(step - 4, 0), .AttrModifier = 1};
            // The numbers stay between 100 and 499, so each names one of the items made below.
            // Hero 0 at step 1 needs 107, 138 and 169.
            for (std::size_t i = 0; i < 3; ++i)
                rank.Items[i] = {std::to_string(100 + (h + step * 7 + i * 31) % 400), 3};
            raw.HeroRanks.push_back(std::move(rank));
        }
        for (int set = 1; set <= 8; ++set) {
            raw.HeroSkills.push_back(
                {hero + "_" + std::to_string(set), hero, set, set, "h1000s5_a" + std::to_string(set)});
        }
    }
    for (int i = 0; i < 3000; ++i) {
        const std::string id = std::to_string(i);
        raw.Items.push_back({.Id = id, .Name = "Thing " + id, .IconKey = "icon_" + id, .Order = i});
        // Each quest requires the one before it, and ten make a chapter. The first requires "-1",
        // an id that no quest has.
        raw.Quests.push_back({.Id = id, .RequireQuestId = std::to_string(i - 1), .Chapter = std::to_string(i / 10)});
        raw.RewardGroups.push_back({.Id = id, .TargetItemId = id, .RewardType = "item", .RewardItemId = id});
    }
    for (int i = 0; i < 1000; ++i) raw.DisableWords.push_back({std::to_string(i), "word" + std::to_string(i * 7919)});
    return raw;
}

// Writes each table with its columns.
struct Writer final : Engine::FieldVisitor {
    nlohmann::json tables;

    struct Row final : Engine::FieldVisitor {
        // Both grow by one with each field, so a cell belongs to the name at the same index.
        nlohmann::json names = nlohmann::json::array(), cells = names;
        void Visit(const Engine::Key& key, void* member, const Engine::TypeRecord& type) override {
            names.push_back(key.StoredName());
            switch (type.kind) {
                case Engine::FieldKind::Bool: cells.push_back(*static_cast<bool*>(member)); break;
                case Engine::FieldKind::Text: cells.push_back(*static_cast<std::string*>(member)); break;
                case Engine::FieldKind::Float: cells.push_back(Engine::LoadFloat(member, type)); break;
                default: cells.push_back(Engine::LoadInteger(member, type));
            }
        }
    };
    void Visit(const Engine::Key& key, void* rows, const Engine::TypeRecord& type) override {
        auto& table = tables[key.StoredName()] = {{"T", nlohmann::json::array()}, {"D", nlohmann::json::array()}};
        Row head;
        // Adds an empty row to learn the column names, which works for a table without rows too.
        // It stays at the end of the list, so the loop below stops one earlier: with 3 real rows
        // the size is 4, and 0 to 2 are written.
        type.element().fields(type.list->append(rows), head);
        table["K"] = head.names;
        for (std::size_t i = 0; i + 1 < type.list->size(rows); ++i) {
            Row row;
            type.element().fields(type.list->at(rows, i), row);
            table["D"].push_back(std::move(row.cells));
        }
    }
};

std::string Revision() {
    GameDataRaw raw = World();
    Writer writer;
    raw.Fields(writer);
    const auto bytes = nlohmann::json::to_msgpack({{"C", writer.tables}, {"A", nlohmann::json::object()}});
    return {bytes.begin(), bytes.end()};
}

}  // namespace

// The whole world, from its bytes to its tables.
RATIO(gamedata_build) {
    const std::string revision = Revision();
    return CostRatio(
        [&] {
            // The data is destroyed within the call, so that is part of the cost, as it is for the
            // parsed document on the other side.
            const GameData data(Tavrin::Vexil::DataParser::Static<GameDataRaw>(revision), 1);
            Keep(data);
        },
        [&] { Keep(nlohmann::json::from_msgpack(revision)); });
}
