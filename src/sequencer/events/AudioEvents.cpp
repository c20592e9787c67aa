#include "sequencer/events/AudioEvents.h"

#include "sequencer/stage/ILevelStage.h"

namespace Kyrra {
namespace {

// Silence without a level.
void WithAudio(auto&& use) {
    if (auto* audio = ILevelStage::Current().Scenery().MainAudioPresenter()) use(*audio);
}

}  // namespace

void KPlayMusicEvent::OnTrigger() {
    WithAudio([&](auto& audio) { audio.PlayMusic(AudioKey, Group, Loop, Volume, CrossFadeTime, Pitch, StartOffset); });
}

void KStopMusicEvent::OnTrigger() {
    WithAudio([&](auto& audio) { audio.StopMusic(Group, FadeOutTime); });
}

void KSwitchMusicStateEvent::OnTrigger() {
    WithAudio([&](auto& audio) { audio.SwitchSnapshot(Snapshot, TransitionTime); });
}

KSFXTriggerEvent::KSFXTriggerEvent(std::string audioKey, int frame, float volume, float pitch) {
    AudioKey = std::move(audioKey);
    Volume = volume;
    this->pitch = pitch;
    SetFrameRange({frame, frame + 1});
}

void KSFXLoopedTrackEvent::OnTrigger() {
    WithAudio([&](auto& audio) {
        _now->realTag = audio.PlaySFX(AudioKey, Type, Tag, true, VolumeCurve.Evaluate(0), 0, pitch, offset);
    });
}

void KSFXLoopedTrackEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    const float volume = VolumeCurve.Evaluate(std::clamp(Fraction(timeSinceTrigger), 0.0f, 1.0f));
    WithAudio([&](auto& audio) { audio.SetVolume(_now->realTag, volume); });
}

void KSFXLoopedTrackEvent::OnFinish() {
    WithAudio([&](auto& audio) { audio.StopSFX(_now->realTag, 0); });
}

}  // namespace Kyrra
