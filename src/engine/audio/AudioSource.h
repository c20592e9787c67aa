#pragma once

#include <memory>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/Component.h"

namespace Engine {

struct Voice;

// Plays one clip at a time. Its clock is real time multiplied by the pitch, whether anything is heard or not. A source
// that has ended isn't playing and stands at 0; a paused one keeps its time.
class AudioSource : public Component {
public:
    ~AudioSource() override;
    void Fields(FieldVisitor& v) override;
    static void Methods(MethodList& m) { m("PlaySound", &AudioSource::Play); }
    void OnEnable() override {
        if (_playsAtStart) Play();
    }
    void OnDisable() override { Stop(); }

    const AssetRef<AudioClip>& Clip() const { return _clip; }
    // Stops what is playing.
    void SetClip(AssetRef<AudioClip> clip);
    const AssetRef<MixerGroup>& Group() const { return _group; }
    void SetGroup(AssetRef<MixerGroup> group) { _group = std::move(group); }
    float Volume() const { return _volume; }
    void SetVolume(float volume) { _volume = volume; }
    float Pitch() const { return _pitch; }
    void SetPitch(float pitch);
    bool IsLooping() const { return _loop; }
    void SetLooping(bool loop);

    // In seconds of the clip; beyond its end is the end.
    float Time() const;
    void SetTime(float time);

    // From its time on; if it is playing, anew from the beginning.
    void Play();
    void Stop();
    void Pause();
    // Goes on after a pause, and only then.
    void Resume();
    bool IsPlaying() const;

private:
    friend class Audio;

    void Begin();
    // Brings time and state up to now.
    void Advance() const;
    // What is heard no longer fits.
    void Silence() const;

    AssetRef<AudioClip> _clip;
    AssetRef<MixerGroup> _group;
    float _volume = 1, _pitch = 1;
    bool _loop = false;
    bool _playsAtStart = false;

    mutable bool _playing = false;
    bool _paused = false;
    mutable double _time = 0;
    mutable double _since = 0;  // the real time at which it stood at _time
    double _begin = 0;          // where in the clip it last began to play or was set to
    mutable std::shared_ptr<Voice> _voice;
};

}  // namespace Engine
