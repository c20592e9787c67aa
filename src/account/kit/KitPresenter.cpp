/*
 * Lets a page's signals choose an intent or run work through one queue, then hands the choice
 * over.
 */
#include "account/kit/KitPresenter.h"

namespace Tavrin::TavrinPass {

void KitPresenter::LeaveOn(Engine::Signal<>& event, const Gyre::Intent& next) {
    event.Connect(_connections, [this, next] {
        if (_cmdQueue.IsReady()) LeaveTo(next);
    });
}

void KitPresenter::DoOn(Engine::Signal<>& event, Gyre::Block work) {
    event.Connect(_connections, [this, work] { _cmdQueue.TryRun(work); });
}

void KitPresenter::LeaveTo(Gyre::Intent next) {
    // Set before the queue is interrupted, so Serve finds it when it goes on.
    _next = std::move(next);
    _cmdQueue.Interrupt();
}

Tessel::Routine KitPresenter::Serve(IKitPage& page, Tessel::IReturn<Gyre::Intent>& ret) {
    co_yield page.Enter();
    co_yield _cmdQueue.Serve();
    ret.Accept(_next);
    co_yield page.Leave();
}

}  // namespace Tavrin::TavrinPass
