// What an effect object is made of is played by time, whatever it is.

#include <gtest/gtest.h>

#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TrailRenderer.h"
#include "engine/testing/TestApp.h"
#include "ui/common/VFXPlayerUtility.h"
#include "ui/common/VFXPlayers.h"

namespace {

// A hand that turns with time.
struct Turning : SimpleAnimator {
    float turned = 0;
    void UpdateImpl(float deltaTime) override { turned += deltaTime; }
    void Restore() override { turned = 0; }
};

TEST(VFXPlayers, PlayWhatAnEffectIsMadeOf) {
    Engine::TestApp app;
    auto* effect = app.Create("effect");
    EXPECT_TRUE(VFXPlayerUtility::FindVFXOn(*effect).empty());
    auto* picture = effect->AddComponent<Engine::SpriteRenderer>();
    auto* part = app.Create("part", effect);
    auto* sparks = part->AddComponent<Engine::ParticleSystem>();
    auto* trail = part->AddComponent<Engine::TrailRenderer>();
    auto* hand = part->AddComponent<Turning>();

    const auto players = VFXPlayerUtility::FindVFXOn(*effect);
    ASSERT_EQ(players.size(), 4u);
    EXPECT_FALSE(picture->IsEnabled()) << "hidden until it is wanted";
    EXPECT_EQ(trail->cleared, 1);

    VFXPlayerUtility::SetEnabled(players, true);
    EXPECT_TRUE(picture->IsEnabled() && sparks->emitting && trail->emitting);
    VFXPlayerUtility::Sample(players, 0.5f);
    EXPECT_EQ(hand->turned, 0.5f);
    VFXPlayerUtility::Sample(players, 0.25f);
    EXPECT_EQ(hand->turned, 0.25f) << "what can goes back";
    for (const auto& player : players) player->Reset();
    EXPECT_EQ(hand->turned, 0);
    EXPECT_FALSE(picture->IsEnabled());
    VFXPlayerUtility::SetEnabled(players, false);
    EXPECT_FALSE(VFXPlayerUtility::IsEnabled(players));

    Destroy(effect);
    app.Frames(1);
    VFXPlayerUtility::Sample(players, 1);  // nobody is there
}

}  // namespace
