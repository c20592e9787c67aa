#pragma once

#include <optional>
#include <string>

#include "data/player/HeroEntity.h"
#include "engine/core/Signal.h"

namespace Tavrin::Omber::GUI::Guild {

// The player himself, as he is at each moment.
class ILocalPlayerData {
public:
    virtual ~ILocalPlayerData() = default;
    virtual const std::string& OID() const = 0;
    virtual std::string GuildId() const = 0;  // empty without a guild
    virtual int Prestige() const = 0;
    virtual int Coin() const = 0;
    virtual int Ring() const = 0;
    virtual int Medal() const = 0;
    virtual const HeroPack& Heroes() const = 0;

    virtual Engine::Signal<const std::optional<std::string>&>& OnGuildChanged() const = 0;
    virtual Engine::Signal<const std::string&>& OnPlayerNameChanged() const = 0;
    virtual Engine::Signal<const std::string&>& OnAvatarChanged() const = 0;

    bool IsGuildJoined() const { return !GuildId().empty(); }
};

}  // namespace Tavrin::Omber::GUI::Guild
