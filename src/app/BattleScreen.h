#pragma once

#include <memory>

#include "async/composable/CoroutineExecuter.h"
#include "ui/common/AudioLoaders.h"
#include "ui/common/AudioManagerPresenter.h"
#include "ui/common/BackButtonIntermediate.h"

namespace Engine {
class App;
}
namespace GamePlay {
class CustomUIController;
}
namespace Tavrin::Omber::Common::Audio {
class AudioSourceManager;
}

namespace Tavrin::Omber {

class RoadStage;

// What a fight on the road has around it: board, assistants and dialogs, sounds, and the way out. It is there before
// anybody who fights, so that they get their displays.
class BattleScreen {
public:
    explicit BattleScreen(Engine::App& app);

    // For this stage, which outlives what is played.
    void Open(RoadStage& stage);

private:
    // Whoever wants to leave is asked first.
    Tessel::Routine WatchTheWayOut(Engine::Ref<RoadStage> stage);

    Engine::App& _app;
    Common::BackButtonIntermediate _backButton;
    std::shared_ptr<Common::Audio::SoundFiles> _sounds;
    Common::Audio::AudioSourceManager& _sources;  // stays with the program
    Common::Audio::AudioManagerPresenter _audio;
    Engine::Ref<GamePlay::CustomUIController> _ui;
    Dravel::CoroutineExecuter _executer;
};

}  // namespace Tavrin::Omber
