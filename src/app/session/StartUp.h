#pragma once

#include <functional>

#include "app/session/Session.h"
#include "app/session/SessionSteps.h"
#include "data/vexil/VexilClient.h"

namespace Tavrin::Omber {

// Brings the program from nothing to a player who is logged in, plays his session, and begins anew when that has ended.
// Whatever goes wrong on the way is shown to him, and then it begins anew as well.
class StartUp {
public:
    // The function tells whether the logo is still to be seen.
    StartUp(Device& device, SessionSteps steps, std::function<bool()> showsLogo);

    // Never ends.
    Tessel::Routine Run();

private:
    Tessel::Routine Pass();
    Tessel::Routine Connect(Session& session);
    Tessel::Routine AskServices(Session& session);
    Tessel::Routine ShowTitle(Session& session);
    Tessel::Routine LogIn(Session& session);
    Tessel::Routine OpenAssets(Session& session);
    Tessel::Routine LoadTexts(Session& session);
    Tessel::Routine WaitForLogo() const;
    Tessel::Routine Show(Engine::ErrorPtr error);

    void MakeClients(Session& session);
    Tessel::MonadPtr<std::shared_ptr<Dunmore::ICachedBundleSource>> OpenBundles(Session& session);
    Tessel::MonadPtr<std::shared_ptr<Dunmore::IAssetLoader>> MakeAssetLoader(const Session& session);

    Device& _device;
    SessionSteps _steps;
    std::function<bool()> _showsLogo;
    Vexil::VexilClient _tables;
};

}  // namespace Tavrin::Omber
