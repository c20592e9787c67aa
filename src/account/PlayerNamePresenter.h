#pragma once

#include <string>

#include "account/PlayerNamePanel.h"
#include "ui/shell/PageQueue.h"

namespace Engine {
class Random;
}

namespace Tavrin::Omber::GUI {

// Asks the player for a name, and has the server take it.
class PlayerNamePresenter {
public:
    static constexpr const char* DEFAULT_PLAYER_NAME_KEY = "Metagame/default_playerName";

    // All outlive it.
    PlayerNamePresenter(IPlayerNameView& view, const PageServices& services, Engine::Random& random);

    // With a name that is made up, or with the present one. Fails when the player has to log in again.
    Tessel::Routine Run(bool useDefaultName, bool hideCancelButton);

    // The window has come, and gone, with a new name or without. The second isn't raised when Run() fails.
    Engine::Signal<> OnEnterEnded, OnLeaveEnded;

private:
    std::string MakeUpName() const;
    void Confirm();
    Tessel::Routine UpdatePlayerName();

    IPlayerNameView& _view;
    const PageServices& _services;
    Engine::Random& _random;
    std::string _targetName;
    PageQueue _cmdQueue;
    Engine::ErrorPtr _sessionOver;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
