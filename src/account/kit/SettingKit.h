#pragma once

#include <string>

#include "async/monads/Monad.h"
#include "engine/data/AssetRef.h"
#include "net/nimbra/INimbraClient.h"

namespace Engine {
class App;
class Sprite;
}  // namespace Engine

namespace Tavrin::TavrinPass {

// The account of whoever plays. A guest is offered to tie it to an address; others change their social id and password,
// and log out.
class SettingKit {
public:
    // All outlive it.
    SettingKit(Engine::App& app, Nimbra::INimbraUser& nimbraUser, Nimbra::INimbraClient& nimbraClient,
               std::string optInUrl, Engine::AssetRef<Engine::Sprite> gameLogo)
        : _app(app),
          _nimbraUser(nimbraUser),
          _nimbraClient(nimbraClient),
          _optInUrl(std::move(optInUrl)),
          _gameLogo(std::move(gameLogo)) {}

    // Accepts whether the device no longer knows the player.
    Tessel::Routine Run(Tessel::IReturn<bool>& ret);

private:
    Engine::App& _app;
    Nimbra::INimbraUser& _nimbraUser;
    Nimbra::INimbraClient& _nimbraClient;
    const std::string _optInUrl;
    const Engine::AssetRef<Engine::Sprite> _gameLogo;
};

}  // namespace Tavrin::TavrinPass
