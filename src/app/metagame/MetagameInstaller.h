#pragma once

#include <map>
#include <string>

#include "app/session/SessionSteps.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}  // namespace Engine
namespace Tavrin::Omber::GUI {
class CommonDialogs;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber {

// Stands in the scene of the menus, and makes their pages.
class MetagameInstaller final : public Engine::Component, public IMetagameInstaller {
public:
    void Fields(Engine::FieldVisitor& v) override;
    Tessel::Routine Resolve(Session& session, Dunmore::IAssetSession& assets) override;
    // The templates of those that are loaded when they are opened, by the names under which they are.
    const std::map<std::string, std::string>& Pages() const { return _pages; }

private:
    struct Metagame;

    static Tessel::Routine OpenBlackCurtain(Engine::Ref<Engine::Image> curtain);

    Engine::Ref<GUI::CommonDialogs> _dialogs;
    Engine::Ref<Engine::Image> _blackCurtain;
    std::map<std::string, std::string> _pages;
};

}  // namespace Tavrin::Omber
