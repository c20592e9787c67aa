#include "account/kit/SidPresenter.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

SidPresenter::SidPresenter(Params params) : _params(std::move(params)) {
    for (Engine::Signal<>* const event : {&_params.View.OnBack, &_params.View.OnCancel}) {
        event->Connect(_connections, [this] {
            if (_cmdQueue.IsReady()) _cmdQueue.Interrupt();
        });
    }
    _params.View.OnConfirm.Connect(_connections, [this] { _cmdQueue.TryRun([this] { return Change(); }); });
}

Routine SidPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    _cmdQueue.Open();
    co_yield _params.View.Enter();
    co_yield _cmdQueue.Serve();
    ret.Accept(_params.BackIntent);
    co_yield _params.View.Leave();
}

Routine SidPresenter::Change() {
    const std::string sid = _params.View.NewSid();
    co_yield _params.SidPopupView.Show(sid);
    if (_params.SidPopupView.Result()) {
        const auto change = _params.NimbraUser.ModifySocialId(sid, true);
        co_yield change->Do();
        if (change->Error()) {
            co_yield FailPopup(_params.PopupView, change->Error());
            co_return;  // he may try again
        }
        _params.ProfileModel.UpdateSid(change->Result());
    }
    _cmdQueue.Interrupt();
}

}  // namespace Tavrin::TavrinPass
