#include <gtest/gtest.h>

#include "engine/audio/VideoPlayer.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct VideoTest : testing::Test {
    TestApp app;
    VideoPlayer* player = app.Create("player")->AddComponent<VideoPlayer>();
    std::string events;

    VideoTest() {
        auto video = std::make_unique<Video>();
        video->width = 640;
        video->height = 360;
        video->length = 2;
        for (const float at : {0.0f, 1.0f}) {
            video->pictures.push_back({at, "", AssetRef<Texture>(std::make_unique<Texture>(Pixels(1, 1)))});
        }
        player->video = AssetRef<Video>(std::move(video));
        player->screen = app.Create("screen", nullptr)->AddComponent<RawImage>();
        player->Ready.Connect([this] { events += "ready "; });
        player->Ended.Connect([this] { events += "ended "; });
        player->Failed.Connect([this] { events += "failed "; });
        app.Frames(1);
    }
};

TEST_F(VideoTest, IsReadyAfterTwoFramesAndRunsInRealTime) {
    const auto& pictures = player->video->pictures;
    app.Clock().SetTimeScale(0);
    player->Play();
    app.Frames(1);
    EXPECT_EQ(events, "");
    EXPECT_FALSE(player->screen->Texture());
    app.Frames(1);
    EXPECT_EQ(events, "ready ");
    EXPECT_EQ(player->screen->Texture(), pictures[0].texture);
    app.Step(1.5f);
    EXPECT_EQ(player->Position(), 1500);
    EXPECT_EQ(player->screen->Texture(), pictures[1].texture);
    app.Step(0.5f);
    EXPECT_EQ(events, "ready ended ");
    EXPECT_EQ(player->Position(), 0);
}

TEST_F(VideoTest, Fails) {
    player->Play();
    player->Fail();
    app.Frames(3);
    EXPECT_EQ(events, "failed ");
    player->video = {};
    player->Play();
    app.Frames(3);
    EXPECT_EQ(events, "failed failed ");
}

}  // namespace
