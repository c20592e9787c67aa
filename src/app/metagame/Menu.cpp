#include "app/metagame/Menu.h"

#include "app/session/Session.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"

namespace Tavrin::Omber {

GUI::OpenPage Menu::Open(const std::string& name) const {
    const auto source = session.Device.App.Part<Engine::Assets>().Load<Engine::Template>("pages/" + name);
    if (!source) throw Engine::Exception("there is no page \"" + name + "\"");
    return {services, source};
}

}  // namespace Tavrin::Omber
