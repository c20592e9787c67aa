#include "engine/audio/Audio.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "engine/testing/TestApp.h"

using namespace Engine;

namespace {

struct AudioTest : testing::Test {
    TestApp app;
    SceneObject* object = app.Create("speaker");
    AudioSource* source = object->AddComponent<AudioSource>();

    AudioTest() { source->SetClip(Clip("bell", 2)); }
    static AssetRef<AudioClip> Clip(const char* name, float length) {
        return AssetRef<AudioClip>(std::make_unique<AudioClip>(name, length));
    }
};

TEST_F(AudioTest, EndedStandsAtZeroAndPausedKeepsItsTime) {
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(source->Time(), 0.5f);
    source->Pause();
    app.Step(5);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_FLOAT_EQ(source->Time(), 0.5f);
    source->Resume();
    app.Step(1.4f);
    EXPECT_TRUE(source->IsPlaying());
    app.Step(0.2f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->Time(), 0);
    source->Resume();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_THAT(app.Sounds(), testing::ElementsAre("bell", "bell"));
}

TEST_F(AudioTest, RunsOnRealTimeAndPitch) {
    app.Clock().SetTimeScale(0.1f);
    app.Step(1);
    source->SetPitch(2);
    source->SetTime(0.5f);
    source->Play();
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(source->Time(), 1.5f);
    source->SetPitch(0.5f);
    app.Step(0.5f);
    EXPECT_FLOAT_EQ(source->Time(), 1.75f);
    source->SetLooping(true);
    app.Step(1);
    EXPECT_FLOAT_EQ(source->Time(), 0.25f);
    source->SetLooping(false);
    source->SetTime(99);
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    object->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, SnapshotsPassLinearly) {
    Mixer& mixer = app.Part<Audio>().Mixer();
    mixer.Use({{{"Music", 0.8f}, {"Voice", 1}}, {{"Quiet", {{"Music", 0.5f}}}, {"Normal", {}}}});
    const auto music = app.Part<Assets>().Load<MixerGroup>("Music");
    const auto quiet = app.Part<Assets>().Load<MixerSnapshot>("Quiet");
    EXPECT_FLOAT_EQ(mixer.Volume(music.Get()), 0.8f);
    quiet->TransitionTo(2);
    app.Step(1);
    EXPECT_FLOAT_EQ(mixer.Volume(music.Get()), 0.8f * 0.75f);
    mixer.TransitionTo("Normal", 1);  // from where it is
    EXPECT_FLOAT_EQ(mixer.Volume(music.Get()), 0.8f * 0.75f);
    app.Step(2);
    EXPECT_FLOAT_EQ(mixer.Volume(music.Get()), 0.8f);
    EXPECT_EQ(mixer.Volume(nullptr), 1);
}

// A wave file of one value throughout.
std::string Wave(int frames, std::int16_t value) {
    std::string file = "RIFF....WAVEfmt ";
    const auto add = [&](auto number) { file.append(reinterpret_cast<const char*>(&number), sizeof number); };
    add(std::uint32_t{16});
    add(std::uint16_t{1});
    add(std::uint16_t{2});
    add(std::uint32_t{44100});
    add(std::uint32_t{44100 * 4});
    add(std::uint16_t{4});
    add(std::uint16_t{16});
    file += "data";
    add(static_cast<std::uint32_t>(frames * 4));
    for (int i = 0; i < frames * 2; ++i) add(value);
    const auto size = static_cast<std::uint32_t>(file.size() - 8);
    file.replace(4, 4, reinterpret_cast<const char*>(&size), 4);
    return file;
}

TEST(AudioClipTest, LengthComesFromTheFile) {
    EXPECT_FLOAT_EQ(LengthOfSound(Wave(22050, 0)), 0.5f);
    std::string ogg = std::string("OggS") + std::string(24, '\0') + "\x01vorbis" + std::string(5, '\0');
    const std::uint32_t rate = 44100;
    ogg.append(reinterpret_cast<const char*>(&rate), 4);
    const std::int64_t samples = 88200;
    ogg += "OggS" + std::string(2, '\0') + std::string(reinterpret_cast<const char*>(&samples), 8);
    EXPECT_FLOAT_EQ(LengthOfSound(ogg), 2);
    for (const std::string& broken : {std::string(), std::string("RIFF"), ogg.substr(0, 30), Wave(10, 0).substr(0, 40),
                                      std::string("OggS and nothing else")}) {
        EXPECT_THROW(LengthOfSound(broken), Exception);
    }
}

// What a player of files makes of it: one in any form, chained, cut or damaged.
struct Ogg : testing::Test {
    const PassingFolder folder;
    AudioOutput output = [] {
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        return AudioOutput();
    }();

    // Half a second of the value 8000.
    std::string Encoded(const std::string& options) const {
        const std::string wave = folder.Path() + "/sound.wav", ogg = folder.Path() + "/sound.ogg";
        Files::Write(wave, Wave(22050, 8000));
        if (std::system(("oggenc -Q " + options + " " + wave + " -o " + ogg).c_str()) != 0) return "";
        return Files::Read(ogg);
    }
    std::shared_ptr<Sound> Decoded(std::string file) {
        const auto sound = std::make_shared<Sound>();
        sound->file = std::move(file);
        sound->isShort = true;
        output.Start(sound, 0, 1);
        EXPECT_TRUE(sound->ready) << "a touch is answered at once";
        return sound;
    }
};

TEST_F(Ogg, IsHeardInWhateverFormItIs) {
    const std::string plain = Encoded("-s 1"), mono = Encoded("-s 2 --downmix"), slow = Encoded("--resample 22050");
    for (const std::string& file : {plain, mono, slow}) {
        const auto sound = Decoded(file);
        ASSERT_NEAR(static_cast<double>(sound->samples.size()), 44100, 500);
        EXPECT_NEAR(sound->samples[20000], 8000, 400);
        EXPECT_NEAR(sound->samples[20001], 8000, 400);
    }
    EXPECT_NEAR(static_cast<double>(Decoded(plain + Encoded("-s 3"))->samples.size()), 88200, 500);
    EXPECT_NEAR(static_cast<double>(Decoded(plain + mono)->samples.size()), 88200, 500);

    std::string damaged = plain;
    for (std::size_t i = plain.size() / 2; i < plain.size() * 3 / 4; ++i) damaged[i] = '?';
    for (const std::string& file : {damaged, plain.substr(0, plain.size() / 2)}) {
        EXPECT_LE(Decoded(file)->samples.size(), 44100u);
    }
    std::string cut = Wave(22050, 8000);
    cut.replace(40, 4, "\xFF\xFF\xFF\x7F");  // as many bytes, it says
    EXPECT_EQ(Decoded(cut)->samples.size(), 44100u);
    std::string tooFast = Wave(10, 8000);
    tooFast.replace(24, 4, "\xFF\xFF\xFF\x7F");
    for (const std::string& file :
         {std::string(), std::string("OggS"), plain.substr(0, 60), plain.substr(0, 3000), tooFast}) {
        const auto sound = Decoded(file);
        EXPECT_TRUE(sound->samples.empty());
        EXPECT_FALSE(output.Start(sound, 0, 1));
    }
}

// The device waits for whoever has locked it, and so would all sound.
TEST_F(Ogg, IsDecodedWithoutTheDevice) {
    constexpr SDL_AudioDeviceID kFirst = 2;
    SDL_LockAudioDevice(kFirst);
    for (const char* form : {"", "--downmix"}) {
        const auto tune = std::make_shared<Sound>();
        tune->file = Encoded(form);
        output.Start(tune, 0, 1);  // by the other thread, which may be done at once
        while (!tune->ready) std::this_thread::yield();
        EXPECT_TRUE(output.Start(tune, 0, 1));
    }
    SDL_UnlockAudioDevice(kFirst);
}

TEST(AudioOutputTest, DecodesAndMixes) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    AudioOutput output;
    const auto sound = std::make_shared<Sound>();
    sound->file = Wave(1000, 8000);
    std::shared_ptr<Voice> started;
    while (!(started = output.Start(sound, 0, 1))) std::this_thread::yield();
    started->released = true;

    const auto voice = std::make_shared<Voice>();
    voice->sound = sound;
    voice->volume = voice->heardVolume = 0.5f;
    voice->pitch = 2;
    std::vector<std::int16_t> out(400);
    MixVoices(std::vector{voice}, out);
    EXPECT_THAT(out, testing::Each(4000));
    voice->released = true;  // fades over the next part
    MixVoices(std::vector{voice}, out);
    EXPECT_NEAR(out[200], 2000, 50);
    EXPECT_LT(out[399], 50);
    EXPECT_TRUE(voice->ended);

    const auto loud = std::make_shared<Voice>();
    loud->sound = sound;
    loud->volume = loud->heardVolume = 100;
    MixVoices(std::vector{loud}, out);
    EXPECT_THAT(out, testing::Each(32767));
    out.assign(2000, 1);
    MixVoices(std::vector{loud}, out);  // 800 frames are left of it
    EXPECT_EQ(out[1599], 32767);
    EXPECT_EQ(out[1600], 0);
    EXPECT_TRUE(loud->ended);
}

// Against a device that asks for more all the time.
TEST(AudioOutputTest, VoicesComeAndGoWhileTheDevicePlays) {
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "0", 1);
    AudioOutput output;
    const auto sound = std::make_shared<Sound>();
    sound->file = Wave(1500, 100);
    while (!output.Start(sound, 0, 1)) std::this_thread::yield();
    for (int round = 0; round < 1000; ++round) {
        std::vector<std::shared_ptr<Voice>> voices;
        for (int i = 0; i < 20; ++i) voices.push_back(output.Start(sound, 0, 1));
        while (!std::ranges::all_of(voices, [](const auto& voice) { return voice->ended.load(); })) output.Clean();
    }
    output.Clean();
    EXPECT_EQ(sound.use_count(), 1);  // nothing is kept
}

// A sound server starts again: what plays is heard from the new one.
TEST(AudioOutputTest, GoesOnWhenTheDeviceWasLost) {
    const PassingFolder folder;
    const std::string heard = folder.Path() + "/heard";
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "1", 1);
    AudioOutput output;
    const auto sound = std::make_shared<Sound>();
    sound->file = Wave(1500, 100);
    std::shared_ptr<Voice> voice;
    while (!(voice = output.Start(sound, 0, 1))) std::this_thread::yield();
    voice->loop = true;

    SDL_setenv("SDL_DISKAUDIOFILE", (folder.Path() + "/nowhere/heard").c_str(), 1);
    SDL_Event lost{};
    lost.type = SDL_AUDIODEVICEREMOVED;
    lost.adevice.which = 2;
    SDL_PushEvent(&lost);
    output.Clean();
    // What begins meanwhile is heard later.
    const auto next = std::make_shared<Sound>();
    next->file = Wave(1500, 100);
    next->isShort = true;
    EXPECT_FALSE(output.Start(next, 0, 1));
    EXPECT_FALSE(next->samples.empty());

    SDL_setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    while (!output.Start(next, 0, 0)) output.Clean();
    const auto isHeard = [&] {
        const std::string samples = Files::Read(heard);
        return std::ranges::any_of(samples, [](char byte) { return byte != 0; });
    };
    while (!isHeard()) std::this_thread::yield();
}

}  // namespace
