#pragma once

#include <string>

#include "ui/common/IAudioManagerPresenter.h"

namespace Tavrin::Omber::Common::Audio {

// What a piece of music is played with.
struct PresetMusicPlayingArgs {
    static constexpr const char* MUSIC_TAG_PREFIX = "__music_";

    std::string AudioKey;
    Audio::MusicType MusicType = Audio::MusicType::UI;
    bool Loop = true;
    float Volume = 1;
    float CrossFade = 0.3f;  // seconds
    float Pitch = 1;
    float Offset = 0;

    static PresetMusicPlayingArgs MapMusicPresetArgs() { return {.AudioKey = "music_ui_map"}; }
    static PresetMusicPlayingArgs ChallengeMusicPresetArgs() { return {.AudioKey = "music_ui_challenge"}; }
    static PresetMusicPlayingArgs MenuMusicPresetArgs() { return {.AudioKey = "music_ui_menu"}; }
    static PresetMusicPlayingArgs TitleMusicPresetArgs() { return {.AudioKey = "music_ui_title", .CrossFade = 1}; }
    static PresetMusicPlayingArgs StoreMusicPresetArgs() { return {.AudioKey = "music_ui_store"}; }
    static PresetMusicPlayingArgs SummonMusicPresetArgs() {
        return {.AudioKey = "music_ui_call_of_brenvale", .CrossFade = 0.5f};
    }

    // Under which the music of a type plays.
    static std::string GetMusicTag(Audio::MusicType type) { return MUSIC_TAG_PREFIX + Engine::NameOf(type); }
};

// The key of a sound, as levels name their music.
struct AudioName {
    std::string Value;

    void Fields(Engine::FieldVisitor& v) { v("Value", Value); }
};

}  // namespace Tavrin::Omber::Common::Audio
