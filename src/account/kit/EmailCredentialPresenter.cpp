/*
 * Runs the e-mail login page until there is an intent to leave for. A remembered code is tried
 * first; if that does not settle it, the form comes and alternates between waiting for the player
 * and checking what he typed. The password is exchanged for an auth code, and the code for the
 * login itself. The steps report through _leaveIntent: while it is empty, the form stays.
 */
#include "account/kit/EmailCredentialPresenter.h"

#include "engine/core/Desktop.h"
#include "engine/text/Unicode.h"
#include "net/http/RequestError.h"

namespace Tavrin::TavrinPass {

using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Other kinds of error, and none at all, give a null cast and so false. Folding the case lets
// "AUTH_CODE Expired" match too.
bool IsExpired(const Engine::ErrorPtr& error) {
    const auto* const refusal = dynamic_cast<const Net::RequestException*>(error.get());
    return refusal && Engine::FoldCase(refusal->Description()) == "auth_code expired";
}

}  // namespace

Routine EmailCredentialPresenter::Run(Tessel::IReturn<Gyre::Intent>& ret) {
    _leaveIntent.reset();
    if (_params.LoginModel.Service() == "email") co_yield LogIn(_params.LoginModel.AuthCode().value_or(""));
    if (!_leaveIntent) {
        co_yield _params.View.Enter();
        for (;;) {
            co_yield WaitForInput();
            if (!_leaveIntent) co_yield Authorise();
            if (_leaveIntent) break;
        }
        co_yield _params.View.Leave();
    }
    // The intent is set on both ways here: LogIn did it before the form, or the loop ended by it.
    ret.Accept(*_leaveIntent);
}

Routine EmailCredentialPresenter::WaitForInput() {
    bool leave = false;
    // The handlers refer to the local flag, so their connections are local too, and declared after
    // it to go first.
    Engine::Connections input;
    const auto opens = [&](Engine::Signal<>& event, const char* path) {
        event.Connect(input, [this, path] { _params.Browser.OpenUrl(_params.OptInUrl + path); });
    };
    _params.View.OnBack.Connect(input, [&] {
        _params.View.DisplayErrorMsg(false);
        leave = true;
        _leaveIntent = _params.BackIntent;
    });
    _params.View.OnLogin.Connect(input, [&] { leave = true; });
    opens(_params.View.OnForgetPassword, "/forgot");
    opens(_params.View.OnSignUp, "/register");
    while (!leave) co_yield NextFrame;
}

Routine EmailCredentialPresenter::Authorise() {
    const auto auth = _params.EmailAuth(_params.View.Email(), _params.View.Password());
    co_yield WithLoading(_params.LoadingView, auth->Do());
    // The text changes before it is shown. After a success the next line hides the message of an
    // earlier try.
    if (auth->Error()) _params.View.SetErrorMsg(Net::NetErrorCode(*auth->Error()));
    _params.View.DisplayErrorMsg(auth->Error() != nullptr);
    if (!auth->Error()) co_yield LogIn(auth->Result().AuthCode);
}

// The code is taken by value because it is still needed after the waiting. A refusal leaves
// _leaveIntent empty, so the form comes or stays, except in a transfer, which ends either way.
Routine EmailCredentialPresenter::LogIn(std::string authCode) {
    const auto login = _params.NimbraLogin(authCode);
    co_yield WithLoading(_params.LoadingView, login->Do());
    if (_params.IsTransfer) {
        co_yield Transferred(authCode, *login);
    } else if (!login->Error()) {
        _params.LoginModel.Succeed("email", authCode, login->Result());
        _leaveIntent = _params.SuccessIntent;
    } else {
        if (IsExpired(login->Error())) {
            co_yield _params.PopupView.Show("OPERATION_FAIL", "AUTHCODE_EXPIRED");
        } else {
            co_yield FailPopup(_params.PopupView, login->Error());
        }
        // The code of a guest may still open his account some day.
        if (_params.LoginModel.Service() == "email") _params.LoginModel.Clear();
    }
}

// The login is only borrowed: LogIn holds it until this has ended.
Routine EmailCredentialPresenter::Transferred(std::string authCode, const Tessel::IMonad<Nimbra::LoginResult>& login) {
    if (login.Error()) {
        co_yield FailPopup(_params.PopupView, login.Error());
        _leaveIntent = _params.BackIntent;
    } else {
        co_yield _params.PopupView.Show("LOGIN_SUCCESS", "TRANSFER_SUCCESS");
        _params.LoginModel.Succeed("email", authCode, login.Result());
        _leaveIntent = _params.SuccessIntent;
    }
}

}  // namespace Tavrin::TavrinPass
