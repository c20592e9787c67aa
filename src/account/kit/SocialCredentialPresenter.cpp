#include "account/kit/SocialCredentialPresenter.h"

#include "async/executors/Joinable.h"
#include "engine/core/Log.h"

namespace Tavrin::TavrinPass {

using Engine::Log::Debug;
using Tessel::Routine;

Routine SocialCredentialPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    Tessel::Joinable entry(_params.View.Enter());
    co_yield Tessel::Coroutine::Spawn(entry.Run());
    Debug("Start SocialLogin");
    co_yield _params.SocialLogin.LogIn();
    const std::optional<std::string> token = _params.SocialLogin.Token();
    if (!token) {
        co_yield _params.View.Leave();
        co_yield _params.PopupView.Show("OPERATION_FAIL", "RECONNCET_SOCIAL_ACCOUNT");
        ret.Accept(_params.FailureIntent);
        co_return;
    }
    const auto login = _params.NimbraLogin(*token);
    co_yield login->Do();
    co_yield entry.Join();
    co_yield _params.View.Leave();
    if (login->Error()) {
        Debug(login->Error()->Text());
        _params.SocialLogin.LogOut();
        co_yield FailPopup(_params.PopupView, login->Error());
        ret.Accept(_params.FailureIntent);
        co_return;
    }
    if (_params.IsTransfer) co_yield _params.PopupView.Show("LOGIN_SUCCESS", "TRANSFER_SUCCESS");
    _params.LoginModel.Succeed(_params.SocialLogin.Name(), std::nullopt, login->Result());
    ret.Accept(_params.SuccessIntent);
}

}  // namespace Tavrin::TavrinPass
