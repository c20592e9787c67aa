#include "ui/shell/PlayerInfoPresenter.h"

#include "ui/shell/InformationPanel.h"

namespace Tavrin::Omber::GUI {

using Gyre::Intent;
using Tessel::Routine;

PlayerInfoPresenter::PlayerInfoPresenter(IPlayerInfoView& view, const IPlayer& player,
                                         Dunmore::IAssetSession& assetSession, const AvatarTable& avatarTable)
    : _view(view), _player(player), _assetSession(assetSession), _avatarTable(avatarTable) {
    _view.OnGemDetailPressed.Connect(_connections,
                                     [this] { _view.DisplayGemDetail(_player.SystemGem(), _player.PurchasedGem()); });
}

Routine PlayerInfoPresenter::Run(Tessel::IReturn<Intent>& ret) {
    _queue.Open();
    Engine::Connections changes;
    Follow(changes);
    co_yield ShowPortrait(_player.AvatarId());
    ShowAll();
    co_yield _view.Enter();
    {
        Engine::Connections buttons;
        _view.OnExtraClicked.Connect(buttons, [this] { OnReset.Raise(); });
        _view.OnAddGemClicked.Connect(buttons, [this] { OnAddGem.Raise(); });
        _view.OnPortraitClicked.Connect(buttons, [this] { OnPortraitClicked.Raise(); });
        co_yield _queue.Serve();
    }
    co_yield _view.Leave();
    ret.Accept(Gyre::IntentTool::End());
}

void PlayerInfoPresenter::Follow(Engine::Connections& changes) {
    _player.OnPlayerNameChanged.Connect(changes, [this](const std::string& name) { _view.DisplayName(name); });
    _player.OnPortraitChanged.Connect(changes, [this](const std::string& avatarId) {
        _queue.Enqueue([this, avatarId] { return ShowPortrait(avatarId); });
    });
    _player.OnLevelUp.Connect(changes, [this](int, int level) { _view.DisplayLevel(level); });
    _player.OnGemChanged.Connect(changes, [this](int gems) { _view.DisplayGems(gems); });
    _player.OnCoinChanged.Connect(changes, [this](int coins) { _view.DisplayCoins(coins); });
    _player.OnRingChanged.Connect(changes, [this](int rings) { _view.DisplayRings(rings); });
}

void PlayerInfoPresenter::ShowAll() {
    _view.DisplayCoins(_player.Coin());
    _view.DisplayGems(_player.Gem());
    _view.DisplayLevel(_player.Level());
    _view.DisplayRings(_player.Ring());
    _view.DisplayName(_player.Name());
}

Routine PlayerInfoPresenter::ShowPortrait(std::string avatarId) {
    if (const AvatarData* const avatar = _avatarTable.Find(avatarId)) {
        return _view.LoadAndApplyPortrait(_assetSession, avatar->Asset);
    }
    Engine::Log::Error("there is no avatar \"" + avatarId + "\"");
    return {};
}

}  // namespace Tavrin::Omber::GUI
