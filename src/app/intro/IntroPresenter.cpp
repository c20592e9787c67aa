#include "app/intro/IntroPresenter.h"

#include "app/Launch.h"
#include "app/StorePage.h"
#include "async/executors/Executor.h"
#include "data/analytics/ZentoAnalytics.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "engine/core/App.h"
#include "engine/text/Localization.h"
#include "net/http/LanguageName.h"
#include "net/http/RequestError.h"

namespace Tavrin::Omber::GUI {

using Tessel::NextFrame;
using Tessel::Routine;
using WarningViewExtension::Show;

IntroPresenter::IntroPresenter(IIntroView& view, IWarningView& warningView, IFirstLoginView& firstLoginView,
                               const IntroServices& services, IntroResult& loginModel)
    : _view(view),
      _warningView(warningView),
      _firstLoginView(firstLoginView),
      _services(services),
      _loginModel(loginModel) {
    const auto isFree = [this] { return _cmdQueue.Running() && _cmdQueue.Empty(); };  // not on his way in, or out
    _view.onClicked.Connect(_connections, [this, isFree] {
        if (!isFree()) return;
        _services.publisher.doLogin([this, here = Engine::Ref(this)] {
            if (here) _cmdQueue.Enqueue([this] { return Login(); });
        });
    });
    _view.onBackClicked.Connect(_connections, [this, isFree] {
        if (isFree()) _cmdQueue.Enqueue([this] { return _view.CheckLeaveApplication(); });
    });
}

Routine IntroPresenter::Run(bool skip) {
    _view.DisplayEnvironmentInfo(_services.envInfo);
    {
        Tessel::Executor both;
        both.Add(WatchDownload());
        both.Add(_view.Enter(skip ? "BlackPanel" : "WhitePanel"));
        co_yield both.Join();
    }
    _view.EnableStartButton();
    _services.app.Part<Launch>().Reached.Raise("title");
    co_yield _cmdQueue.Start();
    co_yield _view.Leave();
}

Routine IntroPresenter::WatchDownload() {
    const Dunmore::IDownloader& downloader = _services.downloader;
    if (downloader.Progress() == downloader.Total()) co_return;
    for (;; co_yield NextFrame) {
        _view.DisplayProgress(downloader.BytesDownloaded(), downloader.Size());
        if (downloader.Progress() == downloader.Total()) co_return;
    }
}

Routine IntroPresenter::Login() {
    if (!_services.player.IsTosAccepted()) {
        co_yield _firstLoginView.Show();
        _services.player.SetIsTosAccepted(true);
    }
    const std::string& token = _services.publisher.mToken();
    _loginModel.Analytics = std::make_shared<Analytics::ZentoAnalytics>();
    _loginModel.NimbraUser = _services.nimbra.WithUser({token, token, token});

    bool worked = false;
    co_yield LogInToGame(worked);
    if (!worked) co_return;

    const std::string& language = _services.app.Part<Engine::Localization>().Language();
    _loginModel.Analytics->SetLocale(std::string(LanguageName::ToCode(language)));
    const auto lessons = Tessel::Monad::Do<SetupTutorialResult>(_services.afterLogin);
    co_yield lessons->Do();
    if (lessons->Error()) co_return;
    _loginModel.TutorialResult = lessons->Result();
    _cmdQueue.Stop();
}

Routine IntroPresenter::LogInToGame(bool& worked) {
    const auto login = _services.backend.Login(
        _loginModel.NimbraUser, static_cast<std::int64_t>(_services.envInfo.GameDataRevision), *_loginModel.Analytics);
    {
        const OverlayGuard waiting(_services.loadingOverlay);
        co_yield login->Do();
    }
    if (!login->Error()) {
        _loginModel.BackendUser = login->Result();
        worked = true;
        _services.app.Part<Launch>().Reached.Raise("player");
        co_return;
    }
    co_yield Show(_warningView, login->Error());
    if (Net::IsClientUpgrade(login->Error()) || Net::NetErrorCode(*login->Error()) == "CLIENT_UPGRADE_REQUIRED") {
        OpenStorePage(_services.app, *login->Error());
        _services.app.Quit();
    }
}

}  // namespace Tavrin::Omber::GUI
