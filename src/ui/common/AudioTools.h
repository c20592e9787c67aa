#pragma once

namespace Engine {
class AudioSource;
struct Vector3;
}  // namespace Engine

namespace Tavrin::Omber::AudioTools {

// Plays a source's clip once somewhere else, on a copy of the source's object that goes with the sound.
void Shoot(const Engine::AudioSource& audioSource, const Engine::Vector3& position);

}  // namespace Tavrin::Omber::AudioTools
