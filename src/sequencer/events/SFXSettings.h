#pragma once

#include <string>

#include "sequencer/model/Enums.h"
#include "ui/common/IAudioManagerPresenter.h"

namespace Kyrra {

using Tavrin::Omber::Common::Audio::AudioSFXType;

// A sound that plays, or the end of what plays under a tag.
struct SFXSettings {
    AudioSFXType Type = AudioSFXType::SFX;
    SFXTriggerAction Action{};
    std::string Tag;
    float FadeTime = 0;
    std::string AudioKey;
    float Volume = 1;
    bool Loop = false;
    float pitch = 1, offset = 0;

    bool IsActionPlay() const { return Action == SFXTriggerAction::Play; }

protected:
    void SFXFields(Engine::FieldVisitor& v) {
        v({"Type", 1}, Type);
        v({"Action", 2}, Action);
        v({"Tag", 3}, Tag);
        v({"FadeTime", 4}, FadeTime);
        v({"AudioKey", 5}, AudioKey);
        v({"Volume", 6, Engine::Unless(1)}, Volume);
        v({"Loop", 7}, Loop);
        v({"pitch", 8, Engine::Unless(1)}, pitch);
        v({"offset", 9}, offset);
    }
    void PlayOrStop() const;
};

}  // namespace Kyrra
