#pragma once

#include <concepts>
#include <string>

#include "async/monads/Job.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/model/IGuildModel.h"
#include "net/http/RequestError.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/ITabPresenter.h"

namespace Tavrin::Omber::GUI {
class IWarningView;
}

namespace Tavrin::Omber::GUI::Guild {

// Base of the guild's pages: they first ask whether the player still belongs where they lead. Whoever doesn't fails
// with DO_NOT_HAVE_GUILD or ALREADY_HAVE_GUILD; whoever wants to be elsewhere by then doesn't see the page.
template <std::derived_from<ITabPresenter> Base = ITabPresenter>
class GuildPageHost : public Base {
public:
    Gyre::Routine Run(std::string, Tessel::IReturn<Gyre::Block>& ret) final {
        _isInterrupted = false;
        const auto check = Check();
        {
            const OverlayGuard loading(_loadingIcon);
            co_yield Tessel::DoUnless(check, _isInterrupted);
        }
        // Whoever was shown out hears it, though the same answer has the tab begin anew.
        const bool isShownOut =
            check->Error() && Net::NetErrorCode(*check->Error()) == GuildErrorCodeString::DO_NOT_HAVE_GUILD;
        if (_isInterrupted && !isShownOut) co_return;
        if (check->Error()) {
            ret.Fail(check->Error());
        } else {
            co_yield RunPage(check->Result(), ret);
        }
    }
    void Interrupt(std::string) final {
        _isInterrupted = true;
        InterruptPage();
    }

protected:
    // All outlive it; there may be no icon.
    GuildPageHost(const std::shared_ptr<IGuildModel>& model, IWarningView& warningView,
                  Engine::Ref<ILoadingOverlayView> loadingIcon)
        : _model(model), _warningView(warningView), _loadingIcon(loadingIcon) {}

    virtual Tessel::MonadPtr<bool> Check() = 0;
    virtual Gyre::Routine RunPage(bool enrolled, Tessel::IReturn<Gyre::Block>& ret) = 0;
    virtual void InterruptPage() = 0;

    const std::shared_ptr<IGuildModel>& _model;
    IWarningView& _warningView;

private:
    Engine::Ref<ILoadingOverlayView> _loadingIcon;
    bool _isInterrupted = false;
};

}  // namespace Tavrin::Omber::GUI::Guild
