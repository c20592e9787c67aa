/*
 * Logs a player in to the game server and asks whether the server is open. Login sends the access
 * token and the revision of the tables, reports the answer to analytics and builds the BackendUser
 * that makes the later calls. On the way it takes the device's time before and after the request,
 * from which ClockSyncTheta works out the offset that the session keeps.
 */
#include "net/backend/BackendClient.h"

#include "data/analytics/EventRecords.h"
#include "data/backend/PlayerCalls.h"
#include "engine/core/Log.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {
namespace {

// How far the server's clock is ahead of this device's: the request left at t0 by this clock and arrived at T1 by the
// other; the answer left there at T2 and is here at t3. Both are taken to have travelled equally long.
Engine::Ticks ClockSyncTheta(Engine::Ticks t0, const LoginMeta& meta, Engine::Ticks t3) {
    // Zero stands for a time that wasn't sent. The offset is then 0, which takes the device's
    // clock as right.
    if (meta.T1 == 0 || meta.T2 == 0) {
        Engine::Log::Warning("The game server hasn't said what time it is");
        return 0;
    }
    // With t0 = 100, T1 = 160, T2 = 170 and t3 = 130 this gives (60 + 40) / 2 = 50. The journey of
    // 10 each way cancels out, as it is added in the first difference and taken off in the second.
    return ((meta.T1 - t0) + (meta.T2 - t3)) / 2;
}

}  // namespace

Tessel::MonadPtr<std::shared_ptr<IBackendUser>> BackendClient::Login(std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                                                                     std::int64_t gameDataRevision,
                                                                     Analytics::IAnalytics& analytics) {
    using Response = ResponseTo<Backend::Login>;
    // Has to be read before the request goes out. Any wait between here and the sending counts as
    // time on the way.
    const Engine::Ticks t0 = _server.clock.UtcNow();
    return Net::Request<Response>::Make(_server.http, _server.baseUri.Resolve(Backend::Login::route.path),
                                        Net::HttpMethod::Post,
                                        [](std::string_view body) {
                                            Response answer;
                                            ParseAnswer(body, answer);
                                            return answer;
                                        })
        ->WithTimeout()
        ->AddHeader("Access-Token", nimbraUser->AccessToken())
        ->AddHeader("Game-Data-Revision", std::to_string(gameDataRevision))
        ->Map([=, &analytics, server = _server](const Response& answer) {
            // Set ahead of the report below, so that the user is known when the login is logged.
            analytics.SetUserId(answer.Data.ObjectId);
            analytics.LogLogin({answer.Data, answer.Meta});
            // The last argument reads the clock for t3, so slow work put ahead of it would shift
            // the offset by half its length. The session gets its own copy of the server's data
            // and doesn't need this client.
            return std::shared_ptr<IBackendUser>(
                std::make_shared<BackendUser>(server, nimbraUser, gameDataRevision, answer.Data, analytics,
                                              ClockSyncTheta(t0, answer.Meta, server.clock.UtcNow())));
        });
}

Tessel::MonadPtr<Tessel::None> BackendClient::CheckStatus() {
    return Net::Request<Tessel::None>::Make(_server.http, _server.baseUri.Resolve("/game"), Net::HttpMethod::Get)
        ->Catch([](const Engine::ErrorPtr& error) {
            // Only these three kinds of error mean that one can't play. Any other is dropped, and
            // the check succeeds.
            const bool isClosed =
                Net::IsClientUpgrade(error) || Net::IsMaintainance(error) || Net::IsNetworkError(error);
            return isClosed ? Tessel::Monad::Failed<Tessel::None>(error) : Tessel::Monad::NoneMonad();
        });
}

}  // namespace Tavrin::Omber::Backend
