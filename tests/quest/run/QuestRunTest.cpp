#include "engine/text/Localization.h"
#include "net/http/RequestError.h"
#include "quest/level/LevelWorld.h"
#include "quest/phases/WalkingManagerView.h"
#include "quest/run/SceneSwitchManager.h"
#include "quest/run/SceneSwitchPresenter.h"
#include "ui/shell/ILoadingView.h"

namespace Tavrin::Omber::Quest {
namespace {

using namespace Engine;
using GamePlay::MakeLevel;
using testing::ElementsAre;

struct Loading : Component, GUI::ILoadingView {
    Tessel::Routine Enter() override { return {}; }
    Tessel::Routine Leave() override { return {}; }
    void ShowProgress(float) override {}
};

const std::string kBegin = R"({"RoadPointIndex": 0, "events": [{"$type": "LevelBeginEventPoint"}]})";
const std::string kEnd = R"(,{"RoadPointIndex": 1, "events": [{"$type": "LevelEndEventPoint"}]})";
const std::string kFight =
    R"(,{"RoadPointIndex": 1, "events": [{"$type": "BattleEventPoint", "_GroupName": {"Name": "w"}}]})";

struct QuestRunTest : testing::Test, GamePlay::LevelWorld {
    std::vector<std::string> scenes, asked;
    std::function<Tessel::MonadPtr<std::shared_ptr<LevelInfo>>()> answer;
    Ref<SceneObject> scene;
    SceneSwitchManager manager{{.App = app,
                                .BackButtonRegister = app.Part<BackButton>(),
                                .ShowScene = [this](const std::string& name) { return Show(name); },
                                .GetLevelData =
                                    [this](const std::string& name) {
                                        asked.push_back(name);
                                        return answer();
                                    }}};
    Tessel::Executor executor;
    std::optional<QuestEndInfo> end;

    struct BackButton : AppPart, Common::IBackButtonRegister {
        explicit BackButton(App&) {}
        std::weak_ptr<Connection> PushCallBack(std::function<void()>) override { return {}; }
        void PopCallBack() override {}
        void ClearStack() override {}
        void Lock() override { isLocked = true; }
        void Unlock() override { isLocked = false; }
        bool isLocked = false;
    };

    QuestRunTest() {
        auto terms = std::make_unique<LocalizationSource>();
        terms->languages = {"English"};
        terms->terms["IntroTip/Scene_num"] = {"2"};
        app.Part<Localization>().AddSource(AssetRef<LocalizationSource>(std::move(terms)));
    }

    Tessel::Job Show(const std::string& name) {
        scenes.push_back(name);
        if (scene) Destroy(scene.Get());
        if (name == "LevelScene") {
            scene = &BuildStage().Object();
        } else {
            scene = app.Create(name);
            scene->AddComponent<SceneSwitchInstaller>();
            scene->AddComponent<Loading>();
        }
        return Tessel::Monad::NoneMonad();
    }

    // The team goes on wherever it may.
    LeaveQuestResult Play(std::shared_ptr<LevelInfo> level, const std::string& sceneId = "meadow_01") {
        EnterQuestArgs args;
        args.QuestInfo = std::move(level);
        args.SceneId = sceneId;
        args.BattleTeamData.Battlers = {HeroOf("lamp", "h0001s1"), HeroOf("thief", "h0002s1")};
        const auto run =
            Tessel::Monad::Do<std::optional<QuestEndInfo>>([&](auto& ret) { return manager.FightQuest(args, ret); });
        executor.Add(run->Do());
        for (int i = 0; i < 60 * 60 && !executor.Finished(); ++i) {
            queue.Update();
            try {
                executor.Resume(app.Clock().Delta());
            } catch (const Exception&) {
                // Whoever steps the program logs it; the job has it as well.
            }
            app.Frames(1);
            auto* const played = app.Part<Scenes>().Find<GamePlay::LevelManagerView>();
            if (played && dynamic_cast<GamePlay::WalkingManagerView*>(played->CurrentPhase())) {
                played->WalkingPresenter().StartWalkingForward();
            }
        }
        EXPECT_TRUE(executor.Finished());
        EXPECT_FALSE(run->Error()) << run->Error()->Text();
        end = run->Result();
        return end ? end->BattleResult : LeaveQuestResult::None;
    }
};

TEST_F(QuestRunTest, LeadsFromLevelToLevel) {
    answer = [&] {
        // The server is away for a while.
        if (asked.size() < 3) {
            return Tessel::Monad::Failed<std::shared_ptr<LevelInfo>>(
                std::make_shared<Tavrin::Net::RequestException>(Tavrin::Net::RequestError::NetworkError()));
        }
        return Tessel::Monad::Of(MakeLevel(kBegin + kFight + R"(,{"RoadPointIndex": 2, "events": [
            {"$type": "LevelEndEventPoint"}]})"));
    };
    EXPECT_EQ(Play(MakeLevel(kBegin + R"(,{"RoadPointIndex": 1, "events": [{"$type": "SceneSwitchEventPoint",
                          "SceneName": "meadow_01", "LevelName": "main/1/2"}]})")),
              LeaveQuestResult::QuestSuccess);
    EXPECT_THAT(scenes, ElementsAre("LoadingScene_1", "LevelScene", "LoadingScene_1", "LevelScene"));
    EXPECT_THAT(asked, ElementsAre("main_1_2", "main_1_2", "main_1_2"));
    std::vector<std::string> names;
    for (const auto& [name, count] : end->Statistic.Records) names.push_back(name);
    EXPECT_THAT(names, ElementsAre("s1Count", "s2Count", "s4Count", "goldS1Count", "goldS2Count", "goldS4Count",
                                   "blackS1Count", "blackS2Count", "blackS4Count", "whiteS1Count", "whiteS2Count",
                                   "whiteS4Count", "assistant1Count", "assistant2Count", "deathCount", "turnCount"));
    EXPECT_GT(end->Statistic.Records.At("turnCount"), 0);
}

TEST_F(QuestRunTest, TheBackKeyIsFreeAfterIt) {
    app.Part<BackButton>().Lock();  // by a lesson that nobody has ended
    Play(MakeLevel(kBegin + kEnd));
    EXPECT_FALSE(app.Part<BackButton>().isLocked);
}

TEST_F(QuestRunTest, ALevelThatCantBePlayedEndsIt) {
    const std::string noSet = "{}", nobody = R"({"foxes": {"enemyList": [{"character": {"name": "nobody"}}]}})";
    const struct {
        const char* what;
        std::shared_ptr<LevelInfo> level;
        const char* scene = "meadow_01";
    } cases[] = {
        {"nothing happens", ReadLevelInfo(R"({"name": "lv"})")},
        {"no music", ReadLevelInfo(R"({"name": "lv", "event": {"eventPoints": []}})")},
        {"no road", MakeLevel(kBegin + kEnd), "elsewhere"},
        {"no beginning", MakeLevel(kEnd.substr(1))},
        {"no such point", MakeLevel(kBegin + R"(,{"RoadPointIndex": 99, "events": []})")},
        {"no such wave", MakeLevel(kBegin + R"(,{"RoadPointIndex": 1, "events": [
            {"$type": "BattleEventPoint", "_GroupName": {"Name": "x"}}]})")},
        {"no such enemies", MakeLevel(kBegin + kFight, noSet)},
        {"an enemy nobody knows", MakeLevel(kBegin + kFight, nobody)},
    };
    for (const auto& [what, level, road] : cases) {
        EXPECT_EQ(Play(level, road), LeaveQuestResult::QuestError) << what;
    }
}

}  // namespace
}  // namespace Tavrin::Omber::Quest
