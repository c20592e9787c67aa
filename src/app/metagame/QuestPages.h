#pragma once

#include "app/metagame/Menu.h"
#include "app/metagame/MetagameFlow.h"
#include "metagame/heroes/FightArrangementPagePanel.h"

namespace Tavrin::Omber::GUI {
class IFunctionalView;
struct FightArrangementResult;
}  // namespace Tavrin::Omber::GUI

namespace Tavrin::Omber {

// Shows the team for the chosen quest, over the page of quests, and answers whether it goes.
using ArrangeTeam =
    Tessel::RoutineFunction<GUI::IFightArrangementViewCallback&, Tessel::IReturn<GUI::FightArrangementResult>&>;

// The pages on which a quest is chosen. All that they are made with outlives them.
MetagamePages::Page MakeRegionQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar,
                                     ArrangeTeam arrangeTeam);
MetagamePages::Page MakeChallengeQuests(const Menu& menu, MetagameFlow& flow, GUI::IFunctionalView& bar,
                                        ArrangeTeam arrangeTeam);

}  // namespace Tavrin::Omber
