#include "ui/shell/Dialog.h"

#include "async/executors/Defer.h"

using Tavrin::Tessel::Routine;

Routine Dialog::Turn() const {
    while (_isShown) {
        while (_isShown) co_yield Tavrin::Tessel::NextFrame;
        co_yield Tavrin::Tessel::NextFrame;
    }
}

Routine Dialog::Run(std::function<void()> open) {
    co_yield Turn();
    if (!IsPresent()) co_return;

    const int own = _count + 1;
    // Whoever asks may live longer than the dialog does.
    const Tavrin::Tessel::Defer close([self = Engine::Ref(this), own] {
        if (self && own == self->_count) self->Close();
    });
    open();
    while (!_isAnswered && own == _count && IsPresent()) co_yield Tavrin::Tessel::NextFrame;
}

void Dialog::Begin(const Engine::Ref<IPanelContent>& content, Engine::SceneObject* contentAnchor,
                   Tavrin::Omber::Common::IBackButtonRegister* backButtonRegister, std::function<void()> onBack) {
    ++_count;
    _isShown = true;
    _isAnswered = false;
    _back = {backButtonRegister, std::move(onBack)};
    _loan.emplace(content, contentAnchor);
}

// Whoever is awake has heard the answer by now.
void Dialog::OnLateUpdate() {
    if (_isAnswered) Close();
}

void Dialog::Close() {
    if (!std::exchange(_isShown, false)) return;
    _back.TakeBack();
    _loan.reset();
    OnClose();
    if (IsPresent()) Object().SetActive(false);
}
