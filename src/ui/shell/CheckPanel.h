#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "ui/shell/ButtonArgs.h"
#include "ui/shell/Dialog.h"

namespace Engine {
class AudioSource;
class Button;
class LocalizedText;
}  // namespace Engine
namespace Tavrin::Tessel {
template <class T>
class IReturn;
}
namespace Tavrin::Omber::Common::Audio {
class IAudioManagerPresenter;
}

// Asks the player for a yes or a no:
//     co_yield _checkPanel->Confirm(_buyContent);
//     if (_checkPanel->Yes()) …
class CheckPanel : public Dialog {
public:
    Engine::Ref<Engine::Button> yesButton, noButton;
    Engine::Ref<Engine::LocalizedText> yesButtonLocalize, noButtonLocalize;
    Engine::Ref<Engine::SceneObject> contentAnchor;

    void Fields(Engine::FieldVisitor& v) override;

    // Without an audio presenter it sounds by itself.
    void Initialize(Tavrin::Omber::Common::IBackButtonRegister& backButtonRegister,
                    Tavrin::Omber::Common::Audio::IAudioManagerPresenter* audioPresenter);

    Tavrin::Tessel::Routine Confirm(Engine::Ref<IPanelContent> content, ButtonArgs yesButtonParam = {},
                                    ButtonArgs noButtonParam = {});
    // The same for a job whose outcome is the answer.
    Tavrin::Tessel::Routine Ask(Engine::Ref<IPanelContent> content, Tavrin::Tessel::IReturn<bool>& yes,
                                ButtonArgs yesButtonParam = {});
    // Only to be agreed with; the back key does as well, but isn't a yes.
    Tavrin::Tessel::Routine Notice(Engine::Ref<IPanelContent> content, ButtonArgs buttonArgs = {});
    // The answer to the question that has just ended.
    bool Yes() const { return _yes; }

    // Heard during the next show only. Whoever listens to the "no" also has a sound for it.
    void AddYesEvent(std::function<void()> action);
    void AddNoEvent(std::function<void()> action);

private:
    // Without arguments for it there is no "no" button.
    Tavrin::Tessel::Routine Show(Engine::Ref<IPanelContent> content, ButtonArgs yesArgs,
                                 std::optional<ButtonArgs> noArgs);
    void Open(const ButtonArgs& yesArgs, const std::optional<ButtonArgs>& noArgs);
    void Answer(bool yes);
    void OnClose() override;

    Engine::Ref<Engine::AudioSource> _popupAudio;
    Tavrin::Omber::Common::IBackButtonRegister* _backButtonRegister = nullptr;
    Tavrin::Omber::Common::Audio::IAudioManagerPresenter* _audioPresenter = nullptr;
    std::shared_ptr<bool> _answer;  // to what is shown
    bool _yes = false;
};
