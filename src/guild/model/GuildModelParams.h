#pragma once

#include "guild/model/GuildCache.h"
#include "guild/model/IGuildModel.h"
#include "guild/model/IGuildOperation.h"

namespace Engine {
class Clock;
class Random;
}  // namespace Engine
namespace Tavrin::Omber {
class GameData;
}
namespace Tavrin::Omber::Backend {
class IBackendUser;
}

namespace Tavrin::Omber::GUI::Guild {

// What all the guild's presenters share. Made once for each scene of menus.
struct GuildModelParams {
    std::shared_ptr<GuildCache> Cache;
    std::shared_ptr<IGuildModel> Model;
    std::shared_ptr<IGuildOperation> BackendOperation;

    // The user outlives it.
    static GuildModelParams CreateRemote(Backend::IBackendUser& backendUser);
    // Guilds that are made up, without a server. All outlive it.
    static GuildModelParams CreateFake(const Backend::IBackendUser& backendUser, const GameData& gameData,
                                       Engine::Random& random, const Engine::Clock& clock);
};

}  // namespace Tavrin::Omber::GUI::Guild
