#pragma once

#include <memory>

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber {

class Device;
class GuestLogin;
class StartUp;
namespace Common {
class BackButtonIntermediate;
}
namespace GUI {
class VideoScreen;
}

// Where the program begins: it lives as long as that, and so does all long-running work, on its executor. Below it lie
// the logo, and the dialogs over all scenes.
class Main : public Engine::Component {
public:
    Main();
    ~Main() override;
    // The program that it is the beginning of.
    void SetApp(Engine::App& app) { _app = &app; }

    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m) { m("backToLogin", &Main::backToLogin); }
    void OnStart() override;
    void OnUpdate() override;

    // The device says that the player has logged out.
    void backToLogin();

private:
    Tessel::Routine PlayLogo();

    Engine::App* _app = nullptr;
    Engine::Ref<GUI::VideoScreen> _logo;
    bool _showsLogo = false;

    // Each needs those before it.
    std::unique_ptr<Common::BackButtonIntermediate> _backButton;
    std::unique_ptr<GuestLogin> _publisher;
    std::unique_ptr<Device> _device;
    std::unique_ptr<StartUp> _startUp;
    Tessel::Executor executor{*this};
};

}  // namespace Tavrin::Omber
