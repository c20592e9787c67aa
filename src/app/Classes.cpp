#include "app/Classes.h"

#include "async/composable/ExecuterUpdater.h"

namespace Tavrin::Omber {

void RegisterGame(Engine::Registry& classes) { RegisterExecuters(classes); }

}  // namespace Tavrin::Omber
