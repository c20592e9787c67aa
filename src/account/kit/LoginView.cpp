#include "account/kit/LoginView.h"

#include "engine/core/Desktop.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Tavrin::TavrinPass {

using Engine::Key;
using Tessel::Routine;

void LoginView::Fields(Engine::FieldVisitor& v) {
    KitPanel::Fields(v);
    v(Key("_background").Optional(), _background);
    v("_gameLogo", _gameLogo);
    v(Key("_guestSid").Optional(), _guestSid);
}

void LoginView::Methods(Engine::MethodList& m) {
    m("OnBackClick", &LoginView::OnBackClick);
    m("OnFacebookLoginClicked", &LoginView::OnFacebookLoginClicked);
    m("OnEmailLoginClicked", &LoginView::OnEmailLoginClicked);
    m("OnGuestLoginClicked", &LoginView::OnGuestLoginClicked);
    m("OnTwitterLoginClicked", &LoginView::OnTwitterLoginClicked);
    m("OnTermTextClicked", &LoginView::OnTermTextClicked);
    m("OnPrivacyTextClicked", &LoginView::OnPrivacyTextClicked);
}

Routine LoginView::Enter() {
    co_yield _background->Enter();
    co_yield EnterPanel([this] { OnBack.Raise(); });
}

void LoginView::DisplayGameLogo(const Engine::AssetRef<Engine::Sprite>& sprite) {
    if (_gameLogo) _gameLogo->SetSprite(sprite);
}

void LoginView::DisplayGuestSid(const std::string& sid) {
    if (_guestSid && !sid.empty()) _guestSid->SetText(sid);
}

void LoginView::OpenPage(const char* path) {
    PlaySound("account_pop");
    Part<Engine::Browser>().OpenUrl(WebSite + path);
}

}  // namespace Tavrin::TavrinPass
