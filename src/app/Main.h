#pragma once

#include <memory>
#include <string>

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"

namespace Tavrin::Omber {

class Device;
class PlayPublisher;
class SDKMain;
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
    static void Methods(Engine::MethodList& m) {
        m("backToLogin", &Main::backToLogin);
        m("onLoginSuccess", &Main::onLoginSuccess);
        m("onPaySuccess", &Main::onPaySuccess);
    }
    void OnStart() override;
    void OnUpdate() override;

    // What the publisher's part of the device says: the player has logged out, has logged in and has a code for it, has
    // paid.
    void backToLogin();
    void onLoginSuccess(std::string code);
    void onPaySuccess();

private:
    Tessel::Routine Begin();
    Tessel::Routine PlayLogo();

    Engine::App* _app = nullptr;
    Engine::Ref<GUI::VideoScreen> _logo;
    bool _showsLogo = false;

    // Each needs those before it.
    std::unique_ptr<Common::BackButtonIntermediate> _backButton;
    std::unique_ptr<PlayPublisher> _activity;
    std::unique_ptr<SDKMain> _publisher;
    std::unique_ptr<Device> _device;
    std::unique_ptr<StartUp> _startUp;
    Tessel::Executor executor{*this};
};

}  // namespace Tavrin::Omber
