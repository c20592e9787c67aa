#include "app/Classes.h"

#include "async/composable/ExecuterUpdater.h"
#include "battle/view/BattleView.h"
#include "quest/Quest.h"
#include "sequencer/Sequencer.h"
#include "ui/common/Widgets.h"
#include "ui/shell/Shell.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterWidgets(classes);
    RegisterSequencer(classes);
    RegisterShell(classes);
    RegisterBattleView(classes);
    RegisterQuest(classes);
}

}  // namespace Tavrin::Omber
