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

Routine InformPanel::Show(Engine::Ref<IPanelContent> content) { return Run(this, std::move(content), {}); }

Routine InformPanel::Show(Engine::Ref<IPanelContent> content, std::string buttonTermKey) {
    return Run(this, std::move(content), std::move(buttonTermKey));
}

void InformPanel::AddEvent(std::function<void()> action) { yesButton->Clicked.Connect(std::move(action)); }

Routine InformPanel::Run(Engine::Hold<InformPanel> self, Engine::Ref<IPanelContent> content,
                         std::string buttonTermKey) {
    while (self->_isShown) co_yield Tavrin::Tessel::NextFrame;
    if (!self->IsPresent()) co_return;

    Tavrin::Tessel::Defer close;
    if (!buttonTermKey.empty()) {
        close.Add([label = self->yesButtonLocalize, term = self->yesButtonLocalize->Term()] {
            if (label) label->SetTerm(term);
        });
        self->yesButtonLocalize->SetTerm(buttonTermKey);
    }
    close.Add([&self] { self->Close(); });
    self->_panelContent = content;
    self->Open();
    while (!self->_leave && self->IsPresent()) co_yield Tavrin::Tessel::NextFrame;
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
