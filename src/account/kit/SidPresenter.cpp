#include "account/kit/SidPresenter.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

SidPresenter::SidPresenter(Params params) : _params(std::move(params)) {
    LeaveOn(_params.View.OnBack, _params.BackIntent);
    LeaveOn(_params.View.OnCancel, _params.BackIntent);
    DoOn(_params.View.OnConfirm, [this] { return Change(); });
}

Routine SidPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    Open();
    co_yield Serve(_params.View, ret);
}

Routine SidPresenter::Change() {
    const std::string sid = _params.View.NewSid();
    co_yield _params.SidPopupView.Show(sid);
    if (_params.SidPopupView.Result()) {
        const auto change = _params.NimbraUser.ModifySocialId(sid, true);
        co_yield WithLoading(_params.LoadingView, change->Do());
        if (change->Error()) {
            co_yield FailPopup(_params.PopupView, change->Error());
            co_return;  // he may try again
        }
        _params.ProfileModel.UpdateSid(change->Result());
    }
    LeaveTo(_params.BackIntent);
}

}  // namespace Tavrin::TavrinPass
