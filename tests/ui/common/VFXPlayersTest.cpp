// What an effect object is made of is played by time, whatever it is.

#include <gtest/gtest.h>

#include "engine/anim/Animator.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/TrailRenderer.h"
#include "engine/testing/TestApp.h"
#include "ui/common/ObjectAnimators.h"
#include "ui/common/VFXPlayerUtility.h"
#include "ui/common/VFXPlayers.h"

namespace {

TEST(VFXPlayers, PlayWhatAnEffectIsMadeOf) {
    Engine::TestApp app;
    auto* effect = app.Create("effect");
    EXPECT_TRUE(VFXPlayerUtility::FindVFXOn(*effect).empty());
    auto* picture = effect->AddComponent<Engine::SpriteRenderer>();
    auto* part = app.Create("part", effect);
    auto* sparks = part->AddComponent<Engine::ParticleSystem>();
    auto* trail = part->AddComponent<Engine::TrailRenderer>();
    part->AddComponent<ObjectRotate>()->RotateVector = {0, 0, 90};
    const auto turned = [&] {
        return std::round(std::remainder(part->Transform().LocalEulerAngles().z, 360.0f) * 10) / 10;
    };

    const auto players = VFXPlayerUtility::FindVFXOn(*effect);
    ASSERT_EQ(players.size(), 4u);
    EXPECT_FALSE(picture->IsEnabled()) << "hidden until it is wanted";
    EXPECT_EQ(trail->cleared, 1);

    const auto reset = [&] {
        for (const auto& player : players) player->Reset();
    };
    reset();
    VFXPlayerUtility::SetEnabled(players, true);
    EXPECT_TRUE(picture->IsEnabled() && sparks->emitting && trail->emitting);
    VFXPlayerUtility::Sample(players, 0.5f);
    EXPECT_EQ(turned(), 45);
    VFXPlayerUtility::Sample(players, 0.25f);
    EXPECT_EQ(turned(), 22.5f) << "what can goes back";
    reset();
    EXPECT_EQ(turned(), 0);
    EXPECT_FALSE(picture->IsEnabled());
    VFXPlayerUtility::SetEnabled(players, false);
    EXPECT_FALSE(VFXPlayerUtility::IsEnabled(players));

    Destroy(effect);
    app.Frames(1);
    VFXPlayerUtility::Sample(players, 1);  // nobody is there
}

TEST(VFXPlayers, AnAnimatorMayPoseByAnotherClip) {
    Engine::TestApp app;
    auto* object = app.Create("lid");
    object->SetActive(false);
    auto controller = std::make_unique<Engine::AnimatorController>();
    controller->layers.resize(1);
    controller->layers[0].start = "Open";
    for (const auto& [state, height] : {std::pair("Open", 1.0f), std::pair("Shut", 2.0f)}) {
        auto clip = std::make_unique<Engine::Clip>();
        clip->length = 1;
        clip->curves["Transform.pos.y"] = Engine::Curve({{0, 0}, {1, height}});
        controller->layers[0].states[state].clip = Engine::AssetRef<Engine::Clip>(std::move(clip));
    }
    auto* animator = object->AddComponent<Engine::Animator>();
    animator->controller = Engine::AssetRef<Engine::AnimatorController>(std::move(controller));
    object->SetActive(true);

    AnimatorPlayer player(*animator);
    const auto heightAt = [&](float time) {
        player.Sample(time);
        return object->Transform().LocalPosition().y;
    };
    EXPECT_EQ(heightAt(1), 1);
    EXPECT_FALSE(player.IsPlaying()) << "it is at its end";
    player.ChangeClipIndex(1);
    player.ChangeClipIndex(2);
    EXPECT_EQ(app.Logged(Engine::LogLevel::Error), std::vector<std::string>{"No index 2 in this animation."});
    EXPECT_EQ(heightAt(1), 2);
    heightAt(0.5f);
    EXPECT_TRUE(player.IsPlaying());
}

}  // namespace
