#include "app/session/Device.h"

#include "assets/AssetFactory.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Bundles.h"
#include "engine/core/Log.h"
#include "engine/render/Screen.h"
#include "engine/text/Localization.h"
#include "net/AppVariable.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Only people read it: the game goes on without.
std::string BuildNumber(Assets& assets) {
    try {
        const auto text = assets.Read("app_variable.json");
        return text ? Ostrel::AppVariable(*text).Get<std::string>("JenkinsBuildNumber", "0") : "0";
    } catch (...) {
        Log::CurrentException("app_variable.json can't be read");
        return "0";
    }
}

}  // namespace

Device::Device(Engine::App& app, DeviceViews views, Tessel::Executor& root)
    : App(app),
      Views(std::move(views)),
      Root(root),
      LocalStorage(app.Part<Preferences>(), app.Clock()),
      Quality(LocalStorage, app.Part<Screen>()),
      RuntimePlayer(app.Part<Preferences>()),
      Vault(app.Part<Bundles>()) {
    app.Part<Screen>().neverSleeps = true;
    Environment.BuildNumber = BuildNumber(app.Part<Assets>());
    Quality.ApplyDeviceGraphicsSetting();
    Log::Debug("Initialize localization system, current language is " + app.Part<Localization>().Language());

    app.Part<AssetFactory>().Initialize(_loads);
    root.Add(LoadAssets());
    root.Add(Vault.HouseKeeping());
}

Routine Device::LoadAssets() {
    for (;; co_yield NextFrame) _loads.Update();
}

}  // namespace Tavrin::Omber
