#pragma once

#include <cstdint>

#include "async/executors/RoutineFunction.h"
#include "async/monads/Monad.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class Dropdown;
class Toggle;
}  // namespace Engine

namespace Brenvale {

// Whose servers a program talks to.
enum class BuildStage : std::int32_t { production = 0, beta = 1, alpha = 2, dev = 3, local = 4 };

}  // namespace Brenvale

namespace Tavrin::Omber::GUI {

// What a tester may choose before the game starts.
struct ApplicationSettings {
    Brenvale::BuildStage ServerOption = Brenvale::BuildStage::production;
    bool ShowDebugOverlay = false;
    bool MockBundleSource = false;  // only bundles that came with the program
    bool ClearBundleCache = false;
};

class IApplicationSettingView {
public:
    virtual ~IApplicationSettingView() = default;
    virtual void Enter() = 0;
    virtual void Leave() = 0;
    virtual int ServerOption() const = 0;
    virtual void SetServerOption(int option) = 0;
    virtual bool ShowDebugOverlay() const = 0;
    virtual bool MockBundleSource() const = 0;
    virtual bool ClearBundleCache() const = 0;

    Engine::Signal<> Started;
};

class ApplicationSettingPanel : public Engine::Component, public IApplicationSettingView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

    void Enter() override;
    void Leave() override;
    int ServerOption() const override;
    void SetServerOption(int option) override;
    bool ShowDebugOverlay() const override;
    bool MockBundleSource() const override;
    bool ClearBundleCache() const override;

private:
    Engine::Ref<Engine::Dropdown> _serverDropdown;  // in the order of the stages
    Engine::Ref<Engine::Toggle> _debugUIOverlayToggle, _mockBundleSource, _clearBundleCache;
    Engine::Ref<Engine::Button> _startButton;
};

class ApplicationSettingPresenter {
public:
    explicit ApplicationSettingPresenter(IApplicationSettingView& view);

    // Ends with the settings of the moment in which the start button is pressed. The presenter outlives it.
    Tessel::Routine Run(Tessel::IReturn<ApplicationSettings>& result);

private:
    IApplicationSettingView& _view;
    bool _leave = false;
    Engine::Connections _connections;
};

// Stands in a testers' scene.
class ApplicationSettingInstaller : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    // Shows the panel whenever it is called.
    Tessel::RoutineFunction<Tessel::IReturn<ApplicationSettings>&> Resolve();

private:
    Engine::Ref<ApplicationSettingPanel> _applicationSettingPanel;
};

}  // namespace Tavrin::Omber::GUI
