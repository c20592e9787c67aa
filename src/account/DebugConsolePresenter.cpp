#include "account/DebugConsolePresenter.h"

#include "account/kit/LoginModel.h"
#include "async/util/CommonUtility.h"
#include "data/player/QualitySettingManager.h"
#include "net/backend/IBackendUser.h"
#include "net/http/Brenvale.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Omber::GUI {
namespace {

constexpr const char* kStages[] = {"PRODUCTION", "BETA", "ALPHA", "DEV", "LOCAL"};

std::string WithoutScheme(std::string host) {
    constexpr std::string_view kScheme = "https://";
    for (std::size_t at = 0; (at = host.find(kScheme, at)) != std::string::npos;) host.erase(at, kScheme.size());
    return host;
}

}  // namespace

DebugConsolePresenter::DebugConsolePresenter(Engine::App& app, IDebugConsoleView& view, const PageServices& services,
                                             Nimbra::INimbraUser& nimbraUser, std::string host,
                                             QualitySettingManager& quality)
    : _app(app), _view(view), _services(services), _nimbraUser(nimbraUser), _host(std::move(host)), _quality(quality) {
    _view.OnClose.Connect(_connections, [this] { _cmdQueue.Interrupt(); });
    _view.OnLogout.Connect(_connections, [this] {
        TavrinPass::LoginModel(_app).Clear();
        BeginAnew();
    });
    // The server has no call that makes a player new.
    _view.OnReset.Connect(_connections,
                          [this](bool) { _cmdQueue.Enqueue(Gyre::BlockTool::Make([this] { BeginAnew(); })); });
    _view.OnDebugToggle.Connect(_connections, [this] { _view.DisplayDebugToggle(DebugManager::IsDebugUiAvailable); });
    _view.OnChangeQuality.Connect(_connections, [this] {
        _quality.IncreaseGraphicsQuality();
        _isGraphicsQualityChanged = true;
        ShowQuality();
    });
}

Tessel::Routine DebugConsolePresenter::Run(Tessel::IReturn<bool>& retNeedRestart) {
    _isGraphicsQualityChanged = false;
    _cmdQueue.Open();
    _view.DisplayAccount(_services.user.Player().ObjectId(), _nimbraUser.AccessToken());
    _view.DisplayServer(kStages[Brenvale::ServerBuildStage], WithoutScheme(_host));
    ShowQuality();
    _view.DisplayDebugToggle(DebugManager::IsDebugUiAvailable);
    co_yield _view.Enter();
    co_yield _cmdQueue.Serve();
    co_yield _view.Leave();
    retNeedRestart.Accept(_needRestart);
    if (_isGraphicsQualityChanged) _quality.ApplyDeviceGraphicsSetting();
}

void DebugConsolePresenter::ShowQuality() { _view.DisplayQuality(Engine::NameOf(_quality.DeviceGraphicsQuality())); }

void DebugConsolePresenter::BeginAnew() {
    _needRestart = true;
    _cmdQueue.Interrupt();
}

}  // namespace Tavrin::Omber::GUI
