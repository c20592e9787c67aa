#pragma once

#include "guild/model/GuildCache.h"
#include "guild/model/IGuildModel.h"
#include "guild/model/IGuildOperation.h"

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
};

}  // namespace Tavrin::Omber::GUI::Guild
