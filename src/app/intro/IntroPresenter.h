#pragma once

#include <memory>

#include "app/intro/FirstLoginPanel.h"
#include "app/intro/IntroPanel.h"
#include "assets/bundles/IBundleCache.h"
#include "async/executors/Executor.h"
#include "async/intents/CommandQueue.h"
#include "async/monads/Monad.h"
#include "data/analytics/IAnalytics.h"
#include "data/player/LevelSelectInfo.h"
#include "net/backend/BackendClient.h"
#include "net/nimbra/INimbraClient.h"
#include "publisher/IPublisherLogin.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IWarningView.h"

class IBattleTutorialManager;
class ILevelTutorialManager;
namespace Engine {
class App;
}
namespace Tavrin::Omber {
class RuntimePlayerInfoManager;
}
namespace Tavrin::Omber::Tutorial {
class ITutorialFlagDataStore;
namespace Metagame {
class MetagameTutorialManager;
}
}  // namespace Tavrin::Omber::Tutorial

namespace Tavrin::Omber {

// What was made for the lessons of a player who has just logged in.
struct SetupTutorialResult {
    // A lesson that is a quest of its own, and is played before anything else.
    std::shared_ptr<const GameplayArgs> TutorialQuest;
    // Which of them he has had; all lessons share it.
    std::shared_ptr<Tutorial::ITutorialFlagDataStore> Flags;
    // Of walks and battles; may be none.
    std::shared_ptr<ILevelTutorialManager> LevelTutorials;
    std::shared_ptr<IBattleTutorialManager> BattleTutorials;
    // Of the menus; may be none.
    std::shared_ptr<Tutorial::Metagame::MetagameTutorialManager> MetagameTutorials;
    // Their endless work, which goes on beside the game until the player leaves.
    std::shared_ptr<Tessel::Executor> Running;
};

// What the login leaves behind.
struct IntroResult {
    std::shared_ptr<Analytics::IAnalytics> Analytics;
    SetupTutorialResult TutorialResult;
    std::shared_ptr<Backend::IBackendUser> BackendUser;
    std::shared_ptr<Nimbra::INimbraUser> NimbraUser;
};

// Prepares the lessons of the player who has logged in. What fails, he was told of.
using AfterLogin = Tessel::RoutineFunction<Tessel::IReturn<SetupTutorialResult>&>;

namespace GUI {

// What the title's code needs of the program. All of it outlives the title.
struct IntroServices {
    Engine::App& app;
    Nimbra::INimbraClient& nimbra;
    Backend::IBackendClient& backend;
    IPublisherLogin& publisher;
    Dunmore::IDownloader& downloader;
    RuntimePlayerInfoManager& player;
    const EnvironmentInfo& envInfo;
    AfterLogin afterLogin;
    // Over everything, while a server is asked.
    Engine::Ref<ILoadingOverlayView> loadingOverlay;
};

// The title, from the end of the logo to a player who is logged in. The publisher's login may end after it.
class IntroPresenter : public Engine::Referable {
public:
    IntroPresenter(IIntroView& view, IWarningView& warningView, IFirstLoginView& firstLoginView,
                   const IntroServices& services, IntroResult& loginModel);

    // Without a download the title comes out of the dark, after one out of the movie's last light.
    Tessel::Routine Run(bool skip);

private:
    Tessel::Routine WatchDownload();
    Tessel::Routine Login();
    // Whether it worked; the player knows why not.
    Tessel::Routine LogInToGame(bool& worked);

    IIntroView& _view;
    IWarningView& _warningView;
    IFirstLoginView& _firstLoginView;
    const IntroServices& _services;
    IntroResult& _loginModel;
    Gyre::CommandQueue _cmdQueue;
    Engine::Connections _connections;
};

}  // namespace GUI
}  // namespace Tavrin::Omber
