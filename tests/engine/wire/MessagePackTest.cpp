#include "engine/wire/MessagePack.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/core/Error.h"
#include "engine/data/Copy.h"
#include "engine/math/Color.h"
#include "engine/wire/ColumnTable.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

std::string Packed(const nlohmann::ordered_json& value) {
    const auto bytes = nlohmann::ordered_json::to_msgpack(value);
    return {bytes.begin(), bytes.end()};
}

std::string FaultOf(auto&& work) {
    try {
        work();
    } catch (const Exception& fault) {
        return fault.what();
    }
    return "none";
}

enum class Rank { Low, High };

struct Row {
    std::string id;
    std::int8_t small = 0;
    std::uint64_t large = 0;
    float ratio = 0;
    bool flag = false;
    Rank rank{};
    Color tint;
    void Fields(FieldVisitor& v) {
        v("id", id);
        v("small", small);
        v("large", large);
        v("ratio", ratio);
        v("flag", flag);
        v("rank", rank);
        v("tint", tint);
    }
};

const nlohmann::ordered_json kNames = {"rank", "extra", "id", "small", "large", "ratio", "flag", "tint", "id", "more"};

std::vector<Row> Rows(const nlohmann::ordered_json& table) {
    const std::string document = Packed(table);
    MessagePackReader from(document);
    const ColumnTable columns = ColumnTable::Read(from);
    EXPECT_TRUE(from.AtEnd());
    return columns.Rows<Row>();
}

TEST(ColumnTable, CellsFindTheirMembersByName) {
    const auto rows =
        Rows({{"D",
               {{7, {{"deep", {1, 2}}}, "a", -128, ~std::uint64_t{0}, 0.5, true, "#FF0000", "second", nullptr},
                {1, "skipped", nullptr, 2.5, 3.0, 4, 2, "#00FF00", 1, nlohmann::ordered_json::binary({1, 2, 3})},
                {0, nullptr, 12, "7", "18446744073709551615", "1.5", "False", "#0000FF", 1, 1, "beyond the columns"}}},
              {"other", 1},
              {"K", kNames}});
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_TRUE(EqualByFields(rows[0], Row{"a", -128, ~std::uint64_t{0}, 0.5f, true, Rank(7), {1, 0, 0, 1}}));
    EXPECT_TRUE(EqualByFields(rows[1], Row{"", 2, 3, 4, true, Rank::High, {0, 1, 0, 1}}));
    EXPECT_TRUE(EqualByFields(rows[2], Row{"12", 7, ~std::uint64_t{0}, 1.5f, false, Rank::Low, {0, 0, 1, 1}}));
    EXPECT_TRUE(Rows({{"K", kNames}, {"D", nlohmann::ordered_json::array()}}).empty());
}

TEST(ColumnTable, FaultsNameRowAndColumn) {
    const auto fault = [](int column, const nlohmann::ordered_json& cell) {
        nlohmann::ordered_json row = {0, 0, "", 0, 0, 0, 0, "#000000", 0, 0};
        const auto good = row;
        row[static_cast<std::size_t>(column)] = cell;
        return FaultOf([&] { Rows({{"K", kNames}, {"D", {good, row}}}); });
    };
    EXPECT_EQ(fault(3, 128), "table of Row, row 1, column \"small\": \"128\" is out of range");
    EXPECT_EQ(fault(3, nullptr), "table of Row, row 1, column \"small\": nil is no whole number");
    EXPECT_THAT(fault(3, "seven"), HasSubstr("\"seven\" is no whole number"));
    EXPECT_THAT(fault(4, -1), HasSubstr("out of range"));
    EXPECT_THAT(fault(5, 1e300), HasSubstr("out of range"));
    EXPECT_THAT(fault(7, "red"), HasSubstr("\"red\" is no Color"));
    EXPECT_THAT(fault(0, {1}), HasSubstr("column \"rank\": MessagePack: a plain value is expected"));
    EXPECT_THAT(FaultOf([] { Rows({{"K", kNames}, {"D", {{1, 2, 3}}}}); }), HasSubstr("row 0: the row is too short"));
    EXPECT_THAT(FaultOf([] { Rows({{"K", kNames}}); }), HasSubstr("no rows"));

    const std::string document = Packed({{"K", {"id"}}, {"D", nlohmann::ordered_json::array()}});
    MessagePackReader from(document);
    try {
        ColumnTable::Read(from).Rows<Row>();
        FAIL();
    } catch (const MissingColumn& missing) {
        EXPECT_EQ(missing.row + "." + missing.column, "Row.small");
    }
}

struct Latest {
    std::string uuid;
    std::uint64_t revision = 0;
    std::map<std::string, std::vector<double>> lists;
    std::optional<int> maybe = 3;
    void Fields(FieldVisitor& v) {
        v(Key("I").Required(), uuid);
        v("R", revision);
        v("L", lists);
        v("M", maybe);
    }
};

TEST(MessagePack, RecordsAreMaps) {
    const nlohmann::ordered_json document = {{"R", ~std::uint64_t{0}},
                                             {"skipped", {{"a", {1, {}}}}},
                                             {"I", "abc"},
                                             {"L", {{"x", {1, 2.5}}}},
                                             {"M", nullptr}};
    const std::string packed = Packed(document);
    const auto latest = ReadMessagePack<Latest>(packed);
    EXPECT_EQ(latest.uuid, "abc");
    EXPECT_EQ(latest.revision, ~std::uint64_t{0});
    EXPECT_EQ(latest.lists.at("x"), (std::vector{1, 2.5}));
    EXPECT_FALSE(latest.maybe);

    // Cut off anywhere, it is an error; so are further bytes.
    for (std::size_t size = 0; size < packed.size(); ++size) {
        EXPECT_THROW(ReadMessagePack<Latest>(packed.substr(0, size)), Exception) << size;
    }
    EXPECT_THROW(ReadMessagePack<Latest>(packed + "\x01"), Exception);
    EXPECT_EQ(FaultOf([] { ReadMessagePack<Latest>(Packed({{"R", 1}})); }), "Latest has no \"I\"");
}

TEST(MessagePack, ClaimsAreHeldAgainstTheDocument) {
    for (const std::string_view claim : {"\xDD\xFF\xFF\xFF\xFF", "\xDF\xFF\xFF\xFF\xFF", "\xDB\xFF\xFF\xFF\xFF",
                                         "\xC6\xFF\xFF\xFF\xFF", "\xC9\xFF\xFF\xFF\xFF", "\xC1"}) {
        MessagePackReader from(claim);
        EXPECT_THROW(from.Skip(), Exception);
    }
    // Lists in lists are skipped without a stack, but not read without end.
    std::string deep(100'000, '\x91');
    deep += '\x01';
    MessagePackReader from(deep);
    from.Skip();
    EXPECT_TRUE(from.AtEnd());

    struct Tree {
        std::vector<Tree> children;
        void Fields(FieldVisitor& v) { v("c", children); }
    };
    std::string trees;
    for (int i = 0; i < 10'000; ++i)
        trees +=
            "\x81\xA1"
            "c\x91";
    EXPECT_THAT(FaultOf([&] { ReadMessagePack<Tree>(trees + "\x80"); }), HasSubstr("nested too deeply"));
}

}  // namespace
