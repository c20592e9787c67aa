#include <gtest/gtest.h>

#include <map>

#include "async/executors/Coroutine.h"
#include "async/util/AnimatorExtensions.h"
#include "async/util/CommonUtility.h"
#include "async/util/DeltaTimer.h"
#include "async/util/ExtensionMethods.h"
#include "async/util/IndexGenerator.h"
#include "async/util/Logging.h"
#include "engine/anim/Animator.h"
#include "engine/data/Json.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Dates.h"

using namespace Engine;

namespace {

TEST(Utility, FrameTimerIsFixedWithinAFrame) {
    TestApp app;
    app.Step(0.1f);
    DeltaTimer& timer = DeltaTimer::Timer();
    EXPECT_EQ(timer.DeltaTime(), 0.03f);
    timer.SetInternelScale(2);
    EXPECT_EQ(timer.DeltaTime(), 0.03f);
    app.Clock().SetTimeScale(0.5f);
    app.Step(0.1f);
    EXPECT_EQ(timer.DeltaTime(), 0.03f);
    EXPECT_EQ(timer.OriginalDeltaTime(), 0.05f);
    app.Step(0.02f);
    EXPECT_EQ(timer.DeltaTime(), 0.02f);
}

TEST(Utility, ChoicesByChance) {
    TestApp app;
    const struct {
        std::vector<int> weights;
        double draw;
        int index;
    } cases[] = {{{0, 5, 0}, 4, 1}, {{3, 1}, 2, 0}, {{3, 1}, 3, 1}, {{0, 0}, 0, 1}, {{}, 0, -1}};
    for (const auto& [weights, draw, index] : cases) {
        app.Random().Script({draw});
        EXPECT_EQ(CommonUtility::WeightedRandom(weights, app.Random()), index);
        app.Random().Script({});
    }
    // The sum of the weights passes the range of an int.
    const int heavy[] = {1 << 30, 1 << 30, 1 << 30, 1 << 30};
    std::map<int, int> counts;
    for (int i = 0; i < 400; ++i) ++counts[CommonUtility::WeightedRandom(heavy, app.Random())];
    for (int i = 0; i < 4; ++i) EXPECT_GT(counts[i], 50) << i;

    std::vector<int> items{0, 1, 2, 3, 4};
    app.Random().Script({2, 1, 2});
    ExtensionMethods::Shuffle(std::span(items).subspan(2), app.Random());
    EXPECT_EQ(items, (std::vector<int>{0, 1, 4, 3, 2}));

    SequencialIndexGenerator inTurn;
    std::string got;
    for (const int length : {3, 3, 2, 2, 3, 0}) got += std::to_string(inTurn.Get(length));
    EXPECT_EQ(got, "012101");
    const auto authored = ReadJson<Box<IIndexGenerator>>(R"({"$type": "RandomIndexGenerator"})");
    app.Random().Script({2});
    EXPECT_EQ(authored->Get(3), 2);
}

TEST(Utility, Texts) {
    const std::pair<std::uint64_t, const char*> sizes[] = {
        {0, "0.00 B"}, {1023, "1023.00 B"}, {1536, "1.50 KB"}, {1048576, "1.00 MB"}, {~0ull, "16.00 EB"}};
    for (const auto& [bytes, text] : sizes) EXPECT_EQ(CommonUtility::FormatSize(bytes), text);
    const auto date = [](const char* text) { return *ParseDate(text); };
    EXPECT_TRUE(CommonUtility::IsDifferentDay(date("2020-01-31 23:59:59"), date("2020-02-01 00:00:00")));
    EXPECT_FALSE(CommonUtility::IsDifferentDay(date("2020-01-31 00:00:00"), date("2020-01-31 23:59:59")));
    const std::map<std::string, int> counts{{"gem", 3}};
    const auto twice = [](int count) { return count * 2; };
    EXPECT_EQ(CommonUtility::TryGetValue(counts, "gem", 0, twice), 6);
    EXPECT_EQ(CommonUtility::TryGetValue(counts, "key", 1, twice), 1);
}

TEST(Utility, PlacesAndBounds) {
    TestApp app;
    const auto expectTurn = [](const Vector3& v, const Vector3& euler) {
        EXPECT_EQ((ExtensionMethods::GetQuaternionWithPositiveY(v) * Vector3(1, 0, 0)).XY(), v.XY());
        auto* object = SceneObject::Create("turned");
        object->Transform().SetRotation(ExtensionMethods::GetQuaternionWithPositiveY(v));
        EXPECT_EQ(object->Transform().EulerAngles(), euler);
    };
    expectTurn({1, 0, 0}, {0, 0, 0});
    expectTurn({-1, 0, 0}, {0, 180, 0});

    EXPECT_EQ(ExtensionMethods::CalcBoundOfTransforms({}), Box3());
    auto* point = app.Create("point");
    point->Transform().SetPosition({5, 0, 0});
    auto* box = app.Create("box");
    box->Transform().SetLocalScale({2, 2, 2});
    box->AddComponent<BoxCollider>()->SetSize({2, 4, 0});
    const Engine::Transform* all[] = {nullptr, &point->Transform(), &box->Transform()};
    EXPECT_EQ(ExtensionMethods::CalcBoundOfTransforms(std::span(all).first(2)), (Box3{{5, 0, 0}, {}}));
    const Box3 bounds = ExtensionMethods::CalcBoundOfTransforms(all);
    EXPECT_EQ(bounds.Min(), Vector3(-1, -2, 0));
    EXPECT_EQ(bounds.Max(), Vector3(5, 2, 0));
}

TEST(Utility, WaitsForAnAnimator) {
    TestApp app;
    auto controller = std::make_unique<AnimatorController>();
    ReadJson(R"({"parameters": {"Go": false}, "layers": [{"name": "Base", "start": "A", "states": {"A": {}, "B": {}},
                 "transitions": [{"from": "A", "to": "B", "when": {"Go": true}}]}]})",
             *controller);
    auto* object = app.Create("object");
    object->SetActive(false);
    auto* animator = object->AddComponent<Animator>();
    animator->controller = AssetRef<AnimatorController>(std::move(controller));
    object->SetActive(true);
    app.Frames(1);

    const auto waits = [&](float until) {
        return Tavrin::Tessel::Coroutine(
            until > 0 ? Tavrin::Extensions::AnimatorExtensions::WaitForNextState(animator, 0, until)
                      : Tavrin::Extensions::AnimatorExtensions::WaitForNextState(animator, 0));
    };
    Tavrin::Tessel::Coroutine change = waits(0), running = waits(1000), dying = waits(0);
    const auto step = [&] {
        app.Frames(1);
        for (auto* wait : {&change, &running, &dying}) wait->Resume(0);
    };
    for (int i = 0; i < 4; ++i) step();
    EXPECT_FALSE(change.Finished() || running.Finished());
    animator->SetEnabled(false);
    step();
    EXPECT_FALSE(change.Finished());
    EXPECT_TRUE(running.Finished());
    animator->SetEnabled(true);
    animator->SetBool("Go", true);
    step();
    EXPECT_TRUE(change.Finished());
}

TEST(Utility, Loggers) {
    using namespace Tavrin::uLog;
    TestApp app;
    const auto record = std::make_shared<RecordingLogHandler>();
    const Logger logger(std::make_shared<PrefixDecorator>("net {0}", record));
    logger.Log(LogLevel::Warning, "{0} of {1}", 3, 5);
    logger.LogException(MakeError("broken"));
    EXPECT_EQ(record->RecordedLines(), (std::vector<std::string>{"net {0}: 3 of 5", "broken"}));
    LogManager::NullLogger().Log(LogLevel::Warning, "nobody hears");
    LogManager::DebugLogger().Log(LogLevel::Warning, "heard");
    EXPECT_EQ(app.Logged(LogLevel::Warning), std::vector<std::string>{"heard"});
}

}  // namespace
