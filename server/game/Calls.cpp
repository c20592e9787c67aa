#include "server/game/Calls.h"

namespace StandIn {

void Calls::Run(const Call& call, Engine::FunctionRef<void(Visit& visit)> answer) const {
    const Engine::Ticks time = _clock.UtcNow();
    const Engine::Ticks now = time - time % Engine::kTicksPerSecond;
    _database.Transaction([&] {
        Visit visit(_database, _world, now, _accounts.AccountOf(call.Header("Access-Token")));
        answer(visit);
        visit.Save();
    });
}

}  // namespace StandIn
