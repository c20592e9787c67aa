#include "app/Classes.h"

#include "async/composable/ExecuterUpdater.h"
#include "battle/view/BattleView.h"
#include "quest/Quest.h"
#include "sequencer/Sequencer.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterSequencer(classes);
    RegisterBattleView(classes);
    RegisterQuest(classes);
}

}  // namespace Tavrin::Omber
