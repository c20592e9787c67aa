#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "ui/common/BackButtonIntermediate.h"

namespace Engine {
class App;
}
namespace GamePlay {
class CustomUIController;
}

namespace Tavrin::Omber {

class RoadStage;

// What a fight on the road has around it: board, assistants, dialogs, and the way out. It is there before anybody who
// fights, so that they get their displays.
class BattleScreen {
public:
    explicit BattleScreen(Engine::App& app);

    void Open(RoadStage& stage);

private:
    // Whoever wants to leave is asked first.
    Tessel::Routine WatchTheWayOut(Engine::Ref<RoadStage> stage);

    Engine::App& _app;
    Common::BackButtonIntermediate _backButton;
    Engine::Ref<GamePlay::CustomUIController> _ui;
    Dravel::CoroutineExecuter _executer;
};

}  // namespace Tavrin::Omber
