/*
 * Checks how a particle system emits, ages and clears its particles. Time reaches it by two ways,
 * the frames of the test app or calls of Simulate, and the tests then count the particles or
 * compare their positions. The settings are changed on one component during a test, so a later
 * part runs with what an earlier part left, unless it sets it anew.
 */
#include <gtest/gtest.h>

#include "engine/render/Particles.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct Particles : testing::Test {
    TestApp app;
    ParticleSystem* system = app.Create("sparks")->AddComponent<ParticleSystem>();
};

TEST_F(Particles, LiveTheirTimeAfterTheSystemStopped) {
    system->life = {0.5f, 0.5f};
    system->rate = 60;
    app.Run(1);
    // At 60 a second and half a second of life, about 60 * 0.5 = 30 live at once.
    EXPECT_NEAR(system->ParticleCount(), 30, 2);
    system->Stop();
    EXPECT_FALSE(system->IsStopped());
    // Those born in the last 0.25 seconds before the stop remain, about 15; after 0.55 seconds the
    // youngest is gone too.
    app.Run(0.25f);
    EXPECT_NEAR(system->ParticleCount(), 15, 2);
    app.Run(0.3f);
    EXPECT_TRUE(system->IsStopped());

    // One round with a burst in it, then it ends by itself.
    system->looping = false;
    system->duration = 0.2f;
    system->rate = 0;
    system->bursts = {{0, 3}, {0.1f, 4}};
    system->Restart();
    // 0.05 seconds pass the burst at 0 and give 3; at 0.15 the one at 0.1 has come as well, 3 + 4
    // = 7.
    app.Step(0.05f);
    EXPECT_EQ(system->ParticleCount(), 3);
    app.Step(0.1f);
    EXPECT_EQ(system->ParticleCount(), 7);
    app.Run(1);
    EXPECT_TRUE(system->IsStopped());
    system->emitting = false;
    system->Restart();
    app.Step(0.05f);
    EXPECT_EQ(system->ParticleCount(), 0);
}

TEST_F(Particles, BurstInEveryRound) {
    system->life = {100, 100};
    system->rate = 0;
    system->duration = 0.24f;  // not a whole number of steps
    system->bursts = {{0, 1}, {0.23f, 1}};
    app.Run(2.1f);
    // Rounds begin at 0, 0.24 and so on to 1.92, which makes 9 first bursts. The second ones come
    // from 0.23 to 1.91, which makes 8; the next would be due at 2.15.
    EXPECT_EQ(system->ParticleCount(), 9 + 8);
}

TEST_F(Particles, SimulatedByHandTheyWaitForTheHand) {
    system->life = {100, 100};
    system->rate = 60;
    // From here the app's frames don't advance the system, until Play hands it back to them.
    system->Simulate(0, true);
    app.Run(1);
    EXPECT_EQ(system->ParticleCount(), 0);
    system->Simulate(0.5f);
    app.Run(1);
    EXPECT_NEAR(system->ParticleCount(), 30, 1);
    system->Play();
    app.Run(0.5f);
    EXPECT_NEAR(system->ParticleCount(), 60, 2);

    // Played again while the first ones live, a burst comes again.
    system->rate = 0;
    system->looping = false;
    system->duration = 0.1f;
    system->bursts = {{0, 5}};
    system->Restart();
    app.Run(0.5f);
    // With a life of 100 the first five outlive the stop, so the new round makes 5 + 5.
    system->Stop();
    system->Play();
    app.Run(0.5f);
    EXPECT_EQ(system->ParticleCount(), 10);
}

TEST_F(Particles, AreTheSameEachTimeAndHoweverFineTheSteps) {
    system->spread = 40;
    system->speed = {1, 3};
    system->area = {2, 0, 1};
    // Disabled, so that the calls of Simulate are what moves it.
    system->SetEnabled(false);
    const auto positions = [&] {
        std::vector<Vector3> all;
        for (const Particle& particle : system->Particles()) all.push_back(particle.position);
        return all;
    };
    system->Simulate(31.0f / 60, true);
    const auto once = positions();
    ASSERT_GE(once.size(), 4u);
    system->Simulate(0, true);
    EXPECT_EQ(system->ParticleCount(), 0);
    for (int i = 0; i < 31; ++i) system->Simulate(1.0f / 60);
    const auto again = positions();
    ASSERT_EQ(again.size(), once.size());
    for (std::size_t i = 0; i < once.size(); ++i) EXPECT_LT((once[i] - again[i]).Length(), 1e-4f);
    // The slowest particle leans at most 40 degrees from upright, and cos 40 is about 0.77.
    for (const Particle& particle : system->Particles()) EXPECT_GT(particle.velocity.y, 0.7f);
    // Endless time has to come back from the call.
    system->Simulate(std::numeric_limits<float>::infinity());
}

TEST_F(Particles, WorldParticlesStayBehind) {
    system->simulationSpace = SimulationSpace::World;
    system->speed = {0, 0};
    system->velocityOverLifetime = {.enabled = true, .space = SimulationSpace::World, .speed = {0, 1, 0}};
    system->rate = 1000;
    app.Step(0.01f);
    system->Transform().SetPosition({5, 0, 0});
    app.Step(0.01f);
    EXPECT_EQ(system->Particles().front().position.x, 0);
    EXPECT_EQ(system->Particles().back().position.x, 5);
    EXPECT_NEAR(system->Particles().front().position.y, 0.01f, 0.01f);

    auto* renderer = system->Object().AddComponent<ParticleRenderer>();
    const Box3 bounds = renderer->Bounds();
    // The particles lie at x 0 and 5, and the bounds reach one unit further on both sides.
    EXPECT_FLOAT_EQ(bounds.Min().x, -1);
    EXPECT_FLOAT_EQ(bounds.Max().x, 6);
    system->Clear();
    EXPECT_EQ(renderer->Bounds().extents, Vector3());
}

}  // namespace
