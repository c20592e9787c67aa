#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "app/Classes.h"
#include "app/RoadFight.h"
#include "app/RoadStage.h"
#include "async/executors/Executor.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/headless/HeadlessBattle.h"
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
    LeaveQuestResult result = LeaveQuestResult::None;
    float seconds = 0;
    std::vector<std::string> errors;
};

// With bodies, at so many frames a second.
Told FightOnTheRoad(const std::string& battle, std::uint32_t seed, float framesPerSecond) {
    Engine::TestApp app;
    auto& assets = app.Part<Engine::Assets>();
    assets.AddSource(std::make_shared<Engine::FolderSource>("content"));
    assets.AddSource(std::make_shared<Kyrra::PlainArt>());
    OpenProject(app, RegisterGame);
    RoadStage stage(app, "content", "content/battles/" + battle + ".json");
    BattleTrace trace;
    Tessel::Executor executor;
    stage.SetSeed(seed);
    executor.Add(Fight(stage, [&](GamePlay::BattleManagerView& view) {
        view.OnErase.Connect([&](const StoneEraseData& erase) { trace.AddErase(erase); });
        view.OnResult.Connect([&](const IBattleCommandResult& result) { trace.Add(result); });
    }));
    Told told;
    for (const float frame = 1 / framesPerSecond; !executor.Empty() && told.seconds < 1200; told.seconds += frame) {
        app.Step(frame);
        executor.Resume(frame);
    }
    told.tale = trace.TakeAll();
    told.result = stage.PlayerBattleData()->BattleResult;
    told.errors = app.Logged(Engine::LogLevel::Error);
    return told;
}

std::string FightWithoutPicture(const std::string& battle, std::uint32_t seed) {
    Engine::Random random(seed);
    IBattleManager::GlobalRandom().Seed(~seed);
    BattleContent content("content");
    HeadlessBattle fight(content, random);
    BattleTrace trace;
    fight.OnErase = [&](const StoneEraseData& erase) { trace.AddErase(erase); };
    fight.OnResult = [&](const IBattleCommandResult& result) { trace.Add(result); };
    fight.Start(content.ReadBattle("content/battles/" + battle + ".json"));
    while (fight.Advance()) fight.EraseBest();
    return trace.TakeAll();
}

TEST(RoadFight, IsTheSameAtEveryFrameRateAndWithoutAPicture) {
    const std::string tale = FightWithoutPicture("first", 7);
    for (const float framesPerSecond : {20.f, 60.f, 144.f}) {
        const Told told = FightOnTheRoad("first", 7, framesPerSecond);
        EXPECT_EQ(told.tale, tale) << framesPerSecond;
        EXPECT_EQ(told.result, LeaveQuestResult::QuestSuccess);
        EXPECT_THAT(told.errors, testing::IsEmpty());
        std::cout << framesPerSecond << " took " << told.seconds << "\n";
    }
    std::cout << tale;
}

TEST(RoadFight, All) {
    for (const auto& file : std::filesystem::directory_iterator("content/battles")) {
        if (file.path().extension() != ".json") continue;
        const std::string name = file.path().stem();
        const std::string tale = FightWithoutPicture(name, 7);
        const Told told = FightOnTheRoad(name, 7, 30);
        std::cout << name << " " << told.seconds << " " << static_cast<int>(told.result) << " "
                  << (told.tale == tale ? "same" : "DIFFERS") << "\n";
        for (auto& e : told.errors) std::cout << "   " << e << "\n";
        if (told.tale != tale) {
            std::ofstream("/tmp/d6/" + name + ".a") << tale;
            std::ofstream("/tmp/d6/" + name + ".b") << told.tale;
        }
    }
}

}  // namespace
}  // namespace Tavrin::Omber
