/*
 * Declares what the account page can show and what the player can ask of it. The presenter knows
 * only the interface: it calls the display methods before the page enters, and listens to the
 * signals that the buttons raise. Parts that a layout lacks are skipped, so the same calls serve
 * both layouts.
 */
#pragma once

#include <string>

#include "account/kit/KitPanel.h"
#include "account/kit/KitPresenter.h"

namespace Engine {
class Label;
class RawImage;
}  // namespace Engine

namespace Tavrin::TavrinPass {

class IInformationView : public IKitPage {
public:
    virtual void SidEditEnable(bool enable) = 0;
    // Downloads the picture. What is none changes nothing.
    virtual Tessel::Routine DisplayPlayerHead(std::string url) = 0;
    virtual void DisplayPlayerSid(const std::string& sid) = 0;
    // Given without its "#", which the view adds. An empty tag clears the text.
    virtual void DisplayPlayerHash(const std::string& tag) = 0;
    virtual void DisplayPlayerEmail(const std::string& email) = 0;
    virtual void DisplayPlayerName(const std::string& name) = 0;
    virtual void ShowPasswordEdit(bool enable) = 0;
    // The social network's name.
    virtual void AssignSocialText(const std::string& text) = 0;
    // Switches both connect buttons and _or together; a layout that lacks one of the buttons
    // ignores it.
    virtual void DisplaySocialButton(bool enable) = 0;

    Engine::Signal<> OnLogOutClicked, OnBack, OnSidEditClicked, OnPasswordEditClicked, OnConnectFacebook,
        OnConnectTwitter;
};

// Who the player is to the account service. There are two of them: for accounts with an address, and for others. Each
// has only what it shows.
class InformationView final : public KitPanel, public IInformationView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    // The back key raises the same signal as the back button, but without the sound that
    // OnBackClicked plays.
    Tessel::Routine Enter() override {
        return EnterPanel([this] { OnBack.Raise(); });
    }
    Tessel::Routine Leave() override { return LeavePanel(); }
    void SidEditEnable(bool enable) override;
    Tessel::Routine DisplayPlayerHead(std::string url) override;
    void DisplayPlayerSid(const std::string& sid) override;
    void DisplayPlayerHash(const std::string& tag) override;
    void DisplayPlayerEmail(const std::string& email) override;
    void DisplayPlayerName(const std::string& name) override;
    void ShowPasswordEdit(bool enable) override;
    void AssignSocialText(const std::string& text) override;
    void DisplaySocialButton(bool enable) override;

    // This and the handlers below sound first and then raise their signal; what follows is up to
    // the listener.
    void OnLogOut() { Press(OnLogOutClicked); }
    void OnBackClicked() { Press(OnBack, "cancel"); }
    void OnSidEdit() { Press(OnSidEditClicked); }
    void OnPasswordEdit() { Press(OnPasswordEditClicked); }
    void OnFacebook() { Press(OnConnectFacebook); }
    void OnTwitter() { Press(OnConnectTwitter); }

private:
    // A layout has to supply _sidEdit, _playerSid and _playerHashTag; the rest may be empty and is
    // tested before use.
    Engine::Ref<Engine::SceneObject> _sidEdit, _passwordEdit, _connectFacebook, _connectTwitter, _or, _social;
    Engine::Ref<Engine::Label> _playerSid, _playerHashTag, _playerEmail, _userNameText, _socialText;
    Engine::Ref<Engine::RawImage> _playerPicture;
};

}  // namespace Tavrin::TavrinPass
