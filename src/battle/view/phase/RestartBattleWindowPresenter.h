#pragma once

#include "async/monads/Monad.h"
#include "battle/view/stage/IBattleUI.h"

class BattleData;

namespace GamePlay {

// Asks what shall happen now that the whole team has fallen: an offer to get up again for gems, or only the notice that
// it is over.
class RestartBattleWindowPresenter {
public:
    enum class Result { None = 0, Restart = 1, Quit = 2, Error = 3 };

    // Without dialogs there is nobody to ask, and the battle is lost.
    explicit RestartBattleWindowPresenter(IBattleUI& uiController) : _uiController(&uiController) {}

    // The run outlives the routine.
    Tavrin::Tessel::Routine Enter(const BattleData& run, Tavrin::Tessel::IReturn<Result>& answer);

private:
    Tavrin::Tessel::Routine OfferRevive(const BattleData& run, Result& answer);
    Tavrin::Tessel::Routine TellGameOver();

    Engine::Ref<IBattleUI> _uiController;
};

}  // namespace GamePlay
