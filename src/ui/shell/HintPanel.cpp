#include "ui/shell/HintPanel.h"

#include "async/executors/Defer.h"
#include "ui/shell/ContentLoan.h"

using Tavrin::Tessel::Routine;

void HintPanel::Fields(Engine::FieldVisitor& v) {
    v("_gameObject", _gameObject);
    v("contentAnchor", contentAnchor);
}

Routine HintPanel::Show(Engine::Ref<IPanelContent> content) {
    if (!IsPresent()) co_return;
    const ContentLoan loan(content, contentAnchor.Get());
    const Tavrin::Tessel::Defer hide([hint = _gameObject] {
        if (hint) hint->SetActive(false);
    });
    _gameObject->SetActive(true);
    _isAnimationEnded = false;
    while (!_isAnimationEnded && IsPresent()) co_yield Tavrin::Tessel::NextFrame;
}
