#include "omber-look/View.h"

#include <gtest/gtest.h>

#include "engine/anim/Animator.h"
#include "engine/io/Files.h"
#include "engine/render/Pictures.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "omber-look/Texts.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr const char* kPage = R"({"name": "Page", "rect": {"size": [400, 300]},
    "components": [{"type": "Canvas"}, {"type": "SimpleAnimation", "clips": {"Enter": "enter"}}],
    "children": [
     {"name": "Hello", "rect": {"size": [100, 50]},
      "components": [{"type": "Label", "size": 20, "wrap": false}, {"type": "LocalizedText", "term": "hello"}]},
     {"name": "Picture", "rect": {}, "components": [{"type": "Image", "sprite": "picture"}]}]})";

std::string Clip(const char* length) {
    return R"({"length": )" + std::string(length) + R"(, "loop": false, "curves": {}})";
}
std::string Texts(const char* hello) {
    return R"({"languages": ["English"], "terms": {"hello": [")" + std::string(hello) + "\"]}}";
}

// A small project in a folder of its own.
struct ViewTest : testing::Test {
    PassingFolder folder;
    TestApp app;
    int saved = 0;
    std::unique_ptr<Look::View> view;

    ViewTest() {
        Save("content/project.json", R"({"texts": ["all"]})");
        Save("content/page.template.json", kPage);
        Save("content/texts/all.json", Texts("Hello"));
        Save("content/animations/enter.clip.json", Clip("1"));
        Save("baked/art/picture.png", WritePng(Pixels(8, 8)));
        view =
            std::make_unique<Look::View>(app, folder.Path() + "/content/page.template.json", folder.Path() + "/baked");
        EXPECT_TRUE(view->Load());
        app.Frames(2);
    }

    void Save(const std::string& name, const std::string& text) {
        const std::string path = folder.Path() + "/" + name;
        Files::CreateFolder(Files::FolderOf(path));
        Files::Write(path, text);
        // A file system may not tell apart what is saved twice in a moment.
        std::filesystem::last_write_time(path, std::filesystem::last_write_time(path) + std::chrono::seconds(++saved));
    }
    bool Follow() {
        app.Run(0.2f);
        return view->Follow();
    }
    SceneObject& Page() { return *app.Scenes().FindByName("Page"); }
};

TEST_F(ViewTest, ShowsWhateverWasSaved) {
    EXPECT_FALSE(Follow());
    Save("content/texts/all.json", Texts("Good evening"));
    EXPECT_TRUE(Follow());
    EXPECT_EQ(Page().FindChild("Hello")->Get<Label>()->Text(), "Good evening");
    Save("content/animations/enter.clip.json", Clip("2"));
    EXPECT_TRUE(Follow());
    EXPECT_EQ(Page().Get<SimpleAnimation>()->clips["Enter"]->length, 2);
    Save("baked/art/picture.png", WritePng(Pixels(16, 8)));
    EXPECT_TRUE(Follow());
    EXPECT_EQ(Page().FindChild("Picture")->Get<Image>()->Sprite()->texture->Width(), 16);
    EXPECT_FALSE(Follow());
}

TEST_F(ViewTest, KeepsTheLastGoodPage) {
    const Ref<SceneObject> page(&Page());
    Save("content/page.template.json", R"({"name": "Page", "rect": {}, "components": [{"type": "Imge"}]})");
    EXPECT_FALSE(Follow());
    Save("content/page.template.json", "{\n\"name\" \"Page\"}");
    EXPECT_FALSE(Follow());
    EXPECT_THAT(app.Logged(LogLevel::Error),
                ElementsAre("page: Page: no component class is called \"Imge\"; did you mean \"Image\"?",
                            HasSubstr("page: parse error at line 2, column 13")));
    EXPECT_TRUE(page);
    Save("content/page.template.json", kPage);
    EXPECT_TRUE(Follow());
    EXPECT_FALSE(page);
}

TEST_F(ViewTest, RepeatsAClipAndNamesTheOthers) {
    view->Play("Entr");
    view->Load();
    EXPECT_THAT(app.Logged(LogLevel::Error), ElementsAre("page has no clip \"Entr\"; it has Enter"));
    view->Play("Enter");
    view->Load();
    app.Frames(2);
    EXPECT_EQ(Page().Get<SimpleAnimation>()->playing, "Enter");
}

TEST_F(ViewTest, RepeatsMotions) {
    Save("content/page.template.json", R"({"name": "Page", "rect": {}, "components": [{"type": "Canvas"},
        {"type": "SimpleAnimatorManager"}], "children": [{"name": "Door", "rect": {}, "components": [
        {"type": "SimpleUIMotion", "triggerType": "OnUiPanelShow", "duration": 1, "startPosition": [90, 0, 0]}]}]})");
    view->Play("OnUiPanelShow");
    view->Load();
    const auto isMoving = [&] { return Page().FindChild("Door")->Transform().LocalPosition().x > 0; };
    app.Run(0.5f);
    EXPECT_TRUE(isMoving());
    app.Run(0.8f);
    EXPECT_FALSE(isMoving());
    app.Run(0.8f);
    EXPECT_TRUE(isMoving());
}

TEST_F(ViewTest, NamesTextsThatDontFit) {
    Save("content/texts/all.json", Texts("Good evening, everybody"));
    Follow();
    app.Frames(2);
    Look::CheckTexts();
    EXPECT_THAT(app.Logged(LogLevel::Warning),
                ElementsAre("English: Page/Hello: \"Good evening, everybody\" is 130 pixels wider than its rectangle"));
}

}  // namespace
