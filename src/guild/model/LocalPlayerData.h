#pragma once

#include "data/player/IPlayer.h"
#include "guild/model/ILocalPlayerData.h"

namespace Tavrin::Omber::GUI::Guild {

// Reads the session's player, who outlives it.
class LocalPlayerData final : public ILocalPlayerData {
public:
    explicit LocalPlayerData(const IPlayer& player) : _player(player) {}

    const std::string& OID() const override { return _player.ObjectId(); }
    std::string GuildId() const override { return _player.GuildId().value_or(std::string()); }
    int Prestige() const override { return _player.Prestige(); }
    int Coin() const override { return _player.Coin(); }
    int Ring() const override { return _player.Ring(); }
    int Medal() const override { return _player.Medal(); }
    const HeroPack& Heroes() const override { return _player.MyHeroes(); }

    Engine::Signal<const std::optional<std::string>&>& OnGuildChanged() const override {
        return _player.OnGuildChanged;
    }
    Engine::Signal<const std::string&>& OnPlayerNameChanged() const override { return _player.OnPlayerNameChanged; }
    Engine::Signal<const std::string&>& OnAvatarChanged() const override { return _player.OnPortraitChanged; }

private:
    const IPlayer& _player;
};

}  // namespace Tavrin::Omber::GUI::Guild
