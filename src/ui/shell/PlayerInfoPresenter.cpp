#include "ui/shell/PlayerInfoPresenter.h"

#include "data/player/IPlayer.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/LevelProgress.h"

namespace Tavrin::Omber::GUI {

using Gyre::Intent;
using Tessel::Routine;

PlayerInfoPresenter::PlayerInfoPresenter(IPlayerInfoView& view, const IPlayer& player,
                                         Dunmore::IAssetSession& assetSession, const AvatarTable& avatarTable,
                                         const ExpTable& expOfLevel)
    : _view(view), _player(player), _assetSession(assetSession), _avatarTable(avatarTable), _expOfLevel(expOfLevel) {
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
    _player.OnLevelUp.Connect(changes, [this](int, int) { ShowLevel(); });
    _player.OnExpChanged.Connect(changes, [this](int) { ShowLevel(); });
    _player.OnGemChanged.Connect(changes, [this](int gems) { _view.DisplayGems(gems); });
    _player.OnCoinChanged.Connect(changes, [this](int coins) { _view.DisplayCoins(coins); });
    _player.OnRingChanged.Connect(changes, [this](int rings) { _view.DisplayRings(rings); });
}

void PlayerInfoPresenter::ShowAll() {
    _view.DisplayCoins(_player.Coin());
    _view.DisplayGems(_player.Gem());
    ShowLevel();
    _view.DisplayRings(_player.Ring());
    _view.DisplayName(_player.Name());
}

// At the highest level the bar is full.
void PlayerInfoPresenter::ShowLevel() {
    const ExpOfLevel expOf = [this](int level) {
        const int* const exp = _expOfLevel.Find(level);
        return exp ? std::optional(*exp) : std::nullopt;
    };
    const int level = _player.Level();
    const double progress = expOf(level + 1) ? LevelProgress(level, _player.Exp(), expOf) : level + 1;
    _view.DisplayLevel(level, static_cast<float>(progress - level));
}

Routine PlayerInfoPresenter::ShowPortrait(std::string avatarId) {
    if (const AvatarData* const avatar = _avatarTable.Find(avatarId)) {
        return _view.LoadAndApplyPortrait(_assetSession, avatar->Asset);
    }
    Engine::Log::Error("there is no avatar \"" + avatarId + "\"");
    return {};
}

}  // namespace Tavrin::Omber::GUI
