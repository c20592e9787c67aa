#include "ui/shell/InformPanel.h"

#include "async/executors/Defer.h"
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
    while (_isShown) co_yield Tavrin::Tessel::NextFrame;
    if (!IsPresent()) co_return;

    Tavrin::Tessel::Defer close;
    if (!buttonTermKey.empty()) {
        close.Add([label = yesButtonLocalize, term = yesButtonLocalize->Term()] {
            if (label) label->SetTerm(term);
        });
        yesButtonLocalize->SetTerm(buttonTermKey);
    }
    close.Add([this] { Close(); });
    _panelContent = content;
    Open();
    while (!_leave && IsPresent()) co_yield Tavrin::Tessel::NextFrame;
}

void InformPanel::ShowPanel() {
    if (_isShown) return;
    yesButton->Clicked.Connect(Owned(), [this] { Close(); });
    Open();
}

void InformPanel::Open() {
    _isShown = true;
    _leave = false;
    yesButton->Clicked.Connect(Owned(), [this] { _leave = true; });
    Object().SetActive(true);
    if (_audioPresenter) _audioPresenter->PlayGameAudio("ui_popup");
    _loan.emplace(_panelContent, contentAnchor.Get());
    _back = {_backButtonRegister, [self = Engine::Ref(this)] { self->_leave = true; }};
}

void InformPanel::Close() {
    _isShown = false;
    _back.TakeBack();
    _loan.reset();
    if (yesButton) yesButton->Clicked.DisconnectAll();
    if (IsPresent()) Object().SetActive(false);
}
