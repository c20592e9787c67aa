#include "ui/common/GameAudio.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/io/Preferences.h"
#include "engine/testing/TestApp.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace {

using namespace Tavrin::Omber::Common::Audio;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(GameAudio, IsAsLoudAsThePlayerHasSetIt) {
    Engine::TestApp app{Tavrin::Omber::RegisterGame};
    app.Part<Engine::Preferences>().SetFloat("MUSIC_VOLUME_KEY", 0.25f);
    EXPECT_EQ(app.Part<GameAudio>().Presenter().MusicVolume(), 0.25f);
    EXPECT_EQ(app.Part<GameAudio>().Presenter().SFXVolume(), 1);
}

// Whatever a page names that isn't there, it is shown, works, and the log says it once.
TEST(GameAudio, APageWorksWithoutWhatItNames) {
    Engine::TestApp app{Tavrin::Omber::RegisterGame};
    auto* page = app.Load(R"({"name": "Page", "rect": "Fill",
        "components": [{"type": "Canvas"}, {"type": "SimpleAnimatorManager"}, {"type": "UIPanel"}], "children": [
        {"name": "Door", "rect": {}, "components": [{"type": "EmptyGraphic"},
          {"type": "Button", "onClick": [{"on": "@", "call": "PlaySound"}],
           "onPress": [{"on": "@", "call": "Play", "arg": "Press"}]},
          {"type": "SimpleAnimation", "clips": {"Press": "no_clip"}},
          {"type": "SimpleUIAudioPlayer", "audioName": "no_sound"}]}]})");
    for (int i = 0; i < 3; ++i) {
        app.Tap(*page->FindChild("Door"));
        app.Run(0.1f);
    }
    EXPECT_THAT(app.Logged(Engine::LogLevel::Error), ElementsAre(HasSubstr("no_clip"), HasSubstr("no_sound")));
}

}  // namespace
