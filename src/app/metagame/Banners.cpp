#include "app/metagame/HomePages.h"
#include "app/session/Session.h"
#include "engine/core/Desktop.h"
#include "metagame/home/BannerPagePresenter.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IBannerPagePresenter> MakeBanners(const Menu& menu) {
    return std::make_unique<GUI::BannerPagePresenter>(
        [&menu] { return menu.OpenView<GUI::BannerPagePanel>("banners"); }, menu.services.user,
        menu.session.Device.App.Part<Engine::Browser>());
}

}  // namespace Tavrin::Omber
