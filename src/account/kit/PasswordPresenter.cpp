#include "account/kit/PasswordPresenter.h"

namespace Tavrin::TavrinPass {

using Tessel::Routine;

PasswordPresenter::PasswordPresenter(Params params) : _params(std::move(params)) {
    for (Engine::Signal<>* const event : {&_params.View.OnBack, &_params.View.OnCancel}) {
        event->Connect(_connections, [this] {
            if (_cmdQueue.IsReady()) _cmdQueue.Interrupt();
        });
    }
    _params.View.OnConfirm.Connect(_connections, [this] { _cmdQueue.TryRun([this] { return Change(); }); });
}

Routine PasswordPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    _cmdQueue.Open();
    _params.View.Init();
    co_yield _params.View.Enter();
    co_yield _cmdQueue.Serve();
    ret.Accept(_params.BackIntent);
    co_yield _params.View.Leave();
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
    co_yield change->Do();
    if (change->Error()) {
        _params.View.DisplayPasswordErrorMsg(true);
        co_return;
    }
    co_yield _params.PopupView.Show("OPERATION_SUCCESS", "PASSWORD_MODIFY_FINISH");
    _cmdQueue.Interrupt();
}

}  // namespace Tavrin::TavrinPass
