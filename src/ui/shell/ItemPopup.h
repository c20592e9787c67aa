#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "ui/common/ImageSlot.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class LocalizedText;
}

namespace Tavrin::Omber::GUI {

class RankStars;

// An item, large, with all that there is to say of it.
class ItemPopup final : public Engine::Component, public PagePart {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("Close", &ItemPopup::Close); }

    // Until it is closed, by its button or the back key. Dropping the routine closes it too.
    Tessel::Routine Show(std::string titleTermKey, std::string descriptionTermKey, std::string itemIconKey, int rank);
    void Close() { _leave = true; }

private:
    Engine::Ref<Engine::LocalizedText> _title, _description;
    ImageSlot _icon;
    Engine::Ref<RankStars> _stars;

    bool _leave = false;
};

}  // namespace Tavrin::Omber::GUI
