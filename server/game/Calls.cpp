#include "server/game/Calls.h"

namespace StandIn {

void Calls::Add(std::string_view path, bool isGet, Routes::Handler handler) {
    // Some lie below the address that the client was given, which is the root here.
    const std::string absolute = (path.starts_with('/') ? "" : "/") + std::string(path);
    isGet ? _routes.Get(absolute, std::move(handler)) : _routes.Post(absolute, std::move(handler));
}

void Calls::Run(const Call& call, Engine::FunctionRef<void(Visit& visit)> answer) const {
    const Engine::Ticks time = _clock.UtcNow();
    const Engine::Ticks now = time - time % Engine::kTicksPerSecond;
    _database.Transaction([&] {
        Visit visit(_database, _world, now, _accounts.AccountOf(call.Header("Access-Token")));
        visit.revision = call.Header("Game-Data-Revision");
        answer(visit);
        visit.Save();
    });
}

}  // namespace StandIn
