#include <gtest/gtest.h>

#include <filesystem>

#include "app/Classes.h"
#include "app/samples/RoadFight.h"
#include "app/samples/RoadStage.h"
#include "async/executors/Executor.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/headless/HeadlessBattle.h"
#include "battle/view/phase/AutoPlayer.h"
#include "battle/view/phase/BattleManagerView.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/testing/TestApp.h"
#include "sequencer/PlainArt.h"

namespace Tavrin::Omber {
namespace {

using namespace BattleModel;

struct Told {
    std::string tale;
    bool isWon = false;
};

// With bodies, at so many frames a second; nothing may go wrong.
Told FightOnTheRoad(const std::string& battle, std::uint32_t seed, float framesPerSecond) {
    Engine::TestApp app;
    auto& assets = app.Part<Engine::Assets>();
    assets.AddSource(std::make_shared<Engine::FolderSource>("content"));
    assets.AddSource(std::make_shared<Kyrra::PlainArt>());
    OpenProject(app, RegisterGame);
    app.Create("Bar")->AddComponent<GamePlay::AutoPlayer>();  // without dialogs, which would wait to be read
    RoadStage stage(app, "content", "content/battles/" + battle + ".json");
    stage.SetSeed(seed);
    BattleTrace trace;
    Tessel::Executor executor;
    executor.Add(Fight(app, stage, [&](GamePlay::BattleManagerView& view) {
        view.Player().OnErase.Connect([&](const StoneEraseData& erase) { trace.AddErase(erase); });
        view.OnResult.Connect([&](const IBattleCommandResult& result) { trace.Add(result); });
    }));
    const float frame = 1 / framesPerSecond;
    for (float seconds = 0; !executor.Empty() && seconds < 300; seconds += frame) {
        app.Step(frame);
        executor.Resume(frame);
    }
    EXPECT_TRUE(executor.Empty()) << battle << " has no end";
    for (const auto& views : {stage.Friends(), stage.Enemies()}) {
        for (const auto* view : views) EXPECT_FALSE(view->IsActing()) << battle << ": " << view->BodyObject().Name();
    }
    EXPECT_THAT(app.Logged(Engine::LogLevel::Error), testing::IsEmpty()) << battle;
    return {trace.TakeAll(), stage.PlayerBattleData()->BattleResult == LeaveQuestResult::QuestSuccess};
}

Told FightWithoutPicture(const std::string& battle, std::uint32_t seed) {
    Engine::Random random(seed);
    IBattleManager::GlobalRandom().Seed(~seed);
    BattleContent content("content");
    HeadlessBattle fight(content, random);
    BattleTrace trace;
    fight.OnErase = [&](const StoneEraseData& erase) { trace.AddErase(erase); };
    fight.OnResult = [&](const IBattleCommandResult& result) { trace.Add(result); };
    fight.Start(content.ReadBattle("content/battles/" + battle + ".json"));
    while (fight.Advance()) fight.EraseBest();
    return {trace.TakeAll(), fight.Result() == HeadlessBattle::Outcome::Won};
}

TEST(RoadFight, IsTheSameAtEveryFrameRateAndWithoutAPicture) {
    const std::string tale = FightWithoutPicture("first", 7).tale;
    EXPECT_THAT(tale, testing::HasSubstr("e0001 casts scratch"));
    for (const float framesPerSecond : {20.f, 60.f, 144.f}) {
        const Told told = FightOnTheRoad("first", 7, framesPerSecond);
        EXPECT_EQ(told.tale, tale) << framesPerSecond;
        EXPECT_TRUE(told.isWon);
    }
}

TEST(RoadFight, EndsInEveryBattleOfTheGame) {
    for (const auto& file : std::filesystem::directory_iterator("content/battles")) {
        if (file.path().extension() != ".json") continue;
        const std::string battle = file.path().stem();
        const Told slow = FightOnTheRoad(battle, 3, 20), fast = FightOnTheRoad(battle, 3, 144);
        EXPECT_EQ(slow.tale, fast.tale) << battle;
        // Who can summon finds the places of the fallen free only once those have gone.
        if (!BattleContent("content").ReadBattle(file.path()).Summons.empty()) continue;
        const Told expected = FightWithoutPicture(battle, 3);
        EXPECT_EQ(fast.isWon, expected.isWon) << battle;
        // Whoever has lost sees the enemies' turn to its end.
        if (fast.isWon) EXPECT_EQ(fast.tale, expected.tale) << battle;
    }
}

}  // namespace
}  // namespace Tavrin::Omber
