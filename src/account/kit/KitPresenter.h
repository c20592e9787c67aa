#pragma once

#include "async/intents/Intent.h"
#include "engine/core/Signal.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::TavrinPass {

class IKitPage {
public:
    virtual ~IKitPage() = default;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;
};

// Base of those who run the account's pages: what the player asks of one is done one thing at a time, and at last he
// chooses where to go.
class KitPresenter {
protected:
    // Both are void while the page comes, goes or does something.
    void LeaveOn(Engine::Signal<>& event, const Gyre::Intent& next);
    void DoOn(Engine::Signal<>& event, Gyre::Block work);

    // A new visit begins. What comes before the page may choose where to go already.
    void Open() { _cmdQueue.Open(); }
    Tessel::Routine Serve(IKitPage& page, Tessel::IReturn<Gyre::Intent>& ret);
    // After what is being done.
    void LeaveTo(Gyre::Intent next);

    Gyre::Intent _next;  // once the page closes
    Engine::Connections _connections;

private:
    Omber::GUI::PageQueue _cmdQueue;
};

}  // namespace Tavrin::TavrinPass
