#include "ui/shell/PageServices.h"

#include "engine/core/Error.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber::GUI {

const PageServices& PagePart::Services() const {
    if (_services) return *_services;
    const auto* const component = dynamic_cast<const Engine::Component*>(this);
    throw Engine::Exception(std::string(component ? component->ClassName() : "a part of a page") +
                            " is used before InitializeParts has reached it");
}

void InitializeParts(Engine::SceneObject& page, const PageServices& services) {
    for (PagePart* const part : page.GetAllInChildren<PagePart>(true)) part->Initialize(services);
}

}  // namespace Tavrin::Omber::GUI
