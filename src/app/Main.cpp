#include "app/Main.h"

#include "app/ApplicationSettings.h"
#include "app/Launch.h"
#include "app/StartCallback.h"
#include "app/intro/VideoScreen.h"
#include "app/session/Device.h"
#include "app/session/StartUp.h"
#include "engine/assets/Assets.h"
#include "engine/core/Desktop.h"
#include "engine/core/Log.h"
#include "engine/io/Preferences.h"
#include "engine/net/Http.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/ui/Input.h"
#include "publisher/PlayPublisher.h"
#include "publisher/SDKMain.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/shell/WarningPanels.h"

namespace Tavrin::Omber {

using namespace Engine;
using Tessel::Routine;

Main::Main() = default;
Main::~Main() = default;

void Main::Fields(FieldVisitor& v) { v("_logo", _logo); }

void Main::OnStart() {
    _backButton = std::make_unique<Common::BackButtonIntermediate>(Part<Input>());
    executor.Add(_backButton->CheckBackButtonState());
    auto* const warning = GetInChildren<GUI::PopupWarningPanel>(true);
    warning->Initialize(*_backButton);
    Object().KeepAcrossScenes();
    auto* const overlay = GetInChildren<GUI::ILoadingOverlayView>(true);
    _activity = std::make_unique<PlayPublisher>(
        *_app, warning, overlay, *_backButton,
        PlayPublisher::Game{.accounts = [this] { return _publisher->Accounts(); },
                            .webSite = [this] { return _publisher->WebSite(); },
                            .onLoginSuccess = [this](const std::string& code) { onLoginSuccess(code); },
                            .onPaySuccess = [this] { onPaySuccess(); }});
    // All services are to be had where the data tables are.
    _publisher =
        std::make_unique<SDKMain>(SDKMain::Parts{Part<Http>(), Part<Preferences>(), *_activity, Part<Launch>().storage,
                                                 overlay, _backButton.get(), PlayPublisher::kPaySeconds});
    _publisher->LoginFailed.Connect([this, warning = Ref<GUI::IWarningView>(warning)](const ErrorPtr& error) {
        executor.Add(GUI::WarningViewExtension::Show(*warning, error));
    });
    _publisher->doInit();
    Part<Browser>().NotOpened.Connect(
        Owned(), [this, warning = Ref<GUI::IWarningView>(warning)](const std::string& address) {
            const FormatValue args[] = {address};
            executor.Add(GUI::WarningViewExtension::Show(*warning, "Error/NO_BROWSER", args));
        });

    _device = std::make_unique<Device>(*_app, DeviceViews{warning, overlay, *_backButton, *_publisher, *_publisher},
                                       executor);
    executor.Add(PlayLogo());
    _startUp = std::make_unique<StartUp>(*_device, MakeSessionSteps(*_publisher), [this] { return _showsLogo; });
    executor.Add(Begin());

    // The first frame of a new scene moves everything on as well.
    Part<Scenes>().SceneLoaded.Connect(Owned(), [this](const Scene&, SceneMode mode) {
        if (mode == SceneMode::Single) StartCallback::Make([self = Ref(this)] { self->OnUpdate(); });
    });
}

void Main::OnUpdate() {
    if (executor.Finished()) return _app->Quit();
    _activity->Update(Clock().Delta());
    _publisher->Update(Clock().Delta());
    executor.Resume(Clock().Delta());
}

void Main::backToLogin() { _publisher->backToLogin(""); }

void Main::onLoginSuccess(std::string code) {
    Log::Debug("main calling...onLoginSuccess");
    _publisher->onSDKMainLoginSuccess(std::move(code));
}

void Main::onPaySuccess() {
    Log::Debug("main calling...onPaySuccess");
    _publisher->onSDKMainPaySuccess();
}

Routine Main::Begin() {
    if (Part<Launch>().isForTesters) {
        const OwnedObject page(Instantiate(Part<Assets>().Load<Template>("pages/settings/begin")));
        auto& settings = *page->Get<GUI::ApplicationSettingInstaller>();
        _device->Settings = co_yield Tessel::Monad::Do<GUI::ApplicationSettings>(settings.Resolve());
    }
    co_yield _startUp->Run();
}

Routine Main::PlayLogo() {
    const Ref<SceneObject> logo(&_logo->Object());
    if (!Part<Launch>().skipsFilms) {
        _showsLogo = true;
        logo->SetActive(true);
        co_yield _logo->Play();
        _showsLogo = false;
    }
    if (logo) Destroy(logo.Get());  // with its pictures
}

}  // namespace Tavrin::Omber
