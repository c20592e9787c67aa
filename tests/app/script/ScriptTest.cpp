#include <gtest/gtest.h>

#include "app/script/Script.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

using namespace Engine;
using namespace Tavrin::Omber;

namespace {

// A page with two buttons, of which one lies below a cover, a text field and a list of two rows.
constexpr const char* kPage = R"({"name": "Page", "rect": {}, "components": [{"type": "Canvas"}], "children": [
    {"name": "Go", "rect": {"pos": [-200, 0], "size": [80, 40]}, "components": [{"type": "Image"}, {"type": "Button"}]},
    {"name": "Deep", "rect": {"pos": [200, 0], "size": [80, 40]}, "components": [{"type": "Image"}, {"type": "Button"}]},
    {"name": "Cover", "rect": {"pos": [200, 0], "size": [90, 90]}, "components": [{"type": "EmptyGraphic"}]},
    {"name": "Off", "active": false, "rect": {"size": [80, 40]}, "components": [{"type": "Image"}]},
    {"name": "Far", "rect": {"pos": [5000, 0], "size": [80, 40]}, "components": [{"type": "Image"}]},
    {"name": "Name", "rect": {"pos": [0, 200], "size": [200, 40]},
     "components": [{"type": "EmptyGraphic"}, {"type": "InputField", "label": "@Text"}],
     "children": [{"name": "Text", "rect": {"size": [200, 40]}, "components": [{"type": "Label"}]}]},
    {"name": "Row", "rect": {"pos": [0, -100], "size": [80, 40]}, "components": [{"type": "Image"}, {"type": "Button"}]},
    {"name": "Row", "rect": {"pos": [0, -200], "size": [80, 40]}, "components": [{"type": "Image"}, {"type": "Button"}]}
]})";

struct ScriptTest : testing::Test {
    TestApp app;
    SceneObject* page = app.Load(kPage);
    Script script;

    ScriptTest() {
        AddCommonWords(script);
        app.Frames(2);
    }
    std::string FaultOf(std::string_view text) {
        try {
            script.Read("a.txt", text);
            script.Play(app);
        } catch (const Exception& fault) {
            return fault.what();
        }
        return "none";
    }
};

TEST_F(ScriptTest, TouchesWhatItNames) {
    std::string heard;
    for (const char* name : {"Go", "Row", "Row#2"}) {
        page->FindChild(name)->Get<Button>()->Clicked.Connect([&heard, name] { heard += name + std::string(" "); });
    }
    script.Add("hear WORD COUNT", [&](ScriptLine line) -> Routine {
        heard += line.Text(0) + std::to_string(static_cast<int>(line.Number(1)));
        co_return;
    });
    EXPECT_EQ(FaultOf("# touches\n\ntap Page/Go\n  hold Page/Row#2 0.5\n tap Row\r\nhear \"the end\" 2\n"
                      "tap Page/Name\ntype A name\nwait 0.5"),
              "none");
    EXPECT_EQ(heard, "Go Row#2 Row the end2");
    EXPECT_EQ(page->FindChild("Name")->Get<InputField>()->Text(), "A name");
}

TEST_F(ScriptTest, SaysWhatIsThereInstead) {
    const struct {
        const char *text, *fault;
    } rows[] = {
        {"\nwait soon", R"(a.txt:2: "wait soon" isn't understood; expected "wait for OBJECT" or )"
                        R"("wait for OBJECT to say TEXT" or "wait SECONDS")"},
        {"tap Page/Deep", R"(a.txt:1: tap Page/Deep: "Page/Cover" is in the place of "Page/Deep")"},
        {"tap Page/Off", R"(a.txt:1: tap Page/Off: "Page/Off" is switched off)"},
        {"tap Page/Far", R"(a.txt:1: tap Page/Far: "Page/Far" lies outside the screen)"},
        {"tap Page/Row/X", R"(a.txt:1: tap Page/Row/X: there is no "Page/Row/X": "Page/Row" holds nothing)"},
        {"tap Home", R"(a.txt:1: tap Home: there is no "Home": the scene holds Page)"},
        {"type x", "a.txt:1: type x: no text is being edited"},
        {"shot ../x", R"(a.txt:1: shot ../x: "../x.png" leads out of its folder)"},
    };
    for (const auto& row : rows) {
        Script fresh;
        AddCommonWords(fresh);
        try {
            fresh.Read("a.txt", row.text);
            fresh.Play(app);
            ADD_FAILURE() << row.text;
        } catch (const Exception& fault) {
            EXPECT_STREQ(fault.what(), row.fault);
        }
    }
}

TEST_F(ScriptTest, WaitsForWhatIsCovered) {
    Destroy(page->FindChild("Cover"), 1);
    const float start = app.Clock().Time();
    EXPECT_EQ(FaultOf("wait for Page/Deep\ntap Page/Deep"), "none");
    EXPECT_NEAR(app.Clock().Time() - start, 1, 0.1f);
}

TEST_F(ScriptTest, WaitsForAText) {
    auto* const label = page->FindChild("Go")->AddComponent<Label>();
    label->SetText("12 candles");
    EXPECT_EQ(FaultOf("expect Page/Go to say 12 candles"), "none");
}

TEST_F(ScriptTest, PlaysTheLinesOfOthers) {
    const PassingFolder folder;
    Files::WriteAtomically(folder.Path() + "/ways/go.txt", "tap Page/Go\ntap Page/Off");
    Files::WriteAtomically(folder.Path() + "/ways/round.txt", "play round");
    int touched = 0;
    page->FindChild("Go")->Get<Button>()->Clicked.Connect([&] { ++touched; });

    const auto faultOf = [&](std::string_view text) {
        Script fresh;
        AddCommonWords(fresh);
        try {
            fresh.Read(folder.Path() + "/a.txt", text);
            fresh.Play(app);
        } catch (const Exception& fault) {
            return std::string(fault.what()).substr(folder.Path().size());
        }
        return std::string();
    };
    EXPECT_EQ(faultOf("play ways/go"), "/ways/go.txt:2: tap Page/Off: \"Page/Off\" is switched off");
    EXPECT_EQ(touched, 1);
    Files::WriteAtomically(folder.Path() + "/together/here/b.txt", "tap Page/Go\nplay ways/go");
    EXPECT_EQ(faultOf("play together/here/b"), "/ways/go.txt:2: tap Page/Off: \"Page/Off\" is switched off")
        << "in a folder above";
    EXPECT_EQ(touched, 3);
    EXPECT_EQ(faultOf("play ways/round"), "/ways/round.txt:1: play round: the files play each other");
    EXPECT_THAT(faultOf("play nowhere"), testing::StartsWith("/a.txt:1: play nowhere: there is no file"));
}

TEST_F(ScriptTest, GoesOnInANewProgram) {
    script.Read("a.txt", "restart\nwait 0.1");
    EXPECT_FALSE(script.Play(app));
    EXPECT_TRUE(app.IsQuitting());
}

TEST_F(ScriptTest, EndsWithTheProgram) {
    app.At(Phase::Update, 0, [this] { app.Quit(); });
    EXPECT_EQ(FaultOf("back\nwait 1"), "a.txt:2: wait 1: the program has ended");
}

}  // namespace
