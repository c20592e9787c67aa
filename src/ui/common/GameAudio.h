#pragma once

#include <memory>

#include "engine/core/App.h"
#include "engine/core/Referable.h"

namespace Tavrin::Omber::Common::Audio {

class AudioManagerPresenter;
class AudioSourceManager;
class IAudioClipLoader;
class IAudioManagerPresenter;

// The game's one audio manager, as loud as the player has set it: `Part<GameAudio>().Presenter()`. Whoever composes a
// scene hands it on; what a template alone describes, such as a button's sound, asks here.
class GameAudio final : public Engine::AppPart {
public:
    explicit GameAudio(Engine::App& app);
    ~GameAudio() override;

    IAudioManagerPresenter& Presenter();

private:
    std::shared_ptr<IAudioClipLoader> _files, _music;
    Engine::Ref<AudioSourceManager> _backEnd;
    std::unique_ptr<AudioManagerPresenter> _presenter;
};

}  // namespace Tavrin::Omber::Common::Audio
