/*
 * Puts together the cache, the model and the operations, either around a server or around the
 * fake.
 */
#include "guild/model/GuildModelParams.h"

#include "guild/model/FakeGuildSystem.h"
#include "guild/model/GuildModel.h"
#include "guild/model/GuildOperation.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::GUI::Guild {

GuildModelParams GuildModelParams::CreateRemote(Backend::IBackendUser& backendUser) {
    const auto cache = std::make_shared<GuildCache>();
    const auto model = std::make_shared<GuildModel>(backendUser.Player(), backendUser, cache);
    // The operations get the model's own player data, so both read the guild's id from one place;
    // the model must be made first.
    return {cache, model, std::make_shared<GuildOperation>(model->LocalPlayerData(), backendUser)};
}

GuildModelParams GuildModelParams::CreateFake(const Backend::IBackendUser& backendUser, const GameData& gameData,
                                              Engine::Random& random, const Engine::Clock& clock) {
    // One object serves as both model and operation, so both work on the same guilds. It isn't
    // given the cache.
    const auto system = std::make_shared<FakeGuildSystem>(backendUser.Player(), gameData, random, clock);
    return {std::make_shared<GuildCache>(), system, system};
}

}  // namespace Tavrin::Omber::GUI::Guild
