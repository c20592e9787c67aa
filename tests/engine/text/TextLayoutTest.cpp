/*
 * Checks line breaking, measuring, best fit, spacing and the final triangles with simple character
 * widths, so that each expected number can be worked out by hand. Tests change the shared settings
 * and then lay out a text through Set. Changes stay in force for the rest of a test, so later
 * expectations build on earlier ones.
 */
#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/text/Font.h"

using namespace Engine;

namespace {

// Without a project's fonts, narrow characters are 5 wide here, wide ones 10, and lines 10 high.
struct TextLayoutTest : testing::Test {
    TestApp app;
    TextSettings settings;

    TextLayoutTest() {
        settings.size = 10;
        // The icon must be known before layout, or :gem: would stay plain text. It is as wide as a
        // wide character.
        app.Part<Fonts>().AddIcon("gem", {});
    }

    TextLayout Set(std::string_view text, float width = 0, float height = 0) {
        return TextLayout(text, settings, {width, height});
    }
    // The source text from line to line.
    std::vector<std::string> Lines(std::string_view text, float width = 0, float height = 0) {
        const TextLayout layout = Set(text, width, height);
        std::vector<std::string> lines;
        for (std::size_t i = 0; i < layout.Lines().size(); ++i) {
            // A line reaches to the start of the next and the last one to the end of the text, so
            // tags, blanks and line breaks show up in the result too.
            const auto begin = layout.Lines()[i].begin;
            const auto end = i + 1 < layout.Lines().size() ? layout.Lines()[i + 1].begin : text.size();
            lines.emplace_back(text.substr(begin, end - begin));
        }
        return lines;
    }
};

TEST_F(TextLayoutTest, LinesBreakAtBlanksAndBetweenWideCharacters) {
    using List = std::vector<std::string>;
    // Some cases by numbers: "one two" is 7 × 5 = 35 wide, so it fits in 35 but not in 34. In 30,
    // 「物語 would fit, but the closing bracket can't begin a line and takes 語 along; an opening
    // bracket likewise can't end one. A final line break leaves an empty last line, while an empty
    // text has no lines.
    const struct {
        const char* text;
        float width;
        List lines;
    } kCases[] = {
        {"one two three", 40, {"one two ", "three"}},
        {"one two three", 35, {"one two ", "three"}},  // the blank hangs over the edge
        {"one two three", 34, {"one ", "two ", "three"}},
        {"abcdefgh ij", 20, {"abcd", "efgh ", "ij"}},  // longer than a line
        {"a abcdefgh", 20, {"a ", "abcd", "efgh"}},
        {"勇者の物語", 30, {"勇者の", "物語"}},
        {"勇者、物語", 20, {"勇", "者、", "物語"}},  // no line begins with a comma
        {"勇者「物語」", 30, {"勇者", "「物", "語」"}},
        {"勇者abc物", 30, {"勇者", "abc物"}},
        {"a\nb\n\nc\n", 100, {"a\n", "b\n", "\n", "c\n", ""}},
        {"a\r\nb", 100, {"a\r\n", "b"}},
        {"<color=red>勇者の</color><size=20>物語</size>", 30, {"勇者の</color><size=20>", "物", "語</size>"}},
        {":gem::gem: 100", 30, {":gem::gem: ", "100"}},
        {"", 30, {}},
    };
    for (const auto& c : kCases) {
        // Tags before a line's first character belong to the line above.
        List lines = Lines(c.text, c.width);
        EXPECT_EQ(lines, c.lines) << c.text << " in " << c.width;
    }
    settings.wrap = false;
    EXPECT_EQ(Lines("one two three", 5).size(), 1u);
}

TEST_F(TextLayoutTest, MeasuresAreExact) {
    const TextLayout layout = Set("ab 勇者\nabc ", 20);
    // The preferred width is that of the unwrapped text, 3 × 5 + 2 × 10 = 35, but the height
    // counts the three lines at width 20. The minimum is the longest piece that can't be broken,
    // "abc".
    EXPECT_EQ(layout.PreferredSize(), Vector2(35, 30));
    EXPECT_EQ(layout.MinimumWidth(), 15);
    ASSERT_EQ(layout.Lines().size(), 3u);
    EXPECT_EQ(layout.Lines()[0].width, 10);
    EXPECT_EQ(layout.Lines()[2].width, 15);
    // Blanks and the line break have glyphs too. Sources are byte offsets: 者 follows three single
    // bytes and the three bytes of 勇.
    ASSERT_EQ(layout.Glyphs().size(), 10u);
    EXPECT_EQ(layout.Glyphs()[4].source, 6u);
    EXPECT_EQ(layout.Glyphs()[4].advance, 10);

    // What a label measured is enough room for it.
    settings.size = 28.3f;
    settings.characterSpacing = 0.7f;
    const Vector2 size = Set("some words, measured").PreferredSize();
    EXPECT_EQ(Set("some words, measured", size.x, size.y).Lines().size(), 1u);
}

TEST_F(TextLayoutTest, TagsAndIconsChangeMeasuresOnlyWhenRich) {
    EXPECT_EQ(Set("<size=20>ab</size>c:gem:").PreferredSize(), Vector2(35, 20));
    // A tag that isn't closed holds to the end of the text.
    EXPECT_EQ(Set("<size=20>ab").PreferredSize(), Vector2(20, 20));
    // Unknown tags and icons stay as text and are measured: 15 characters of 5.
    EXPECT_EQ(Set("a < b <i> :x: :").PreferredSize().x, 15 * 5);
    // Known tags with unusable values stay as text as well, 16 + 9 + 10 characters, but a closing
    // tag without an opening one vanishes.
    EXPECT_EQ(Set("<color=nonsense><size=-1><size=1e9>").Glyphs().size(), 35u);
    EXPECT_EQ(Set("</color>a").PreferredSize().x, 5);
    settings.rich = false;
    EXPECT_EQ(Set("<size=20>ab</size>c:gem:").PreferredSize(), Vector2(24 * 5, 10));
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatCutsNoWord) {
    settings.bestFit = true;
    settings.minSize = 4;
    settings.maxSize = 40;
    // Four narrow characters are twice the size wide, so width 30 allows 15. In the next cases the
    // height, the maximum and the minimum decide; the minimum holds even where the text doesn't
    // fit.
    EXPECT_EQ(Set("abcd", 30, 100).UsedSize(), 15);
    EXPECT_EQ(Set("abcd", 1000, 22).UsedSize(), 22);
    EXPECT_EQ(Set("abcd", 1000, 1000).UsedSize(), 40);
    EXPECT_EQ(Set("abcd", 1, 1).UsedSize(), 4);
    EXPECT_EQ(Set("ab cd", 20, 40).UsedSize(), 20);  // on two lines
    settings.wrap = false;
    // On one line five characters are 2.5 times the size wide, so 20 allows 8. Narrowing by up to
    // 50 percent doubles that to 16.
    EXPECT_EQ(Set("ab cd", 20, 40).UsedSize(), 8);
    settings.widthAdjustment = 50;
    EXPECT_EQ(Set("ab cd", 20, 40).UsedSize(), 16);
}

TEST_F(TextLayoutTest, NoWordIsLeftOverInTheMiddle) {
    const auto secondLine = [&](std::string_view text, TextAnchor anchor) {
        settings.alignment = anchor;
        const TextLayout layout = Set(text, 50, 100);
        // Zero means there aren't exactly two lines, as a second line can't begin at the start of
        // the text.
        return layout.Lines().size() == 2 ? layout.Lines()[1].begin : 0;
    };
    EXPECT_EQ(secondLine("ab cd ef g", TextAnchor::UpperLeft), 0u);  // on one line
    EXPECT_EQ(secondLine("ab cd ef gh i", TextAnchor::UpperLeft), 9u);
    // Ten narrow characters fit. Filled from the left, the lines are 40 and 20 wide; centred text
    // breaks earlier, for 25 and 35.
    EXPECT_EQ(secondLine("ab cd ef gh i", TextAnchor::UpperCenter), 6u);
    // Between wide characters the break stays where the line was full: six single bytes and two
    // characters of three bytes make 12.
    EXPECT_EQ(secondLine("ab cd 日本日本", TextAnchor::UpperCenter), 12u);
}

TEST_F(TextLayoutTest, SpacingsAndCutting) {
    settings.lineSpacing = 1.5f;
    settings.paragraphSpacing = 4;
    settings.wordSpacing = 3;
    settings.characterSpacing = 1;
    // Character spacing stands between characters, not after the last: two gaps for "a b". Each
    // line is 15 high and the paragraph adds 4, which makes 34.
    EXPECT_EQ(Set("a b\nc").PreferredSize(), Vector2(15 + 3 + 2, 34));
    settings.cutBelow = true;
    // Two lines need 34 of the 35. The first line is kept even when the height is too small for
    // it.
    EXPECT_EQ(Set("a\nb\nc", 100, 35).Lines().size(), 2u);
    EXPECT_EQ(Set("a\nb\nc", 100, 5).Lines().size(), 1u);

    settings.wrap = false;
    EXPECT_EQ(Set("ab", 20, 100).Lines()[0].width, 11);
    // Without wrapping, lines are cut at the side: three characters need 15 + 2 = 17, a fourth
    // would need 23.
    const TextLayout cut = Set("abcdef", 20, 100);
    ASSERT_EQ(cut.Lines().size(), 1u);
    EXPECT_EQ(cut.Lines()[0].width, 17);
}

Rect BoundsOf(const TextPiece& piece) {
    // Starting from the first vertex keeps the origin out of the box, but the piece must have at
    // least one.
    Vector2 min = piece.mesh.vertices[0].position.XY(), max = min;
    for (const Vertex& vertex : piece.mesh.vertices) {
        min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
        max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return Rect::FromCorners(min, max);
}

TEST_F(TextLayoutTest, TrianglesStandWhereTheTextIsAnchored) {
    settings.outlineWidth = 2;
    settings.color = {1, 1, 1, 0.5f};
    const Rect rect{100, 200, 300, 60};
    // The text is 20 by 10 and y points up: upper left is 200 + 60 - 10 = 250, the middle is 100 +
    // 280 / 2 = 240 and 200 + 50 / 2 = 225. Faces may lie one unit outside.
    for (const auto& [anchor, x, y] : {std::tuple{TextAnchor::UpperLeft, 100.0f, 250.0f},
                                       {TextAnchor::MiddleCenter, 240.0f, 225.0f},
                                       {TextAnchor::LowerRight, 380.0f, 200.0f}}) {
        settings.alignment = anchor;
        const auto pieces = Set("<color=#00FF00>ab</color>勇", 300, 60).Build(rect, 2);
        ASSERT_EQ(pieces.size(), 2u);  // outlines, then faces, on one page
        EXPECT_EQ(pieces[0].texture, pieces[1].texture);
        const Rect faces = BoundsOf(pieces[1]), outlines = BoundsOf(pieces[0]);
        EXPECT_TRUE(Rect({x - 1, y - 1, 22, 12}).Contains(faces.Min())) << faces.x << " " << faces.y;
        EXPECT_TRUE(Rect({x - 1, y - 1, 22, 12}).Contains(faces.Max()));
        // The outline adds its width of 2 on both sides.
        EXPECT_FLOAT_EQ(outlines.width, faces.width + 4);
        // The tag replaces the colour but keeps the alpha of the settings, 0.5 as 128. With four
        // vertices for each character, number 8 begins the third, after the closing tag.
        EXPECT_EQ(pieces[1].mesh.vertices[0].color, Color32(0, 255, 0, 128));
        EXPECT_EQ(pieces[1].mesh.vertices[8].color, Color32(255, 255, 255, 128));
    }
}

}  // namespace
