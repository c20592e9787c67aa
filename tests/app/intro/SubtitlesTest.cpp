#include "app/intro/Subtitles.h"

#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/ui/Label.h"

using namespace Tavrin::Srt;
using testing::ElementsAre;

namespace {

const std::string kTwo = "1\n00:00:01,000 --> 00:00:02,500\nHello\n\n2\n00:00:03,000 --> 00:00:04,000\nBye\n";

std::string WithCarriageReturns(std::string text) {
    for (std::size_t i = 0; (i = text.find('\n', i)) != std::string::npos; i += 2) text.insert(i, "\r");
    return text;
}

TEST(SubtitlesTest, AreReadAsSubRip) {
    const Subtitle hello{1000, 2500, "Hello"}, bye{3000, 4000, "Bye\n"};
    EXPECT_THAT(SrtParser::Parse(kTwo), ElementsAre(hello, bye));
    EXPECT_THAT(SrtParser::Parse(WithCarriageReturns(kTwo)), ElementsAre(hello, Subtitle{3000, 4000, "Bye\r\n"}));
    EXPECT_THAT(SrtParser::Parse("\xEF\xBB\xBFThe title 7\n\n" + kTwo), ElementsAre(hello, bye));
    EXPECT_THAT(SrtParser::Parse("12\n01:02:03,004 --> 99:00:00,000\na\n3 b\n"),
                ElementsAre(Subtitle{3723004, 356400000, "a\n3 b\n"}));

    // What is no head belongs to the entry before.
    const std::string point = "1\n00:00:01,000 --> 00:00:02,000\nA\n\n2\n00:00:03.000 --> 00:00:04,000\nB";
    EXPECT_THAT(SrtParser::Parse(point), ElementsAre(Subtitle{1000, 2000, "A\n\n2\n00:00:03.000 --> 00:00:04,000\nB"}));
    for (const char* none : {"", "no subtitles", "1\n00:00:01,000 -> 00:00:02,000\nA", "1\n0:00:01,000", "1"}) {
        EXPECT_TRUE(SrtParser::Parse(none).empty()) << none;
    }
}

TEST(SubtitlesTest, AreShownWhileTheyAreDue) {
    Engine::TestApp app;
    auto* const label =
        Engine::SceneObject::Create("Text", nullptr, Engine::Space::Rect)->AddComponent<Engine::Label>();
    SubtitlePlayer player(kTwo, label);
    const struct {
        float time;
        const char* text;  // none: hidden
    } steps[] = {{0, nullptr},    {1, "Hello"},    {2.5f, nullptr}, {2.7f, nullptr}, {3, "Bye\n"},
                 {3.5f, "Bye\n"}, {1.2f, "Hello"}, {9, nullptr},    {3, "Bye\n"},    {-1, nullptr}};
    for (const auto& [time, text] : steps) {
        player.Advance(time);
        EXPECT_EQ(label->Object().IsActive(), text != nullptr) << time;
        if (text) EXPECT_EQ(label->Text(), text) << time;
    }
    SubtitlePlayer none("", label);
    none.Advance(1);
    EXPECT_FALSE(label->Object().IsActive());
}

}  // namespace
