#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Label.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/FontSizeModifier.h"
#include "ui/shell/Kinsoku.h"
#include "ui/shell/Shell.h"
#include "ui/shell/TextCJKWrapping.h"
#include "ui/shell/UICustomFormatText.h"

namespace {

using namespace Tavrin::Omber::GUI;

// Each character is one wide.
std::string Wrap(const char* language, std::string_view text, float width) {
    return Kinsoku::Of(language)->Wrap(
        text, width, 1, [](std::string_view word) { return static_cast<float>(Engine::CountCodePoints(word)); });
}

TEST(Kinsoku, LinesBreakWhereALanguageLetsThem) {
    struct Case {
        const char *language, *text;
        float width;
        const char* wrapped;
    };
    constexpr Case kCases[] = {
        {"Japanese", "夕方です。また明日。", 4, "夕方で\nす。また\n明日。"},  // "。" begins no line
        {"Japanese", "あの「人」です", 2, "あの\n「人」\nです"},              // and "「" ends none
        {"Japanese", "はい「OK」です", 3, "はい\n「OK」\nです"},
        {"Japanese", "あチョコ", 2, "あ\nチョ\nコ"},  // nor does a small letter begin one
        {"Chinese", "太陽（今天）不下山", 4, "太陽（今\n天）不下\n山"},
        {"Chinese (Simplified)", "打折50%吧", 4, "打折\n50%吧"},  // a number stays whole, with its sign
        {"Korean", "여덟 명이에요!", 4, "여덟 명\n이에요!"},
        {"Korean", "끝났어요. 이제", 4, "끝났어\n요. 이\n제"},  // nor does a full stop begin a line
        {"Korean", "여덟 명이", 2, "여덟\n명이"},               // or a space
        {"Japanese", "Suppermead", 4, "Suppermead"},            // longer than any line
        {"Japanese", "はいSuppermead", 4, "はい\nSuppermead"},
        {"Japanese", "一行\n二行目です", 4, "一行\n二行目で\nす"},  // a new line begins anew
        {"Japanese", "", 4, ""},
    };
    for (const Case& c : kCases) EXPECT_EQ(Wrap(c.language, c.text, c.width), c.wrapped) << c.text;
    EXPECT_EQ(Kinsoku::Of("English"), nullptr);
}

TEST(TextCJKWrapping, FollowsTheLanguageAndTheRectangle) {
    Engine::TestApp app(RegisterShell);
    auto source = std::make_unique<Engine::LocalizationSource>();
    source->languages = {"English", "Japanese"};
    source->terms = {{"Wait", {"It has been evening", "もう十一年も夕方です。"}}};
    app.Part<Engine::Localization>().AddSource(Engine::AssetRef<Engine::LocalizationSource>(std::move(source)));
    auto* object = app.Load(R"({"name": "Text", "rect": {"size": [50, 100]}, "components": [
        {"type": "Label", "size": 10}, {"type": "LocalizedText", "term": "Wait"}, {"type": "TextCJKWrapping"}]})");
    auto* label = object->Get<Engine::Label>();
    EXPECT_EQ(label->Text(), "It has been evening");
    EXPECT_TRUE(label->Settings().wrap);

    app.SetLanguage("Japanese");
    EXPECT_FALSE(label->Settings().wrap);
    EXPECT_EQ(label->Text(), "もう十一年\nも夕方で\nす。");
    object->Rect()->SetSize(0, 200);
    EXPECT_EQ(label->Text(), "もう十一年も夕方です。");
}

TEST(TextCJKWrapping, HearsOfANewText) {
    Engine::TestApp app(RegisterShell);
    app.SetLanguage("Japanese");
    auto* object = app.Load(R"({"name": "Text", "rect": {"size": [50, 100]}, "components": [
        {"type": "Label", "size": 10}, {"type": "TextCJKWrapping"}]})");
    auto* label = object->Get<Engine::Label>();
    label->SetText("今夜は");
    label->SetText("もう十一年も夕方です。");
    EXPECT_EQ(label->Text(), "もう十一年\nも夕方で\nす。");
    object->Rect()->SetSize(0, 200);
    EXPECT_EQ(label->Text(), "もう十一年も夕方です。");
}

TEST(FontSizeModifier, EnglishHasASizeOfItsOwn) {
    Engine::TestApp app(RegisterShell);
    auto* object = app.Load(R"({"name": "Text", "rect": {}, "components": [
        {"type": "Label", "size": 20, "lineSpacing": 1.5}, {"type": "LocalizedText", "term": "x"},
        {"type": "FontSizeModifier", "englishSetting": {"isOverride": true, "fontSize": 30.7, "spacingLine": 1}}]})");
    auto* label = object->Get<Engine::Label>();
    EXPECT_EQ(label->Settings().size, 30);
    app.SetLanguage("Korean");
    object->Get<Engine::LocalizedText>()->Localize();
    EXPECT_EQ(label->Settings().size, 20);
    EXPECT_EQ(label->Settings().lineSpacing, 1.5f);
}

TEST(UICustomFormatText, LargeNumbersTakeLittleRoom) {
    constexpr std::pair<std::int64_t, const char*> kCases[] = {
        {0, "0"},          {9999, "9,999"},      {10000, "10k"},        {12345, "12.35k"},   {123456, "123.5k"},
        {1500000, "1.5M"}, {99990000, "99.99M"}, {123456789, "123.5M"}, {-12345, "-12,345"},
    };
    for (const auto& [number, text] : kCases) EXPECT_EQ(UICustomFormatText::BigNumber(number), text);
    EXPECT_EQ(UICustomFormatText::ShowWhithinDigit(1234, 3, ">", "x"), ">999");
    EXPECT_EQ(UICustomFormatText::ShowWhithinDigit(999, 3, ">", "x"), "x999");
}

TEST(StringExtension, MeasuresInColumnsAndCutsBetweenCharacters) {
    using namespace StringExtension;
    EXPECT_EQ(GetHalfWidthCharCount("Wren"), 4);
    EXPECT_EQ(GetHalfWidthCharCount("譚晞Ａ한é"), 8);
    EXPECT_EQ(Truncate("譚晞Wren", 5), "譚晞W");
    EXPECT_EQ(Truncate("譚晞", 3), "譚");
    EXPECT_EQ(Truncate("", 3), "");
    EXPECT_EQ(RemoveUTF16SurrogatePairs("a🎈b👩‍🌾é"), "abé");
}

}  // namespace
