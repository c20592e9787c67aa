#include "ui/shell/InformPanel.h"

#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "ui/common/IAudioManagerPresenter.h"

using Tavrin::Tessel::Routine;

void InformPanel::Fields(Engine::FieldVisitor& v) {
    v("yesButton", yesButton);
    v("yesButtonLocalize", yesButtonLocalize);
    v("contentAnchor", contentAnchor);
}

void InformPanel::Initialize(Tavrin::Omber::Common::Audio::IAudioManagerPresenter* audioPresenter,
                             Tavrin::Omber::Common::IBackButtonRegister& backButtonRegister) {
    _audioPresenter = audioPresenter;
    _backButtonRegister = &backButtonRegister;
}

void InformPanel::AddEvent(std::function<void()> action) { yesButton->Clicked.Connect(std::move(action)); }

Routine InformPanel::Show(Engine::Ref<IPanelContent> content, std::string buttonTermKey) {
    return Run([=, this] {
        _panelContent = content;
        Open(buttonTermKey, [self = Engine::Ref(this)] { self->End(); });
    });
}

void InformPanel::ShowPanel() {
    if (!IsShown()) Open({}, [] {});
}

void InformPanel::Open(const std::string& buttonTermKey, std::function<void()> onBack) {
    _usualTermKey = yesButtonLocalize->Term();
    if (!buttonTermKey.empty()) yesButtonLocalize->SetTerm(buttonTermKey);
    yesButton->Clicked.Connect(Owned(), [this] { End(); });
    Object().SetActive(true);
    if (_audioPresenter) _audioPresenter->PlayGameAudio("ui_popup");
    Begin(_panelContent, contentAnchor.Get(), _backButtonRegister, std::move(onBack));
}

void InformPanel::OnClose() {
    if (yesButtonLocalize) yesButtonLocalize->SetTerm(_usualTermKey);
    if (yesButton) yesButton->Clicked.DisconnectAll();
}
