/*
 * Does the groundwork for the session's calls: it builds their requests, names those that are
 * still unanswered and reads levels that arrive as JSON.
 */
#include "net/backend/BackendUser.h"

#include "data/backend/QuestCalls.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"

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

OutgoingCall BackendUser::Prepare(std::string_view path, int flags, std::optional<std::string> body) {
    Engine::HttpRequest request{_server.baseUri.Resolve(path),
                                flags & kGet ? Net::HttpMethod::Get : Net::HttpMethod::Post};
    if (body) request.headers.emplace_back("Content-Type", "application/json");
    request.body = std::move(body);
    // Asked for with each call and not kept, so a token that the user object has renewed is used
    // from the next call on.
    request.headers.emplace_back("Access-Token", _nimbraUser->AccessToken());
    if (!(flags & kWithoutRevision)) {
        request.headers.emplace_back("Game-Data-Revision", std::to_string(_gameDataRevision));
    }
    request.isAlone = flags & kAlone;
    if (!(flags & kUnhurried)) {
        request.timeout = Net::kTimeout;
        request.connectTimeout = Net::kConnectTimeout;
    }
    // The shared pointer keeps the session alive while the call is out, and with it the player
    // that the second pointer leads to. It requires that the session is owned by a
    // std::shared_ptr, as Login sees to.
    return {_server.http, std::move(request), {shared_from_this(), &_player}};
}

const std::string& BackendUser::NameOf(std::string_view path, const std::string& wish) {
    Deal& deal = _unanswered[path];
    // Asking again for the same thing keeps the name, so a repeated call can be told from a new
    // one. Another wish on the same path replaces the old one and gets a fresh name of 24 hex
    // digits, from 12 random bytes.
    if (deal.wish != wish) deal = {wish, Engine::ToHex(Engine::RandomBytes(12))};
    return deal.name;
}

// Goes by name and not by path: when a late answer belongs to a wish that has been replaced, the
// newer one stays.
void BackendUser::Forget(const std::string& name) {
    std::erase_if(_unanswered, [&](const auto& deal) { return deal.second.name == name; });
}

void BackendUser::ReadLevel(GetLevelDataResult& result) const {
    // Without a reader or a text, Info stays as it was. What the reader throws goes on to the
    // caller.
    if (_server.readLevel && !result.LevelJson.empty()) result.Info = _server.readLevel(result.LevelJson);
}

}  // namespace Tavrin::Omber::Backend
