#pragma once

#include "async/monads/Monad.h"
#include "data/player/SummonModel.h"

namespace Tavrin::Omber {
class ConstantData;
class GashaponSelectInfo;
class IPlayer;
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

struct PageServices;

// What the page of the packs and the one that shows who came do alike.
namespace Shared {

// 0 without a kind. Ten are ten times one.
int RollPrice(const ConstantData& constants, RollType type);
// Whether the player can pay for it. Never without a kind.
bool CheckGashaponAvailability(const IPlayer& player, const ConstantData& constants, RollType type);

// Asks the server for the model's roll, and keeps there who has come. The player has read of what went wrong.
Tessel::MonadPtr<Tessel::None> RollGashaon(const PageServices& services, SummonModel& model, GashaponSelectInfo& packs);
// The first one, which is a gift.
Tessel::MonadPtr<Tessel::None> RollTutorialGashaon(const PageServices& services, SummonModel& model);

// After this failure the page stays; any other ends it.
bool IsPackLocked(const Engine::ErrorPtr& error);

}  // namespace Shared
}  // namespace Tavrin::Omber::GUI
