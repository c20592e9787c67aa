#pragma once

#include "app/ApplicationSettings.h"
#include "app/session/EnvironmentInfo.h"
#include "assets/bundles/BundleFileVault.h"
#include "assets/loading/BundleLoaderModel.h"
#include "async/executors/Executor.h"
#include "data/player/LocalStorage.h"
#include "data/player/QualitySettingManager.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "publisher/IPublisherLogin.h"
#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/IPublisherFloat.h"
#include "ui/shell/SendWithRetry.h"

namespace Tavrin::Omber {

// What lies over all scenes, and who is asked for the player's name.
struct DeviceViews {
    Engine::Ref<GUI::IWarningView> warning;
    Engine::Ref<GUI::ILoadingOverlayView> loadingOverlay;
    Common::IBackButtonRegister& backButton;
    IPublisherLogin& publisher;
    GUI::IPublisherFloat& publisherFloat;

    GUI::SendPolicy Sending() const { return {.overlay = loadingOverlay, .warning = warning.Get()}; }
};

// What the program sets up once, and what every login finds as the last one has left it.
class Device {
public:
    // Its endless work goes to the root executor, which ends before the device does.
    Device(Engine::App& app, DeviceViews views, Tessel::Executor& root);

    Engine::App& App;
    const DeviceViews Views;
    Tessel::Executor& Root;  // for what outlives a scene
    Omber::LocalStorage LocalStorage;
    QualitySettingManager Quality;
    RuntimePlayerInfoManager RuntimePlayer;
    EnvironmentInfo Environment;
    GUI::ApplicationSettings Settings;
    Dunmore::BundleFileVault Vault;

    Common::Audio::IAudioManagerPresenter& Audio() { return App.Part<Common::Audio::GameAudio>().Presenter(); }

private:
    Tessel::Routine LoadAssets();

    AssetBundles::BundleLoaderModel _loads;
};

}  // namespace Tavrin::Omber
