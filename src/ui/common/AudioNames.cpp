#include "ui/common/IAudioManagerPresenter.h"

#include "engine/data/EnumNames.h"

namespace Tavrin::Omber::Common::Audio {

ENUM_NAMES(MusicType, Name, Prelude, Main, Battle, Special, UI)
ENUM_NAMES(MusicSnapshot, Name, Prelude, Main, Battle, Special, UI)
ENUM_NAMES(AudioSFXType, Name, Voice, SFX)

}  // namespace Tavrin::Omber::Common::Audio
