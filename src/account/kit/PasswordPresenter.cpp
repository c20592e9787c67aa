#include "account/kit/PasswordPresenter.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

PasswordPresenter::PasswordPresenter(Params params) : _params(std::move(params)) {
    LeaveOn(_params.View.OnBack, _params.BackIntent);
    LeaveOn(_params.View.OnCancel, _params.BackIntent);
    DoOn(_params.View.OnConfirm, [this] { return Change(); });
}

Routine PasswordPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    Open();
    _params.View.Init();
    co_yield Serve(_params.View, ret);
}

Routine PasswordPresenter::Change() {
    const std::string old = _params.View.OriginalPassword(), wanted = _params.View.NewPassword();
    if (!_params.LoginModel.AuthCode()) {
        const auto auth = _params.Nimbra.EmailAuth(_params.ProfileModel.Email(), old);
        co_yield WithLoading(_params.LoadingView, auth->Do());
        if (auth->Error()) {
            _params.View.DisplayPasswordErrorMsg(true);
            co_return;
        }
        _params.LoginModel.SaveAuthCode(auth->Result().AuthCode);
    }
    const auto change = _params.NimbraUser.ChangePassword(_params.LoginModel.AuthCode().value_or(""), old, wanted);
    co_yield WithLoading(_params.LoadingView, change->Do());
    if (change->Error()) {
        _params.View.DisplayPasswordErrorMsg(true);
        co_return;
    }
    co_yield _params.PopupView.Show("OPERATION_SUCCESS", "PASSWORD_MODIFY_FINISH");
    LeaveTo(_params.BackIntent);
}

}  // namespace Tavrin::TavrinPass
