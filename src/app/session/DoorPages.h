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

// What a quest has brought.
class SummaryDoor final : public DoorPage, public IQuestSummaryInstaller {
public:
    Tessel::Routine Resolve(Session& session, const GameplayArgs& quest, const QuestEndInfo& end,
                            Dunmore::IAssetSession& assets) override;
};

}  // namespace Tavrin::Omber
