#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "account/kit/KitPresenter.h"
#include "engine/data/AssetRef.h"

namespace Engine {
class Image;
class Label;
class Sprite;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class ILoginView : public IKitPage {
public:
    virtual void DisplayGameLogo(const Engine::AssetRef<Engine::Sprite>& sprite) = 0;
    virtual void DisplayGuestSid(const std::string& sid) = 0;

    Engine::Signal<> OnFacebookLogin, OnEmailLogin, OnGuestLogin, OnTwitterLogin, OnBack;
};

// The ways in. A guest who plays already finds those that would tie his account to more than this device.
class LoginView final : public KitPanel, public ILoginView {
public:
    // Where the terms of service and others are to be read.
    std::string WebSite;

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override { return LeavePanel(); }
    void DisplayGameLogo(const Engine::AssetRef<Engine::Sprite>& sprite) override;
    void DisplayGuestSid(const std::string& sid) override;

    void OnBackClick() { Press(OnBack, "cancel"); }
    void OnFacebookLoginClicked() { Press(OnFacebookLogin); }
    void OnEmailLoginClicked() { Press(OnEmailLogin); }
    void OnGuestLoginClicked() { Press(OnGuestLogin); }
    void OnTwitterLoginClicked() { Press(OnTwitterLogin); }
    void OnTermTextClicked() { OpenPage("/tos"); }
    void OnPrivacyTextClicked() { OpenPage("/privacy"); }

private:
    void OpenPage(const char* path);

    Engine::Ref<KitGround> _background;
    Engine::Ref<Engine::Image> _gameLogo;
    Engine::Ref<Engine::Label> _guestSid;  // only where there is a guest
};

}  // namespace Tavrin::TavrinPass
