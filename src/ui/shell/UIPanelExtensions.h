#pragma once

#include <string>

#include "async/executors/Routine.h"
#include "engine/core/Referable.h"

class UIPanel;

namespace Tavrin::Omber::GUI::UIPanelExtensions {

// Shows the panel, with its motions and the time that its transition takes. The tag is the id of the panel that it
// comes after; without one, the panel's default times count.
Tessel::Routine PlayEnter(Engine::Hold<UIPanel> panel, std::string tag = {});
// The same the other way; the tag names the panel that follows. At its end, however it ends, the panel is switched off,
// unless it has been entered again.
Tessel::Routine PlayLeave(Engine::Hold<UIPanel> panel, std::string tag = {});

// In the time of views, as DeltaTimer has it. Without a time to wait it ends at once.
Tessel::Routine SleepDeltaTimer(float duration);

}  // namespace Tavrin::Omber::GUI::UIPanelExtensions
