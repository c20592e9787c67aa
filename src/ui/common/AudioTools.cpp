/*
 * Plays a clip on a copy of the source's object and has that copy destroyed later, so the source
 * passed in is neither moved nor started.
 */
#include "ui/common/AudioTools.h"

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace Tavrin::Omber {

void AudioTools::Shoot(const Engine::AudioSource& audioSource, const Engine::Vector3& position) {
    if (!audioSource.Clip()) {
        return Engine::Log::Warning("[Omber] Cannot play audio source with no audio clip [" +
                                    audioSource.Object().Name() + "]");
    }
    Engine::AudioSource* const shot = Engine::Instantiate(&audioSource, {.position = position});
    // The delay below is game time: 2 seconds of sound at time scale 0.5 give 1. The floor of 0.01
    // keeps a stopped clock from making it zero.
    shot->Play();
    // Sounds keep to real time, and objects go by the game's.
    Destroy(&shot->Object(), shot->Clip()->Length() * std::max(shot->Clock().TimeScale(), 0.01f));
}

}  // namespace Tavrin::Omber
