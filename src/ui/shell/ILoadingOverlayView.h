#pragma once

#include <utility>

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
    explicit OverlayGuard(Engine::Ref<ILoadingOverlayView> overlay) : _overlay(std::move(overlay)) {
        if (_overlay) _overlay->Show();
    }
    OverlayGuard(const OverlayGuard&) = delete;
    ~OverlayGuard() {
        if (_overlay) _overlay->Hide();
    }

private:
    Engine::Ref<ILoadingOverlayView> _overlay;
};

}  // namespace Tavrin::Omber::GUI
