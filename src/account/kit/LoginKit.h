#pragma once

#include <optional>
#include <string>

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "net/nimbra/INimbraClient.h"
#include "ui/shell/ILoadingOverlayView.h"

namespace Engine {
class App;
class Sprite;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class KitView;
class LoginModel;

// Finds out who plays. Whom the device knows is in without a page, if the account service knows him too. For a guest
// who plays already, it ties his account to an address.
class LoginKit {
public:
    // All outlive it. The address is that of the account service's own pages; the overlay is for whoever sees none.
    LoginKit(Engine::App& app, Nimbra::INimbraClient& nimbra, std::string optInUrl,
             Engine::AssetRef<Engine::Sprite> gameLogo, Engine::Ref<Omber::GUI::ILoadingOverlayView> overlay)
        : LoginKit(app, nimbra, nullptr, std::move(optInUrl), std::move(gameLogo), std::move(overlay)) {}
    LoginKit(Engine::App& app, Nimbra::INimbraClient& nimbra, Nimbra::INimbraUser* nimbraUser, std::string optInUrl,
             Engine::AssetRef<Engine::Sprite> gameLogo, Engine::Ref<Omber::GUI::ILoadingOverlayView> overlay = {})
        : _app(app),
          _nimbra(nimbra),
          _nimbraUser(nimbraUser),
          _optInUrl(std::move(optInUrl)),
          _gameLogo(std::move(gameLogo)),
          _overlay(std::move(overlay)) {}

    Tessel::Routine Run();
    // Of the last login or transfer; none when there was none.
    const std::optional<Nimbra::LoginResult>& Result() const { return _result; }

private:
    Tessel::Routine RunPages(KitView& view, LoginModel& model, bool beginsWithEmail);
    // Whether the pages are to be shown after all.
    Tessel::Routine LogInGuest(KitView& view, LoginModel& model, bool& isUnknown);

    Engine::App& _app;
    Nimbra::INimbraClient& _nimbra;
    Nimbra::INimbraUser* const _nimbraUser;
    const std::string _optInUrl;
    const Engine::AssetRef<Engine::Sprite> _gameLogo;
    const Engine::Ref<Omber::GUI::ILoadingOverlayView> _overlay;
    std::optional<Nimbra::LoginResult> _result;
};

// The same for whoever is to have an address.
class EmailOnlyLoginKit {
public:
    // Both outlive it.
    EmailOnlyLoginKit(Engine::App& app, Nimbra::INimbraClient& nimbra) : _app(app), _nimbra(nimbra) {}

    Tessel::Routine Run();
    // None when the player has gone back.
    const std::optional<Nimbra::LoginResult>& LoginResult() const { return _loginResult; }

private:
    Engine::App& _app;
    Nimbra::INimbraClient& _nimbra;
    std::optional<Nimbra::LoginResult> _loginResult;
};

}  // namespace Tavrin::TavrinPass
