#pragma once

#include <string>

#include "account/ModalPanel.h"
#include "ui/shell/PageQueue.h"

namespace Engine {
class App;
}
namespace Tavrin::Nimbra {
class INimbraUser;
}
namespace Tavrin::Omber {
class QualitySettingManager;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

// Shows developers who plays where, and lets them begin anew as somebody else.
class DebugConsolePresenter {
public:
    // All outlive it.
    DebugConsolePresenter(Engine::App& app, IDebugConsoleView& view, const PageServices& services,
                          Nimbra::INimbraUser& nimbraUser, std::string host, QualitySettingManager& quality);

    // Accepts whether the game has to begin anew.
    Tessel::Routine Run(Tessel::IReturn<bool>& retNeedRestart);

private:
    void ShowQuality();
    void BeginAnew();

    Engine::App& _app;
    IDebugConsoleView& _view;
    const PageServices& _services;
    Nimbra::INimbraUser& _nimbraUser;
    const std::string _host;  // the game server
    QualitySettingManager& _quality;
    PageQueue _cmdQueue;
    bool _isGraphicsQualityChanged = false, _needRestart = false;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
