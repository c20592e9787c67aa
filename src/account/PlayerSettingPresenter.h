#pragma once

#include <functional>
#include <memory>
#include <string>

#include "account/GraphicQualityPanel.h"
#include "account/PlayerSettingPanel.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Omber {
class QualitySettingManager;
}

namespace Tavrin::Omber::GUI {

// What opens from the player's settings. Each ends when he is back.
struct SettingPages {
    Tessel::RoutineFunction<> language, volume, playerName, portrait, socialId;
    std::function<std::shared_ptr<IGraphicQualityView>()> quality;
    // The account's own settings; true when the player has logged out. None: there are none.
    Tessel::RoutineFunction<Tessel::IReturn<bool>&> account;
};

// The player's own page, from which all settings are reached, one at a time.
class PlayerSettingPresenter {
public:
    // All but the pages outlive it.
    PlayerSettingPresenter(IPlayerSettingView& view, const PageServices& services, QualitySettingManager& quality,
                           SettingPages pages);

    // Accepts whether the game has to begin anew.
    Tessel::Routine Run(Tessel::IReturn<bool>& result);

private:
    void ListenToPage();
    void ShowExp();
    Tessel::Routine Show(Gyre::Block page);
    Tessel::Routine LoadPortrait(std::string avatarId);
    Tessel::Routine RunChangeQuality();
    Tessel::Routine EnterSettingKit();

    IPlayerSettingView& _view;
    const PageServices& _services;
    QualitySettingManager& _quality;
    const SettingPages _pages;
    PageQueue _cmdQueue;
    bool _needRestart = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
