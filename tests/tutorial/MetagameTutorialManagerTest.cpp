#include "tutorial/MetagameTutorialManager.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/Player.h"
#include "engine/render/Screen.h"
#include "engine/text/Localization.h"
#include "tutorial/LessonWorld.h"

namespace Tavrin::Omber::Tutorial::Metagame {
namespace {

using enum TutorialAdvanceCondition;
using Engine::Vector2;
using Trigger = TutorialTriggerCondition;

// What a player would see of a lesson.
struct Screen : IMetagameTutorialExecutor {
    std::string text, cover, prepared;
    bool hasFinger = false, isChapterLocked = false, isWheelLocked = false;

    bool IsFree() const { return cover.empty() && text.empty() && !hasFinger; }

    void SetActive(bool isActive) override {
        if (!isActive) text.clear(), cover.clear(), hasFinger = false;
    }
    void ShowPlayerNamePanel() override { prepared = "name"; }
    void SetMaskActive(bool isActive) override {
        if (!isActive) cover.clear();
    }
    void MaskAll() override { cover = "all"; }
    void MaskAllInvisible() override { cover = "invisible"; }
    void SetUnmaskRegionToMatch(MaskingTarget target, const std::string& parameter) override {
        cover = "but " + std::to_string(static_cast<int>(target)) + parameter;
    }
    void SetUnmaskRegionCoordinate(Vector2 min, Vector2) override {
        cover = "from " + std::to_string(static_cast<int>(min.x));
    }
    void SetTextActive(bool isActive) override {
        if (!isActive) text.clear();
    }
    void SetTerm(const std::string& term, const std::map<std::string, std::string>& parameters) override {
        text = term.substr(std::string("Tutorial/").size()) + " " + parameters.at("playerName");
    }
    void MatchTextPositionToMask() override {}
    void SetTextPosition(Vector2) override {}
    void SetUsePreferredTextWidth(bool) override {}
    void SetFingerIndicatorActive(bool isActive) override { hasFinger = isActive; }
    void SetSlideFingerIndicatorActive(bool) override {}
    void MatchIndicatorPositionToMask() override {}
    void SetIndicatorPosition(Vector2) override {}
    void SetSlideIndicatorPosition(Vector2) override {}
    void SetFigureActive(bool) override {}
    void SetFigureFacing(TutorialUiView::Facing) override {}
    void SetCurrentChapter(const std::string& id) override { prepared = "at " + id; }
    void SwitchToSpecificChapter(const std::string& id) override {
        prepared = "to " + id;
        OnTutorialAdvanceEvent.Raise(OnMainPageChangingIllustTransitionStart, {});
        OnTutorialTriggerEvent.Raise(Trigger::OnMainPageChangingIllustTransitionEnd, {});
    }
    void LockChapterSwitch() override { isChapterLocked = true; }
    void UnlockChapterSwitch() override { isChapterLocked = false; }
    void SetIsBlockingRegionQuestCircularScrollDraging(bool isBlocking) override { isWheelLocked = isBlocking; }
    void SetIsBlockingDailyQuestCircularScrollDraging(bool) override {}
    void SetRegionQuestPanelFocus(const std::string& id) override { prepared = "quest " + id; }
    void SetDailyQuestPanelFocus(const std::string& id) override { prepared = "quest " + id; }
    void MakeFightArrangementCandidateVisible(const std::string& id) override { prepared = "candidate " + id; }
    void MakeHeroSelectCardVisible(const std::string& id) override { prepared = "card " + id; }
    void SupressGashponConfirmationOnce() override {}
    void SetGashaponPack(const std::string& id) override { prepared = "pack " + id; }
};

struct MetagameTutorialManagerTest : PageTest, LessonWorld {
    const GameData& data = stage.Services().data;
    PlayerState state;
    std::unique_ptr<Player> player;
    LevelSelectInfo levels{data.Chapters, stage.Services().storage};
    Screen screen;
    std::unique_ptr<MetagameTutorialManager> manager;

    MetagameTutorialManagerTest() {
        state.Username = "Wren";
        state.Level = 8;
        state.Soul = 1000;
        for (const char* id : {"17", "18", "10"}) AddHero(id);
    }
    void AddHero(const std::string& id, int level = 1, int rank = 2) {
        state.MyHeroes.Set(
            id, std::make_shared<const HeroEntity>(id, level, data.Heroes.At(id).Levels.At(level).Exp, rank, 0));
    }
    void Win(std::initializer_list<const char*> quests) {
        for (const char* id : quests) {
            QuestEntity quest;
            quest.WinCount = 1;
            state.MyQuests.Set(id, quest);
        }
    }
    // The player logs in. He has had these lessons.
    void Begin(std::initializer_list<const char*> learnt = {}) {
        for (const char* id : learnt) flags->set.insert(std::string(kTutorialTriggeredPrefix) + id);
        player = std::make_unique<Player>(state);
        levels.RefreshChapterList({}, player->MyQuests());
        stage.Work.Clear();
        manager = std::make_unique<MetagameTutorialManager>(MetagameTutorialDataArchive(), flags, *player, *this,
                                                            levels, data);
        manager->BindMetagameTutorialExecutor(screen, app.Part<Engine::Screen>());
        stage.Work.Add(manager->DeferExecutor());
    }
    void TearDown() override {
        PageTest::TearDown();
        manager.reset();
    }

    void Come(const char* panel) { screen.OnTutorialTriggerEvent.Raise(Trigger::OnTransitionToPanelEnd, panel); }
    void Happen(Trigger trigger) { screen.OnTutorialTriggerEvent.Raise(trigger, {}); }
    void Do(TutorialAdvanceCondition what, const char* panel = "") { screen.OnTutorialAdvanceEvent.Raise(what, panel); }
    void Read(int texts) {
        for (int i = 0; i < texts; ++i) Do(ClickAny);
    }
    bool HasLearnt(const char* id) const { return manager->IsTutorialCompleted(id); }
};

TEST_F(MetagameTutorialManagerTest, TheFirstLessonLeadsIntoTheFirstQuest) {
    Begin();
    Come("HeroSelectPanel");
    EXPECT_TRUE(screen.IsFree()) << "it begins at home";
    Come("MainPagePanel");
    EXPECT_EQ(screen.text, "step2-1 Wren");
    EXPECT_EQ(screen.cover, "all");
    EXPECT_TRUE(isLocked);
    Read(4);
    EXPECT_EQ(screen.prepared, "name");
    EXPECT_TRUE(screen.IsFree()) << "or nobody could write";
    Come("PlayerNamePanel");
    Do(OnSetPlayerName);
    EXPECT_EQ(screen.text, "step2-3-3 Wren");
    Read(12);
    EXPECT_EQ(screen.cover, "but 2");
    EXPECT_TRUE(screen.hasFinger && screen.isChapterLocked);
    EXPECT_EQ(screen.prepared, "at 1") << "also when an offer has led elsewhere";

    Do(OnTransitionToPanelStart);
    EXPECT_EQ(screen.cover, "invisible") << "nothing is touched on the way";
    Come("RegionQuestPagePanel");
    EXPECT_EQ(screen.cover, "from 1120");
    EXPECT_TRUE(screen.isWheelLocked && !screen.isChapterLocked);
    Do(OnTransitionToPanelStart, "RegionQuestPagePanel");
    Come("FightArrangementPagePanel");
    EXPECT_EQ(screen.cover, "but 0");
    EXPECT_FALSE(HasLearnt("FirstMetagame"));
    Do(OnEnterQuest);
    EXPECT_TRUE(HasLearnt("FirstMetagame"));
    EXPECT_TRUE(screen.IsFree() && !isLocked && !screen.isWheelLocked);
}

TEST_F(MetagameTutorialManagerTest, WhoeverComesElsewhereGoesOnFreelyAndIsLedAgainLater) {
    Begin();
    Come("MainPagePanel");
    Read(4);
    Do(OnSetPlayerName);
    Read(12);
    Do(OnTransitionToPanelStart);
    Come("MainPagePanel");  // the map didn't open
    EXPECT_TRUE(screen.IsFree() && !isLocked);
    Do(OnTransitionToPanelStart);
    Come("RegionQuestPagePanel");
    EXPECT_EQ(screen.cover, "from 1120");
    EXPECT_TRUE(isLocked);
    Come("HeroInformationPanel");
    EXPECT_TRUE(screen.IsFree()) << "the uncovered place is another page's";
    Do(OnTransitionToPanelStart);
    Come("RegionQuestPagePanel");
    EXPECT_EQ(screen.cover, "from 1120");
}

TEST_F(MetagameTutorialManagerTest, AStepMayBringWhatStandsInItsText) {
    Begin();
    MetagameTutorialDataArchive archive;
    MetagameTutorialStep step;
    step.TextLocalizationKey = "Tutorial/level";
    step.TextLocalizationParameterGeneratorGenerator = [](const IPlayer& who) {
        return std::map<std::string, std::string>{{"playerName", "Level " + std::to_string(who.Level())}};
    };
    archive.DataList = {{.Id = "Own", .Steps = {step}}};
    manager = std::make_unique<MetagameTutorialManager>(std::move(archive), flags, *player, *this, levels, data);
    manager->BindMetagameTutorialExecutor(screen, app.Part<Engine::Screen>());
    Come("MainPagePanel");
    EXPECT_EQ(screen.text, "level Level 8");
}

TEST_F(MetagameTutorialManagerTest, PointsAnewOnAScreenOfAnotherShape) {
    Begin();
    Come("MainPagePanel");
    screen.cover.clear();
    app.SetScreen(1024, 768);
    app.Frames(2);
    EXPECT_EQ(screen.cover, "all");
}

TEST_F(MetagameTutorialManagerTest, ListsComeToRestBeforeTheirCardsAreShown) {
    Win({"1001", "1002"});
    Begin();
    Come("RegionQuestPagePanel");
    EXPECT_EQ(screen.cover, "but 1") << "back";
    EXPECT_TRUE(HasLearnt("FirstMetagame")) << "without it";
    Do(OnTransitionToPanelStart, "RegionQuestPagePanel");
    Come("MainPagePanel");
    Read(1);
    EXPECT_EQ(screen.cover, "but 6");
    Do(OnTransitionToPanelStart);
    Come("HeroSelectPanel");
    Run(10);
    EXPECT_EQ(screen.prepared, "");
    EXPECT_EQ(screen.cover, "invisible");
    Run(30);
    EXPECT_EQ(screen.prepared, "card 17");
    EXPECT_EQ(screen.cover, "but 917");
    Do(OnTransitionToPanelStart);
    Come("HeroInformationPanel");
    EXPECT_EQ(screen.text, "step4-5 Wren");
    Do(OnLevelUp);
    Read(1);
    EXPECT_FALSE(HasLearnt("InstillTutorial"));
    Read(1);
    EXPECT_TRUE(HasLearnt("InstillTutorial"));
}

TEST_F(MetagameTutorialManagerTest, AStepThatWaitsIsStillThereWhenTheMenusOpenAgain) {
    Win({"1001", "1002"});
    Begin();
    Come("MainPagePanel");
    Read(1);
    Do(OnTransitionToPanelStart);
    Come("HeroSelectPanel");
    Run(5);
    manager->UnbindMetagameTutorialExecutor();
    EXPECT_FALSE(isLocked);
    Run(60);
    EXPECT_EQ(screen.prepared, "");
    manager->BindMetagameTutorialExecutor(screen, app.Part<Engine::Screen>());
    Run(60);
    EXPECT_EQ(screen.prepared, "card 17");
}

TEST_F(MetagameTutorialManagerTest, ALessonIsOnlyGivenToWhomItHelps) {
    struct Case {
        const char* what;
        std::function<void()> arrange;
        const char* text;
    };
    const Case cases[] = {
        {"nobody rises above the player", [&] { state.Level = 1; }, ""},
        {"he has no souls", [&] { state.Soul = 5; }, ""},
        {"he has risen already", [&] { AddHero("17", 4); }, ""},
        {"he can rise", [] {}, "step4-1 Wren"},
    };
    for (const Case& one : cases) {
        const PlayerState before = state;
        Win({"1001", "1002"});
        one.arrange();
        flags->set.clear();
        Begin();
        Come("MainPagePanel");
        EXPECT_EQ(screen.text, one.text) << one.what;
        EXPECT_EQ(HasLearnt("InstillTutorial"), screen.text.empty()) << one.what;
        state = before;
    }
}

TEST_F(MetagameTutorialManagerTest, SheIsCalledOnceThereAreKeepsakesEnough) {
    Win({"1001", "1002", "1003", "1004", "1005", "1006", "1007"});
    state.OwnedItems.Set("105", {"105", 9});
    const auto learnt = {"InstillTutorial", "ChallengeQuest", "RegionTutorial"};
    Begin(learnt);
    Come("MainPagePanel");
    EXPECT_EQ(screen.text, "");
    EXPECT_FALSE(HasLearnt("SummonTutorial"));
    state.OwnedItems.Set("105", {"105", 10});
    Begin(learnt);
    Come("MainPagePanel");
    EXPECT_EQ(screen.text, "step6-1 Wren");
    Read(1);
    Do(OnTransitionToPanelStart);
    Come("HeroSelectPanel");
    Run(40);
    Do(OnSummonHeroConfirmPopupShown);
    Do(OnConfirmSummon);
    EXPECT_EQ(screen.text, "step6-5 Wren");
    Read(1);
    EXPECT_TRUE(HasLearnt("SummonTutorial")) << "there is nobody to lend souls to";

    AddHero("32");
    Begin(learnt);
    Come("MainPagePanel");
    EXPECT_EQ(screen.prepared, "at 2") << "on to the team";
    EXPECT_EQ(screen.cover, "but 2");
}

TEST_F(MetagameTutorialManagerTest, TheNextChapterIsLockedInPlaceOnceItIsShown) {
    Win({"1001", "1002", "1003", "1004", "1005"});
    Begin({"InstillTutorial", "ChallengeQuest"});
    Come("MainPagePanel");
    EXPECT_EQ(screen.text, "region-2 Wren");
    EXPECT_EQ(screen.prepared, "at 1");
    Read(10);
    EXPECT_EQ(screen.prepared, "to 2");
    EXPECT_EQ(screen.cover, "but 2");
    EXPECT_TRUE(screen.isChapterLocked);
    Do(OnTransitionToPanelStart);
    EXPECT_TRUE(HasLearnt("RegionTutorial"));
}

TEST_F(MetagameTutorialManagerTest, TenCallsAreExplainedOnce) {
    Win({"1001"});
    Begin();
    Happen(Trigger::OnClickTenRollButton);
    Do(OnTransitionToPanelStart);
    Come("SummonAnimationPagePanel");
    EXPECT_EQ(screen.text, "first-gashapon-hint Wren");
    EXPECT_EQ(screen.cover, "") << "the stones are touched";
    Do(OnHoverOnAllSummonStones);
    EXPECT_TRUE(screen.IsFree() && HasLearnt("FirstGashaponHint"));
    Happen(Trigger::OnClickTenRollButton);
    Come("SummonAnimationPagePanel");
    EXPECT_TRUE(screen.IsFree());
}

TEST_F(MetagameTutorialManagerTest, EverythingThatIsSaidIsWritten) {
    auto& texts = app.Part<Engine::Localization>();
    std::vector<std::size_t> lengths;
    for (const MetagameTutorialData& tutorial : MetagameTutorialDataArchive().DataList) {
        lengths.push_back(tutorial.Steps.size());
        for (const MetagameTutorialStep& step : tutorial.Steps) {
            const std::string& key = step.TextLocalizationKey;
            EXPECT_TRUE(key.empty() || texts.TranslateOrTerm(key) != key) << key;
        }
    }
    EXPECT_EQ(lengths, (std::vector<std::size_t>{21, 9, 9, 7, 13, 14, 3, 12, 13, 14, 8, 15, 10, 11, 10, 9, 12}));
}

}  // namespace
}  // namespace Tavrin::Omber::Tutorial::Metagame
