#pragma once

#include <functional>

#include "async/intents/Intent.h"
#include "guild/model/GuildModelParams.h"

namespace Tavrin::Omber::Common {
class IBackButtonRegister;
}
namespace Tavrin::Omber::GUI {
class ILoadingOverlayView;
class IWarningView;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber::GUI::Guild {

class IGuildCreatePopupView {
public:
    virtual ~IGuildCreatePopupView() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
    virtual void SetCoin(int amount, bool enough) = 0;
    virtual void SetRing(int amount, bool enough) = 0;
    virtual void EnableCreateButton() = 0;
    virtual void DisableCreateButton() = 0;
    virtual Tessel::Routine DisplayGuildNameDuplicatedPanel() = 0;

    Engine::Signal<> OnExitButtonClicked;
    Engine::Signal<const std::string&> OnCreateButtonClicked;  // the name
};

// Founds a guild. What it costs is known here; what is paid, the server says.
class GuildCreatePanelPresenter {
public:
    static constexpr int CREATE_GUILD_COIN = 2000, CREATE_GUILD_RING = 20;  // and something has to be left

    // All outlive it.
    struct Parts {
        std::function<std::shared_ptr<IGuildCreatePopupView>()> openView;
        const GuildModelParams& guild;
        IWarningView& warningView;
        Common::IBackButtonRegister& backButton;
        Engine::Ref<ILoadingOverlayView> loadingIcon = {};  // may be none
    };
    explicit GuildCreatePanelPresenter(Parts parts) : _parts(std::move(parts)) {}

    // Until it is closed: whether there is a new guild. A failure was shown.
    Tessel::MonadPtr<bool> Run();

private:
    struct Context;
    using SharedContext = std::shared_ptr<Context>;

    Gyre::Intent InitialState(SharedContext context);
    Gyre::Intent UserInteractionState(SharedContext context);
    Gyre::Intent OperationState(SharedContext context, std::string name);
    Gyre::Intent LeaveState(SharedContext context, bool created, Engine::ErrorPtr error = nullptr);

    const Parts _parts;
};

}  // namespace Tavrin::Omber::GUI::Guild
