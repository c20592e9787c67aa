#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include "engine/core/Error.h"
#include "engine/data/Copy.h"
#include "engine/data/EnumNames.h"
#include "engine/math/Color.h"

using namespace Engine;
using testing::HasSubstr;
using testing::Not;

namespace {

enum class Colour : std::uint8_t { Red = 1, Blue = 2 };
enum class Marks { None = 0, Big = 1, Old = 4 };
enum class Plain { A, B };

ENUM_NAMES(Colour, Name, Red, Blue)
ENUM_NAMES(Marks, Flags, Big, Old)

struct IShape {
    virtual ~IShape() = default;
    virtual void Fields(FieldVisitor&) {}
};
struct Circle : IShape {
    float radius = 1;
    void Fields(FieldVisitor& v) override { v("radius", radius); }
};
struct Group : IShape {
    Box<IShape> first;
    std::vector<Box<IShape>> others;
    void Fields(FieldVisitor& v) override {
        v(Key("first").Required(), first);
        v("others", others);
    }
};
const KindTable& KindsOf(const IShape*) {
    static constexpr KindRow rows[] = {KindOf<IShape, Circle>("Circle", 1), KindOf<IShape, Circle>("Disc", 0, true),
                                       KindOf<IShape, Group>("Group", 2)};
    static constexpr KindTable table{"IShape", "Shapes.", rows};
    return table;
}

// Stored as text with a mark in front.
struct Marked final : MemberConverter {
    void Read(const Json& value, void* member, const JsonOptions&) const override {
        if (!value.IsText()) throw Exception("expects a marked text");
        *static_cast<std::string*>(member) = value.Text().substr(1);
    }
    Json Write(const void* member, const JsonOptions&) const override {
        return "!" + *static_cast<const std::string*>(member);
    }
} const marked;

struct Name {
    std::string Value;
    static constexpr RecordForm kForm = RecordForm::FirstMember;
    void Fields(FieldVisitor& v) { v("Value", Value); }
};

struct Sheet {
    bool flag = false;
    std::int8_t small = 7;
    std::uint64_t large = 0;
    float ratio = 0.5f;
    std::string text = "before";
    Colour colour = Colour::Red;
    Marks marks = Marks::None;
    Plain plain = Plain::A;
    std::optional<std::string> maybe;
    std::vector<int> list = {1, 2};
    std::array<int, 2> pair = {5, 6};
    std::map<std::string, int> byName = {{"old", 1}};
    std::map<Colour, int> byColour;
    Vector2 place;
    Color tint;
    Name name;
    std::string secret;
    std::shared_ptr<Circle> circle;
    Box<IShape> shape;

    void Fields(FieldVisitor& v) {
        v("flag", flag);
        v("small", small);
        v("large", large);
        v("ratio", ratio);
        v("text", text);
        v("colour", colour);
        v("marks", marks);
        v("plain", plain);
        v("maybe", maybe);
        v("list", list);
        v("pair", pair);
        v("byName", byName);
        v("byColour", byColour);
        v("place", place);
        v("tint", tint);
        v("name", name);
        v({"secret", marked}, secret);
        v("circle", circle);
        v(Key("shape").StoredAs("form"), shape);
    }
    void OnRestored() const {
        if (text == "refuse") throw Exception("this text isn't allowed");
    }
};

std::string FaultOf(std::string_view text, const JsonOptions& options = {}) {
    try {
        ReadJson<Sheet>(text, options);
    } catch (const Exception& fault) {
        return fault.what();
    }
    return "none";
}

TEST(Json, EveryKindOfMemberComesBack) {
    const std::string text =
        R"({"flag":true,"small":-128,"large":18446744073709551615,"ratio":0.1,"text":"ä\n\"","colour":"Blue","marks":5,)"
        R"("plain":1,"maybe":"yes","list":[3],"pair":[8,9],"byName":{"b":1,"a":2},"byColour":{"Blue":3},)"
        R"("place":{"x":1,"y":2.5},"tint":{"r":0,"g":0.25,"b":0.5,"a":1},"name":{"Value":"n"},"secret":"!s",)"
        R"("circle":{"radius":2},"form":{"$type":"Shapes.Group","first":{"$type":"Shapes.Circle","radius":3},)"
        R"("others":[null,{"$type":"Shapes.Circle","radius":1}]}})";
    const auto sheet = ReadJson<Sheet>(text);
    EXPECT_EQ(sheet.large, ~std::uint64_t{0});
    EXPECT_EQ(sheet.text, "ä\n\"");
    EXPECT_EQ(sheet.secret, "s");
    EXPECT_EQ(sheet.byName.size(), 2u);
    ASSERT_NE(dynamic_cast<Group*>(sheet.shape.Get()), nullptr);

    const std::string written = WriteJson(sheet);
    EXPECT_EQ(written.substr(0, 60), text.substr(0, 60));
    EXPECT_TRUE(EqualByFields(ReadJson<Sheet>(written), sheet));
    EXPECT_TRUE(EqualByFields(ReadJson<Sheet>(WriteJson(sheet, {.shortForms = true, .indent = 2})), sheet));
    EXPECT_THAT(WriteJson(sheet, {.shortForms = true}),
                HasSubstr(R"("place":[1,2.5],"tint":[0,0.25,0.5,1],"name":"n")"));
}

TEST(Json, OtherFormsThatAreRead) {
    const auto sheet = ReadJson<Sheet>(
        "\xEF\xBB\xBF"
        R"({"FLAG": true, "small": 3.0, "colour": 2, "marks": "Big, Old", "plain": 9, "maybe": null, "text": null,
            "place": [1, 2], "tint": "#FF0000", "name": "short", "form": {"$type": "Shapes.Disc"}, "byColour": {"1": 4},
            "unknown": {}, "ratio": 1, "ratio": 2})");
    EXPECT_TRUE(sheet.flag);
    EXPECT_EQ(sheet.small, 3);
    EXPECT_EQ(sheet.colour, Colour::Blue);
    EXPECT_EQ(static_cast<int>(sheet.marks), 5);
    EXPECT_EQ(static_cast<int>(sheet.plain), 9);  // a number that has no name is kept
    EXPECT_EQ(sheet.text, "before");
    EXPECT_EQ(sheet.place, (Vector2{1, 2}));
    EXPECT_EQ(sheet.tint, (Color{1, 0, 0, 1}));
    EXPECT_EQ(sheet.name.Value, "short");
    EXPECT_EQ(sheet.ratio, 2);
    EXPECT_EQ(sheet.byColour.at(Colour::Red), 4);
    EXPECT_THAT(WriteJson(sheet), HasSubstr("Shapes.Circle"));
    EXPECT_EQ(sheet.list.size(), 2u);  // what isn't named keeps its value
}

TEST(Json, FaultsNameTheirPlace) {
    struct Case {
        const char* text;
        const char* fault;
    };
    for (const auto& [text, fault] : std::initializer_list<Case>{
             {R"({"flag": 1})", "flag: expects bool, not a whole number"},
             {R"({"small": 128})", "small: 128 is out of range"},
             {R"({"small": 1e30})", "small: expects whole number, not a number"},
             {R"({"large": -1})", "large: -1 is out of range"},
             {R"({"ratio": 1e39})", "ratio: 1e+39 is out of range"},
             {R"({"list": [1, "x"]})", "list[1]: expects whole number, not a text"},
             {R"({"pair": [1, 2, 3]})", "pair: has more than 2 items"},
             {R"({"place": [1, 2, 3]})", "place: has more values than Vector2"},
             {R"({"colour": "Green"})", "colour: \"Green\" is no Colour, only Red, Blue"},
             {R"({"marks": "Big, New"})", "marks: \"New\" is no Marks, only Big, Old"},
             {R"({"tint": "red"})", "tint: \"red\" is no Color"},
             {R"({"secret": 4})", "secret: expects a marked text"},
             {R"({"text": "refuse"})", "this text isn't allowed"},
             {R"({"byColour": {"Red": 1, "1": 2}})", "byColour.1: stands twice under different names"},
             {R"({"form": {}})", "form: has no \"$type\" that says which IShape it is"},
             {R"({"form": {"$type": "Circle"}})", "form: \"Circle\" is no IShape"},
             {R"({"form": {"$type": "Shapes.Group"}})", "form.first: is missing"},
             {R"({"form": {"$type": "Shapes.Group", "first": null}})", "form.first: is empty"},
             {R"({"form": {"$type": "Shapes.Group", "first": {"$type": "Shapes.Disc"}, "others": [{"$type": ""}]}})",
              "form.others[0]: \"\" is no IShape"},
             {R"([])", "expects Sheet, not a list"}}) {
        EXPECT_EQ(FaultOf(text, {.file = "sheets/a.json"}), std::string("sheets/a.json: ") + fault) << text;
    }
    EXPECT_EQ(FaultOf(R"({"form": {"$type": "Shapes.Circle", "Radius": 1}})", {.strict = true}),
              "form.Radius: is no member of this; did you mean \"radius\"?");
    EXPECT_EQ(FaultOf(R"({"form": {"$type": "Shapes.Circle", "rad": 1}})", {.strict = true}),
              "form.rad: is no member of this; did you mean \"radius\"?");
    EXPECT_EQ(FaultOf(R"({"a": 1, "a": 1})", {.uniqueNames = true}), "\"a\" stands twice in one object");
    EXPECT_THAT(FaultOf("{\"flag\":\n tru}", {.file = "f"}), HasSubstr("f: parse error at line 2, column 5"));
    EXPECT_THAT(FaultOf(R"({"name": "secret)"), Not(HasSubstr("secret"))) << "it may be a key";
    for (const char* broken : {"", "{} {}", "{\"text\": \"\xC3\"}", "{\"ratio\": 1e999}", "nul"}) {
        EXPECT_NE(FaultOf(broken), "none") << broken;
    }
    for (const std::string_view ended : {std::string_view("{}\0", 3), std::string_view("{}\0 {}", 6)}) {
        EXPECT_THROW(Json::Parse(ended), Exception);
        EXPECT_NO_THROW(Json::ParseFirst(ended));
    }
}

TEST(Json, ReadingMayGoOnAfterFaults) {
    std::vector<std::string> faults;
    const JsonOptions options{.strict = true, .report = [&](const std::string& fault) { faults.push_back(fault); }};
    const auto sheet = ReadJson<Sheet>(
        R"({"small": "x", "list": [1, "y", 3], "extra": 0, "form": {"$type": "Shapes.Circle", "radius": "z"}})",
        options);
    EXPECT_THAT(faults, testing::ElementsAre(HasSubstr("small:"), HasSubstr("list[1]:"), HasSubstr("form.radius:"),
                                             HasSubstr("extra:")));
    EXPECT_EQ(sheet.list, (std::vector{1, 0, 3}));
    EXPECT_TRUE(sheet.shape);
}

TEST(Json, FreeTree) {
    const Json tree = Json::ParseFirst(R"( {"b": {"x": [1, 2.5, "t"]}, "a": 7, "b": null} {"c")");
    ASSERT_EQ(tree.Members().size(), 2u);
    EXPECT_EQ(tree.Members()[0].name, "b");
    EXPECT_TRUE(tree.Has("b"));
    EXPECT_TRUE(tree["b"].IsNull());
    EXPECT_EQ(tree["a"].Text(), "7");
    EXPECT_TRUE(tree["c"]["d"].IsNull());
    EXPECT_EQ(Json("text").Text(), "text");
    EXPECT_EQ(Json::Parse(R"({"b":{"x":[1,2.5,"t"]}})")["b"].Text(), R"({"x":[1,2.5,"t"]})");
    EXPECT_EQ(Json::Parse(R"({"b":{"x":[1,2.5]},"c":[]})").ToText(1),
              "{\n \"b\": {\n  \"x\": [1, 2.5]\n },\n \"c\": []\n}");
    EXPECT_EQ(Json("\xFF").ToText(), "\"\xEF\xBF\xBD\"");
    EXPECT_EQ(Json::Parse("[-0.0]").ToText(), "[0]");  // "-0" would read as another kind

    EXPECT_NO_THROW(Json::Parse(std::string(100, '[') + std::string(100, ']')));
    EXPECT_THROW(Json::Parse(std::string(101, '[') + std::string(101, ']')), Exception);
    EXPECT_THROW(Json::Parse(std::string(1'000'000, '[')), Exception);
}

}  // namespace
