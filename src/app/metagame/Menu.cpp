#include "app/metagame/Menu.h"

#include <algorithm>

#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"

namespace Tavrin::Omber {

UIPanel& Menu::Panel(std::string_view name) const {
    const auto found = std::ranges::find_if(panels, [&](const auto& panel) { return panel && panel->Name() == name; });
    if (found != panels.end()) return **found;
    throw Engine::Exception("the scene of the menus has no panel \"" + std::string(name) + "\"");
}

GUI::OpenPage Menu::Open(const std::string& name) const {
    const auto page = pages.find(name);
    if (page == pages.end()) throw Engine::Exception("the menus have no page \"" + name + "\"");
    return {services, session.Device.App.Part<Engine::Assets>().Load<Engine::Template>(page->second)};
}

}  // namespace Tavrin::Omber
