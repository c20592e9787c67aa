#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "app/Content.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Label.h"
#include "quest/preload/DialogAsset.h"

using namespace Engine;

namespace {

// Nobody's words are broken where their writer didn't break them, in any language, and none are left for another page.
TEST(TalkTextsTest, FitTheBox) {
    TestApp app;
    Tavrin::Omber::OpenContent(app, "content", "build/content");
    app.SetScreen(1920, 1080);
    const SceneObject& box =
        *Instantiate(app.Part<Assets>().Load<Template>("pages/quest/talk"))->FindChild("Dialog/Box");
    const Label& text = *box.FindChild("Says/Text")->Get<Label>();
    const Vector2 size = text.Object().Rect()->Size();

    struct Language {
        const char *ending, *name;
        std::ptrdiff_t lines;
    };
    for (const Language& language : {Language{"_english", "English", 3}, Language{"_chinesetraditional", "Chinese", 2},
                                     Language{"_chinesesimplified", "Chinese (Simplified)", 2},
                                     Language{"_japanese", "Japanese", 2}, Language{"_korean", "Korean", 2}}) {
        app.SetLanguage(language.name);
        int checked = 0;
        for (const auto& file : std::filesystem::directory_iterator("build/content/dialogs")) {
            const std::string name = file.path().stem().string();
            if (!name.ends_with(language.ending)) continue;
            for (const DialogMessage& line : app.Part<Assets>().Load<DialogAsset>(name)->Model) {
                const auto lines = std::ranges::count(line.Text, '\n') + 1;
                EXPECT_LE(lines, language.lines) << line.ID << ": " << line.Text;
                EXPECT_EQ(std::ssize(text.Measure(line.Text, size.x, size.y).Lines()), lines)
                    << line.ID << ": " << line.Text;
                ++checked;
            }
        }
        EXPECT_GT(checked, 100) << language.name;
    }
}

}  // namespace
