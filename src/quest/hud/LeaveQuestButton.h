#pragma once

#include "engine/scene/Component.h"

namespace Tavrin::Omber::QuestGUI {

// Marks a button of a quest's interface that asks whether to give up. The level hears its clicks.
class LeaveQuestButton final : public Engine::Component {};

}  // namespace Tavrin::Omber::QuestGUI
