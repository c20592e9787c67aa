#include "assets/loading/LoadedAssets.h"
#include "battle/view/information/BattleIndicator.h"
#include "battle/view/phase/BattleManagerView.h"
#include "battle/view/phase/Dialogs.h"
#include "battle/view/stage/IBattleTutorials.h"
#include "engine/anim/Spline.h"
#include "engine/data/Json.h"
#include "engine/render/Rig.h"
#include "net/http/RequestError.h"
#include "quest/hud/WalkerUIGroup.h"
#include "quest/level/LevelWorld.h"
#include "quest/phases/CutsceneManagerView.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/run/PreloadLevel.h"
#include "ui/common/PointerButton.h"
#include "ui/shell/CheckPanel.h"

namespace GamePlay {
namespace {

using namespace Engine;
using namespace Tavrin::Omber;
using AssetBundles::TaskPriority;

struct Lessons : IBattleTutorialManager, ILevelTutorialManager {
    std::string battleLesson;
    std::vector<std::string> heard;

    bool IsBattleTutorial(const std::string& level) const override { return level == battleLesson; }
    void SetIsShowingBattleTutorial(bool showing) override { heard.push_back(showing ? "again" : "learnt"); }
    void ForceQuitTutorial() override { heard.push_back("over"); }
    bool SetupBeforeBattle(IBattleTutorialExecutor&, const std::string&) override { return false; }
    void TriggerTutorialStep(IBattleTutorialExecutor&, BattleTutorialTriggerType) override {}
    void AdvanceTutorial(IBattleTutorialExecutor&, BattleTutorialAdvanceType) override {}
    void TriggerTutorial(ILevelTutorialExecutor& walk, LevelTutorialTriggerType) override {
        heard.push_back("walk in " + walk.GetCurrentLevelId());
    }
    void AdvanceTutorial(ILevelTutorialExecutor&, LevelTutorialAdvanceType) override { heard.push_back("half-way"); }
};

struct Overlay : Component, GUI::ILoadingOverlayView {
    bool isShown = false;
    void Show() override { isShown = true; }
    void Hide() override { isShown = false; }
};

struct LevelTest : testing::Test, LevelWorld {
    Random random{1};
    std::shared_ptr<Quest::LevelInfo> info;
    std::shared_ptr<Quest::PreloadLevel> preload;
    std::shared_ptr<BattleData> data = std::make_shared<BattleData>();
    LevelManagerView* level = &BuildStage();
    std::vector<std::string> phases, switches;
    Overlay& overlay = *app.Create("Overlay")->AddComponent<Overlay>();
    bool isWonInBattle = false;
    std::shared_ptr<LevelRequest> request;  // for the next level, the latest one

    LevelTest() {
        for (const char* id : {"lamp", "thief"}) Register(id);
        data->BattleTeam.Battlers = {HeroOf("lamp"), HeroOf("thief")};
        data->KeepWin = [this] { isWonInBattle = IBattle::Current() != nullptr; };
    }

    void Register(const std::string& id, const AssetRef<Rig>& rig = {}) {
        const AssetRef<BattleCharacterAsset> asset(MakeBattler(id));
        asset->prefab->Root().Get<SkeletonRenderer>()->rig = rig;
        factory.RegisterCharacterLoadedAsset(id, std::make_shared<AssetBundles::LoadedCharacterAsset>(asset.Slot()));
    }

    void Enter(const std::string& points) {
        info = MakeLevel(points);
        preload = std::make_shared<Quest::PreloadLevel>(app, *info);
        info->EventData->PrepareAllEventRefAssets(
            {queue, factory, *preload, *info, random, [this](const std::string& name) {
                 request = std::make_shared<LevelRequest>();
                 request->level = std::make_shared<Quest::LevelInfo>();
                 request->level->Name = name;
                 return request;
             }});
        factory.AsyncLoadAssetFromBundle<Template>(BrenvaleAssetType::LevelData_LevelScenePrefab, "meadow_01", true,
                                                   TaskPriority::High);
        for (int i = 0; i < 100 && queue.TaskCount() > 0; ++i) queue.Update();
        level->EnterLevel(
            {.SceneName = "meadow_01",
             .Level = info,
             .Data = data,
             .DropItems = {{.Id = 0}, {.Id = 1}},
             .Chance = &random,
             .SwitchSubQuest = [this](auto& scene, auto next) { switches.push_back(scene + " " + next->Name); },
             .LoadingOverlay = &overlay});
    }
    bool Until(const std::function<bool()>& holds, float seconds = 60) {
        for (int i = 0; i < seconds * 60 && !holds(); ++i) {
            app.Frames(1);
            auto* const phase = dynamic_cast<Component*>(level->CurrentPhase());
            const std::string name = phase ? std::string(phase->ClassName()) : "";
            if (!name.empty() && (phases.empty() || phases.back() != name)) phases.push_back(name);
        }
        return holds();
    }
    bool IsWalking() { return dynamic_cast<WalkingManagerView*>(level->CurrentPhase()) != nullptr; }
    bool WalkOn() {
        return Until([&] { return IsWalking(); }) && (level->WalkingPresenter().StartWalkingForward(), true);
    }
};

constexpr const char* kBegin = R"({"RoadPointIndex": 0, "events": [{"$type": "LevelBeginEventPoint"}]})";
constexpr const char* kEnd = R"({"RoadPointIndex": 3, "events": [{"$type": "LevelEndEventPoint"}]})";

TEST_F(LevelTest, IsWalkedThroughTalkAndBattleToItsEnd) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "cut_hello"}},
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}, {"$type": "CharacterRecoverEventPoint"}]},)" +
          kEnd);
    ASSERT_TRUE(WalkOn());
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 15, 0.01f);
    ASSERT_EQ(level->Actors().Friends().size(), 2u);
    EXPECT_EQ(level->Actors().FriendCasters().size(), 3u);
    const float begin = level->Actors().Friends()[0]->Body().Position().x;
    EXPECT_GT(begin, level->Actors().Friends()[1]->Body().Position().x);
    ASSERT_TRUE(Until([&] { return level->Actors().Friends()[0]->IsRunning(); }));
    ASSERT_TRUE(Until([&] { return IBattle::Current() != nullptr; }));
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 18, 0.1f);
    EXPECT_FALSE(level->WalkingPresenter().IsMoving());
    ASSERT_EQ(level->Actors().Enemies().size(), 1u);
    EXPECT_GT(level->Actors().Enemies()[0]->Body().Position().x, level->Actors().Friends()[0]->Body().Position().x);
    ASSERT_TRUE(WalkOn());
    EXPECT_TRUE(Until([&] { return data->BattleEnd; }));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestSuccess);
    EXPECT_THAT(phases, testing::ElementsAre("WalkingManagerView", "CutsceneManagerView", "BattleManagerView",
                                             "WalkingManagerView"));
    EXPECT_TRUE(level->Actors().Friends().empty());
}

TEST_F(LevelTest, WhoWalksInTheTeamIsntSeenWaitingForTheTalk) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "cut_hello"},
         "actorState": [{"actorName": {"Name": "Lamp"}}, {"actorName": {"Name": "Fox"}}]}]},)" +
          kEnd);
    const auto isSeen = [&](const char* tag) {
        return level->Actors().GetTransformByTag(tag)->Object().Get<IBattleCharacterView>()->IsVisible();
    };
    ASSERT_TRUE(WalkOn());
    Until([&] { return isSeen("Fox"); }, 1);
    EXPECT_TRUE(isSeen("Fox"));
    EXPECT_FALSE(isSeen("Lamp"));
    ASSERT_TRUE(Until([&] { return !IsWalking(); }));
    EXPECT_TRUE(Until([&] { return isSeen("Lamp"); }, 1));
}

TEST_F(LevelTest, NobodyHopsWhenATalkBeginsOrEnds) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "cut_hello"},
         "actorState": [{"actorName": {"Name": "Lamp"}, "setPosition": true, "pos": [-1, 0, 0]}]}]},)" +
          kEnd);
    ASSERT_TRUE(WalkOn());
    const IBattleCharacterView& hero = *level->Actors().Friends()[0];
    const auto& actor = *level->Actors().GetTransformByTag("Lamp")->Object().Get<IBattleCharacterView>();
    const auto seenAt = [&] { return (hero.IsVisible() ? hero : actor).GetActingTransform()->Position().x; };
    float last = seenAt(), longest = 0;
    const auto watch = [&] {
        const float place = seenAt();
        longest = std::max(longest, std::abs(place - std::exchange(last, place)));
        return false;
    };
    Until(watch, 5);
    EXPECT_THAT(phases, testing::ElementsAre("WalkingManagerView", "CutsceneManagerView", "WalkingManagerView"));
    EXPECT_LT(longest, 0.1f);
    EXPECT_EQ(last, hero.Body().Position().x);
}

TEST_F(LevelTest, WhoIsSetBackAfterATalkStandsThereAtOnce) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 2, "events": [
        {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "cut_hello"},
         "actorState": [{"actorName": {"Name": "Lamp"}, "setPosition": true, "pos": [-1, 0, 0]}]},
        {"$type": "TransportEvent", "destination": {"Value": 16}}]},)" +
          kEnd);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return !IsWalking(); }));
    ASSERT_TRUE(Until([&] { return level->WalkingPresenter().CurrentDistance() == 16; }));
    const IBattleCharacterView& hero = *level->Actors().Friends()[0];
    EXPECT_EQ(hero.GetActingTransform()->Position().x, hero.Body().Position().x);
}

TEST_F(LevelTest, WhomATalkPutsSomewhereStandsThereAndInTheNextOneWhereHeBelongs) {
    const auto talk = [](const std::string& key) {
        return R"({"$type": "CutsceneEventPoint", "SequenceKey": {"Name": ")" + key + R"("},
            "actorState": [{"actorName": {"Name": "Lamp"}, "setPosition": true, "pos": [-1, 0, 0]}]})";
    };
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [)" + talk("cut_steps") + "," + talk("cut_hello") +
          "]}," + kEnd);
    ASSERT_TRUE(WalkOn());
    const auto& actor = *level->Actors().GetTransformByTag("Lamp")->Object().Get<IBattleCharacterView>();
    for (const float aside : {0.7f, 0.0f}) {
        ASSERT_TRUE(Until([&] { return actor.IsVisible(); }));
        app.Run(0.8f);
        ASSERT_TRUE(actor.IsVisible());
        EXPECT_NEAR(actor.GetActingTransform()->Position().x - actor.Body().Position().x, aside, 1e-4f);
        ASSERT_TRUE(Until([&] { return !actor.IsVisible(); }));
    }
}

TEST_F(LevelTest, WhoWalksInTheTeamIsDressedInTalksAsOnTheRoad) {
    data->BattleTeam.Battlers = {HeroOf("thief", "thief in red")};
    Register("thief in red");
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    const auto nameOf = [&](const char* tag) { return level->Actors().GetTransformByTag(tag)->Object().Name(); };
    EXPECT_EQ(nameOf("Thief"), "thief in red");
    EXPECT_EQ(nameOf("Lamp"), "lamp");
}

TEST_F(LevelTest, WhoHasSomethingInHisHandsIsDressedAsOnTheRoadToo) {
    data->BattleTeam.Battlers = {HeroOf("lamp", "h0001s4")};
    HeroOf("lamp", "h0001s3_a1");
    const AssetRef<Rig> red(std::make_unique<Rig>()), plain(std::make_unique<Rig>());
    Register("h0001s4", red);
    Register("h0001s3_a1", plain);
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    ActorManager& actors = level->Actors();
    const auto rigOf = [&](const char* tag) {
        return actors.GetTransformByTag(tag)->Object().Get<SkeletonRenderer>()->rig.Slot();
    };
    EXPECT_EQ(rigOf("Busy"), red.Slot());
    actors.ClearCutsceneActor();
    actors.ClearFriends();
    EXPECT_EQ(rigOf("Busy"), plain.Slot()) << "in the next quest, without him";
}

TEST_F(LevelTest, IsOverWithABattleThatIsTriedOut) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "EditSceneBattleEvent", "_GroupName": {"Name": "w"}}, {"$type": "CharacterRecoverEventPoint"}]})");
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return IBattle::Current() != nullptr; }));
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 15, 0.01f) << "the team is back at the road's beginning";
    const auto placeOf = [&](const char* tag) { return level->Actors().GetTransformByTag(tag)->Position().x; };
    EXPECT_NEAR(placeOf("Friend-1"), placeOf("Enemy-1"), 10) << "and the enemies with it";
    EXPECT_TRUE(Until([&] { return data->BattleEnd; }));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestSuccess);
    EXPECT_THAT(phases, testing::ElementsAre("WalkingManagerView", "BattleManagerView"));
}

TEST_F(LevelTest, GoesOnInAnotherOne) {
    Enter(std::string(kBegin) +
          R"(,{"RoadPointIndex": 1, "events": [{"$type": "TransportEvent", "destination": {"Value": 22}}]},
        {"RoadPointIndex": 2, "events": [{"$type": "SceneSwitchEventPoint", "SceneName": "s", "LevelName": "main/2"}]})");
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return overlay.isShown; })) << "the server is slow";
    request->isDone = true;
    EXPECT_TRUE(Until([&] { return !switches.empty(); }));
    EXPECT_FALSE(overlay.isShown);
    EXPECT_THAT(switches, testing::ElementsAre("s main_2"));
    EXPECT_FALSE(data->BattleEnd);
    level->LevelEnd(LeaveQuestResult::QuestQuit);
    app.Run(3);
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::None) << "the first end counts";
}

TEST_F(LevelTest, AsksForTheNextOneAsLongAsThatMayHelp) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "SceneSwitchEventPoint", "SceneName": "s", "LevelName": "main/2"}]})");
    ASSERT_TRUE(WalkOn());
    for (const char* code : {"PARSE_ERROR", "NETWORK_ERROR", "UNKOWN_CLIENT_ERROR", "UNKOWN_CLIENT_ERROR"}) {
        ASSERT_TRUE(Until([&] { return overlay.isShown; })) << "before " << code;
        request->error =
            std::make_shared<Tavrin::Net::RequestException>(std::make_shared<Tavrin::Net::RequestError>(code, ""));
        request->isDone = true;
        app.Frames(2);
    }
    ASSERT_TRUE(Until([&] { return data->BattleEnd; }, 5));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestQuit);
    EXPECT_TRUE(switches.empty());
}

TEST_F(LevelTest, WhetherToTurnBackIsAskedNoLongerThanOneCan) {
    app.Load(kDialogs)->SetParent(&FindObject("Bar"));
    const CheckPanel& question = *FindObject("Bar").GetInChildren<CheckPanel>(true);
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    level->OnLeaveQuestButton();
    app.Frames(2);
    EXPECT_TRUE(question.IsShown());
    level->LevelEnd(LeaveQuestResult::QuestFail);
    EXPECT_FALSE(question.IsShown());
}

TEST_F(LevelTest, WithoutPlacesForChestsAllAreFoundThatAreLeft) {
    data->PickItem(0);  // in the level before
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    EXPECT_THAT(data->PickedDropItemIds, testing::ElementsAre(0, 1));
}

TEST_F(LevelTest, OneOfTheTeamGetsBetter) {
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    const auto team = level->Actors().Friends();
    const auto& tired = team[0]->getModel();
    const auto& other = team[1]->getModel();
    for (auto* const view : team) view->getModel()->Revive(0);
    ActorManager::Recover({team[0]}, 2);
    EXPECT_EQ(tired->Hp(), tired->MaxHp()) << "no more than there is";
    EXPECT_EQ(other->Hp(), 0);
}

TEST_F(LevelTest, AnotherOneStandsInForAWhileOrNobody) {
    const auto replace = [](int point, const std::string& mask) {
        return R"(,{"RoadPointIndex": )" + std::to_string(point) +
               R"(, "events": [{"$type": "CharacterReplaceEvent", "GoldMask": )" + mask + "}]}";
    };
    Enter(kBegin + replace(1, R"({"MaskType": "Replace", "HeroData": )" + WriteJson(HeroOf("lamp", "other")) + "}") +
          replace(2, R"({"MaskType": "Replace"})") + replace(3, R"({"MaskType": "Undo"})"));
    ASSERT_TRUE(WalkOn());
    ActorManager& actors = level->Actors();
    const auto team = actors.Friends();
    EXPECT_TRUE(Until([&] { return actors.GetTransformByTag("Friend-1")->Object().Name() == "other"; }, 5));
    EXPECT_TRUE(Until([&] { return actors.Friends() == ActorManager::Views{team[1]}; }, 5));
    EXPECT_TRUE(Until([&] { return actors.Friends() == team; }, 5));
}

TEST_F(LevelTest, NobodyHopsWhenAnotherOneStandsIn) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "CharacterReplaceEvent", "GoldMask": {"MaskType": "Replace", "HeroData": )" +
          WriteJson(HeroOf("lamp", "other")) + "}}]}," + kEnd);
    ASSERT_TRUE(WalkOn());
    const Engine::Transform& other = level->Actors().Friends()[1]->Body();
    float last = other.Position().x, longest = 0;
    ASSERT_TRUE(Until([&] {
        longest = std::max(longest, std::abs(other.Position().x - std::exchange(last, other.Position().x)));
        return level->WalkingPresenter().CurrentDistance() > 20;
    }));
    EXPECT_EQ(level->Actors().Friends()[0]->BodyObject().Name(), "other");
    EXPECT_LT(longest, 0.1f);
}

TEST_F(LevelTest, ASceneMayBringItsOwnBattlers) {
    data->BattleTeam = {};
    auto* const stage = app.Create("Actors", &level->Object());
    CreateBattler(MakeBattler("lamp"), app.Create("Friends", stage));
    CreateBattler(MakeBattler("thief"), app.Create("Assistants", stage));
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    ActorManager& actors = level->Actors();
    ASSERT_EQ(actors.Friends().size(), 1u);
    EXPECT_EQ(actors.GetTransformByTag("Friend-1")->Object().Name(), "lamp");
    actors.SetupAssistants();
    EXPECT_EQ(actors.AssistantSkills().size(), 1u);
    actors.SetupEnemies(std::vector<std::string>{"thief", "lamp"});
    actors.ArrangeCharacterView();
    EXPECT_GT(actors.GetTransformByTag("Enemy-2")->Position().x, actors.Friends()[0]->Body().Position().x);
    EXPECT_LT(actors.Assistants()[0]->Body().Position().x, actors.Friends()[0]->Body().Position().x);
}

TEST_F(LevelTest, APictureShowsWhatTwoCamerasSee) {
    auto& whole = *app.Create("Whole")->AddComponent<Camera>();
    auto& half = *app.Create("Half")->AddComponent<Camera>();
    whole.background = {1, 0, 0, 1};
    whole.target = AssetRef<Texture>(std::make_unique<Texture>(Pixels(8, 4)));
    half.background = {0, 1, 0, 1};
    half.viewport = {0.5f, 0, 0.5f, 1};
    const auto picture = LevelScenery::RTImage(whole, &half);
    const auto isColoured = [&](int x, int channel) { return picture->Content().At(x, 1)[channel] == 255; };
    EXPECT_TRUE(isColoured(1, 0) && isColoured(6, 1) && !isColoured(6, 0));
}

TEST_F(LevelTest, SomethingLiesOnTheWayToTheFight) {
    app.Load(R"({"name": "Items", "components": [{"type": "WayItems", "_item": "soul", "_pickedItem": "light"}]})");
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 3, "events": [
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}, {"$type": "LevelEndEventPoint"}]})");
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    app.Frames(10);
    const Ref<SceneObject> item = &FindObject("x");
    const Spline& road = *level->Scenery().RoadSpline();
    const float at = item->Transform().Position().x;
    EXPECT_GT(at, road.PositionByDistance(18.3f).x);
    EXPECT_LT(at, road.PositionByDistance(21.7f).x);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return !item; }, 5));
    EXPECT_NEAR(road.PositionByDistance(level->WalkingPresenter().CurrentDistance()).x, at, 0.2f);
}

TEST_F(LevelTest, AnAssistantStaysSecondWithoutAFirst) {
    data->BattleTeam.Assistants = {{}, HeroOf("thief")};
    Enter(std::string(kBegin) +
          R"(,{"RoadPointIndex": 1, "events": [{"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}]})");
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return IBattle::Current() != nullptr; }));
    EXPECT_FALSE(IBattle::Current()->Model().IsAssistantExists(0));
    EXPECT_TRUE(IBattle::Current()->Model().IsAssistantExists(1));
    EXPECT_TRUE(Until([&] { return IBattle::Current() == nullptr; }));
}

// He is never ready, but tells why when his picture is held.
TEST_F(LevelTest, WhoHasNothingToLendSaysSo) {
    data->BattleTeam.Assistants = {HeroOf("thief")};
    auto& indicator = *app.Create("Indicator")->AddComponent<BattleIndicator>();
    Enter(std::string(kBegin) +
          R"(,{"RoadPointIndex": 1, "events": [{"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}]})");
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return IBattle::Current() != nullptr; }));
    const BattleModel::BattleManager& model = IBattle::Current()->Model();
    EXPECT_TRUE(Until([&] {
        EXPECT_FALSE(IBattle::Current() && model.CanAssistantCast(0));
        return IBattle::Current() && indicator.ShowSkillInformation(0).DescriptionKey == "Skill Info/thief_A1";
    }));
}

TEST_F(LevelTest, TellsLessonsOfTheWalk) {
    const auto lessons = std::make_shared<Lessons>();
    data->LevelTutorialManager = lessons;
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return lessons->heard.size() > 1; }, 5));
    EXPECT_NEAR(level->WalkingPresenter().CurrentDistance(), 17, 0.1f);
    ASSERT_TRUE(Until([&] { return data->BattleEnd; }));
    EXPECT_THAT(lessons->heard, testing::ElementsAre("walk in lv1", "half-way"));
}

TEST_F(LevelTest, ALessonThatIsLostIsGivenAgainAtOnce) {
    const auto lessons = std::make_shared<Lessons>();
    data->BattleTutorialManager = lessons;
    lessons->battleLesson = "lv1";
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    level->LevelEnd(LeaveQuestResult::QuestFail);
    app.Frames(3);
    EXPECT_TRUE(data->BattleEnd) << "the dark takes no time";
    EXPECT_THAT(lessons->heard, testing::ElementsAre("over", "again"));
}

TEST_F(LevelTest, IsWalkedByKeysWhereNobodyCouldAskAQuestion) {
    level->Object().AddComponent<Common::GUIUtility::PointerButton>();
    auto* const walker = app.Load(R"({"name": "Walker", "rect": {}, "components": [
        {"type": "WalkerUIGroup", "_progress": "@Progress"}], "children": [
        {"name": "Progress", "components": [{"type": "WalkProgressBar", "battlePoint": "x", "bossPoint": "x",
            "movingPart": "@Part", "filledPart": "@Part", "levelName": "@Part", "leftWing": "@Part",
            "rightWing": "@Part"}], "children": [{"name": "Part", "components": [{"type": "Label"}]}]}]})")
                             ->Get<WalkerUIGroup>();
    Enter(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(Until([&] { return IsWalking(); }));
    app.Frames(2);
    walker->SetLevel(*level);
    walker->SetFunctional(true);
    const float begin = level->WalkingPresenter().CurrentDistance();
    app.Input().Hold(InputKey::Right, true);
    app.Run(1);
    EXPECT_GT(level->WalkingPresenter().CurrentDistance(), begin + 1);
}

TEST_F(LevelTest, EndsWhereItCantGoOn) {
    Enter(R"({"RoadPointIndex": 7, "events": [{"$type": "LevelBeginEventPoint"}]})");
    EXPECT_TRUE(Until([&] { return data->BattleEnd; }, 5));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestError);
    EXPECT_THAT(app.Logged(LogLevel::Error),
                testing::Contains(testing::HasSubstr("Road point index [7] out of range")));
}

TEST_F(LevelTest, EndsWithoutTheControlsThatAFightNeeds) {
    Destroy(&FindObject("Bar"));
    Enter(R"({"RoadPointIndex": 0, "events": [
        {"$type": "LevelBeginEventPoint"}, {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}]})");
    ASSERT_TRUE(Until([&] { return data->BattleEnd; }, 5));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestError);
}

TEST_F(LevelTest, IsWonWithTheLastBlowWhateverFollows) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}},
        {"$type": "CharacterReplaceEvent",
         "GoldMask": {"MaskType": "Replace", "HeroData": {"AssetId": "ghost", "IsOverrideData": true}}}]},)" +
          kEnd);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return isWonInBattle; }));
    ASSERT_TRUE(Until([&] { return data->BattleEnd; }));
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestSuccess);
    EXPECT_THAT(app.Logged(LogLevel::Error), testing::Contains(testing::HasSubstr("the level can't go on")));
}

TEST_F(LevelTest, IsWonWithTheLastBlowThoughOthersFollowAndWhatIsFoundLaterIsKeptToo) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}},
        {"$type": "SceneSwitchEventPoint", "SceneName": "s", "LevelName": "main/2"}]})");
    request->level = MakeLevel(std::string(kBegin) + "," + kEnd);
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return isWonInBattle; }));
    isWonInBattle = false;
    data->PickItem(1);
    EXPECT_TRUE(isWonInBattle);
}

TEST_F(LevelTest, IsWonOnTheWayOutWhereNobodyKnewBeforeThatNoFightFollows) {
    Enter(std::string(kBegin) + R"(,{"RoadPointIndex": 1, "events": [
        {"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}},
        {"$type": "SceneSwitchEventPoint", "SceneName": "s", "LevelName": "main/2"}]})");
    ASSERT_TRUE(WalkOn());
    ASSERT_TRUE(Until([&] { return overlay.isShown; })) << "the server is slow";
    EXPECT_FALSE(data->IsWon);
    request->level = MakeLevel(std::string(kBegin) + "," + kEnd);
    request->isDone = true;
    app.Frames(2);
    EXPECT_TRUE(data->IsWon);
    EXPECT_TRUE(switches.empty()) << "before it is dark";
}

}  // namespace
}  // namespace GamePlay
