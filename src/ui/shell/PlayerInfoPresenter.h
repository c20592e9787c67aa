#pragma once

#include "async/intents/Intent.h"
#include "data/design/DesignRecords.h"
#include "data/player/IPlayer.h"
#include "engine/core/Signal.h"
#include "engine/data/OrderedMap.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::Dunmore {
class IAssetSession;
}

namespace Tavrin::Omber::GUI {

class IPlayerInfoView;

// Keeps the top bar, for as long as the menu stands.
class IPlayerInfoPresenter {
public:
    virtual ~IPlayerInfoPresenter() = default;
    virtual Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret) = 0;
    virtual void Interrupt() = 0;

    Engine::Signal<> OnReset, OnAddGem, OnPortraitClicked;
};

// Shows the player's state, and each change of it.
class PlayerInfoPresenter final : public IPlayerInfoPresenter {
public:
    using AvatarTable = Engine::OrderedMap<std::string, AvatarData>;

    // All outlive it.
    PlayerInfoPresenter(IPlayerInfoView& view, const IPlayer& player, Dunmore::IAssetSession& assetSession,
                        const AvatarTable& avatarTable);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret) override;
    void Interrupt() override { _queue.Interrupt(); }

    const ItemPack& GetPlayerItem() const { return _player.OwnedItems(); }
    int GetPlayerCoin() const { return _player.Coin(); }

private:
    void Follow(Engine::Connections& changes);
    void ShowAll();
    // An avatar that the tables don't know is logged, and changes nothing.
    Tessel::Routine ShowPortrait(std::string avatarId);

    IPlayerInfoView& _view;
    const IPlayer& _player;
    Dunmore::IAssetSession& _assetSession;
    const AvatarTable& _avatarTable;
    PageQueue _queue;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::GUI
