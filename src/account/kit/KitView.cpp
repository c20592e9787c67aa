#include "account/kit/KitView.h"

#include "engine/render/Screen.h"
#include "engine/ui/Input.h"

namespace Tavrin::TavrinPass {

void KitRoot::OnCreate() {
    backButtonEvent.emplace(Part<Engine::Input>());
    for (KitPanel* const panel : Object().GetAllInChildren<KitPanel>(true)) panel->Initialize(*backButtonEvent);
    _executor.Add(backButtonEvent->CheckBackButtonState());
}

void KitRoot::OnUpdate() {
    // What lies over these pages, like a warning of the game, has the key for itself. All such things cover the middle
    // of the screen, which stands for the rest.
    auto& input = Part<Engine::Input>();
    if (input.WentDown(Engine::InputKey::Back)) {
        const Engine::SceneObject* const front = input.ObjectAt(Part<Engine::Screen>().Size() / 2);
        if (front && !front->IsBelow(&Object())) return;
    }
    _executor.Resume(0);
}

void KitView::Fields(Engine::FieldVisitor& v) {
    KitRoot::Fields(v);
    v("_loginView", _loginView);
    v("_emailCredentialView", _emailCredentialView);
    v("_loadingView", _loadingView);
    v("_popupView", _popupView);
}

void SettingKitView::Fields(Engine::FieldVisitor& v) {
    KitRoot::Fields(v);
    v("_informationView", _informationView);
    v("_emailInformationView", _emailInformationView);
    v("_sidView", _sidView);
    v("_loadingView", _loadingView);
    v("_popupView", _popupView);
    v("_logOutPopupView", _logOutPopupView);
    v("_passwordView", _passwordView);
    v("_sidPopupView", _sidPopupView);
}

}  // namespace Tavrin::TavrinPass
