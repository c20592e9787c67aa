#include "account/kit/LoginPresenter.h"

#include "net/http/RequestError.h"

namespace Tavrin::TavrinPass {

using Gyre::Intent;
using Gyre::IntentTool::End;
using Tessel::IReturn;
using Tessel::Routine;

LoginPresenter::LoginPresenter(Params params) : _params(std::move(params)) {
    LeaveOn(_params.View.OnFacebookLogin, _params.FacebookCredentialIntent);
    LeaveOn(_params.View.OnEmailLogin, _params.EmailCredentialIntent);
    LeaveOn(_params.View.OnTwitterLogin, _params.TwitterCredentialIntent);
    DoOn(_params.View.OnGuestLogin, [this] { return RegisterGuest(); });
    _params.View.OnBack.Connect(_connections, [this] {
        if (_params.NimbraUser) LeaveTo(End());  // otherwise there is nothing to go back to
    });
}

Routine LoginPresenter::Run(IReturn<Intent>& ret) {
    _params.View.DisplayGameLogo(_params.GameLogo);
    if (_params.NimbraUser) co_yield ShowGuestSid();
    Open();
    co_yield Serve(_params.View, ret);
}

Routine LoginPresenter::Fail(std::string content) {
    co_yield _params.PopupView.Show("OPERATION_FAIL", std::move(content));
    _next = Intent([this](IReturn<Intent>& ret) { return Run(ret); });
}

Routine LoginPresenter::ShowGuestSid() {
    const auto info = _params.NimbraUser->GetPlayerInfo();
    co_yield WithLoading(_params.LoadingView, info->Do());
    if (info->Error()) {
        co_yield Fail(Net::NetErrorCode(*info->Error()));
    } else {
        _params.View.DisplayGuestSid(info->Result().Sid);
    }
}

Routine LoginPresenter::RegisterGuest() {
    std::string code;
    const auto login = _params.Nimbra.GuestRegister()->Then([this, &code](const Nimbra::GuestRegisterResult& guest) {
        code = guest.AuthCode;
        return _params.Nimbra.GuestLogin(code);
    });
    co_yield WithLoading(_params.LoadingView, login->Do());
    if (login->Error()) {
        co_yield Fail(Net::NetErrorCode(*login->Error()));
    } else if (!_params.LoginModel.Succeed("guest", code, login->Result())) {
        // What he wins would be lost with the program.
        co_yield Fail("STORAGE_FAILED");
    } else {
        LeaveTo(End());
    }
}

}  // namespace Tavrin::TavrinPass
