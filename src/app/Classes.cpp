#include "app/Classes.h"

#include "async/composable/ExecuterUpdater.h"
#include "sequencer/Sequencer.h"
#include "ui/common/Widgets.h"
#include "ui/shell/Shell.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterWidgets(classes);
    RegisterSequencer(classes);
    RegisterShell(classes);
}

}  // namespace Tavrin::Omber
