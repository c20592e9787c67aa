/*
 * Checks how JSON texts become trees of objects: read, written back, nested with overrides, used
 * as scenes and loaded in steps. The fixture registers three component classes whose Fields decide
 * what a text may set and, for Panel, whose Methods decide what it may call. Tests hand a text to
 * app.Load or put it into Files, which the Assets part reads by path, and then look at the tree
 * and at the logged errors. Faults are expected as messages that name file, object and member, not
 * as an end of loading.
 */
#include "engine/scene/Templates.h"

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/math/Color.h"
#include "engine/render/Layers.h"
#include "engine/scene/BoundCall.h"
#include "engine/scene/TemplatesAhead.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Paper : Asset {
    // The text is the very name that the loader was asked for, so a test can see how a name was
    // completed, as in "ui:wood".
    explicit Paper(std::string text) : text(std::move(text)) {}
    std::string text;
};

struct ITarget {
    virtual ~ITarget() = default;
};

// Also an ITarget, so that a reference by interface, which is no component class itself, has
// something to find.
struct Picture : Component, ITarget {
    Color color;
    AssetRef<Paper> paper;
    void Fields(FieldVisitor& v) override {
        v("color", color);
        v("paper", paper);
    }
};

struct Panel : Component {
    Ref<Picture> frame;
    Ref<ITarget> target;
    Ref<SceneObject> anchor;
    std::vector<Ref<Picture>> pictures;
    Ref<RectTransform> place;
    std::vector<BoundCall> onClick;
    int hidden = 5;
    // Collects what the called methods received, in the order of the calls.
    std::string told;
    int restored = 0;

    void Fields(FieldVisitor& v) override {
        // A Ref that isn't Optional() is reported as missing if the text leaves it out, while an
        // explicit null is accepted. The lists may be absent without a message.
        v("frame", frame);
        v(Key("target").Optional(), target);
        v(Key("anchor").Optional(), anchor);
        v("pictures", pictures);
        v(Key("place").Optional(), place);
        v("onClick", onClick);
        // Left out when a template is written, and refused as an unknown member when a text sets
        // it.
        v(Key("hidden").NotInTemplates(), hidden);
    }
    static void Methods(MethodList& m) {
        // These names are what "call" in a text refers to.
        m("Say", &Panel::Say);
        m("Count", &Panel::Count);
        m("Flag", &Panel::Flag);
        m("Bare", &Panel::Bare);
    }
    void Say(const std::string& text) { told += text + ";"; }
    // Adds one, so that the told text shows a number that was calculated with and not a text
    // passed through: 3 becomes "4;".
    void Count(int number) { told += std::to_string(number + 1) + ";"; }
    void Flag(bool flag) { told += flag ? "yes;" : "no;"; }
    void Bare() { told += "bare;"; }
    void OnRestored() override { ++restored; }
};

struct Demanding : Component {
    Ref<Panel> panel;
    void Fields(FieldVisitor& v) override { v(Key("panel").Required(), panel); }
};

// Files that a test writes down.
struct Files : IAssetSource {
    // The transparent comparison lets a string_view be looked up without making a string of it.
    std::map<std::string, std::string, std::less<>> files;
    std::optional<std::string> Read(std::string_view path) override {
        const auto file = files.find(path);
        return file == files.end() ? std::nullopt : std::optional(file->second);
    }
};

struct Templates : testing::Test {
    TestApp app{[](Registry& classes) {
        classes.Add<Picture>();
        classes.Add<Panel>();
        classes.Add<Demanding>();
    }};
    // Shared with the Assets part, so a test can add or change texts after the source was
    // registered.
    std::shared_ptr<Files> files = std::make_shared<Files>();

    Templates() {
        AddTemplateFiles(app);
        auto& assets = app.Part<Assets>();
        assets.AddSource(files);
        // Makes a Paper from its name alone, so no test needs a file for it.
        assets.AddLoader<Paper>(
            [](Assets&, std::string_view name) { return std::make_unique<Paper>(std::string(name)); });
    }
    std::vector<std::string> Errors() const { return app.Logged(LogLevel::Error); }
    AssetRef<Template> Load(const char* name) { return app.Part<Assets>().Load<Template>(name); }
};

// Shows the forms of a path: "@" is the component's own object, "@Frame" starts there, "@/" is the
// root, and "#2" picks the second of two children with the same name.
constexpr const char* kConfirm = R"({"name": "Confirm", "active": false, "layer": "UI", "tag": "Panel",
 "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "pivot": [0, 1], "pos": [0, 40], "size": [600, 300]},
 "components": [{"type": "Panel", "frame": "@Frame", "target": "@Row/Item#2", "anchor": "@/",
                 "pictures": ["@Row/Item", "@Row/Item#2"], "place": "@Frame",
                 "onClick": [{"on": "@/", "call": "Say", "arg": "zh_TW"}, {"on": "@/", "call": "Count", "arg": 3},
                             {"on": "@", "call": "Flag", "arg": true}, {"on": "@", "call": "Bare"}]}],
 "children": [
  {"name": "Frame", "components": [{"type": "Picture", "color": "#FF000080", "paper": "wood", "enabled": false}]},
  {"name": "Row", "rot": [0, 0, 90], "children": [
   {"name": "Item", "components": [{"type": "Picture"}]}, {"name": "Item", "components": [{"type": "Picture"}]}]}]})";

TEST_F(Templates, PageOfObjects) {
    SceneObject* root = app.Load(kConfirm);
    EXPECT_THAT(Errors(), IsEmpty());
    EXPECT_FALSE(root->IsActiveSelf());
    EXPECT_EQ(root->Tag(), "Panel");
    // Only the root names a layer; the objects below it take it over.
    EXPECT_EQ(root->FindChild("Row/Item")->Layer(), Layers::UI);
    EXPECT_EQ(root->Rect()->SizeDelta(), (Vector2{600, 300}));
    EXPECT_EQ(root->FindChild("Row")->Transform().LocalEulerAngles(), Vector3(0, 0, 90));

    auto* panel = root->Get<Panel>();
    // Taken by index, because both children are called Item and the name alone leads to the first.
    SceneObject* const second = root->FindChild("Row")->Child(1);
    EXPECT_EQ(panel->frame.Get(), root->FindChild("Frame")->Get<Picture>());
    EXPECT_EQ(panel->target.Get(), second->Get<Picture>());
    EXPECT_EQ(panel->anchor.Get(), root);
    ASSERT_EQ(panel->pictures.size(), 2u);
    EXPECT_EQ(panel->pictures[1].Get(), second->Get<Picture>());
    // Frame's text has no "rect", yet the reference to its RectTransform is found below a root
    // that has one.
    EXPECT_EQ(panel->place.Get(), root->FindChild("Frame")->Rect());
    EXPECT_FALSE(panel->frame->IsEnabled());
    EXPECT_EQ(panel->frame->paper->text, "wood");
    // The template behind the tree must not cause a second call on the object that was made from
    // it.
    EXPECT_EQ(panel->restored, 1);

    InvokeAll(panel->onClick);
    EXPECT_EQ(panel->told, "zh_TW;4;yes;bare;");
}

TEST_F(Templates, UsualPlacesHaveNames) {
    // In the third row the anchor is the upper left corner (0, 300). With pos the middle lies at
    // (60, 240), and a size of 100 x 100 starts at (10, 190).
    const struct {
        const char* rect;
        Rect place;  // in an object of 400 x 300
    } rows[] = {
        {R"("Fill")", {0, 0, 400, 300}},
        {R"({"at": "Fill", "size": [-20, -40]})", {10, 20, 380, 260}},
        {R"({"at": "TopLeft", "pos": [60, -60], "size": [100, 100]})", {10, 190, 100, 100}},
        {R"({"at": "Bottom", "pos": [0, 50]})", {150, 0, 100, 100}},
        {R"({"at": "FillRight", "pos": [-50, 0]})", {300, 0, 100, 300}},
    };
    for (const auto& row : rows) {
        const std::string text = R"({"name": "a", "rect": {"pivot": [0, 0], "size": [400, 300]}, "children": [
            {"name": "b", "rect": )" +
                                 std::string(row.rect) + "}]}";
        const RectTransform& rect = *app.Load(text)->Child(0)->Rect();
        // Lies relative to the pivot of b. The parent's pivot is its lower left corner, so adding
        // the local position gives a place counted from that corner: for "Fill", -200 + 200 = 0.
        const Rect own = rect.Rect();
        EXPECT_EQ(Rect(own.x + rect.LocalPosition().x, own.y + rect.LocalPosition().y, own.width, own.height),
                  row.place)
            << row.rect;
    }
    EXPECT_THAT(Errors(), IsEmpty());
    app.Load(R"({"name": "a", "rect": {"at": "Middle"}})");
    EXPECT_THAT(Errors(), testing::ElementsAre(HasSubstr("test: a: rect.at: expects one of TopLeft, ")));
}

TEST_F(Templates, WrittenAndReadBack) {
    SceneObject* root = app.Load(kConfirm);
    const std::string written = WriteTemplate(*root);
    // Read as "@Row/Item#2" and written from the root, which means the same from wherever the
    // component sits.
    EXPECT_THAT(written, HasSubstr("\"@/Row/Item#2\""));
    EXPECT_THAT(written, Not(HasSubstr("hidden")));
    SceneObject* again = app.Load(written);
    EXPECT_THAT(Errors(), IsEmpty());
    EXPECT_EQ(WriteTemplate(*again), written);
    // A colour lost in the first writing would leave both texts equal, so one is also compared
    // with the first tree.
    EXPECT_EQ(again->FindChild("Frame")->Get<Picture>()->color, root->FindChild("Frame")->Get<Picture>()->color);
}

TEST_F(Templates, NestedWithOverrides) {
    // Two children share the name Title, and the Panel's "@/" means the root of this template,
    // wherever it gets nested.
    files->files["ui:frame.template.json"] =
        R"({"name": "Frame", "rect": {"size": [10, 20]}, "components": [{"type": "Picture", "paper": "wood"}],
            "children": [{"name": "Title", "components": [{"type": "Panel", "frame": "@/"}]},
                         {"name": "Title", "components": [{"type": "Picture"}]}]})";
    // The keys of "set" lead to an object before the colon, if it isn't the nested root, and then
    // to a member of one of its components. "frame" without a prefix is looked up beside the page,
    // as "ui:frame".
    files->files["ui:page.template.json"] =
        R"({"name": "Page", "rect": {}, "components": [{"type": "Panel", "frame": "@Left"}], "children": [
            {"name": "Left", "template": "frame", "rect": {"pos": [5, 6]},
             "set": {"Picture.color.a": 0.5, "Title:active": false, "Title:Panel.frame": "@/Right",
                     "Title#2:active": false, "Title#2:Picture.color.a": 0.25, "Transform.scale": [2, 2, 1]},
             "children": [{"name": "More"}]},
            {"template": "ui:frame", "name": "Right"}]})";
    auto page = Load("ui:page");
    ASSERT_TRUE(page);
    SceneObject* root = Instantiate(page);
    EXPECT_THAT(Errors(), IsEmpty());
    SceneObject *left = root->Child(0), *right = root->Child(1);
    EXPECT_EQ(left->Get<Picture>()->color.a, 0.5f);
    EXPECT_EQ(left->Get<Picture>()->paper->text, "ui:wood");
    EXPECT_EQ(left->Rect()->AnchoredPosition(), (Vector2{5, 6}));
    // The nesting text gives only a pos, so the size still comes from the template.
    EXPECT_EQ(left->Rect()->SizeDelta(), (Vector2{10, 20}));
    EXPECT_EQ(left->Transform().LocalScale(), Vector3(2, 2, 1));
    EXPECT_FALSE(left->FindChild("Title")->IsActive());
    EXPECT_FALSE(left->Child(1)->IsActive());
    EXPECT_EQ(left->Child(1)->Get<Picture>()->color.a, 0.25f);
    EXPECT_TRUE(right->Child(1)->IsActive());
    EXPECT_NE(left->FindChild("More"), nullptr);
    // The override was written in the page, so its "@/" starts at the page's root and reaches
    // Right. In the next line the template's own "@/" still ends at the nested root.
    EXPECT_EQ(left->FindChild("Title")->Get<Panel>()->frame.Get(), right->Get<Picture>());
    EXPECT_EQ(right->FindChild("Title")->Get<Panel>()->frame.Get(), right->Get<Picture>());
    EXPECT_EQ(right->FindChild("Title")->Get<Panel>()->restored, 1);
    EXPECT_EQ(root->Get<Panel>()->frame.Get(), left->Get<Picture>());
    // One on the page and one in each of the two nested frames.
    EXPECT_EQ(app.Scenes().FindAll<Panel>().size(), 3u);  // the templates' own are never found
}

TEST_F(Templates, FaultsNameFileAndObjectAndTheRestIsThere) {
    files->files["page.template.json"] = R"({"name": "Page", "childs": [], "components": [
          {"type": "Panel", "frame": "@Nowhere", "target": "@Child", "anchor": "Child", "colour": 1, "hidden": 1,
           "onClick": [{"on": "@"}]},
          {"type": "Unknown"}, {"type": "Demanding"}, {"type": "Picture", "color": "red"}],
        "children": [{"name": "Child", "layer": "Cellar", "active": 3, "template": "page", "set": {"Picture.size": 1}},
                     {"name": "Last", "pos": [1, "x"], "components": [{"type": "Panel"}, {"type": "Panel", "frame": null}]},
                     7]})";
    // The template is there in spite of its faults; each one is logged and just the faulty piece
    // is left out.
    const auto page = Load("page");
    ASSERT_TRUE(page);
    // In no fixed order, since problems with references are found at another time than those of
    // the objects' own texts.
    EXPECT_THAT(Errors(),
                testing::UnorderedElementsAre(
                    "page: Page: objects have no \"childs\"; did you mean \"children\"?",
                    "page: Page: no component class is called \"Unknown\"",
                    "page: Page: the template \"page\" can't be nested: it isn't there, or this one is part of it",
                    "page: Page/Child: there is no layer \"Cellar\"",
                    "page: Page/Child: active: expects bool, not a whole number",
                    "page: Page/Child: there is no \"Picture.size\" to set",
                    "page: Page/Last: pos.y: expects number, not a text", "page: Page/Last: Panel: frame: is missing",
                    "page: Page/: expects an object, not a whole number",
                    "page: Page: Panel: frame: there is no object at \"@Nowhere\"",
                    "page: Page: Panel: target: the object at \"@Child\" has no ITarget",
                    "page: Page: Panel: anchor: expects an object as \"@path\"",
                    "page: Page: Panel: onClick[0].call: is missing", "page: Page: Panel: colour: is no member of this",
                    "page: Page: Panel: hidden: is no member of this", "page: Page: Demanding: panel: is missing",
                    "page: Page: Picture: color: \"red\" is no Color"));
    SceneObject* root = Instantiate(page);
    // Even the 7, which is no object at all, keeps its place among the children.
    EXPECT_EQ(root->Children().size(), 3u);
    EXPECT_NE(root->Get<Picture>(), nullptr);

    files->files["broken.template.json"] = "{";
    // Unlike the faults above, a text that is no JSON gives no template.
    EXPECT_FALSE(Load("broken"));
    EXPECT_FALSE(Load("missing"));
    EXPECT_EQ(Instantiate(AssetRef<Template>()), nullptr);
}

TEST_F(Templates, AMissingTemplateIsSaidOnce) {
    files->files["page.template.json"] = R"({"name": "Page",
        "components": [{"type": "Panel", "frame": "@First/Title", "target": "@Second"}],
        "children": [{"name": "First", "template": "row", "set": {"Picture.color.a": 1, "Title:active": false}},
                     {"name": "Second", "template": "row", "rect": {}}]})";
    EXPECT_TRUE(Load("page"));
    // Exactly one message, although two children need the file and an override and two references
    // depend on what it would have brought.
    EXPECT_THAT(Errors(), ElementsAre("asset \"row\" was not loaded: there is no file row.template.json"));
}

TEST_F(Templates, SceneFileFillsAScene) {
    // A scene has several roots, so a path from "@/" begins with the name of one of them.
    files->files["Level.scene.json"] = R"([
        {"name": "Canvas", "rect": {}, "children": [{"name": "Frame", "components": [{"type": "Picture"}]}]},
        {"name": "Logic", "components": [{"type": "Panel", "frame": "@/Canvas/Frame"}]}])";
    app.Create("old");
    auto load = app.Scenes().LoadScene("Level");
    app.Frames(1);
    ASSERT_TRUE(load->IsDone());
    EXPECT_EQ(load->Failure(), "");
    EXPECT_EQ(app.Scenes().FindByName("old"), nullptr);
    SceneObject* logic = app.Scenes().FindByName("Logic");
    ASSERT_NE(logic, nullptr);
    EXPECT_EQ(logic->Parent(), nullptr);
    EXPECT_TRUE(logic->IsActive());
    EXPECT_EQ(logic->SiblingIndex(), 1);
    EXPECT_EQ(logic->Get<Panel>()->frame->Object().Path(), "Canvas/Frame");
    // The list's objects stand at the top themselves, with no nameless object left that held them
    // while they were made.
    EXPECT_EQ(app.Scenes().FindByName(""), nullptr);

    files->files["Bad.scene.json"] = "{}";
    load = app.Scenes().LoadScene("Bad");
    app.Frames(1);
    EXPECT_THAT(load->Failure(), HasSubstr("a scene is a list of objects"));
    // A scene text that can't be used fails before anything is taken down, so the previous scene
    // is still there.
    EXPECT_NE(app.Scenes().FindByName("Logic"), nullptr);
}

// Of large ones a frame reads one or makes one, and what one needs comes before it.
TEST_F(Templates, PartsAreLoadedAhead) {
    // Blanks behind the JSON change nothing in its meaning but make the texts large, so that
    // reading and making get steps of their own.
    const std::string padding(10'000, ' ');
    const Json menu = Json::Parse(R"([{"name": "A", "children": [{"template": "page"}]}, {"template": "row"}])");
    files->files["page.template.json"] = R"({"name": "Page", "children": [{"template": "row"}]})" + padding;
    files->files["row.template.json"] = R"({"name": "Row"})" + padding;
    files->files["loop.template.json"] = R"({"template": "loop"})";
    // One that is still loaded isn't read again.
    const auto isLoaded = [&](const std::string& name) {
        // Puts another text in the file's place: if the name comes back as "New", it was read
        // again and so wasn't loaded. The old text is restored afterwards.
        const std::string before = std::exchange(files->files[name + ".template.json"], R"({"name": "New"})");
        // The reference lives only for this statement, so asking doesn't keep the template loaded
        // for the next question.
        const bool isNew = Load(name.c_str())->Root().Name() == "New";
        files->files[name + ".template.json"] = before;
        return !isNew;
    };
    Assets& assets = app.Part<Assets>();
    {
        TemplatesAhead parts(assets, "menu", menu);
        // The pairs tell what is loaded after each step: nothing after the first two, then row,
        // and page last, because it nests row.
        for (const auto& [row, page] : {std::pair{false, false}, {false, false}, {true, false}, {true, true}}) {
            EXPECT_TRUE(parts.LoadNext());
            EXPECT_EQ(isLoaded("row"), row);
            EXPECT_EQ(isLoaded("page"), page);
        }
        EXPECT_FALSE(parts.LoadNext());
    }
    // With parts gone nobody holds the templates any more, so row would have to be read again.
    EXPECT_FALSE(isLoaded("row"));
    TemplatesAhead loop(assets, "menu", Json::Parse(R"({"template": "loop"})"));
    // A template that nests itself must not be asked for again and again; the test passes if
    // LoadNext returns false at some point.
    while (loop.LoadNext()) {
    }
}

}  // namespace
