#pragma once

#include <memory>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/core/App.h"

namespace Engine {

class AudioOutput;
class Registry;

// All that sounds. Sources keep their time in silence too, until a device is opened.
class Audio : public AppPart {
public:
    explicit Audio(App& app);
    ~Audio() override;
    void Pause(bool paused) override;

    // Lets the player hear it. Without a device everything goes on in silence; that is logged.
    void OpenDevice();

    Engine::Mixer& Mixer() { return _mixer; }

    // A source begins to play, or goes on after a pause.
    Signal<const AudioSource&> Started;

private:
    friend class AudioSource;

    void Begin(AudioSource& source);
    void Sound(AudioSource& source);
    void Update();

    Engine::Mixer _mixer;
    std::vector<Ref<AudioSource>> _playing;
    std::unique_ptr<AudioOutput> _output;
    bool _muted = false;
};

// The components of this folder.
void RegisterAudio(Registry& registry);

}  // namespace Engine
