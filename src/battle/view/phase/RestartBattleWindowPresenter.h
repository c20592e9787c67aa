#pragma once

#include <memory>

#include "async/monads/Monad.h"
#include "battle/view/stage/IBattleUI.h"

class BattleData;

namespace GamePlay {

// Asks what shall happen now that the whole team has fallen: an offer to get up again for gems, or only the notice that
// it is over.
class RestartBattleWindowPresenter {
public:
    enum class Result { None = 0, Restart = 1, Quit = 2, Error = 3 };

    // None: there is nobody to ask, and the battle is lost.
    explicit RestartBattleWindowPresenter(IBattleUI* uiController) : _uiController(uiController) {}

    // The gems are those that the player has.
    Tavrin::Tessel::Routine Enter(std::shared_ptr<BattleData> playerBattleData, int playerGem,
                                  Tavrin::Tessel::IReturn<Result>& answer);

private:
    Tavrin::Tessel::Routine OfferRevive(const BattleData& data, int playerGem, Result& answer);
    Tavrin::Tessel::Routine TellGameOver();

    Engine::Ref<IBattleUI> _uiController;
};

}  // namespace GamePlay
