#pragma once

#include "app/metagame/Menu.h"
#include "app/metagame/MetagameFlow.h"

namespace Tavrin::Omber::GUI {
class IFunctionalView;
}

namespace Tavrin::Omber {

// The pages on which a quest is chosen. All that they are made with outlives them.
MetagamePages::Page MakeRegionQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar);
MetagamePages::Page MakeChallengeQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar);

}  // namespace Tavrin::Omber
