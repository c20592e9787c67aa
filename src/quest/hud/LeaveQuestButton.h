#pragma once

#include "engine/scene/Component.h"

namespace Tavrin::Omber::QuestGUI {

// Makes the button on its object ask whether to give up the quest. Where no level is played it does nothing.
class LeaveQuestButton final : public Engine::Component {
public:
    void OnCreate() override;
    void LeaveQuest();
};

}  // namespace Tavrin::Omber::QuestGUI
