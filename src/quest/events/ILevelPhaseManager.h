#pragma once

#include "quest/events/IQuestEventModel.h"

namespace GamePlay {

// Lets the level go from one phase to the next.
class ILevelPhaseManager {
public:
    // After the events under the team's feet have been triggered.
    virtual void SwitchPhase(const Tavrin::Omber::Quest::QuestEventTriggeredInfo& info) = 0;

protected:
    ~ILevelPhaseManager() = default;
};

}  // namespace GamePlay
