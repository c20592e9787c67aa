#include "app/Classes.h"

#include "async/composable/ExecuterUpdater.h"
#include "sequencer/Sequencer.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) {
    RegisterExecuters(classes);
    RegisterSequencer(classes);
}

}  // namespace Tavrin::Omber
