#pragma once

#include "async/executors/Defer.h"
#include "engine/core/Referable.h"

namespace Tavrin::Omber::GUI {

// Lies over everything, and takes the pointer, while the game waits for a server.
class ILoadingOverlayView {
public:
    virtual ~ILoadingOverlayView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

// Shows the overlay for as long as this lives:
//     OverlayGuard waiting(_loadingOverlay);
//     const auto claimed = co_yield _user.ClaimMail(id);
class OverlayGuard {
public:
    explicit OverlayGuard(Engine::Ref<ILoadingOverlayView> overlay) {
        if (!overlay) return;
        _hide.Add([overlay] {
            if (overlay) overlay->Hide();
        });
        overlay->Show();
    }

private:
    Tessel::Defer _hide;
};

}  // namespace Tavrin::Omber::GUI
