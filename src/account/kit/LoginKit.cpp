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
    email.emplace(EmailCredentialPresenter::Params{
        .View = view.EmailCredentialView(),
        .LoadingView = view.LoadingView(),
        .BackIntent = loginPage,
        .SuccessIntent = Gyre::IntentTool::End(),
        .NimbraLogin =
            [this](std::string code) {
                return _nimbraUser ? _nimbraUser->GuestEmailTransfer(std::move(code))
                                   : _nimbra.EmailLogin(std::move(code));
            },
        .EmailAuth = [this](std::string account,
                            std::string secret) { return _nimbra.EmailAuth(std::move(account), std::move(secret)); },
        .LoginModel = model,
        .PopupView = view.PopupView(),
        .IsTransfer = _nimbraUser != nullptr,
        .OptInUrl = _optInUrl,
        .Browser = _app.Part<Engine::Browser>()});
    co_yield Gyre::IntentTool::RunAll(beginsWithEmail ? emailPage : loginPage)->Do();
    co_yield view.Leave();
}

Routine LoginKit::LogInGuest(KitView& view, LoginModel& model, bool& isUnknown) {
    const std::string code = model.AuthCode().value_or("");
    const auto login = _nimbra.GuestLogin(code);
    co_yield WithLoading(view.LoadingView(), login->Do());
    if (!login->Error()) {
        model.Succeed("guest", code, login->Result());
        co_return;
    }
    co_yield FailPopup(view.PopupView(), login->Error());
    // He would be refused for ever. What the device has of him stays until somebody else is in.
    isUnknown = std::ranges::count(kRefusals, login->Error()->Code()) > 0;
}

}  // namespace Tavrin::TavrinPass
