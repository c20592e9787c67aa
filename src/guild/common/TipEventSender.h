#pragma once

#include <string>
#include <vector>

#include "engine/core/Error.h"
#include "engine/math/Rect.h"
#include "engine/scene/Collider.h"
#include "engine/ui/PointerEvents.h"

namespace Tavrin::Omber::GUI::Guild {

class EventTriggerNotFoundException : public Engine::Exception {
public:
    EventTriggerNotFoundException() : Exception("there is nothing that could hear the pointer") {}
};

// Tells when a tip is wanted: what it says, and which area it is about.
class TipEventSender : public Engine::Component {
public:
    struct LocalizeParams {
        std::string TitleKey, DescriptionKey;
        void Fields(Engine::FieldVisitor& v) {
            v("TitleKey", TitleKey);
            v("DescriptionKey", DescriptionKey);
        }
    };
    using Event = Engine::Signal<const LocalizeParams&, const Engine::Box3&>;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    Event OnPress, OnRelease, OnEnter, OnLeave;
    Event OnEnterAndHold;  // a drag has come over it that began here or on one of its friends

private:
    void Raise(const Event& event) const;

    Engine::Ref<Engine::BoxCollider2D> _boxCollider2D;
    LocalizeParams _localizeParam;
    std::vector<Engine::Ref<Engine::SceneObject>> _enterAndHoldValidObjects;
    Engine::Ref<Engine::EventTrigger> _eventTrigger;
};

}  // namespace Tavrin::Omber::GUI::Guild
