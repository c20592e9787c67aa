/*
 * Looks up, kerns and outlines glyphs in the project's real fonts, then checks the texture pages
 * that hold drawn glyphs. The fixture reads project.json through Assets and gives it to Fonts
 * before a test body runs, so those tests depend on the content folder. The page test draws with
 * BlockFont instead.
 */
#include "engine/text/Font.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/data/Json.h"
#include "engine/testing/TestApp.h"
#include "engine/text/GlyphPages.h"
#include "engine/text/TextLayout.h"

using namespace Engine;

namespace {

// The sample game's own fonts, as they are installed here.
struct FontTest : testing::Test {
    TestApp app;
    Fonts& fonts = app.Part<Fonts>();

    void SetUp() override {
        // The source has to be added before project.json is read through it. The assertion at the
        // end is fatal, so a test body doesn't run when the glyph is missing.
        app.Part<Assets>().AddSource(std::make_shared<FolderSource>("content"));
        auto project = ReadJson<TextProject>(app.Part<Assets>().Read("project.json").value());
        project.textIcons.clear();
        fonts.Use(std::move(project));
        ASSERT_EQ(fonts.Default()->Find(U'勝').advance, 1) << "the fonts aren't installed";
    }
};

TEST_F(FontTest, ShapesFollowTheLanguage) {
    Font& font = *fonts.Default();
    const auto latin = font.Find('a').id, ideograph = font.Find(U'骨').id;
    const float dots = font.Find(U'…').advance;
    // The same Font object is asked again after each switch, so a changed id or advance comes from
    // the language alone.
    app.SetLanguage("Chinese (Simplified)");
    EXPECT_EQ(font.Find('a').id, latin);
    EXPECT_NE(font.Find(U'骨').id, ideograph);
    EXPECT_EQ(font.Find(U'…').advance, 1);
    app.SetLanguage("Korean");
    EXPECT_EQ(font.Find(U'…').advance, dots);
    EXPECT_TRUE(font.Find(U'네').isVisible);
    // What no font has shows a box; joiners and selectors show nothing.
    EXPECT_TRUE(font.Find(U'👍').isVisible);
    EXPECT_FALSE(font.Find(0xFE0F).isVisible);
}

TEST_F(FontTest, NeighboursStandAsTheFontWantsThem) {
    Font& font = *fonts.Default();
    EXPECT_LT(font.KerningBetween('A', 'V'), -0.02f);
    EXPECT_EQ(font.KerningBetween('H', 'H'), 0);
    EXPECT_EQ(font.KerningBetween('A', U'勝'), 0) << "they come from two fonts";

    // Kerning is a fraction of the text size: at size 100, -0.02 moves the V two units closer.
    TextSettings settings{.size = 100};
    const auto widthOf = [&](std::string_view text) { return TextLayout(text, settings, {}).PreferredSize().x; };
    EXPECT_NEAR(widthOf("AV"), widthOf("A") + widthOf("V") + 100 * font.KerningBetween('A', 'V'), 0.01f);
}

TEST_F(FontTest, OutlinesCoverAllAroundTheFace) {
    Font& font = *fonts.Default();
    const auto glyph = font.Find(U'勝').id;
    const GlyphPicture face = font.Draw(glyph, 60, 0), grown = font.Draw(glyph, 60, 8);
    ASSERT_FALSE(face.coverage.empty());
    int holes = 0;
    for (int y = 0; y < face.height; ++y) {
        for (int x = 0; x < face.width; ++x) {
            // Pixels at least half covered count as face. Around each, 18 points about 6 pixels
            // away must be fully covered in the picture grown by 8. The reach has to stay below
            // the growth, or the points could leave that picture.
            if (face.coverage[static_cast<std::size_t>(y * face.width + x)] < 128) continue;
            for (int angle = 0; angle < 360; angle += 20) {
                const int dx = static_cast<int>(6 * std::cos(angle / 57.3f)),
                          dy = static_cast<int>(6 * std::sin(angle / 57.3f));
                // Both pictures have their own origin. Rows run downwards but top is measured
                // upwards, so the vertical difference is taken the other way round from the
                // horizontal one.
                const int gx = x + dx + face.left - grown.left, gy = y + dy + grown.top - face.top;
                holes += grown.coverage[static_cast<std::size_t>(gy * grown.width + gx)] < 255;
            }
        }
    }
    EXPECT_EQ(holes, 0);
}

TEST(GlyphPagesTest, SizesShareAndOldPagesGo) {
    TestApp app;
    BlockFont font;
    GlyphPages pages;
    const auto& place = pages.Find(font, 2, 20, 0);
    // Equal addresses mean one shared entry: 20.2 falls in with 20, while 21 gets its own.
    EXPECT_EQ(&place, &pages.Find(font, 2, 20.2f, 0));
    EXPECT_NE(&place, &pages.Find(font, 2, 21, 0));
    EXPECT_EQ(&pages.Find(font, 2, 120, 0), &pages.Find(font, 2, 120.4f, 0));

    // This reference of its own keeps the texture alive after GlyphPages lets the page go.
    const AssetRef<Texture> shown = place.page;
    const auto version = shown->Version();
    EXPECT_EQ(version, pages.Find(font, 2, 20, 0).page->Version());
    pages.Find(font, 2, 30, 0);
    // The sizes drawn earlier came before the version was taken, so the changed area is just the
    // new glyph, 30 wide.
    EXPECT_EQ(shown->ChangedSince(version).width, 30);
    // A text that grows without end must not take all memory; what it showed first stays alive with it.
    for (std::uint32_t glyph = 3; pages.Find(font, 2, 20, 0).page == shown; ++glyph) {
        // The loop ends once glyph 2 comes back on another page. The limit makes the test fail
        // instead of running forever if that doesn't happen.
        ASSERT_LT(glyph, 10'000u);
        pages.Find(font, glyph, 200, 0);
    }
    EXPECT_LE(pages.Count(), 24);
    EXPECT_EQ(shown->Width(), 1024);
}

}  // namespace
