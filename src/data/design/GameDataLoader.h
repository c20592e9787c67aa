#pragma once

#include <memory>
#include <string>

#include "async/monads/Monad.h"
#include "data/design/GameData.h"
#include "data/vexil/VexilClient.h"

namespace Tavrin::Omber {

// The game data that is published under a tag, from the cache if it is there. It is decoded and built on workers, while
// the main thread keeps its frames.
Tessel::MonadPtr<std::shared_ptr<const GameData>> LoadGameData(const Vexil::VexilClient& client,
                                                               const std::string& tagUUid, std::string dataPath);

}  // namespace Tavrin::Omber
