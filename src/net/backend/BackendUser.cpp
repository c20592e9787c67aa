#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

BackendUser::BackendUser(BackendServer server, std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                         std::int64_t gameDataRevision, PlayerState state, Analytics::IAnalytics& analytics,
                         Engine::Ticks clockSyncTheta)
    : _server(std::move(server)),
      _nimbraUser(std::move(nimbraUser)),
      _gameDataRevision(gameDataRevision),
      _player(std::move(state)),
      _analytics(analytics),
      _clockSyncTheta(clockSyncTheta) {}

Engine::HttpRequest BackendUser::RequestOf(const Call& call) const {
    Engine::HttpRequest request{_server.baseUri.Resolve(call.path), call.method};
    if (call.body) {
        request.body = call.body->ToText();
        request.headers.emplace_back("Content-Type", "application/json");
    }
    request.headers.emplace_back("Access-Token", _nimbraUser->AccessToken());
    if (call.hasRevision) request.headers.emplace_back("Game-Data-Revision", std::to_string(_gameDataRevision));
    if (call.isHurried) {
        request.timeout = Net::kTimeout;
        request.connectTimeout = Net::kConnectTimeout;
    }
    return request;
}

void BackendUser::ReadLevel(GetLevelDataResult& result) const {
    if (_server.readLevel && !result.LevelJson.empty()) result.Info = _server.readLevel(result.LevelJson);
}

}  // namespace Tavrin::Omber::Backend
