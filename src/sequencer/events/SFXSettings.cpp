#include "sequencer/events/SFXSettings.h"

#include "sequencer/stage/ILevelStage.h"

namespace Kyrra {

void SFXSettings::PlayOrStop() const {
    auto* audio = ILevelStage::Current().Scenery().MainAudioPresenter();
    if (!audio) return;
    if (IsActionPlay()) {
        audio->PlaySFX(AudioKey, Type, Tag, Loop, Volume, FadeTime, pitch, offset);
    } else {
        audio->StopSFX(Tag, FadeTime);
    }
}

}  // namespace Kyrra
