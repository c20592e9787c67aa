#pragma once

#include <optional>
#include <vector>

#include "app/session/SessionSteps.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace Tavrin::Omber {

// A page with a few buttons, in the place of a part of the game that isn't there yet.
class DoorPage : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;

protected:
    // The number of the button that is pressed. The back key presses the last one.
    Tessel::MonadPtr<int> Choose(Session& session);

    Engine::Ref<Engine::Label> _text;
    std::vector<Engine::Ref<Engine::Button>> _choices;
};

// The road: to win, to lose, or to turn back.
class QuestDoor final : public DoorPage {
public:
    Tessel::Routine Resolve(Session& session, Tessel::IReturn<std::optional<QuestEndInfo>>& job);
};

}  // namespace Tavrin::Omber
