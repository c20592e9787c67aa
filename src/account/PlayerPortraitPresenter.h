#pragma once

#include <string>
#include <vector>

#include "account/PlayerPortraitPanel.h"

namespace Tavrin::Omber::GUI {

// Has the player choose one of his portraits.
class PlayerPortraitPresenter {
public:
    enum class Status { Selecting = 0, Confirm = 1, Cancel = 2 };

    // Both outlive it.
    PlayerPortraitPresenter(IPlayerPortraitView& view, const PageServices& services);

    // Fails when the player has to log in again.
    Tessel::Routine Run();

private:
    // The pictures of the player's avatars, in their order. The tables may not know some of them.
    std::vector<std::string> OwnedPortraits() const;
    // The first avatar with this picture; empty without one.
    std::string AvatarOf(const std::string& portraitId) const;

    IPlayerPortraitView& _view;
    const PageServices& _services;
    Status _status = Status::Selecting;
    std::string _selectedPortraitId;  // the name of a picture
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
