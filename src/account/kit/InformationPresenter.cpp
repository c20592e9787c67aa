/*
 * Fills the account page from the profile model, shows it, and hands back the intent the player
 * leaves by. The constructor ties the page's signals to intents and work; Run fills the page under
 * the loading view and then serves it. Logging out and binding a network change the models first
 * and choose the next intent last.
 */
#include "account/kit/InformationPresenter.h"

#include "engine/net/Http.h"
#include "net/http/Request.h"

namespace Tavrin::TavrinPass {

using Gyre::Intent;
using Gyre::IntentTool::End;
using Tessel::Routine;

// The page is chosen once, so a later change of the profile does not switch it. _params is
// declared before _view and is thus ready when the choice reads it.
InformationPresenter::InformationPresenter(Params params)
    : _params(std::move(params)), _view(_params.ProfileModel.Has("email") ? _params.EmailView : _params.SocialView) {
    LeaveOn(_view.OnBack, End());
    LeaveOn(_view.OnSidEditClicked, _params.SidEditIntent);
    LeaveOn(_view.OnPasswordEditClicked, _params.PasswordEditIntent);
    DoOn(_view.OnLogOutClicked, [this] { return LogOut(); });
}

Routine InformationPresenter::Run(Tessel::IReturn<Intent>& ret) {
    Open();
    co_yield WithLoading(_params.LoadingView, ShowProfile());
    co_yield Serve(_view, ret);
}

Routine InformationPresenter::ShowProfile() {
    IProfileModel& profile = _params.ProfileModel;
    _view.SidEditEnable(profile.EnableSidEdit());
    _view.DisplayPlayerSid(profile.Sid());
    _view.DisplayPlayerHash(profile.HashTag());
    // With both networks on the account, Facebook is the one shown.
    const char* const network = profile.Has("facebook") ? "facebook" : profile.Has("twitter") ? "twitter" : nullptr;
    _view.DisplaySocialButton(!network);
    if (network) {
        _view.AssignSocialText(network);
        _view.DisplayPlayerName(profile.SocialName());
        // Has to come before the picture's address is read below, since it may replace that
        // address in the profile.
        if (!profile.Has("facebook")) co_yield FindTwitterPicture();
    }
    if (profile.Has("email")) {
        _view.ShowPasswordEdit(true);
        _view.DisplayPlayerEmail(profile.Email());
    }
    co_yield _view.DisplayPlayerHead(profile.PlayerPicture().value_or(""));
}

// The address that is known leads on to the picture's own. Without "_normal" it is that of the large one.
Routine InformationPresenter::FindTwitterPicture() {
    if (_hasUpdate) co_return;
    const auto request = _params.Http.Send(
        {.uri = Engine::Uri(_params.ProfileModel.PlayerPicture().value_or("")), .timeout = 10, .redirects = 1});
    co_yield Net::NetTools::WaitRequest(request);
    std::string address = request->Response() ? request->Response()->address : "";
    // _hasUpdate stays false here, so the next visit tries again.
    if (address.empty()) co_return;
    constexpr std::string_view kSmall = "_normal";
    // After a cut the search goes on from the same place: "wren_normal.png" loses 7 characters at
    // 4 and leaves "wren.png".
    for (std::size_t at = 0; (at = address.find(kSmall, at)) != std::string::npos;) address.erase(at, kSmall.size());
    _params.ProfileModel.UpdateProfileImage(std::move(address));
    _hasUpdate = true;
}

Routine InformationPresenter::BindSocialAccount(ISocialLogin& socialLogin, BindAccount bindAccount) {
    co_yield socialLogin.LogIn();
    const std::optional<std::string> token = socialLogin.Token();
    if (!token) co_return;
    const auto bind = bindAccount(*token);
    co_yield bind->Do();
    if (bind->Error()) {
        // The account did not take the token, so the network's login is not kept either.
        socialLogin.LogOut();
        co_yield FailPopup(_params.PopupView, bind->Error());
        co_return;
    }
    const auto info = _params.NimbraUser.GetPlayerInfo();
    co_yield info->Do();
    // The account is tied by now; only the profile stays as it was.
    if (info->Error()) {
        co_yield FailPopup(_params.PopupView, info->Error());
        co_return;
    }
    _params.ProfileModel.UpdatePlayerInfo(info->Result());
    // The intent holds this presenter, which must still live when the page is shown anew.
    LeaveTo(Intent([this](Tessel::IReturn<Intent>& next) { return Run(next); }));
}

Routine InformationPresenter::LogOut() {
    co_yield _params.LogOutPopupView.Show();
    // Without a yes nothing is cleared and the page goes on.
    if (!_params.LogOutPopupView.Result()) co_return;
    _params.LoginModel.Clear();
    _params.ProfileModel.Clear();
    LeaveTo(End());
}

}  // namespace Tavrin::TavrinPass
