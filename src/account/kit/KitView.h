#pragma once

#include <optional>

#include "account/kit/EmailCredentialView.h"
#include "account/kit/InformationView.h"
#include "account/kit/LoginView.h"
#include "account/kit/PasswordView.h"
#include "account/kit/PopupView.h"
#include "account/kit/SidView.h"
#include "account/kit/SimpleView.h"
#include "async/executors/Executor.h"
#include "ui/common/BackButtonIntermediate.h"

namespace Tavrin::TavrinPass {

// Base of what stands at the top of the account's pages: it has their ground, and their own stack of the back key.
class KitRoot : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override { v("_background", _background); }
    void OnCreate() override;
    void OnUpdate() override;

    Tessel::Routine Enter() { return _background->Enter(); }
    Tessel::Routine Leave() { return _background->Leave(); }

private:
    Engine::Ref<KitGround> _background;
    std::optional<Omber::Common::BackButtonIntermediate> backButtonEvent;
    Tessel::Executor _executor{*this};
};

// The pages by which somebody comes in.
class KitView final : public KitRoot {
public:
    void Fields(Engine::FieldVisitor& v) override;

    TavrinPass::LoginView& LoginView() const { return *_loginView; }
    TavrinPass::EmailCredentialView& EmailCredentialView() const { return *_emailCredentialView; }
    SimpleView& LoadingView() const { return *_loadingView; }
    TavrinPass::PopupView& PopupView() const { return *_popupView; }

private:
    Engine::Ref<TavrinPass::LoginView> _loginView;
    Engine::Ref<TavrinPass::EmailCredentialView> _emailCredentialView;
    Engine::Ref<SimpleView> _loadingView;
    Engine::Ref<TavrinPass::PopupView> _popupView;
};

// The pages on which somebody looks after his account.
class SettingKitView final : public KitRoot {
public:
    void Fields(Engine::FieldVisitor& v) override;

    TavrinPass::InformationView& InformationView() const { return *_informationView; }
    TavrinPass::InformationView& EmailInformationView() const { return *_emailInformationView; }
    TavrinPass::SidView& SidView() const { return *_sidView; }
    TavrinPass::PasswordView& PasswordView() const { return *_passwordView; }
    SimpleView& LoadingView() const { return *_loadingView; }
    TavrinPass::PopupView& PopupView() const { return *_popupView; }
    TavrinPass::LogOutPopupView& LogOutPopupView() const { return *_logOutPopupView; }
    TavrinPass::SidPopupView& SidPopupView() const { return *_sidPopupView; }

private:
    Engine::Ref<TavrinPass::InformationView> _informationView, _emailInformationView;
    Engine::Ref<TavrinPass::SidView> _sidView;
    Engine::Ref<SimpleView> _loadingView;
    Engine::Ref<TavrinPass::PopupView> _popupView;
    Engine::Ref<TavrinPass::LogOutPopupView> _logOutPopupView;
    Engine::Ref<TavrinPass::PasswordView> _passwordView;
    Engine::Ref<TavrinPass::SidPopupView> _sidPopupView;
};

}  // namespace Tavrin::TavrinPass
