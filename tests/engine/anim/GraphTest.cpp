#include <gtest/gtest.h>

#include "engine/anim/Graph.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

std::string trace;

// Plays a named sequence for some ticks, and writes down what happens to it.
struct PlayTask : IActionTask {
    Bound<std::string> sequenceName;
    Bound<int> ticks{0, {}};  // 0: for ever
    int left = 0;

    void Fields(FieldVisitor& v) override {
        v("sequenceName", sequenceName);
        v("ticks", ticks);
    }
    std::string Name() const { return sequenceName.Get(owner->Variables()); }
    void Start() override {
        left = ticks.Get(owner->Variables());
        trace += "+" + Name() + " ";
    }
    TaskStatus Update() override { return left > 0 && --left == 0 ? TaskStatus::Success : TaskStatus::Running; }
    void Stop() override { trace += "-" + Name() + " "; }
    void Pause() override { trace += "pause "; }
};

bool sick = false;
struct IsSick : IConditionTask {
    bool Check() override { return sick; }
};

struct ThrowTask : IActionTask {
    TaskStatus Update() override { throw std::runtime_error("it hurts"); }
    void Stop() override { trace += "-throw "; }
};

struct HideTask : IActionTask {
    TaskStatus Update() override {
        owner->Object().SetActive(false);
        return TaskStatus::Success;
    }
    void Stop() override { trace += "-hide "; }
};

struct GraphTest : testing::Test {
    TestApp app;
    SceneObject* object = app.Create("body");
    GraphOwner* owner = nullptr;

    void Run(const char* json) {
        trace.clear();
        sick = false;
        app.Part<GraphTasks>().Add<PlayTask>();
        app.Part<GraphTasks>().Add<IsSick>();
        app.Part<GraphTasks>().Add<ThrowTask>();
        app.Part<GraphTasks>().Add<HideTask>();
        owner = object->AddComponent<GraphOwner>();
        owner->SetGraph(AssetRef<Graph>(std::make_unique<Graph>(Json::Parse(json))));
    }
    std::string Tick() {
        app.Frames(1);
        return std::exchange(trace, {});
    }
};

constexpr const char* kBody = R"({"variables": {"SkillName": "", "TICKS": 3}, "select": [
    {"sequence": [{"event": "SKILL_STOP"}, {"set": "SkillName", "to": ""}]},
    {"sequence": [{"event": "SKILL_EVENT", "into": "SkillName"}, {"do": "PlayTask", "sequenceName": "$SkillName", "ticks": "$TICKS"}]},
    {"sequence": [{"if": "IsSick"}, {"do": "PlayTask", "sequenceName": "Sick"}]},
    {"do": "PlayTask", "sequenceName": "Idle"}]})";

TEST_F(GraphTest, HigherBranchesTakeOver) {
    Run(kBody);
    EXPECT_EQ(Tick(), "+Idle ");
    EXPECT_EQ(Tick(), "");
    sick = true;
    EXPECT_EQ(Tick(), "+Sick -Idle ");
    sick = false;
    EXPECT_EQ(Tick(), "-Sick +Idle ");
    owner->SendEvent("SKILL_EVENT", "Blow");
    EXPECT_EQ(Tick(), "+Blow -Idle ");
    EXPECT_EQ(Tick(), "");
    EXPECT_EQ(Tick(), "-Blow ");  // an end in success ends the tick
    EXPECT_EQ(Tick(), "+Idle ");
    owner->SendEvent("SKILL_EVENT", "Blow");
    Tick();
    owner->SendEvent("SKILL_STOP");
    EXPECT_EQ(owner->Variables().Get<std::string>("SkillName"), "Blow");
    Tick();
    EXPECT_EQ(Tick(), "+Idle ");
}

TEST_F(GraphTest, SwitchingOffPausesAndHidingBeginsAnew) {
    Run(kBody);
    Tick();
    owner->SetEnabled(false);
    EXPECT_EQ(Tick(), "pause ");
    owner->SetEnabled(true);
    EXPECT_EQ(Tick(), "");
    owner->SendEvent("SKILL_EVENT", "lost");
    object->SetActive(false);
    EXPECT_EQ(std::exchange(trace, {}), "-Idle ");
    owner->SendEvent("SKILL_EVENT", "lost too");
    object->SetActive(true);
    EXPECT_EQ(Tick(), "+Idle ");
}

TEST_F(GraphTest, HidingStopsAPausedTask) {
    Run(kBody);
    Tick();
    owner->SetEnabled(false);
    object->SetActive(false);
    EXPECT_EQ(std::exchange(trace, {}), "pause -Idle ");
    object->SetActive(true);
    owner->SetEnabled(true);
    EXPECT_EQ(Tick(), "+Idle ");
    owner->SetEnabled(false);
    Destroy(object);
    EXPECT_EQ(Tick(), "pause -Idle ");
}

TEST_F(GraphTest, NothingBeginsOnceATaskHasHiddenTheObject) {
    Run(R"({"sequence": [{"do": "HideTask"}, {"do": "PlayTask", "sequenceName": "After"}]})");
    EXPECT_EQ(Tick(), "-hide ");
    EXPECT_EQ(Tick(), "");
}

TEST_F(GraphTest, TaskThatThrowsHasFailed) {
    Run(R"({"select": [{"do": "ThrowTask"}, {"do": "PlayTask", "sequenceName": "Idle"}]})");
    EXPECT_EQ(Tick(), "-throw +Idle ");
    EXPECT_EQ(Tick(), "-throw ");
}

TEST_F(GraphTest, ConditionsWithinBranchesAreTestedAgain) {
    Run(R"({"select": [{"sequence": [{"select": [{"event": "GO"}, {"if": "IsSick"}]}, {"do": "PlayTask", "sequenceName": "Lie"}]},
                       {"do": "PlayTask", "sequenceName": "Idle"}]})");
    sick = true;
    EXPECT_EQ(Tick(), "+Lie ");
    sick = false;
    EXPECT_EQ(Tick(), "-Lie +Idle ");
    owner->SendEvent("GO");
    EXPECT_EQ(Tick(), "+Lie -Idle ");
    EXPECT_EQ(Tick(), "");
}

TEST_F(GraphTest, StatesFollowTheirWaysInOrder) {
    Run(R"({"variables": {"Level": 1}, "start": "A", "states": {
        "A": {"do": [{"do": "PlayTask", "sequenceName": "a", "ticks": 2}], "go": [{"to": "C", "variable": "Level", "method": 1, "value": 2}, {"to": "B"}]},
        "B": {"do": [{"do": "PlayTask", "sequenceName": "b"}], "go": [{"to": "A", "event": "BACK"}]},
        "C": {"do": []}}})");
    EXPECT_EQ(Tick(), "+a ");
    EXPECT_EQ(Tick(), "-a ");
    EXPECT_EQ(Tick(), "+b ");
    owner->SendEvent("BACK");
    EXPECT_EQ(Tick(), "-b +a ");
    owner->Variables().Set("Level", 2.5f);
    EXPECT_EQ(Tick(), "-a ");

    Run(R"({"variables": {"Level": 1}, "start": "A", "states": {"B": {"do": [{"do": "PlayTask", "sequenceName": "b"}]},
        "A": {"do": [], "go": [{"to": "B", "event": "UP", "variable": "Level", "value": 1}]}}})");
    EXPECT_EQ(Tick(), "");
    owner->Variables().Set("Level", 0);
    owner->SendEvent("UP");
    EXPECT_EQ(Tick(), "");
    owner->Variables().Set("Level", 1);
    EXPECT_EQ(Tick(), "");
    owner->SendEvent("UP");
    EXPECT_EQ(Tick(), "+b ");
}

TEST_F(GraphTest, FaultyGraphIsNamedAndDoesNothing) {
    for (const char* json : {R"({"do": "Unknown"})", R"({"start": "X", "states": {}})", R"({"select": [7]})"}) {
        Run(json);
        EXPECT_EQ(Tick(), "");
        Destroy(owner);
    }
    EXPECT_EQ(app.Logged(LogLevel::Error).size(), 3u);
}

}  // namespace
