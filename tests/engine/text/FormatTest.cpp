/*
 * Pins down how text is made from numbers, arguments and dates, and how it is read back. Number
 * and date cases are mostly tables of input and exact text, with rejected inputs listed beside the
 * accepted ones. The last tests cover the Unicode helpers, which count, split, fold and classify
 * characters.
 */
#include "engine/text/Format.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/text/Dates.h"
#include "engine/text/Unicode.h"

using namespace Engine;

namespace {

TEST(FormatTest, NumberPatterns) {
    // Halves round away from zero, judged by the decimal digits as written: 1.005 gives 1.01
    // although the nearest double lies below it. Sections stand for positive, negative and zero,
    // and the choice follows rounding: -0.4 under "+#;-#;+0" becomes 0 and so "+0". Without a
    // third section, zero takes the first. A # drops a needless zero, and the point goes with the
    // last decimal: 10 under "0.##k" is "10k".
    const struct {
        double value;
        const char *pattern, *text;
    } kCases[] = {
        {0, "0", "0"},
        {2.5, "0", "3"},
        {-2.5, "0", "-3"},
        {7, "00", "07"},
        {42, "0000", "0042"},
        {12345, "0000", "12345"},
        {5, "0#", "05"},
        {-5, "0#", "-05"},
        {0.05, "0.0", "0.1"},
        {2.675, "0.00", "2.68"},
        {1.005, "0.00", "1.01"},
        {0.995, "0.00", "1.00"},
        {99.96, "0.0", "100.0"},
        {1.5, "0.##", "1.5"},
        {123.456, "0.#k", "123.5k"},
        {10, "0.##k", "10k"},
        {9999, "#,0", "9,999"},
        {1234567, "#,0", "1,234,567"},
        {0, "#,0", "0"},
        {-1000, "#,0", "-1,000"},
        {5, "+#;-#;+0", "+5"},
        {-5, "+#;-#;+0", "-5"},
        {0, "+#;-#;+0", "+0"},
        {-0.4, "+#;-#;+0", "+0"},
        {0, "+0;-#", "+0"},
        {-12, "+0;-#", "-12"},
        {3, "+#;-#", "+3"},
        {-0.001, "0.00", "0.00"},
        {1e21, "0", "1000000000000000000000"},
        {0.5, "#.##", ".5"},
    };
    for (const auto& c : kCases) EXPECT_EQ(FormatNumber(c.value, c.pattern), c.text) << c.value << " " << c.pattern;
    // The magnitude is one more than the largest std::int64_t, so it can't be had by negating in
    // that type, and all its digits must be exact.
    EXPECT_EQ(FormatNumber(std::numeric_limits<std::int64_t>::min(), "#,0"), "-9,223,372,036,854,775,808");
    // Widened to double, 1.005f is about 1.004999995 and would round to 1.00. The expected text
    // needs the float's own short digits.
    EXPECT_EQ(FormatNumber(1.005f, "0.00"), "1.01");
}

TEST(FormatTest, Places) {
    EXPECT_EQ(Format("{0} / {1:0.00}", 3, 4.5), "3 / 4.50");
    EXPECT_EQ(Format("{1}{0}{1}", "a", std::string("b")), "bab");
    // Doubled braces stand for one brace each, so the outer pairs leave "{" and "}" around the
    // filled place.
    EXPECT_EQ(Format("{{{0}}}", 1), "{1}");
    EXPECT_EQ(Format("<color=#{0}>{1}</color>", "dc5236", 0.1f), "<color=#dc5236>0.1</color>");
    // A translator's mistakes stay visible and do no harm.
    for (const char* wrong : {"{0", "{", "}", "{2}", "{x}", "{gem}", "{[gem]}", "{0 }", "{99999999999999999999}"}) {
        // There is one argument, so index 2 is out of range, and the twenty-digit index is too
        // large for a 64-bit integer. Both come back unchanged, like the broken places.
        EXPECT_EQ(Format(wrong, 1), wrong);
    }
}

TEST(FormatTest, NumbersFromText) {
    EXPECT_EQ(ParseNumber<int>("-12"), -12);
    EXPECT_EQ(ParseNumber<int>("+12"), 12);
    EXPECT_EQ(ParseNumber<float>(".5"), 0.5f);
    // The whole text must be the number, without blanks or leftovers. One plus is allowed, but
    // skipping it mustn't let "+-1" pass as -1. 99999999999 is a number too large for int.
    for (const char* wrong : {"", "+", "-", "+-1", " 1", "1 ", "1x", "99999999999", "1.5"}) {
        EXPECT_FALSE(ParseNumber<int>(wrong)) << wrong;
    }
    for (const char* wrong : {"1,5", "nan", "inf", "1e999"}) EXPECT_FALSE(ParseNumber<double>(wrong)) << wrong;
}

TEST(DateTest, AroundAndBefore1970) {
    EXPECT_EQ(DateText(FromUnixSeconds(0)), "1970-01-01 00:00:00");
    EXPECT_EQ(DateText(FromUnixSeconds(-1)), "1969-12-31 23:59:59");
    EXPECT_EQ(DateText(FromUnixSeconds(951'782'400)), "2000-02-29 00:00:00");
    // Times before 1970 round down, not towards zero: one millisecond before is second -1 with 999
    // milliseconds, not second 0.
    EXPECT_EQ(ToUnixSeconds(FromUnixMilliseconds(-1)), -1);
    EXPECT_EQ(ToUnixMilliseconds(FromUnixMilliseconds(-1)), -1);
    EXPECT_EQ(PartsOf(FromUnixMilliseconds(-1)).millisecond, 999);
    // Seconds and milliseconds beyond the calendar are held to its ends, year 1 and year 9999,
    // instead of overflowing. Zero is the first moment of year 1.
    EXPECT_EQ(FromUnixSeconds(std::numeric_limits<std::int64_t>::min()), 0);
    EXPECT_EQ(DateText(FromUnixMilliseconds(std::numeric_limits<std::int64_t>::max())), "9999-12-31 23:59:59");
    EXPECT_EQ(DateText(0), "0001-01-01 00:00:00");
}

TEST(DateTest, TextIsReadBack) {
    for (const char* text :
         {"0001-01-01 00:00:00", "1969-12-31 23:59:59", "2024-02-29 12:34:56", "9999-12-31 23:59:59"}) {
        const auto date = ParseDate(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(DateText(*date), text);
        EXPECT_EQ(DateOf(PartsOf(*date)), date);
    }
    for (const char* wrong : {"", "2023-02-29 00:00:00", "2024-13-01 00:00:00", "2024-01-01 24:00:00",
                              "2024-01-01T00:00:00", "0000-01-01 00:00:00", "2024-01-01 00:00:0x"}) {
        EXPECT_FALSE(ParseDate(wrong)) << wrong;
    }
}

TEST(DateTest, PartsOfADifference) {
    // 2024 is a leap year: from 28 February 23:00 over the 29th to 1 March 23:00 is two days, and
    // 2:02:03 remain.
    const TimeSpan span{*ParseDate("2024-03-02 01:02:03") - *ParseDate("2024-02-28 23:00:00")};
    EXPECT_EQ(span.Days(), 2);
    EXPECT_EQ(span.Hours(), 2);
    EXPECT_EQ(span.Minutes(), 2);
    EXPECT_EQ(span.Seconds(), 3);
    EXPECT_DOUBLE_EQ(TimeSpan{kTicksPerSecond * 3 / 2}.TotalSeconds(), 1.5);
    // Parts of a negative span are cut towards zero and all carry the sign: -90 seconds is -1
    // minute and -30 seconds.
    EXPECT_EQ(TimeSpan::FromSeconds(-90).Minutes(), -1);
    EXPECT_EQ(TimeSpan::FromSeconds(-90).Seconds(), -30);
}

TEST(UnicodeTest, UnitsAndElements) {
    // The thumb with its skin tone and the flag are two code points each, and the last e has a
    // separate accent: 1+1+1+2+2+2 = 9. The thumb, tone and flag halves take two UTF-16 units
    // each, which adds 4 and gives 13.
    const std::string text = "aé漢👍🏽🇯🇵e\u0301";
    EXPECT_EQ(CountCodePoints(text), 9u);
    EXPECT_EQ(Utf16Length(text), 13u);
    std::vector<std::string_view> elements;
    // The elements are views into text, which therefore has to outlive the vector.
    for (TextElements left(text); !left.Ended();) elements.push_back(left.Next());
    EXPECT_EQ(elements, (std::vector<std::string_view>{"a", "é", "漢", "👍🏽", "🇯🇵", "e\u0301"}));
    EXPECT_TRUE(BeginsBeyondBasicPlane(elements[3]));
    EXPECT_FALSE(BeginsBeyondBasicPlane(elements[2]));
    EXPECT_FALSE(BeginsBeyondBasicPlane(""));
    // Malformed bytes are characters of their own.
    EXPECT_EQ(CountCodePoints("\xE6\xBC"
                              "a\xFF"),
              4u);
}

TEST(UnicodeTest, Classes) {
    // Folding can lengthen a text: ß becomes ss, so it equals SS.
    EXPECT_EQ(FoldCase("STRASSE Äß"), FoldCase("strasse äSS"));
    EXPECT_TRUE(IsWordCharacter('_') && IsWordCharacter(U'漢') && IsWordCharacter('7') && !IsWordCharacter('-'));
    // Decimal digits of other scripts count, but a Roman numeral character doesn't.
    EXPECT_TRUE(IsDigit('7') && IsDigit(U'٣') && !IsDigit(U'Ⅷ') && !IsDigit('x'));
}

}  // namespace
