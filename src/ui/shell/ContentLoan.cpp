#include "ui/shell/ContentLoan.h"

namespace {

void GiveBack(IPanelContent& content, const Engine::Ref<Engine::SceneObject>& home, bool hadHome) {
    // A page that has gone meanwhile would have taken it along.
    if (hadHome && !home) {
        if (auto* component = dynamic_cast<Engine::Component*>(&content)) Engine::Destroy(&component->Object());
        return;
    }
    content.SetParent(home.Get());
    content.EndShow();
}

}  // namespace

ContentLoan::ContentLoan(const Engine::Ref<IPanelContent>& content, Engine::SceneObject* contentAnchor) {
    if (!content) return;
    Engine::SceneObject* const parent = content->Parent();
    _giveBack.Add([content, home = Engine::Ref(parent), hadHome = parent != nullptr] {
        if (content) GiveBack(*content, home, hadHome);
    });
    if (contentAnchor) content->SetParent(contentAnchor);
    content->Show();
}
