#pragma once

#include "async/executors/Routine.h"
#include "engine/data/AssetRef.h"
#include "ui/shell/UIPanel.h"

namespace Engine {
class Button;
class Image;
class Sprite;
class Toggle;
}  // namespace Engine

namespace Tavrin::Omber::GUI {

class IFirstLoginView {
public:
    virtual ~IFirstLoginView() = default;
    // Ends when the player has accepted the terms of service.
    virtual Tessel::Routine Show() = 0;
};

// Its parts are found by their names: "AcceptButton", "ToSLink", "IAgreeToggle" and "AcceptButtonFX".
class FirstLoginPanel : public UIPanel, public IFirstLoginView {
public:
    static constexpr const char* LINK_TO_TOS_KEY = "Metagame/tos_link";

    Engine::AssetRef<Engine::Sprite> BlueAcceptButton;  // of the button while it may be pressed

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize();

    Tessel::Routine Show() override;

    void OnToggleAgreeButton();
    void OnClickAcceptButton() { _leave = true; }
    void OnClickToSLinkButton();

private:
    Engine::AssetRef<Engine::Sprite> originAcceptButton;
    Engine::Ref<Engine::Button> acceptButton, tosLinkButton;
    Engine::Ref<Engine::Toggle> agreeToggle;
    Engine::Ref<Engine::Image> acceptButtonFX;
    bool _leave = false;
};

}  // namespace Tavrin::Omber::GUI
