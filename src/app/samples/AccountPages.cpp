#include "account/kit/KitView.h"
#include "app/samples/SamplePages.h"

namespace Tavrin::Omber {

using Tessel::Routine;

Routine RunLoginPage(Engine::App&, Engine::SceneObject& page) {
    return page.Get<TavrinPass::KitView>()->LoginView().Enter();
}

Routine RunAccountPage(Engine::App&, Engine::SceneObject& page) {
    auto& view = *page.Get<TavrinPass::SettingKitView>();
    co_yield view.Enter();
    co_yield view.EmailInformationView().Enter();
}

}  // namespace Tavrin::Omber
