#include "ui/common/IAudioManagerPresenter.h"

#include "engine/data/EnumNames.h"
#include "ui/common/PresetMusicPlayingArgs.h"

namespace Tavrin::Omber::Common::Audio {

ENUM_NAMES(MusicType, Name, Prelude, Main, Battle, Special, UI)
ENUM_NAMES(MusicSnapshot, Name, Prelude, Main, Battle, Special, UI)
ENUM_NAMES(AudioSFXType, Name, Voice, SFX)

std::string IAudioManagerPresenter::PlayMusic(const PresetMusicPlayingArgs& args) {
    return PlayMusic(args.AudioKey, args.MusicType, args.Loop, args.Volume, args.CrossFade, args.Pitch, args.Offset);
}

}  // namespace Tavrin::Omber::Common::Audio
