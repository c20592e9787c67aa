#include "ui/shell/HintPanel.h"

#include "async/executors/Defer.h"

using Tavrin::Tessel::Routine;

void HintPanel::Fields(Engine::FieldVisitor& v) {
    v("_gameObject", _gameObject);
    v("contentAnchor", contentAnchor);
}

Routine HintPanel::Show(Engine::Ref<IPanelContent> content) {
    if (!IsPresent()) co_return;
    Close();
    const int own = ++_count;
    // Whoever shows it may live longer than it does.
    const Tavrin::Tessel::Defer close([self = Engine::Ref(this), own] {
        if (self && own == self->_count) self->Close();
    });
    _loan.emplace(content, contentAnchor.Get());
    _gameObject->SetActive(true);
    while (IsPresent() && own == _count && _loan) co_yield Tavrin::Tessel::NextFrame;
}

void HintPanel::Close() {
    _loan.reset();
    if (_gameObject) _gameObject->SetActive(false);
}
