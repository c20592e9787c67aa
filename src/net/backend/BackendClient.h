#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/monads/Monad.h"
#include "data/analytics/IAnalytics.h"
#include "engine/core/Clock.h"
#include "engine/net/Http.h"
#include "net/backend/IBackendUser.h"
#include "net/http/KeyHolder.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Omber::Quest {
class LevelInfo;
}

namespace Tavrin::Omber::Backend {

// The way to the game server.
class IBackendClient {
public:
    virtual ~IBackendClient() = default;

    // The revision is that of the tables that this program runs on; the server judges by the same ones.
    virtual Tessel::MonadPtr<std::shared_ptr<IBackendUser>> Login(std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                                                                  std::int64_t gameDataRevision,
                                                                  Analytics::IAnalytics& analytics) = 0;
    // Fails when this program is too old, when the server is being worked on, and when it can't be reached.
    virtual Tessel::MonadPtr<Tessel::None> CheckStatus() = 0;
};

// Makes a level from its JSON. May throw.
using LevelReader = std::function<std::shared_ptr<Quest::LevelInfo>(const std::string& json)>;

// What every call to the server needs.
struct BackendServer {
    Engine::Http& http;
    const Engine::Clock& clock;
    Engine::Uri baseUri;
    Crypto::KeyHolderPtr secret;  // proves that a battle was fought by this program
    LevelReader readLevel;        // without one, levels stay unread
};

class BackendClient final : public IBackendClient {
public:
    explicit BackendClient(BackendServer server) : _server(std::move(server)) {}

    Tessel::MonadPtr<std::shared_ptr<IBackendUser>> Login(std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                                                          std::int64_t gameDataRevision,
                                                          Analytics::IAnalytics& analytics) override;
    Tessel::MonadPtr<Tessel::None> CheckStatus() override;

private:
    BackendServer _server;
};

}  // namespace Tavrin::Omber::Backend
