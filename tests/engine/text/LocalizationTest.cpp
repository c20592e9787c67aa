/*
 * Follows a term from its source through Localization into a label. Sources are built in memory or
 * loaded as assets, Localization picks the language and the text, and LocalizedText writes it to
 * the label on its object, with LocalizedParams filling the {[name]} places. The tests check that
 * changes show in the label at once, and what it shows when a term, a language or a source is
 * missing.
 */
#include "engine/text/Localization.h"

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/io/Preferences.h"
#include "engine/testing/TestApp.h"
#include "engine/text/LocalizedText.h"

using namespace Engine;

namespace {

// Each term lists its texts in the order of languages, so the position in one list is the position
// in the other.
AssetRef<LocalizationSource> Source(std::vector<std::string> languages,
                                    std::map<std::string, std::vector<std::string>, std::less<>> terms) {
    auto source = std::make_unique<LocalizationSource>();
    source->languages = std::move(languages);
    source->terms = std::move(terms);
    return AssetRef<LocalizationSource>(std::move(source));
}

struct Label : Component, ITextHolder {
    std::string text;
    const std::string& Text() const override { return text; }
    void SetText(std::string value) override { text = std::move(value); }
};

struct LocalizationTest : testing::Test {
    // The order of these members matters: texts, object and label are initialised from app, which
    // has to be built first.
    TestApp app;
    Localization& texts = app.Part<Localization>();
    SceneObject* object = app.Create("object");
    Label* label = object->AddComponent<Label>();
    LocalizationTest() {
        texts.AddSource(Source({"English", "Japanese"},
                               {{"yes", {"Yes", "はい"}}, {"hello", {"Hello {[who]}, {[who]}!", "{[who]}、よう！"}}}));
    }
};

TEST_F(LocalizationTest, ChoiceIsKeptAndTakenOnceASourceHasIt) {
    auto& preferences = app.Part<Preferences>();
    // The wish for Korean is stored while no source offers it, so English is used meanwhile.
    // Adding a source with Korean fulfils it without another SetLanguage.
    preferences.SetText("language", "Korean");
    EXPECT_EQ(texts.Language(), "English");
    texts.AddSource(Source({"Korean", "Japanese"}, {{"yes", {"네", "ええ"}}}));
    EXPECT_EQ(texts.Language(), "Korean");
    // An unknown language is ignored and doesn't overwrite the stored choice.
    texts.SetLanguage("Klingon");
    EXPECT_EQ(preferences.GetText("language"), "Korean");
    texts.SetLanguage("Japanese");
    EXPECT_EQ(preferences.GetText("language"), "Japanese");
    // The later source replaces its terms only.
    EXPECT_EQ(texts.Translate("yes"), "ええ");
    EXPECT_TRUE(texts.Translate("hello"));
    EXPECT_FALSE(texts.Translate("no"));
}

TEST_F(LocalizationTest, TermsMaySayWhatOthersDo) {
    auto others = std::make_unique<LocalizationSource>();
    // "hello" has texts in the first source, which win over sameAs. "circle" points at itself, so
    // the search must end without a text rather than run on.
    others->sameAs = {{"certainly", "yes"}, {"hello", "yes"}, {"circle", "circle"}};
    texts.AddSource(AssetRef<LocalizationSource>(std::move(others)));
    texts.SetLanguage("Japanese");
    EXPECT_EQ(texts.Translate("certainly"), "はい");
    EXPECT_NE(texts.Translate("hello"), "はい") << "it has a text of its own";
    EXPECT_FALSE(texts.Translate("circle"));
}

TEST_F(LocalizationTest, LabelFollowsTermAndLanguageInTheSameCall) {
    auto* localized = object->AddComponent<LocalizedText>();
    label->text = "untouched";
    // Without a term the component leaves the label alone, even when the language changes.
    texts.SetLanguage("Japanese");
    EXPECT_EQ(label->text, "untouched");
    localized->SetTerm("yes");
    EXPECT_EQ(label->text, "はい");
    texts.SetLanguage("English");
    EXPECT_EQ(label->text, "Yes");
    std::string seen;
    // OnLocalize gets the text before it reaches the label and may change it. OnLocalized runs
    // after the label was set, so it sees "Yes?".
    localized->OnLocalize.Connect([](std::string& text) { text += "?"; });
    localized->OnLocalized.Connect([&] { seen = label->text; });
    localized->Localize();
    EXPECT_EQ(seen, "Yes?");
    // A term without a text is shown itself and still goes through OnLocalize. SetTerm and
    // Localize both look it up, yet one warning is expected.
    localized->SetTerm("no/such");
    localized->Localize();
    EXPECT_EQ(label->text, "no/such?");
    EXPECT_THAT(app.Logged(LogLevel::Warning), testing::ElementsAre("no English text for \"no/such\""));
}

TEST_F(LocalizationTest, WhatIsSaidOutlivesItsSource) {
    const auto source = Source({"English"}, {{"bye", {"Good night"}}});
    texts.AddSource(source);
    object->AddComponent<LocalizedText>()->SetTerm("bye");
    // Removing the source takes the term away, but the label must keep its last text and not fall
    // back to "bye".
    texts.RemoveSource(*source);
    EXPECT_FALSE(texts.Translate("bye"));
    EXPECT_EQ(label->text, "Good night");
}

TEST_F(LocalizationTest, CopyBelowAnInactiveParentIsLocalisedWhenItAwakes) {
    object->AddComponent<LocalizedText>()->SetTerm("yes");
    auto* parked = app.Create("parked");
    parked->SetActive(false);
    // The copy lies below an inactive parent and so misses the language change. It has to catch up
    // when the parent is activated.
    auto* copy = Instantiate(object, {.parent = parked});
    texts.SetLanguage("Japanese");
    parked->SetActive(true);
    EXPECT_EQ(copy->Get<Label>()->text, "はい");
}

TEST_F(LocalizationTest, ParametersArePlainTextUnlessTheyAreTerms) {
    auto* localized = object->AddComponent<LocalizedText>();
    auto* parameters = object->AddComponent<LocalizedParams>();
    localized->SetTerm("hello");
    EXPECT_EQ(label->text, "Hello {[who]}, {[who]}!");
    // Values are put in once and not searched again. Otherwise this one, which contains its own
    // place, would grow without end.
    parameters->Set("who", "{[who]} yes");
    EXPECT_EQ(label->text, "Hello {[who]} yes, {[who]} yes!");
    // The last argument makes the value a term, translated anew with each language. The one before
    // it says whether the label is updated at once: with false, below, it keeps its old text.
    parameters->Set("who", "yes", true, true);
    EXPECT_EQ(label->text, "Hello Yes, Yes!");
    texts.SetLanguage("Japanese");
    EXPECT_EQ(label->text, "はい、よう！");
    parameters->Set("who", "Aki", false);
    EXPECT_EQ(label->text, "はい、よう！");
}

TEST_F(LocalizationTest, TemplatesGiveSampleValues) {
    SceneObject* page = app.Load(R"({"name": "a", "rect": {}, "components": [{"type": "Label"},
        {"type": "LocalizedText", "term": "hello"},
        {"type": "LocalizedParams", "values": {"who": {"text": "yes", "translate": true}}}]})");
    EXPECT_EQ(page->Get<ITextHolder>()->Text(), "Hello Yes, Yes!");
    // The new value replaces the template's together with its translate mark, since Set treats a
    // value as plain text by default.
    page->Get<LocalizedParams>()->Set("who", "Aki");
    EXPECT_EQ(page->Get<ITextHolder>()->Text(), "Hello Aki, Aki!");
}

struct OneFile : IAssetSource {
    std::string path, content;
    std::optional<std::string> Read(std::string_view asked) override {
        return asked == path ? std::optional(content) : std::nullopt;
    }
};

TEST_F(LocalizationTest, SourcesAreAssets) {
    auto file = std::make_shared<OneFile>();
    file->path = "texts/menu.json";
    file->content = R"({"languages": ["Korean"], "terms": {"yes": ["네"], "no": []}})";
    app.Part<Assets>().AddSource(file);
    // The name "menu" is enough to find texts/menu.json: folder and ending come from the asset
    // type.
    texts.AddSource(app.Part<Assets>().Load<LocalizationSource>("menu"));
    texts.SetLanguage("Korean");
    EXPECT_EQ(texts.Translate("yes"), "네");
    // An empty list has no text at Korean's position, which must count as untranslated and not be
    // read past its end.
    EXPECT_FALSE(texts.Translate("no"));
    EXPECT_FALSE(app.Part<Assets>().Load<LocalizationSource>("other"));
}

}  // namespace
