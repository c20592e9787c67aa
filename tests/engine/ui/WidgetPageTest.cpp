#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/render/Pictures.h"
#include "engine/render/RenderSystem.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Localization.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"

namespace Engine {
namespace {

// One small picture for every name.
struct PlainArt : IAssetSource {
    std::string picture;

    PlainArt() {
        Pixels pixels(8, 8);
        std::ranges::fill(pixels.data, 200);
        picture = WritePng(pixels);
    }
    std::optional<std::string> Read(std::string_view path) override {
        if (path.starts_with("art/") && path.ends_with(".png")) return picture;
        return std::nullopt;
    }
};

// The page that shows every widget.
struct WidgetPage : testing::Test {
    TestApp app;
    SceneObject* page;

    WidgetPage() {
        app.SetScreen(1920, 1080);
        Assets& assets = app.Part<Assets>();
        assets.AddSource(std::make_shared<FolderSource>("content"));
        assets.AddSource(std::make_shared<PlainArt>());
        OpenProject(app, Tavrin::Omber::RegisterGame);
        page = Instantiate(assets.Load<Template>("pages/widgets"));
        app.Frames(2);
    }
    template <class T>
    T& Part(std::string_view path) const {
        return *page->FindChild(path)->Get<T>();
    }
};

TEST_F(WidgetPage, EveryWidgetAnswers) {
    EXPECT_GE(page->GetAllInChildren<Image>().size(), 300u);
    EXPECT_GE(page->GetAllInChildren<Label>().size(), 150u);
    EXPECT_EQ(app.Logged(LogLevel::Error), std::vector<std::string>{});

    auto& notices = Part<Toggle>("Settings/Rows/Notices/Toggle");
    app.Tap(notices.Object());
    EXPECT_FALSE(notices.IsOn());
    auto& music = Part<Slider>("Settings/Rows/Music/Slider");
    app.Tap(music.Object());
    EXPECT_FLOAT_EQ(music.Value(), 0.5f);
    auto& name = Part<InputField>("Settings/Rows/Name");
    app.Tap(name.Object());
    app.Type("Wren");
    app.Frames(1);
    EXPECT_EQ(name.Text(), "Wren");

    auto& language = Part<Dropdown>("Settings/Rows/Language");
    app.Tap(language.Object());
    ASSERT_TRUE(language.IsOpen());
    app.Tap(page->FindChild("Cover/List")->GetAllInChildren<Button>()[2]->Object());
    EXPECT_EQ(language.Selected(), 2);

    auto& amount = Part<ScrollBar>("Bag/Amount");
    app.Tap(amount.Object());
    EXPECT_FLOAT_EQ(amount.Value(), 0.6f);
    auto& list = Part<ScrollView>("Company/List");
    const Vector2 middle = app.ScreenPointOf(list.Object());
    app.Drag(middle, middle + Vector2{0, 300});
    EXPECT_LT(list.VerticalPosition(), 0.95f);
    const auto& bar = Part<ScrollBar>("Company/Bar");
    EXPECT_FLOAT_EQ(bar.Value(), list.VerticalPosition());
    EXPECT_TRUE(bar.Object().IsActive());
    for (SceneObject* row : list.Content()->Object().Children()) row->SetActive(false);
    app.Frames(2);
    EXPECT_FALSE(bar.Object().IsActive()) << "there is no way to go";
}

// A player of whom one can expect anything.
TEST_F(WidgetPage, TenThousandRandomTouchesAndKeys) {
    Random random(7);
    const char* const texts[] = {"a", "Wren", "\u65e5\u672c", "\U0001F642", "<color=red>", "\n", "e\u0301", "\xff\xfe"};
    bool isDown = false;
    for (int i = 0; i < 10'000; ++i) {
        const float x = random.Range(-50.0f, 1970.0f), y = random.Range(-50.0f, 1130.0f);
        switch (random.Range(0, 10)) {
            case 0:
            case 1:
            case 2:
            case 3:
                if (isDown) {
                    app.PointerUp(x, y);
                } else {
                    app.PointerDown(x, y);
                }
                isDown = !isDown;
                break;
            case 4:
            case 5:
            case 6: app.PointerMove(x, y); break;
            case 7: app.Press(static_cast<InputKey>(random.Range(0, 8))); break;
            case 8: app.Type(texts[random.Range(0, 8)]); break;
            case 9: app.Part<Localization>().SetLanguage(random.Range(0, 2) == 0 ? "Japanese" : "English"); break;
        }
        if (random.Range(0, 2) == 0) app.Step(random.Range(0.0f, 0.1f));
        if (i % 1000 == 0) EXPECT_FALSE(app.Part<RenderSystem>().Picture().IsEmpty());
    }
    EXPECT_EQ(app.Logged(LogLevel::Error), std::vector<std::string>{});
    if (isDown) app.PointerUp(-100, -100);
    app.Run(2);
    const float position = Part<ScrollView>("Company/List").VerticalPosition();
    EXPECT_GE(position, 0);
    EXPECT_LE(position, 1);
}

}  // namespace
}  // namespace Engine
