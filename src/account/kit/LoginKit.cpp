#include "account/kit/LoginKit.h"

#include <algorithm>

#include "account/kit/EmailCredentialPresenter.h"
#include "account/kit/KitPage.h"
#include "account/kit/KitView.h"
#include "account/kit/LoginPresenter.h"
#include "engine/core/Desktop.h"

namespace Tavrin::TavrinPass {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// By which the service refuses somebody for good, and not just now.
constexpr std::string_view kRefusals[] = {"AUTHENTICATION_FAILED", "AUTHCODE_EXPIRED", "DISABLED_PLAYER"};

// From there on he is in, or goes.
EmailCredentialPresenter::Params EmailPage(Engine::App& app, Nimbra::INimbraClient& nimbra, const KitView& view,
                                           LoginModel& model) {
    return {
        .View = view.EmailCredentialView(),
        .LoadingView = view.LoadingView(),
        .BackIntent = Gyre::IntentTool::End(),
        .SuccessIntent = Gyre::IntentTool::End(),
        .NimbraLogin = [&nimbra](std::string code) { return nimbra.EmailLogin(std::move(code)); },
        .EmailAuth = [&nimbra](std::string account,
                               std::string secret) { return nimbra.EmailAuth(std::move(account), std::move(secret)); },
        .LoginModel = model,
        .PopupView = view.PopupView(),
        .Browser = app.Part<Engine::Browser>()};
}

}  // namespace

Routine LoginKit::Run() {
    const KitPage<KitView> page(_app, _nimbraUser ? "tavrin-pass-guest" : "tavrin-pass");
    KitView& view = *page;
    LoginModel model(_app);
    // A social network would have to be asked, and there is none here.
    const std::string& service = model.Service();
    const bool hasNoCode = service.empty() || service == "facebook" || service == "twitter";
    const bool isEmail = service == "email";
    bool needsPages = _nimbraUser || hasNoCode || isEmail;
    if (!needsPages) co_yield LogInGuest(view, model, needsPages);
    if (needsPages) co_yield RunPages(view, model, isEmail && !_nimbraUser);
    _result = model.LoginResult();
}

Routine LoginKit::RunPages(KitView& view, LoginModel& model, bool beginsWithEmail) {
    std::optional<EmailCredentialPresenter> email;
    const Intent emailPage([&email](IReturn<Intent>& ret) { return email->Run(ret); });
    view.LoginView().WebSite = _optInUrl;
    LoginPresenter login({.GameLogo = _gameLogo,
                          .View = view.LoginView(),
                          .LoadingView = view.LoadingView(),
                          .EmailCredentialIntent = emailPage,
                          .FacebookCredentialIntent = Gyre::IntentTool::End(),
                          .TwitterCredentialIntent = Gyre::IntentTool::End(),
                          .Nimbra = _nimbra,
                          .NimbraUser = _nimbraUser,
                          .LoginModel = model,
                          .PopupView = view.PopupView()});
    const Intent loginPage([&login](IReturn<Intent>& ret) { return login.Run(ret); });
    EmailCredentialPresenter::Params params = EmailPage(_app, _nimbra, view, model);
    params.BackIntent = loginPage;
    params.OptInUrl = _optInUrl;
    params.IsTransfer = _nimbraUser != nullptr;
    if (_nimbraUser) {
        params.NimbraLogin = [this](std::string code) { return _nimbraUser->GuestEmailTransfer(std::move(code)); };
    }
    email.emplace(std::move(params));
    co_yield Gyre::IntentTool::RunAll(beginsWithEmail ? emailPage : loginPage)->Do();  // and goes on in any case
    co_yield view.Leave();
}

Routine LoginKit::LogInGuest(KitView& view, LoginModel& model, bool& isUnknown) {
    const std::string code = model.AuthCode().value_or("");
    const auto login = _nimbra.GuestLogin(code);
    {
        const Omber::GUI::OverlayGuard waiting(_overlay);
        co_yield login->Do();
    }
    if (!login->Error()) {
        model.Succeed("guest", code, login->Result());
        co_return;
    }
    co_yield FailPopup(view.PopupView(), login->Error());
    // He would be refused for ever. What the device has of him stays until somebody else is in.
    isUnknown = std::ranges::count(kRefusals, login->Error()->Code()) > 0;
}

Routine EmailOnlyLoginKit::Run() {
    const KitPage<KitView> page(_app, "tavrin-pass");
    KitView& view = *page;
    LoginModel model(_app);
    EmailCredentialPresenter email(EmailPage(_app, _nimbra, view, model));
    co_yield Gyre::IntentTool::RunAll(Intent([&email](IReturn<Intent>& ret) { return email.Run(ret); }))->Do();
    co_yield view.Leave();
    _loginResult = model.LoginResult();
}

}  // namespace Tavrin::TavrinPass
