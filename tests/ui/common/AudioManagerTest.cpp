#include "ui/common/AudioManagerPresenter.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "assets/IAudioClipLoader.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Scenes.h"
#include "engine/testing/TestApp.h"
#include "ui/common/AudioSourceManager.h"
#include "ui/common/AudioTools.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace {

using namespace Tavrin::Omber::Common::Audio;
using Engine::AudioClip;
using Engine::AudioSource;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Every sound lasts two seconds, but for "missing".
struct Clips : IAudioClipLoader {
    Engine::AssetRef<AudioClip> GetClip(std::string_view key) override {
        if (key == "missing") return nullptr;
        return Engine::AssetRef<AudioClip>(std::make_unique<AudioClip>(std::string(key), 2.0f));
    }
};

struct AudioManager : testing::Test {
    AudioManager() {
        app.Part<Engine::Audio>().Mixer().Use(
            {.groups = {{"UI"}, {"Battle"}, {"SFX"}, {"Voice"}}, .snapshots = {{"Battle", {{"UI", 0.0f}}}}});
        backEnd.SetSfxLoader(clips);
        backEnd.Initialize(clips.get(), clips.get());
    }

    std::vector<AudioSource*> Sources() { return backEnd.Object().GetAllInChildren<AudioSource>(); }
    AudioSource& Source(std::string_view clip) {
        for (AudioSource* source : Sources()) {
            if (source->Clip() && source->Clip()->Name() == clip) return *source;
        }
        throw std::runtime_error("nobody plays " + std::string(clip));
    }
    // What is heard now: the clips' names.
    std::vector<std::string> Heard() {
        std::vector<std::string> names;
        for (AudioSource* source : Sources()) {
            if (source->IsPlaying()) names.push_back(source->Clip()->Name());
        }
        return names;
    }

    Engine::TestApp app{Tavrin::Omber::RegisterGame};
    std::shared_ptr<Clips> clips = std::make_shared<Clips>();
    AudioSourceManager& backEnd = AudioSourceManager::CreateInstance();
    AudioManagerPresenter audio{backEnd};
};

TEST_F(AudioManager, MusicOfOneTypeCrossFades) {
    EXPECT_EQ(audio.PlayMusic("inn", MusicType::UI, true, 0.8f, 1), "__music_UI");
    EXPECT_EQ(Source("inn").Volume(), 0.8f) << "nothing to fade from";
    EXPECT_EQ(Source("inn").Group()->Name(), "UI");
    app.Step(0.5f);
    EXPECT_EQ(audio.PlayMusic("inn", MusicType::UI, true, 0.8f, 1), "") << "it goes on";
    EXPECT_FLOAT_EQ(Source("inn").Time(), 0.5f);

    EXPECT_EQ(audio.PlayMusic("road", MusicType::UI, true, 1, 1), "__music_UI");
    EXPECT_EQ(Source("road").Volume(), 0);
    app.Step(0.25f);
    EXPECT_FLOAT_EQ(Source("inn").Volume(), 0.6f);
    EXPECT_FLOAT_EQ(Source("road").Volume(), 0.25f);

    audio.PlayMusic("hill", MusicType::UI, true, 1, 1);
    EXPECT_THAT(Heard(), UnorderedElementsAre("road", "hill")) << "the oldest makes way";
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(Source("road").Volume(), 0.125f) << "from where it was";
    EXPECT_FLOAT_EQ(Source("hill").Volume(), 0.5f);
    app.Step(0.5f);
    EXPECT_THAT(Heard(), ElementsAre("hill"));
    EXPECT_EQ(Source("hill").Volume(), 1);

    audio.StopMusic(MusicType::UI, 1);
    app.Step(0.5f);
    audio.PlayMusic("inn", MusicType::UI, true, 1, 1);
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(Source("hill").Volume(), 0.25f) << "it was on its way out already";
    EXPECT_EQ(Sources().size(), 3u) << "sources are used again";
    audio.StopMusic(MusicType::UI, 1);
    EXPECT_EQ(audio.PlayMusic("inn", MusicType::UI, true, 1, 1), "__music_UI") << "it would have left";
}

TEST_F(AudioManager, TypesOfMusicSoundSideBySide) {
    audio.PlayMusic(PresetMusicPlayingArgs::TitleMusicPresetArgs());
    audio.PlayMusic("fight", MusicType::Battle, true);
    EXPECT_THAT(Heard(), UnorderedElementsAre("music_ui_title", "fight"));
    audio.StopMusic(MusicType::UI, 0.5f);
    app.Step(0.25f);
    EXPECT_FLOAT_EQ(Source("music_ui_title").Volume(), 0.5f);
    EXPECT_EQ(Source("fight").Volume(), 1);
    app.Step(0.25f);
    EXPECT_FALSE(audio.IsPlaying(MusicType::UI));
    EXPECT_TRUE(audio.IsPlaying(MusicType::Battle));

    audio.SwitchSnapshot(MusicSnapshot::Battle, 1);
    app.Step(0.5f);
    const Engine::MixerGroup ui("UI");
    EXPECT_FLOAT_EQ(app.Part<Engine::Audio>().Mixer().Volume(&ui), 0.5f);
}

TEST_F(AudioManager, EffectsAreStoppedPausedAndEnd) {
    EXPECT_EQ(audio.PlaySFX("tock", AudioSFXType::SFX, ""), "SFX_0");
    EXPECT_EQ(audio.PlaySFX("tock", AudioSFXType::SFX, ""), "SFX_1");
    EXPECT_EQ(audio.PlaySFX("rain", AudioSFXType::Voice, "rain", true, 0.5f, 1), "rain");
    EXPECT_EQ(Source("rain").Volume(), 0);
    EXPECT_EQ(Source("rain").Group()->Name(), "Voice");
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(Source("rain").Volume(), 0.25f);

    audio.PauseSFX("SFX_1");
    app.Step(3);
    EXPECT_FALSE(audio.IsPlaying("SFX_0")) << "it is over";
    EXPECT_TRUE(audio.IsPlaying("SFX_1"));
    EXPECT_FLOAT_EQ(audio.GetCurrentAudioTime("SFX_1"), 0.5f);
    audio.ResumeSFX("SFX_1");
    EXPECT_THAT(Heard(), UnorderedElementsAre("tock", "rain"));

    audio.PlaySFX("thunder", AudioSFXType::SFX, "rain");
    EXPECT_THAT(Heard(), UnorderedElementsAre("tock", "thunder")) << "a tag has one sound";
    audio.StopSFX("SFX_1");
    app.Step(0.01f);
    EXPECT_THAT(Heard(), ElementsAre("thunder"));
    EXPECT_EQ(audio.GetCurrentAudioTime("SFX_1"), 0);
    EXPECT_THAT(app.Logged(Engine::LogLevel::Error),
                ElementsAre("Cannot get audio time. Specific audio with tag [SFX_1] is not playing."));
}

// A fade belongs to its sound, not to the source that played it.
TEST_F(AudioManager, ASoundThatEndsWhileItFadesLeavesTheNextAlone) {
    audio.PlaySFX("tock", AudioSFXType::SFX, "a");
    audio.StopSFX("a", 10);
    app.Step(2.5f);
    audio.PlaySFX("bell", AudioSFXType::SFX, "b", true);
    EXPECT_EQ(Sources().size(), 1u);
    app.Step(10);
    EXPECT_THAT(Heard(), ElementsAre("bell"));
    EXPECT_EQ(Source("bell").Volume(), 1);
}

TEST_F(AudioManager, VolumesOfMusicAndEffects) {
    audio.PlayMusic("inn", MusicType::UI, true, 0.5f);
    audio.PlaySFX("rain", AudioSFXType::SFX, "rain", true);
    app.Step(0.1f);
    audio.UpdateMusicVolume(0.5f);
    audio.UpdateSFXVolume(0);
    EXPECT_FLOAT_EQ(Source("inn").Volume(), 0.25f);
    audio.SetVolume("rain", 0.5f);
    EXPECT_EQ(Source("rain").Volume(), 0);
    audio.PlayGameAudio("press");
    EXPECT_EQ(Source("press").Volume(), 0);
    audio.StopMusic(MusicType::UI, 1);
    app.Step(0.1f);
    EXPECT_EQ(Source("inn").Volume(), 0) << "what fades out is as loud as effects";

    audio.StopAllSFX();
    app.Step(0.1f);
    EXPECT_THAT(Heard(), ElementsAre("inn")) << "music isn't an effect";
    audio.StopAllSFX(0, true);
    app.Step(0.1f);
    EXPECT_THAT(Heard(), IsEmpty());
    audio.PlayMusic("inn", MusicType::UI, true);
    audio.StopAll();
    EXPECT_FALSE(audio.IsPlaying(MusicType::UI));
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(AudioManager, AShotIsHeardElsewhereAndGoes) {
    auto& source = *app.Create("Cork")->AddComponent<AudioSource>();
    Tavrin::Omber::AudioTools::Shoot(source, {1, 2, 3});
    EXPECT_THAT(app.Logged(Engine::LogLevel::Warning),
                ElementsAre("[Omber] Cannot play audio source with no audio clip [Cork]"));
    source.SetClip(clips->GetClip("pop"));
    Tavrin::Omber::AudioTools::Shoot(source, {1, 2, 3});
    const auto shots = [&] {
        int playing = 0;
        for (const AudioSource* shot : app.Scenes().FindAll<AudioSource>()) {
            if (!shot->IsPlaying()) continue;
            ++playing;
            EXPECT_EQ(shot->Transform().Position(), Engine::Vector3(1, 2, 3));
        }
        return playing;
    };
    EXPECT_EQ(shots(), 1);
    app.Run(1.5f);
    EXPECT_EQ(app.Scenes().FindAll<AudioSource>().size() - Sources().size(), 2u);
    app.Run(1);
    EXPECT_EQ(app.Scenes().FindAll<AudioSource>().size() - Sources().size(), 1u) << "the copy has gone";
}

TEST_F(AudioManager, NothingPlaysWhatIsMissing) {
    audio.PlayMusic("inn", MusicType::UI, true);
    EXPECT_EQ(audio.PlayMusic("missing", MusicType::UI), "");
    EXPECT_EQ(audio.PlaySFX("missing", AudioSFXType::SFX, "a"), "");
    audio.PlayGameAudio("missing");
    EXPECT_THAT(Heard(), ElementsAre("inn"));

    // Another scene's sounds: the sources that are free are still free only once.
    backEnd.Initialize(clips.get(), clips.get());
    audio.PlaySFX("a", AudioSFXType::SFX, "a");
    audio.PlaySFX("b", AudioSFXType::SFX, "b");
    EXPECT_THAT(Heard(), UnorderedElementsAre("inn", "a", "b"));
}

TEST_F(AudioManager, SoundsOfTheInterfaceSoundSideBySide) {
    for (const char* key : {"press", "press", "ui_popup"}) audio.PlayGameAudio(key);
    EXPECT_THAT(Heard(), UnorderedElementsAre("press", "press", "ui_popup"));
}

TEST(AudioManagerPresenter, OutlivesItsBackEnd) {
    Engine::TestApp app{Tavrin::Omber::RegisterGame};
    const auto clips = std::make_shared<Clips>();
    auto& backEnd = AudioSourceManager::CreateInstance();
    backEnd.SetSfxLoader(clips);
    AudioManagerPresenter audio(backEnd);
    audio.PlaySFX("rain", AudioSFXType::SFX, "rain", true);
    Destroy(&backEnd.Object());
    app.Frames(1);
    audio.StopSFX("rain");
    audio.Update(0.1f);
    EXPECT_FALSE(audio.IsPlaying("rain"));
}

}  // namespace
