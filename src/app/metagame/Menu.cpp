#include "app/metagame/Menu.h"

#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"

namespace Tavrin::Omber {

GUI::OpenPage Menu::Open(const std::string& name) const {
    const auto page = pages.find(name);
    if (page == pages.end()) throw Engine::Exception("the menus have no page \"" + name + "\"");
    return {services, session.Device.App.Part<Engine::Assets>().Load<Engine::Template>(page->second)};
}

}  // namespace Tavrin::Omber
