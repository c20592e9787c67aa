#pragma once

#include <functional>
#include <string>

#include "ui/shell/Dialog.h"

namespace Engine {
class Button;
class LocalizedText;
}  // namespace Engine
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

// Tells the player something, until its button or the back key is pressed.
class InformPanel : public Dialog {
public:
    Engine::Ref<Engine::Button> yesButton;
    Engine::Ref<Engine::LocalizedText> yesButtonLocalize;
    Engine::Ref<Engine::SceneObject> contentAnchor;

    void Fields(Engine::FieldVisitor& v) override;

    // Without an audio presenter it is silent.
    void Initialize(Tavrin::Omber::Common::Audio::IAudioManagerPresenter* audioPresenter,
                    Tavrin::Omber::Common::IBackButtonRegister& backButtonRegister);

    // What tells something while another notice is open waits for its turn. The button may have another term for this
    // once.
    Tavrin::Tessel::Routine Show(Engine::Ref<IPanelContent> content, std::string buttonTermKey = {});
    // The last content once more. Nobody waits for it, and only the button closes it.
    void ShowPanel();

    // Heard during the next show only.
    void AddEvent(std::function<void()> action);

private:
    void Open(const std::string& buttonTermKey, std::function<void()> onBack);
    void OnClose() override;

    Tavrin::Omber::Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    Tavrin::Omber::Common::IBackButtonRegister* _backButtonRegister = nullptr;
    Engine::Ref<IPanelContent> _panelContent;
    std::string _usualTermKey;  // of the button
};
