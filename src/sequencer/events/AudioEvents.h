#pragma once

#include "engine/math/Curve.h"
#include "sequencer/events/SFXSettings.h"
#include "sequencer/model/KEvent.h"

namespace Kyrra {

using Tavrin::Omber::Common::Audio::MusicSnapshot;
using Tavrin::Omber::Common::Audio::MusicType;

class KPlayMusicEvent final : public KEvent {
public:
    MusicType Group = MusicType::Special;
    std::string AudioKey;
    bool Loop = true;
    float CrossFadeTime = 0, StartOffset = 0;  // seconds
    float Volume = 1, Pitch = 1;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(72);
        v({"Group", 1}, Group);
        v({"AudioKey", 2}, AudioKey);
        v({"Loop", 3, Unless(1)}, Loop);
        v({"CrossFadeTime", 4}, CrossFadeTime);
        v({"StartOffset", 5}, StartOffset);
        v({"Volume", 6}, Volume);
        v({"Pitch", 7}, Pitch);
    }
    std::string EventName() const override { return "Music"; }
    void OnTrigger() override;
    int GetMaxLength() const override { return 1; }
};

class KStopMusicEvent final : public KEvent {
public:
    MusicType Group = MusicType::Special;
    float FadeOutTime = 0;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(73);
        v({"Group", 1}, Group);
        v({"FadeOutTime", 2}, FadeOutTime);
    }
    std::string EventName() const override { return "Music"; }
    void OnTrigger() override;
    int GetMaxLength() const override { return 1; }
};

class KSwitchMusicStateEvent final : public KEvent {
public:
    MusicSnapshot Snapshot = MusicSnapshot::Main;
    float TransitionTime = 1;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(74);
        v({"Snapshot", 1}, Snapshot);
        v({"TransitionTime", 2, Unless(1)}, TransitionTime);
    }
    std::string EventName() const override { return "Switch Music State"; }
    void OnTrigger() override;
    int GetMaxLength() const override { return 1; }
};

class KSFXTriggerEvent final : public KEvent, public SFXSettings {
public:
    KSFXTriggerEvent() = default;
    KSFXTriggerEvent(std::string audioKey, int frame, float volume, float pitch);

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(70);
        SFXFields(v);
    }
    std::string EventName() const override { return "SFX Trigger"; }
    void OnTrigger() override { PlayOrStop(); }
    int GetMaxLength() const override { return 1; }
};

// A sound that goes on as long as the event, as loud as its curve says.
class KSFXLoopedTrackEvent final : public KEvent {
public:
    AudioSFXType Type = AudioSFXType::SFX;
    std::string Tag, AudioKey;
    Curve VolumeCurve;
    float pitch = 1, offset = 0;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(71);
        v({"Type", 1}, Type);
        v({"Tag", 2}, Tag);
        v({"AudioKey", 3}, AudioKey);
        v({"VolumeCurve", 4}, VolumeCurve);
        v({"pitch", 5, Unless(1)}, pitch);
        v({"offset", 6}, offset);
    }
    std::string EventName() const override { return "SFX Looped Track"; }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override;

private:
    struct State {
        std::string realTag;
    };
    RunTime<State> _now;
};

}  // namespace Kyrra
