/*
 * Keeps the place in the clip by the real clock: Advance adds the real time since _since, times
 * the pitch, to _time, and IsPlaying and Time call it before they answer. The voice is only what
 * is heard of this; Silence releases and forgets it, while Begin notes a new start and hands the
 * source to Audio.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioOutput.h"

namespace Engine {

AudioSource::~AudioSource() { Silence(); }

void AudioSource::Fields(FieldVisitor& v) {
    v("clip", _clip);
    v("group", _group);
    v("volume", _volume);
    v("pitch", _pitch);
    v("loop", _loop);
    v("playsAtStart", _playsAtStart);
}

void AudioSource::SetClip(AssetRef<AudioClip> clip) {
    Stop();
    _clip = std::move(clip);
}

void AudioSource::SetPitch(float pitch) {
    // What has passed still counts at the old pitch: 2 s at pitch 1 and then 2 s at 0.5 make 3 s.
    Advance();
    _pitch = std::max(pitch, 0.0f);
}

void AudioSource::SetLooping(bool loop) {
    Advance();
    _loop = loop;
}

void AudioSource::Silence() const {
    if (_voice) _voice->released = true;
    _voice.reset();
}

void AudioSource::Advance() const {
    if (!_playing) return;
    const double now = Clock().RealTime(), length = _clip ? _clip->Length() : 0;
    _time += (now - std::exchange(_since, now)) * _pitch;
    if (_time < length) return;
    if (_loop && length > 0) {
        // A clip of 4 s that has come to 9 s stands at 1 s.
        _time = std::fmod(_time, length);
        return;
    }
    // Its voice runs out by itself.
    _playing = false;
    _time = 0;
    _voice.reset();
}

bool AudioSource::IsPlaying() const {
    Advance();
    return _playing;
}

float AudioSource::Time() const {
    Advance();
    return static_cast<float>(_time);
}

void AudioSource::SetTime(float time) {
    Advance();
    _begin = _time = std::clamp(time, 0.0f, _clip ? _clip->Length() : 0);
    Silence();
}

void AudioSource::Play() {
    // A paused source isn't playing, so it keeps its time and goes on from there.
    if (IsPlaying()) _time = 0;
    Begin();
}

void AudioSource::Begin() {
    Silence();
    _paused = false;
    if (!_clip) return;
    _playing = true;
    _begin = _time;
    _since = Clock().RealTime();
    App::Current().Part<Audio>().Begin(*this);
}

void AudioSource::Stop() {
    Silence();
    _playing = _paused = false;
    _time = 0;
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    Silence();
    _playing = false;
    _paused = true;
}

void AudioSource::Resume() {
    if (_paused) Begin();
}

}  // namespace Engine
