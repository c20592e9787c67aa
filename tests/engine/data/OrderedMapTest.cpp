#include <gtest/gtest.h>

#include "engine/data/Copy.h"
#include "engine/data/Json.h"
#include "engine/data/OrderedMap.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;
using testing::ThrowsMessage;

namespace {

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
    OrderedMap<std::string, int> map{{"pear", 1}, {"apple", 2}};
    int& pear = map.At("pear");
    map.Set("fig", 3);
    map.Set("pear", 4);
    EXPECT_EQ(pear, 4);
    EXPECT_THAT(map, ElementsAre(Pair("pear", 4), Pair("apple", 2), Pair("fig", 3)));

    EXPECT_EQ(map.Find("plum"), nullptr);
    EXPECT_THAT([&] { map.At("plum"); }, ThrowsMessage<Exception>(HasSubstr("plum")));
    EXPECT_THAT([&] { map.Add("fig", 5); }, ThrowsMessage<Exception>(HasSubstr("fig")));

    OrderedMap<std::string, int> copy = map;
    EXPECT_TRUE(map.Remove("pear"));
    EXPECT_FALSE(map.Remove("pear"));
    map.Set("pear", 6);
    EXPECT_THAT(map, ElementsAre(Pair("apple", 2), Pair("fig", 3), Pair("pear", 6)));
    EXPECT_EQ(copy.At("pear"), 4);  // finds its own entries
    copy = std::move(map);
    EXPECT_EQ(copy.At("pear"), 6);
}

TEST(OrderedMap, IsAMemberLikeOthers) {
    struct Shelf {
        OrderedMap<int, std::string> books;
        void Fields(FieldVisitor& v) { v("books", books); }
    };
    Shelf a{{{3, "soup"}, {1, "bees"}}}, b;
    const auto fieldsOf = [](Shelf& shelf) { return [&shelf](FieldVisitor& v) { shelf.Fields(v); }; };
    EXPECT_FALSE(EqualMembers(fieldsOf(a), fieldsOf(b)));
    CopyMembers(fieldsOf(a), fieldsOf(b));
    EXPECT_TRUE(EqualMembers(fieldsOf(a), fieldsOf(b)));
    EXPECT_THAT(b.books, ElementsAre(Pair(3, "soup"), Pair(1, "bees")));

    const auto read = ReadJson<Shelf>(R"({"books": {"9": "stars", "1": "soup", "4": "bread"}})");
    EXPECT_THAT(read.books, ElementsAre(Pair(9, "stars"), Pair(1, "soup"), Pair(4, "bread")));
}

}  // namespace
