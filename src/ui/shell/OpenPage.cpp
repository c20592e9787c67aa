#include "ui/shell/OpenPage.h"

#include "engine/scene/Templates.h"

namespace Tavrin::Omber::GUI {

OpenPage::OpenPage(const PageServices& services, const Engine::AssetRef<Engine::Template>& source)
    : _page(Engine::Instantiate(source, {.inactive = true})) {
    InitializeParts(*_page, services);
}

}  // namespace Tavrin::Omber::GUI
