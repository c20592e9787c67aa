#include "account/kit/SettingKit.h"

#include "account/kit/InformationPresenter.h"
#include "account/kit/KitPage.h"
#include "account/kit/KitView.h"
#include "account/kit/LoginKit.h"
#include "account/kit/PasswordPresenter.h"
#include "account/kit/SidPresenter.h"
#include "engine/net/Http.h"

namespace Tavrin::TavrinPass {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

Routine SettingKit::Run(IReturn<bool>& ret) {
    LoginModel model(_app);
    if (model.Service() == "guest") {
        LoginKit kit(_app, _nimbraClient, &_nimbraUser, _optInUrl, _gameLogo);
        co_yield kit.Run();
        co_return;
    }

    const KitPage<SettingKitView> page(_app, "information-management");
    SettingKitView& view = *page;
    const auto asked = CreateProfileModel(_nimbraUser);
    co_yield WithLoading(view.LoadingView(), asked->Do());
    if (asked->Error()) {
        co_yield FailPopup(view.PopupView(), asked->Error());
        co_return;
    }
    ProfileModel profile = asked->Result();

    std::optional<InformationPresenter> information;
    const Intent informationPage([&information](IReturn<Intent>& next) { return information->Run(next); });
    SidPresenter sid({.View = view.SidView(),
                      .LoadingView = view.LoadingView(),
                      .BackIntent = informationPage,
                      .NimbraUser = _nimbraUser,
                      .SidPopupView = view.SidPopupView(),
                      .ProfileModel = profile,
                      .PopupView = view.PopupView()});
    PasswordPresenter password({.View = view.PasswordView(),
                                .LoadingView = view.LoadingView(),
                                .BackIntent = informationPage,
                                .NimbraUser = _nimbraUser,
                                .Nimbra = _nimbraClient,
                                .LoginModel = model,
                                .ProfileModel = profile,
                                .PopupView = view.PopupView()});
    information.emplace(InformationPresenter::Params{
        .EmailView = view.EmailInformationView(),
        .SocialView = view.InformationView(),
        .LoadingView = view.LoadingView(),
        .PasswordEditIntent = Intent([&password](IReturn<Intent>& next) { return password.Run(next); }),
        .SidEditIntent = Intent([&sid](IReturn<Intent>& next) { return sid.Run(next); }),
        .NimbraUser = _nimbraUser,
        .LoginModel = model,
        .ProfileModel = profile,
        .PopupView = view.PopupView(),
        .LogOutPopupView = view.LogOutPopupView(),
        .Http = _app.Part<Engine::Http>()});
    co_yield view.Enter();
    const auto pages = Gyre::IntentTool::RunAll(informationPage);
    co_yield pages->Do();
    co_yield view.Leave();
    if (pages->Error()) co_yield Tessel::Monad::Failed<Tessel::None>(pages->Error());
    ret.Accept(model.Service().empty());
}

}  // namespace Tavrin::TavrinPass
