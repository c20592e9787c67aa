#include "app/ApplicationSettings.h"

#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "net/http/Brenvale.h"

namespace Tavrin::Omber::GUI {

void ApplicationSettingPanel::Fields(Engine::FieldVisitor& v) {
    v("_serverDropdown", _serverDropdown);
    v("_debugUIOverlayToggle", _debugUIOverlayToggle);
    v("_mockBundleSource", _mockBundleSource);
    v("_clearBundleCache", _clearBundleCache);
    v("_startButton", _startButton);
}

void ApplicationSettingPanel::OnCreate() {
    _startButton->Clicked.Connect(Owned(), [this] { Started.Raise(); });
}

void ApplicationSettingPanel::Enter() { Object().SetActive(true); }
void ApplicationSettingPanel::Leave() { Object().SetActive(false); }
int ApplicationSettingPanel::ServerOption() const { return _serverDropdown->Selected(); }
void ApplicationSettingPanel::SetServerOption(int option) { _serverDropdown->SetSelected(option); }
bool ApplicationSettingPanel::ShowDebugOverlay() const { return _debugUIOverlayToggle->IsOn(); }
bool ApplicationSettingPanel::MockBundleSource() const { return _mockBundleSource->IsOn(); }
bool ApplicationSettingPanel::ClearBundleCache() const { return _clearBundleCache->IsOn(); }

ApplicationSettingPresenter::ApplicationSettingPresenter(IApplicationSettingView& view) : _view(view) {
    _view.Started.Connect(_connections, [this] { _leave = true; });
}

Tessel::Routine ApplicationSettingPresenter::Run(Tessel::IReturn<ApplicationSettings>& result) {
    _view.SetServerOption(Brenvale::ServerBuildStage);
    _view.Enter();
    _leave = false;
    while (!_leave) co_yield Tessel::NextFrame;
    result.Accept({static_cast<Brenvale::BuildStage>(_view.ServerOption()), _view.ShowDebugOverlay(),
                   _view.MockBundleSource(), _view.ClearBundleCache()});
    _view.Leave();
}

void ApplicationSettingInstaller::Fields(Engine::FieldVisitor& v) {
    v("_applicationSettingPanel", _applicationSettingPanel);
}

Tessel::RoutineFunction<Tessel::IReturn<ApplicationSettings>&> ApplicationSettingInstaller::Resolve() {
    const auto presenter = std::make_shared<ApplicationSettingPresenter>(*_applicationSettingPanel);
    return [presenter](Tessel::IReturn<ApplicationSettings>& result) { return presenter->Run(result); };
}

}  // namespace Tavrin::Omber::GUI
