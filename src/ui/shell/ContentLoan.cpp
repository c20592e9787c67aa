#include "ui/shell/ContentLoan.h"

ContentLoan::ContentLoan(Engine::Ref<IPanelContent> content, Engine::SceneObject* contentAnchor)
    : _content(std::move(content)) {
    if (!_content) return;
    _originalParent = _content->Parent();
    _hadParent = _content->Parent();
    if (contentAnchor) _content->SetParent(contentAnchor);
    _content->Show();
}

ContentLoan::~ContentLoan() {
    if (!_content) return;
    // A page that has gone meanwhile would have taken it along.
    if (_hadParent && !_originalParent) {
        if (auto* component = dynamic_cast<Engine::Component*>(_content.Get())) Engine::Destroy(&component->Object());
        return;
    }
    _content->SetParent(_originalParent.Get());
    _content->EndShow();
}
