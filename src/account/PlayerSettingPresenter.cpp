#include "account/PlayerSettingPresenter.h"

#include "async/monads/Job.h"
#include "data/design/GameData.h"
#include "data/player/QualitySettingManager.h"
#include "engine/core/Log.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI {

using Tessel::IReturn;
using Tessel::NextFrame;
using Tessel::Routine;

PlayerSettingPresenter::PlayerSettingPresenter(IPlayerSettingView& view, const PageServices& services,
                                               QualitySettingManager& quality, SettingPages pages)
    : _view(view), _services(services), _quality(quality), _pages(std::move(pages)) {
    ListenToPage();
    _view.EnableAccountSetting(static_cast<bool>(_pages.account));
}

void PlayerSettingPresenter::ListenToPage() {
    const auto opens = [this](Engine::Signal<>& event, Gyre::Block page) {
        event.Connect(_connections, [this, page] { _cmdQueue.TryRun([this, page] { return Show(page); }); });
    };
    opens(_view.OnChangeLanguage, _pages.language);
    opens(_view.OnModifyVolume, _pages.volume);
    opens(_view.OnChangeGraphicQuality, [this] { return RunChangeQuality(); });
    opens(_view.OnChangePlayerName, _pages.playerName);
    opens(_view.OnChangePortrait, _pages.portrait);
    opens(_view.OnSidCheck, _pages.socialId);
    if (_pages.account) opens(_view.OnAccountSetting, [this] { return EnterSettingKit(); });
    _view.OnClose.Connect(_connections, [this] {
        if (_cmdQueue.IsReady()) _cmdQueue.Interrupt();
    });
}

Routine PlayerSettingPresenter::Run(IReturn<bool>& result) {
    const IPlayer& player = _services.user.Player();
    _cmdQueue.Open();
    _needRestart = false;
    Engine::Connections changes;
    player.OnPlayerNameChanged.Connect(changes, [this](const std::string& name) { _view.SetPlayerName(name); });
    // Once the page that has changed it is gone.
    player.OnPortraitChanged.Connect(changes, [this](const std::string& avatarId) {
        _cmdQueue.Enqueue([this, avatarId] { return LoadPortrait(avatarId); });
    });

    co_yield LoadPortrait(player.AvatarId());
    ShowExp();
    co_yield _view.Enter(player.Name());
    co_yield _cmdQueue.Serve();
    co_yield _view.Leave();
    result.Accept(_needRestart);
}

void PlayerSettingPresenter::ShowExp() {
    const IPlayer& player = _services.user.Player();
    const auto& table = _services.data.ExpOfLevel;
    const int level = player.Level();
    const int* const from = table.Find(level);
    const int* const next = from && level < GameData::MAX_PLAYER_LEVEL ? table.Find(level + 1) : nullptr;
    _view.UpdateExp(level, player.Exp(), from ? *from : 0, next ? *next : -1);
}

// Whoever has to log in again does so at the title.
Routine PlayerSettingPresenter::Show(Gyre::Block page) {
    const auto visit = Tessel::Step(page);
    co_yield visit->Do();
    if (!visit->Error()) co_return;
    if (!Net::IsSessionOver(*visit->Error())) co_yield Tessel::Monad::Failed<Tessel::None>(visit->Error());
    _needRestart = true;
    _cmdQueue.Interrupt();
}

Routine PlayerSettingPresenter::LoadPortrait(std::string avatarId) {
    if (const AvatarData* const avatar = _services.data.Avatars.Find(avatarId)) {
        return _view.LoadAndApplySprite(avatar->Asset);
    }
    Engine::Log::Error("there is no avatar \"" + avatarId + "\"");
    return {};
}

// Another quality is drawn at once. Whoever has chosen one begins anew.
Routine PlayerSettingPresenter::RunChangeQuality() {
    const auto view = _pages.quality();
    bool leaves = false;
    GraphicsQuality target = _quality.DeviceGraphicsQuality();
    const auto mark = [&](GraphicsQuality quality) {
        target = quality;
        view->UpdateCurrentQuality(quality);
    };
    Engine::Connections whileOpen;
    view->OnHighQuality.Connect(whileOpen, [&] { mark(GraphicsQuality::High); });
    view->OnMidQuality.Connect(whileOpen, [&] { mark(GraphicsQuality::Mid); });
    view->OnCancel.Connect(whileOpen, [&] { leaves = true; });
    view->OnConfirm.Connect(whileOpen, [&] {
        if (leaves) return;
        _needRestart = target != _quality.DeviceGraphicsQuality();
        _quality.SetGraphicsQuality(target);
        _quality.ApplyDeviceGraphicsSetting();
        leaves = true;
    });

    mark(target);
    co_yield view->Enter();
    while (!leaves) co_yield NextFrame;
    co_yield view->Leave();
    if (_needRestart) _cmdQueue.Interrupt();
}

Routine PlayerSettingPresenter::EnterSettingKit() {
    const auto kit = Tessel::Monad::Do<bool>(_pages.account);
    co_yield kit->Do();
    _needRestart = !kit->Error() && kit->Result();
    if (_needRestart) {
        _services.storage.ResetTipPref();
        _cmdQueue.Interrupt();
    }
    co_yield NextFrame;  // the press of the back key that has closed it isn't meant for this page
}

}  // namespace Tavrin::Omber::GUI
