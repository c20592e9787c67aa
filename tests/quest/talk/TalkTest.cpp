#include <gtest/gtest.h>

#include "app/Classes.h"
#include "assets/AssetFactory.h"
#include "assets/LooseAssetLoader.h"
#include "assets/loading/BundleLoaderModel.h"
#include "engine/assets/Assets.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Label.h"
#include "quest/preload/StoredAssets.h"
#include "quest/talk/DialogMaid.h"
#include "quest/talk/DialogNameManager.h"
#include "quest/talk/DialogPool.h"

namespace {

using namespace Engine;
using namespace Tavrin::Omber;
using testing::ElementsAre;
using testing::HasSubstr;

struct Talks : IAssetSource {
    std::optional<std::string> Read(std::string_view path) override {
        if (path == "dialogs/main_1_dialog_english.json")
            return R"({"Model": [
            {"ID": "Main_1_Dialog_English##Hello_1", "SpeakerName": "Tansy", "IconLocate": "Clear", "Text": "Hello!"},
            {"ID": "main_1_dialog_english##empty", "Text": ""}]})";
        if (path == "dialogs/main_1_dialog_japanese.json")
            return R"({"Model": [
            {"ID": "main_1_dialog_japanese##hello_1", "Text": "やあ！"}]})";
        return std::nullopt;
    }
};

struct TalkTest : testing::Test {
    TestApp app{RegisterGame};
    AssetBundles::BundleLoaderModel queue;
    DialogPool& pool = app.Part<DialogPool>();
    DialogMaid* maid = nullptr;
    Label* text = nullptr;

    TalkTest() {
        AddQuestLoaders(app.Part<Assets>());
        app.Part<Assets>().AddSource(std::make_shared<Talks>());
        auto& factory = app.Part<AssetFactory>();
        factory.Initialize(queue);
        app.Part<SingletonIsBad>().AssetSessionForAssetFactory = LooseAssetLoader(app).CreateSession();
        for (const char* language : {"english", "japanese"}) {
            factory.AsyncLoadAssetFromBundle<DialogAsset>(BrenvaleAssetType::CutsceneDialogAsset,
                                                          std::string("main_1_dialog_") + language, true,
                                                          AssetBundles::TaskPriority::High);
        }
        for (int i = 0; i < 100 && queue.TaskCount() > 0; ++i) queue.Update();

        // Ten narrow characters to a line.
        auto* const page = app.Load(R"({"name": "Talk", "rect": {"size": [800, 600]},
            "components": [{"type": "Canvas"},
             {"type": "DialogMaid", "_box": "@Box", "_nextCursor": "@Box/Next", "_namePlate": "@Box/Name",
              "_nameField": "@Box/Name", "_textField": "@Box/Text", "_iconContainer": "@Box/Face", "_icon": "@Box/Face"}],
            "children": [{"name": "Box", "rect": {}, "children": [
             {"name": "Next", "rect": {}}, {"name": "Name", "rect": {}, "components": [{"type": "Label"}]},
             {"name": "Face", "rect": {}, "components": [{"type": "Image"}]},
             {"name": "Text", "rect": {"size": [50, 100]}, "components": [{"type": "Label", "size": 10}]}]}]})");
        maid = page->Get<DialogMaid>();
        text = Find("Text").Get<Label>();
    }

    SceneObject& Find(const std::string& name) { return *maid->Object().FindChild("Box/" + name); }
    void Say(std::string words, std::string speaker = "Tansy") {
        maid->SetDialogMessage({.SpeakerName = std::move(speaker), .Text = std::move(words)});
    }
    // What is read by somebody who waits for each page.
    std::vector<std::string> Pages() {
        std::vector<std::string> pages;
        for (int i = 0; i < 20 && !maid->IsFinished(); ++i) {
            maid->SkipProgress(true);
            pages.push_back(text->Text());
            maid->ManualProceed();
        }
        return pages;
    }
};

TEST_F(TalkTest, FindsLinesInThePlayersLanguage) {
    constexpr std::string_view kHello = "main_1_Dialog_ChineseTraditional##hello_1";
    EXPECT_EQ(pool.GetDialogByKey(kHello).Text, "Hello!");
    EXPECT_EQ(pool.GetDialogByKey("main_1_dialog_chinesetraditional##empty").SpeakerName, "SpeakerUnknown");
    EXPECT_EQ(pool.GetDialogByKey("main_1_dialog_english##hello_1").SpeakerName, "SpeakerUnknown");
    EXPECT_THAT(app.Logged(LogLevel::Error), ElementsAre(HasSubstr("main_1_dialog_english##hello_1")));
    app.SetLanguage("Japanese");
    EXPECT_EQ(pool.GetDialogByKey(kHello).Text, "やあ！");

    pool.Release();
    EXPECT_EQ(pool.GetDialogByKey("main_2_dialog_chinesetraditional##hello_1").Text, "<EmptyDialogText>");
    EXPECT_THAT(app.Logged(LogLevel::Error),
                testing::Contains(HasSubstr("dialog key [main_2_dialog_japanese] cannot be found.")));
    EXPECT_EQ(DialogNameManager::ConcateWithLocale("main_1", "Chinese"), "main_1_dialog_chinesetraditional");
    EXPECT_EQ(DialogNameManager::ConcateWithLocale("main_1", "Elvish"), "main_1_dialog_english");
}

TEST_F(TalkTest, ShowsPagesThatFit) {
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"one:##:two", {"one", "two"}},
        {"aaaaaaaa bbbbbbbb cccccccc dddddddd eeeeeeee:##:f",
         {"aaaaaaaa\nbbbbbbbb\ncccccccc", "dddddddd\neeeeeeee\nf"}},
        {"a\nb\nc", {"a\nb\nc"}},
        {"last:##::##:", {"last"}},
        {":##:", {}},
    };
    for (const auto& [words, pages] : cases) {
        Say(words);
        EXPECT_EQ(Pages(), pages) << words;
        EXPECT_TRUE(maid->IsFinished()) << words;
    }
    app.SetLanguage("Japanese");
    Say("あいうえおか");
    EXPECT_THAT(Pages(), ElementsAre("あいうえお\nか"));
    Say("あいうえおかきくけこさ");
    EXPECT_THAT(Pages(), ElementsAre("あいうえお\nかきくけこ", "さ"));
}

TEST_F(TalkTest, IsReadAtItsOwnPaceOrTheReaders) {
    Say("abあd");
    EXPECT_EQ(text->Text(), "");
    maid->UpdateProgress(0.1f);
    EXPECT_EQ(text->Text(), "ab");
    maid->UpdateProgress(0.036f);
    EXPECT_EQ(text->Text(), "abあ") << "what was left of the time counts";
    EXPECT_FALSE(Find("Next").IsActiveSelf());
    maid->ManualProceed();
    EXPECT_EQ(text->Text(), "abあd");
    EXPECT_TRUE(Find("Next").IsActiveSelf());
    EXPECT_FALSE(maid->IsFinished());
    maid->ManualProceed();
    EXPECT_TRUE(maid->IsFinished());
    maid->ManualProceed();
    EXPECT_TRUE(maid->IsFinished());
}

TEST_F(TalkTest, ShowsWhoSpeaks) {
    Say("Hello!");
    EXPECT_TRUE(Find("Name").IsActiveSelf());
    Say("Hello!", "(None)");
    EXPECT_FALSE(Find("Name").IsActiveSelf());

    const SceneObject& box = *maid->Object().FindChild("Box");
    EXPECT_FALSE(box.IsActiveSelf());
    maid->ShowDialog("main_1_dialog_chinesetraditional##hello_1");
    app.Frames(1);
    EXPECT_TRUE(box.IsActiveSelf());
    maid->Hide();
    maid->ShowDialog("main_1_dialog_chinesetraditional##hello_1");
    EXPECT_TRUE(box.IsActiveSelf()) << "no gap between two lines";
    maid->Hide();
    app.Frames(1);
    EXPECT_FALSE(box.IsActiveSelf());
}

}  // namespace
