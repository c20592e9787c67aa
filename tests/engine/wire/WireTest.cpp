#include "engine/wire/Wire.h"

#include <gtest/gtest.h>

#include "engine/data/Copy.h"
#include "engine/data/Json.h"
#include "engine/math/Vector.h"

using namespace Engine;

namespace {

// ---- A family of classes with members of their own at each level ---------------------------------------------------

struct Event {
    Vector2 range;
    virtual ~Event() = default;
    virtual void Fields(FieldVisitor& v) { v({"range", 1}, range); }
};
struct Paint : Event {
    std::optional<std::string> property;
    void Fields(FieldVisitor& v) override {
        Event::Fields(v);
        v.Own(121);
        v({"property", 1}, property);
    }
};
struct Fade : Paint {
    bool clear = true;
    void Fields(FieldVisitor& v) override {
        Paint::Fields(v);
        v.Own(15);
        v({"clear", 3}, clear);
    }
};
struct End : Event {
    void Fields(FieldVisitor& v) override {
        Event::Fields(v);
        v.Own(41);
    }
};
struct Unlisted : Event {};

const KindTable& KindsOf(const Event*) {
    static constexpr KindRow rows[] = {KindOf<Event, Event>("Event"), KindOf<Event, Paint>("Paint"),
                                       KindOf<Event, Fade>("Fade"), KindOf<Event, End>("End")};
    static constexpr KindTable table{"Event", "", rows};
    return table;
}

// ---- An interface, whose nodes lie in a message that only tells their kind -----------------------------------------

struct IRule {
    virtual ~IRule() = default;
    virtual void Fields(FieldVisitor&) {}
    virtual bool Test() const = 0;
};
struct Always : IRule {
    bool Test() const override { return true; }
};
struct Both : IRule {
    std::vector<Box<IRule>> rules;
    void Fields(FieldVisitor& v) override { v({"rules", 1}, rules); }
    bool Test() const override { return rules.size() == 2; }
};
struct Chance : IRule {
    int percent = 50;
    void Fields(FieldVisitor& v) override { v({"percent", 2}, percent); }
    bool Test() const override { return percent > 0; }
};
const KindTable& KindsOf(const IRule*) {
    static constexpr KindRow rows[] = {KindOf<IRule, Always>("Always", 1), KindOf<IRule, Both>("Both", 5),
                                       KindOf<IRule, Chance>("Chance", 6)};
    static constexpr KindTable table{"IRule", "Rules.", rows};
    return table;
}

enum class Timing { Begin = 1, End = 4 };

// A record with a list that its constructor fills.
struct Buff {
    int tag = 0;
    int duration = 1;
    std::map<Timing, Box<IRule>> effects;
    int maxLevel = 99;
    std::vector<int> steps = {7};
    std::array<float, 2> pair{};
    std::shared_ptr<Buff> next;
    Box<IRule> rule;

    void Fields(FieldVisitor& v) {
        v({"tag", 1, Unless(0)}, tag);
        v({"duration", 2}, duration);
        v({"effects", 3}, effects);
        v({"maxLevel", 4, Unless(99)}, maxLevel);
        v({"steps", 5}, steps);
        v({"pair", 7}, pair);
        v({"next", 6}, next);  // on the wire, numbers ascend
        v({"rule", 8}, rule);
        v("notOnTheWire", _notes);
    }
    std::string _notes;
};

std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }

std::string FaultOf(auto&& work) {
    try {
        work();
    } catch (const WireError& error) {
        return std::to_string(static_cast<int>(error.Fault()));
    }
    return "none";
}
std::string Name(WireFault fault) { return std::to_string(static_cast<int>(fault)); }

TEST(Wire, DefaultsAreLeftOutWhereTheyAreDeclared) {
    Buff buff;
    buff.duration = 0;
    buff.steps = {};
    const std::string floats = Bytes({0x3D, 0, 0, 0, 0, 0x3D, 0, 0, 0, 0});
    EXPECT_EQ(WriteWire(buff), Bytes({0x10, 0}) + floats);
    EXPECT_TRUE(ReadWire<Buff>(WriteWire(buff)).steps.empty());  // not what the constructor put there

    buff.duration = -1;
    buff.maxLevel = 98;
    buff.steps = {1, 300};
    const std::string ones(9, '\xFF');
    EXPECT_EQ(WriteWire(buff), "\x10" + ones + "\x01\x20\x62" + Bytes({0x28, 1, 0x28, 0xAC, 2}) + floats);
    const Buff back = ReadWire<Buff>(WriteWire(buff));
    EXPECT_TRUE(EqualByFields(back, buff));
    EXPECT_EQ(ReadWire<Buff>("").maxLevel, 99);

    // Packed, twice, and an unknown field between.
    EXPECT_EQ(ReadWire<Buff>(Bytes({0x2A, 3, 1, 0xAC, 2, 0x50, 9, 0x2A, 1, 5})).steps, (std::vector{1, 300, 5}));
    Buff given;
    ReadWire(Bytes({0x28, 8}), given);
    EXPECT_EQ(given.steps, (std::vector{7, 8}));
}

TEST(Wire, KindsComeFirstAndMayArriveLate) {
    auto fade = std::make_shared<Fade>();
    fade->property = "p";
    fade->clear = false;
    const std::shared_ptr<Event> event = fade;
    // Field 121 holds field 15 (clear) and field 1 (property); the range follows.
    const std::string own = Bytes({0x7A, 2, 0x18, 0, 0x0A, 1, 'p'});
    const std::string kind = Bytes({0xCA, 0x07, 7}) + own;
    const std::string range = Bytes({0x0A, 10, 0x0D, 0, 0, 0x80, 0x3F, 0x15, 0, 0, 0, 0x40});
    fade->range = {1, 2};
    EXPECT_EQ(WriteWire(event), kind + range);

    for (const std::string& message : {kind + range, range + kind}) {
        const auto back = ReadWire<std::shared_ptr<Event>>(message);
        ASSERT_NE(dynamic_cast<Fade*>(back.get()), nullptr);
        EXPECT_TRUE(EqualByFields(static_cast<Fade&>(*back), *fade));
    }
    const auto plain = ReadWire<std::shared_ptr<Event>>("");
    EXPECT_EQ(dynamic_cast<Paint*>(plain.get()), nullptr);
    const auto end = ReadWire<std::shared_ptr<Event>>(Bytes({0xCA, 0x02, 0}));
    EXPECT_NE(dynamic_cast<End*>(end.get()), nullptr);
    EXPECT_EQ(WriteWire(std::shared_ptr<Event>(new End)).substr(0, 3), Bytes({0xCA, 0x02, 0}));

    EXPECT_EQ(FaultOf([&] { ReadWire<std::shared_ptr<Event>>(kind + Bytes({0xCA, 0x02, 0})); }),
              Name(WireFault::Malformed));
    EXPECT_EQ(FaultOf([] { WriteWire(std::shared_ptr<Event>(new Unlisted)); }), Name(WireFault::UnexpectedSubtype));
}

TEST(Wire, AnUnknownKindLeavesAGivenValueAsItIs) {
    Box<IRule> rule = Chance();
    ReadWire(Bytes({0x12, 2, 8, 1}), rule);  // kind 2, which is no member of the value
    ReadWire(Bytes({0x10, 9}), rule);
    EXPECT_EQ(dynamic_cast<Chance&>(*rule).percent, 50);
    ReadWire(Bytes({0x32, 2, 0x10, 9}), rule);
    EXPECT_EQ(dynamic_cast<Chance&>(*rule).percent, 9);

    std::shared_ptr<Event> unlisted(new Unlisted);
    ReadWire("", unlisted);
    EXPECT_TRUE(dynamic_cast<Unlisted*>(unlisted.get()));
}

// Whose items replace those that it has.
struct Corners {
    std::array<int, 4> sides{};
    void Fields(FieldVisitor& v) { v(Key("sides", 1).Array(), sides); }
};

TEST(Wire, AnArraysItemsTakeTheirPlaces) {
    const Corners four{{1, 2, 3, 4}};
    EXPECT_EQ(ReadWire<Corners>(WriteWire(four)).sides, four.sides);
    Corners given = four;
    ReadWire(Bytes({8, 5, 8, 6}), given);
    EXPECT_EQ(given.sides, (std::array{5, 6, 0, 0}));
    EXPECT_EQ(FaultOf([&] { ReadWire<Corners>(WriteWire(four) + WriteWire(four)); }), Name(WireFault::Malformed));
}

// What may be written may be read.
TEST(Wire, RulesNestAsDeeplyBothWays) {
    Box<IRule> rule = Always();
    int levels = 1;
    for (std::string message; FaultOf([&] { message = WriteWire(rule); }) == "none"; ++levels) {
        ASSERT_EQ(FaultOf([&] { EXPECT_EQ(WriteWire(ReadWire<Box<IRule>>(message)), message); }), "none") << levels;
        Both outer;
        outer.rules.push_back(std::move(rule));
        rule = std::move(outer);
    }
    EXPECT_GT(levels, 100);
}

TEST(Wire, FaultsAreToldApart) {
    using enum WireFault;
    const auto rule = [](std::string message) { return FaultOf([&] { ReadWire<Box<IRule>>(message); }); };
    EXPECT_EQ(rule(Bytes({0x0A, 0})), "none");
    EXPECT_EQ(rule(""), Name(CannotCreate));
    EXPECT_EQ(rule(Bytes({0x12, 0, 0x0A, 0})), Name(CannotCreate));
    EXPECT_EQ(rule(Bytes({0x0A, 0, 0x12, 0})), "none");
    EXPECT_EQ(rule(Bytes({0x0A, 0, 0x2A, 0})), Name(Malformed));
    EXPECT_EQ(rule(Bytes({0x2A, 2, 0x0A, 0})), Name(CannotCreate));  // an item without a kind

    const auto buff = [](std::string message) { return FaultOf([&] { ReadWire<Buff>(message); }); };
    EXPECT_EQ(buff(Bytes({0x1A, 2, 8, 1, 0x1A, 2, 8, 1})), Name(DuplicateKey));
    EXPECT_EQ(buff(Bytes({0x08})), Name(Malformed));
    EXPECT_EQ(buff(Bytes({0x0D, 0, 0, 0, 0})), Name(Malformed));  // a float where an integer is expected
    EXPECT_EQ(buff(Bytes({0x08, 0x80, 0x80, 0x80, 0x80, 0x10})), Name(Malformed));  // 2^32
    EXPECT_EQ(buff(Bytes({0x32, 5, 0})), Name(Malformed));
    EXPECT_EQ(buff(std::string(1'000, '\x0B')), Name(Malformed));

    Both both;
    both.rules.resize(1);
    EXPECT_EQ(FaultOf([&] { WriteWire(both); }), Name(NullElement));

    std::string deep;
    for (int i = 0; i < 101; ++i) {
        std::string outer;
        for (std::size_t length = deep.size(); true; length >>= 7) {
            outer += static_cast<char>((length & 0x7F) | (length > 0x7F ? 0x80 : 0));
            if (length <= 0x7F) break;
        }
        deep = "\x32" + outer + deep;
    }
    EXPECT_EQ(buff(deep), Name(Malformed));
    auto endless = std::make_shared<Buff>();
    endless->next = endless;
    EXPECT_EQ(FaultOf([&] { WriteWire(*endless); }), Name(Malformed));
    endless->next.reset();
}

// ---- By one description --------------------------------------------------------------------------------------------

template <class T>
void ExpectSameInEveryForm(const T& original) {
    EXPECT_TRUE(EqualByFields(ReadJson<T>(WriteJson(original)), original));
    EXPECT_TRUE(EqualByFields(ReadWire<T>(WriteWire(original)), original));
    T copy;
    CopyMembers([&](FieldVisitor& v) { const_cast<T&>(original).Fields(v); }, [&](FieldVisitor& v) { copy.Fields(v); });
    EXPECT_TRUE(EqualByFields(copy, original));
    EXPECT_FALSE(EqualByFields(T(), original));
}

struct Item {
    std::string id;
    std::int64_t count = 0;
    double weight = 0;
    std::optional<Vector3> place;
    void Fields(FieldVisitor& v) {
        v({"id", 1}, id);
        v({"count", 2}, count);
        v({"weight", 3}, weight);
        v({"place", 4}, place);
    }
};

TEST(Wire, ByOneDescription) {
    ExpectSameInEveryForm(Item{"é", -5'000'000'000, 0.1, Vector3(1, 2, 3)});

    Both inner;
    inner.rules = {Always(), Always()};
    Buff buff;
    buff.tag = 3;
    buff.effects[Timing::End] = inner;
    buff.effects[Timing::Begin] = nullptr;
    buff.steps = {};
    buff.rule = inner;
    buff.next = std::make_shared<Buff>();
    buff.next->rule = Always();
    ExpectSameInEveryForm(buff);
    const Buff back = ReadWire<Buff>(WriteWire(buff));
    EXPECT_TRUE(back.rule->Test());
    EXPECT_NE(back.rule.Get(), buff.rule.Get());
}

}  // namespace
