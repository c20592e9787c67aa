#include "ui/shell/CheckPanel.h"

#include "async/monads/Monad.h"
#include "engine/audio/AudioSource.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "ui/common/IAudioManagerPresenter.h"

using Tavrin::Tessel::Routine;

namespace {

void Prepare(Engine::Button& button, Engine::LocalizedText& label, const ButtonArgs& args, const char* defaultKey) {
    button.Object().SetActive(true);
    button.SetInteractable(args.Interactable);
    label.SetTerm(args.LocalizedTextKey.empty() ? defaultKey : args.LocalizedTextKey);
}

void Release(const Engine::Ref<Engine::Button>& button) {
    if (!button) return;
    button->Clicked.DisconnectAll();
    button->SetInteractable(true);
}

}  // namespace

void CheckPanel::Fields(Engine::FieldVisitor& v) {
    v("yesButton", yesButton);
    v("noButton", noButton);
    v("yesButtonLocalize", yesButtonLocalize);
    v("noButtonLocalize", noButtonLocalize);
    v("contentAnchor", contentAnchor);
    v(Engine::Key("_popupAudio").Optional(), _popupAudio);
}

void CheckPanel::Initialize(Tavrin::Omber::Common::IBackButtonRegister& backButtonRegister,
                            Tavrin::Omber::Common::Audio::IAudioManagerPresenter* audioPresenter) {
    _backButtonRegister = &backButtonRegister;
    _audioPresenter = audioPresenter;
}

Routine CheckPanel::Confirm(Engine::Ref<IPanelContent> content, ButtonArgs yesButtonParam, ButtonArgs noButtonParam) {
    return Show(std::move(content), std::move(yesButtonParam), std::move(noButtonParam));
}

Routine CheckPanel::Ask(Engine::Ref<IPanelContent> content, Tavrin::Tessel::IReturn<bool>& yes,
                        ButtonArgs yesButtonParam) {
    co_yield Confirm(std::move(content), std::move(yesButtonParam));
    yes.Accept(_yes);
}

Routine CheckPanel::Notice(Engine::Ref<IPanelContent> content, ButtonArgs buttonArgs) {
    return Show(std::move(content), std::move(buttonArgs), std::nullopt);
}

void CheckPanel::AddYesEvent(std::function<void()> action) { yesButton->Clicked.Connect(std::move(action)); }
void CheckPanel::AddNoEvent(std::function<void()> action) { noButton->Clicked.Connect(std::move(action)); }

Routine CheckPanel::Show(Engine::Ref<IPanelContent> content, ButtonArgs yesArgs, std::optional<ButtonArgs> noArgs) {
    const auto answer = std::make_shared<bool>(false);
    co_yield Run([=, this] {
        _answer = answer;
        Open(yesArgs, noArgs);
        Begin(content, contentAnchor.Get(), _backButtonRegister, [button = noButton] { button->Click(); });
    });
    _yes = *answer;  // somebody else may have answered since
}

void CheckPanel::Open(const ButtonArgs& yesArgs, const std::optional<ButtonArgs>& noArgs) {
    Prepare(*yesButton, *yesButtonLocalize, yesArgs, ButtonArgs::DEFAULT_CONFIRM_KEY);
    if (noArgs) Prepare(*noButton, *noButtonLocalize, *noArgs, ButtonArgs::DEFAULT_CANCEL_KEY);
    noButton->Object().SetActive(noArgs.has_value());

    Object().SetActive(true);
    if (_audioPresenter) {
        _audioPresenter->PlayGameAudio("ui_popup");
    } else if (_popupAudio) {
        _popupAudio->Play();
    }
    if (_audioPresenter && !noButton->Clicked.HasHandlers()) {
        AddNoEvent([this] { _audioPresenter->PlayGameAudio("cancel"); });
    }
    yesButton->Clicked.Connect(Owned(), [this] { Answer(true); });
    noButton->Clicked.Connect(Owned(), [this] { Answer(false); });
}

void CheckPanel::Answer(bool yes) {
    *_answer = yes;
    End();
}

void CheckPanel::OnClose() {
    Release(yesButton);
    Release(noButton);
}
