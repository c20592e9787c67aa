#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "ui/shell/PageServices.h"

namespace Engine {
class Image;
class Label;
class Toggle;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IDebugConsoleView {
public:
    virtual ~IDebugConsoleView() = default;
    // Of the token, only the end is seen.
    virtual void DisplayAccount(const std::string& oid, const std::string& accessToken) = 0;
    virtual void DisplayServer(const std::string& buildStage, const std::string& host) = 0;
    virtual void DisplayQuality(const std::string& quality) = 0;
    virtual void DisplayDebugToggle(bool toggle) = 0;
    virtual Tessel::Routine Enter() = 0;
    virtual Tessel::Routine Leave() = 0;

    Engine::Signal<> OnClose, OnLogout, OnDebugToggle, OnChangeQuality;
    Engine::Signal<bool> OnReset;  // to a player who has everything
};

// The console of developers and testers. Its texts are in English only.
class ModalPanel final : public Engine::Component, public IDebugConsoleView {
public:
    void Fields(Engine::FieldVisitor& v) override;
    static void Methods(Engine::MethodList& m);

    void DisplayAccount(const std::string& oid, const std::string& accessToken) override;
    void DisplayServer(const std::string& buildStage, const std::string& host) override;
    void DisplayQuality(const std::string& quality) override;
    void DisplayDebugToggle(bool toggle) override;
    Tessel::Routine Enter() override;
    Tessel::Routine Leave() override;

    void OnCloseSettingsButton() { OnClose.Raise(); }
    void OnGraphicsQualitySwitchPressed() { OnChangeQuality.Raise(); }
    void OnResetPlayerButton();
    void OnLogoutPlayerButton() { OnLogout.Raise(); }
    void OnDebugToggleButton() { OnDebugToggle.Raise(); }

private:
    Engine::Ref<Engine::Label> _playerId, _accessToken, _server, _quality, _debugText;
    Engine::Ref<Engine::Image> _debugImage;
    Engine::Ref<Engine::Toggle> _vip;
};

}  // namespace Tavrin::Omber::GUI
