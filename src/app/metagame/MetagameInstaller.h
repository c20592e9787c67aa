#pragma once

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

private:
    struct Metagame;

    static Tessel::Routine OpenBlackCurtain(Engine::Ref<Engine::Image> curtain);
    // It stays black until it is opened.
    static Tessel::Routine CloseBlackCurtain(Engine::Ref<Engine::Image> curtain);

    Engine::Ref<GUI::CommonDialogs> _dialogs;
    Engine::Ref<Engine::Image> _blackCurtain;
};

}  // namespace Tavrin::Omber
