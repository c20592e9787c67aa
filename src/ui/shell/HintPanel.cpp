#include "ui/shell/HintPanel.h"

#include "async/executors/Defer.h"
#include "ui/shell/ContentLoan.h"

using Tavrin::Tessel::Routine;

void HintPanel::Fields(Engine::FieldVisitor& v) {
    v("_gameObject", _gameObject);
    v("contentAnchor", contentAnchor);
}

Routine HintPanel::Show(Engine::Ref<IPanelContent> content) { return Run(this, std::move(content)); }

Routine HintPanel::Run(Engine::Hold<HintPanel> self, Engine::Ref<IPanelContent> content) {
    if (!self->IsPresent()) co_return;
    const ContentLoan loan(content, self->contentAnchor.Get());
    const Tavrin::Tessel::Defer hide([hint = self->_gameObject] {
        if (hint) hint->SetActive(false);
    });
    self->_gameObject->SetActive(true);
    self->_isAnimationEnded = false;
    while (!self->_isAnimationEnded && self->IsPresent()) co_yield Tavrin::Tessel::NextFrame;
}
